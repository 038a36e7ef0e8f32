/*
 * Drives the looks of the things that stand on the map through animator triggers, label texts and
 * colours. Show and Hide share m_isHidden, so that repeated calls do not restart an animation. A
 * click runs the callback given to Populate, hurries the walk of the column above it, and then
 * fidgets.
 */
#include "crossword/map/MapMarker.h"

#include "content/animation/AnimatorParameterNames.h"
#include "content/animation/QuorvaAnimator.h"
#include "crossword/map/MapCellLayout.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "ui/home/StageProgress.h"

REGISTER_TYPE(MapMarker)
REGISTER_TYPE(UnlockedMapMarker)
REGISTER_TYPE(LockMapMarker)
REGISTER_TYPE(StageMapMarker)

/// A count stands on a tag of its own, which goes when there is nothing to say.
static void ShowCount(const Ref<Label>& label, int count) {
  if (!label) return;
  label->SetText(count > 0 ? std::to_string(count) : "");
  // Hides the label's parent, the tag, not just the text, so a label needs a parent of its own.
  label->Owner().Parent()->SetActive(count > 0);
}

void MapMarker::OnCreate() {
  if (marksImage) SetSprite(marksImage, StageProgress::LoadIcon());
}

void MapMarker::Show() {
  // The animator is tested first: without one, neither Show nor Hide changes m_isHidden.
  if (animator && std::exchange(m_isHidden, false)) animator->SetTrigger(AnimatorParameterNames::APPEAR);
}

void MapMarker::Hide() {
  if (animator && !std::exchange(m_isHidden, true)) animator->SetTrigger(AnimatorParameterNames::HIDE);
}

void MapMarker::Fidget() {
  if (animator) animator->SetTrigger(AnimatorParameterNames::FIDGET);
}

void MapMarker::OnClick() {
  if (m_onClickCallback) m_onClickCallback();
  // A marker outside a MapCellLayout has no walk to hurry, and just fidgets.
  if (auto* worlds = GetComponentInAncestors<MapCellLayout>()) worlds->HurryWalk();
  Fidget();
}

void UnlockedMapMarker::SetLevelsCount(int count) {
  ShowCount(levelsText, count);
}

void LockMapMarker::SetLevelsRequired(int count) {
  ShowCount(lockText, count);
}

void LockMapMarker::SetUnlockable() {
  if (animator) animator->SetTrigger(UNLOCKABLE_ANIMATION_PARAMETER_NAME);
}

void StageMapMarker::SetLocked(bool locked) {
  SetColor(iconImage, locked ? lockedIconColor : unlockedIconColor);
}
