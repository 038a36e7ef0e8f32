/*
 * Loads an effect by name, then lets it take the place of the one still playing.
 */
#include "ui/root/FullScreenEffectPanel.h"

#include "content/pools/AssetPoolManager.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(FullScreenEffect)
REGISTER_TYPE(FullScreenEffectPanel)

FullScreenEffect* FullScreenEffectPanel::ShowFullScreenEffect(const std::string& effectName) {
  auto* effect = AssetPoolManager::instance().LoadComponentAsset<FullScreenEffect>(effectName);
  if (!effect) return nullptr;

  // Comes after the load, so an unknown name cuts nothing short, and before the assignment, so a
  // done callback from the old effect can't clear the new reference.
  if (m_activeEffect) m_activeEffect->ForceRelease();
  m_activeEffect = effect;
  effect->Initialize(Owner(), Bound(*this, [this] { OnFullScreenEffectDone(); }));
  return effect;
}
