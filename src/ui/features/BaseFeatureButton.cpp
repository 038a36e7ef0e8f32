/*
 * Turns a subclass's answers about visibility and locking into one state, and sets the icon, the
 * button and the lock to match. The state changes only in Refresh, so the badge count follows the
 * last refresh.
 */
#include "ui/features/BaseFeatureButton.h"

#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/drawing/Image.h"
#include "engine/widgets/Button.h"
#include "ui/features/BaseFeatureBadge.h"

REGISTER_TYPE(BaseFeatureButton)

using enum FeatureButtonState;

void BaseFeatureButton::OnStart() {
  m_featureBadge = GetComponentInChildren<BaseFeatureBadge>(/*includeInactive=*/true);
}

void BaseFeatureButton::Refresh() {
  // Visibility is asked first: a feature that is both hidden and locked becomes Invisible.
  m_state = !IsVisible() ? Invisible : IsUnlocked() ? Active : Locked;
  SetActive(m_state != Invisible);
  if (!IsActive()) return;

  if (iconImage) iconImage->Owner().SetActive(m_state == Active);
  if (featureButton) featureButton->SetInteractable(m_state == Active);
  if (lockButton) lockButton->Owner().SetActive(m_state == Locked);
}

int BaseFeatureButton::GetBadgeCount() const {
  // Before the first Refresh the state is NotReady, which also gives 0.
  return m_state == Active && m_featureBadge ? m_featureBadge->badgeCount() : 0;
}

void BaseFeatureButton::OnFeatureButtonClick() {
  Log::Warning(GetType().name + ".OnFeatureButtonClick is not implemented.", this);
}

void BaseFeatureButton::OnLockButtonClick() {
  Log::Warning(GetType().name + ".OnLockButtonClick is not implemented.", this);
}
