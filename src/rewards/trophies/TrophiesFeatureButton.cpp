/*
 * Opens the trophies dialog from a button and counts the claimable trophies for its badge. The
 * badge finds the button among its ancestors and adds up the same categories that the button hands
 * to the dialog, so the two agree on what is covered. It listens for closing dialogs between
 * activation and deactivation, and asks for a recount when a trophies dialog closes.
 */
#include "rewards/trophies/TrophiesFeatureButton.h"

#include "engine/core/Describe.h"
#include "rewards/trophies/TrophiesDialog.h"
#include "rewards/trophies/TrophyManager.h"
#include "save/analytics/AnalyticsHelper.h"
#include "ui/dialogs/DialogHelper.h"

REGISTER_TYPE(TrophiesFeatureButton)
REGISTER_TYPE(TrophiesFeatureBadge)

bool TrophiesFeatureButton::IsVisible() const {
  return TrophyManager::instance().IsEnabled();
}

void TrophiesFeatureButton::OnFeatureButtonClick() {
  Quorvane::AnalyticsHelper::TrackNavActionEvent(GetType().name, "", "", "", "clicked");
  DialogHelper::DisplayTrophiesDialog(GetType().name, trophyCategories, /*hideCurrentDialog=*/true);
}

void TrophiesFeatureBadge::OnActivated() {
  BaseDialog::OnDialogClosed.Add(*this, &TrophiesFeatureBadge::OnDialogClosed);
}

void TrophiesFeatureBadge::OnDeactivated() {
  BaseDialog::OnDialogClosed.Remove(*this, &TrophiesFeatureBadge::OnDialogClosed);
}

void TrophiesFeatureBadge::OnDialogClosed(BaseDialog& dialog) {
  if (dynamic_cast<TrophiesDialog*>(&dialog)) ForceRefreshOnNextUpdate();
}

Routine TrophiesFeatureBadge::RefreshBadgeCount() {
  m_refreshBadgeCount = CountReadyTrophies();
  co_await NextFrame();
}

int TrophiesFeatureBadge::CountReadyTrophies() const {
  const auto* button = Owner().GetComponentInAncestors<TrophiesFeatureButton>();
  if (!button) Log::Warning("Cannot refresh badge count; trophiesFeatureButton is not set", this);
  // Without a button, or with one in any state but Active, the badge gets 0 instead of keeping its
  // last count.
  if (!button || button->state() != FeatureButtonState::Active) return 0;
  if (button->trophyCategories.empty())
    Log::Warning("Cannot refresh badge count; trophiesFeatureButton.trophyCategories is not set", this);

  int count = 0;
  for (const std::string& category : button->trophyCategories)
    count += TrophyManager::instance().GetReadyToClaimTrophiesCount(category);
  return count;
}
