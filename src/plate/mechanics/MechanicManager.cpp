#include "plate/mechanics/MechanicManager.h"

#include "content/assets/SpriteManager.h"
#include "content/pools/AssetPoolManager.h"
#include "engine/core/Describe.h"
#include "foundation/config/ConfigManager.h"

REGISTER_TYPE(MechanicsConfig)
REGISTER_TYPE(MechanicManager)

Routine MechanicManager::PreInitialize() {
  ClearFamilies();
  m_config = ConfigManager::instance().GetConfig<MechanicsConfig>("config", "MechanicsConfig");
  if (!m_config) {
    GiveUp("Unable to load mechanics config.");
    co_return;
  }
  FillFamilies();
  co_await NextFrame();
}

Routine MechanicManager::Initialize() {
  if (IsAlreadyInitialized()) co_return;
  initialized = true;
  SetDirty();
  co_await NextFrame();
}

Routine MechanicManager::Reset(bool initialize) {
  initialized = false;
  co_await (initialize ? Initialize() : PreInitialize());
}

void MechanicManager::ClearFamilies() {
  for (MechanicFamily* family : {&m_screenMechanics, &m_blitzWordMechanics, &m_blitzSlotMechanics,
                                 &m_puzzleSlotMechanics, &m_puzzleTileMechanics, &m_crossMechanics})
    family->Clear();
}

void MechanicManager::FillFamilies() {
  m_screenMechanics.AddAll(m_config->screenMechanics);
  m_blitzWordMechanics.AddAll(m_config->blitzWordMechanics);
  m_blitzSlotMechanics.AddAll(m_config->blitzSlotMechanics);
  m_puzzleSlotMechanics.AddAll(m_config->puzzleSlotMechanics);
  m_puzzleTileMechanics.AddAll(m_config->puzzleTileMechanics);
  m_crossMechanics.AddAll(m_config->crossMechanics);
}

SceneObject* MechanicManager::LoadAsset(const std::string& mechanicName) const {
  const std::string templateName =
      SpriteManager::instance().GetPrefixedSpriteName("MechanicPrefab_", mechanicName);
  return templateName.empty() ? nullptr : AssetPoolManager::instance().LoadAsset(templateName);
}
