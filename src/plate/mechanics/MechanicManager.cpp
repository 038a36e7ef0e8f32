/*
 * Sorts the mechanics of the loaded config into one MechanicFamily per list, from which the
 * header's lookups serve them, and finds the pooled asset that shows a mechanic.
 */
#include "plate/mechanics/MechanicManager.h"

#include "content/assets/SpriteManager.h"
#include "content/pools/AssetPoolManager.h"
#include "economy/conditions/RegisterFeature.h"

REGISTER_TYPE(MechanicsConfig)
REGISTER_FEATURE(MechanicManager)

void MechanicManager::ReadConfig() {
  // Clearing comes first because a family keeps the earlier of two equal names: a second read
  // would otherwise keep the old mechanics and warn of duplicates.
  ClearFamilies();
  FillFamilies();
}

void MechanicManager::ClearFamilies() {
  for (MechanicFamily* family : {&m_screenMechanics, &m_blitzWordMechanics, &m_blitzSlotMechanics,
                                 &m_puzzleSlotMechanics, &m_puzzleTileMechanics, &m_crossMechanics})
    family->Clear();
}

void MechanicManager::FillFamilies() {
  // Needs m_config to be set, unlike GetScorePerGoal, which copes without it.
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
