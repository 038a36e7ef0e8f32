/*
 * Shows a character borrowed from the asset pool and plays its mood. ShowNarrator swaps the pooled
 * object only when the name differs, then plays the state and updates the name label. At most one
 * object is held, and it goes back before another is loaded or when the panel is destroyed.
 */
#include "ui/narrator/NarratorPanel.h"

#include "content/animation/AnimatorUtil.h"
#include "content/pools/AssetPoolManager.h"
#include "content/texts/LocalizationManager.h"
#include "engine/core/Describe.h"
#include "engine/text/Label.h"
#include "foundation/scene/SceneObjectUtil.h"
#include "foundation/startup/GameManager.h"
#include "ui/narrator/CommonNarrator.h"

REGISTER_TYPE(NarratorPanel)
REGISTER_TYPE(NarratorOptions)

void NarratorPanel::ShowNarrator(std::shared_ptr<const Options> newOptions) {
  if (!newOptions) newOptions = CommonNarrator::DEFAULT_NEUTRAL;
  // Has to be worked out before options is replaced. The first call has no options and so always
  // loads.
  const bool isSomebodyElse = !options || options->narratorName != newOptions->narratorName;
  options = std::move(newOptions);

  if (isSomebodyElse) LoadNarrator();
  // Runs for an unchanged narrator too, which is how a new mood reaches the animator. After a
  // failed load there is nobody to play.
  if (m_narrator) PlayNarrator();
  if (narratorNameText)
    narratorNameText->SetText(
        LocalizationManager::instance().GetPrefixedText("NarratorName_", options->narratorName));
}

void NarratorPanel::OnDestroyed() {
  if (!GameManager::quitting && AssetPoolManager::exists()) ReleaseNarrator();
}

void NarratorPanel::LoadNarrator() {
  ReleaseNarrator();
  if (options->narratorName.empty()) return Log::Warning("Cannot create narrator; name is not set.", this);
  m_narrator = AssetPoolManager::instance().LoadAsset("Narrator_" + options->narratorName);
  if (!m_narrator) return;

  SceneObjectUtil::AttachChild(Owner(), m_narrator);
  // A pooled object can still carry the placement of its last use, so position and scale are
  // reset.
  m_narrator->placement.SetAnchoredPosition({});
  m_narrator->placement.SetScale(1);
}

void NarratorPanel::PlayNarrator() {
  if (options->narratorState.empty()) return Log::Warning("Cannot play narrator; state is not set.", this);
  AnimatorUtil::TryPlayState(m_narrator->GetComponentInChildren<Animator>(/*includeInactive=*/true),
                             options->narratorState);
}

void NarratorPanel::ReleaseNarrator() {
  // Clears the member as it hands the object over, so a second release does nothing.
  if (m_narrator) AssetPoolManager::instance().ReleaseAsset(std::exchange(m_narrator, nullptr));
}
