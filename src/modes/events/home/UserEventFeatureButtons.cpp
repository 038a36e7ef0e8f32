/*
 * Drives the event screen's feature buttons: each decides whether it is unlocked or visible, and
 * opens its dialog on a click. The leaderboard button follows the activated schedule and answers
 * with an alert while locked. The gacha button keeps the box config it last fetched and shares it
 * with its badge, while crafting asks its manager directly.
 */
#include "modes/events/home/UserEventFeatureButtons.h"

#include "content/texts/LocalizationManager.h"
#include "economy/crafting/CraftingManager.h"
#include "economy/crafting/views/CraftingDialog.h"
#include "economy/gacha/GachaBoxManager.h"
#include "economy/gacha/views/GachaBoxDialog.h"
#include "economy/gacha/views/GachaBoxFeatureBadge.h"
#include "engine/core/Describe.h"
#include "modes/events/UserEventManager.h"
#include "modes/events/leaderboard/EventLeaderboardDialog.h"
#include "save/analytics/AnalyticsHelper.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/narrator/CommonNarrator.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(UserEventLeaderboardFeatureButton)
REGISTER_TYPE(UserEventGachaBoxFeatureButton)
REGISTER_TYPE(UserEventCraftingFeatureButton)
REGISTER_TYPE(UserEventInfoFeatureBadge)

// --- the leaderboard

bool UserEventLeaderboardFeatureButton::IsUnlocked() const {
  // Only the start counts, so the board stays open after the event has ended, for as long as that
  // schedule is activated. A schedule without dates starts at 0 and is open at once.
  const UserEventManager& events = UserEventManager::instance();
  return events.IsEnabled() && events.activatedSchedule() &&
         events.activatedSchedule()->GetTimeLeftToStart() <= 0;
}

void UserEventLeaderboardFeatureButton::OnFeatureButtonClick() {
  if (auto* dialog = ViewManager::instance().StackDialog<EventLeaderboardDialog>(/*hideCurrentDialog=*/true))
    dialog->Populate(/*isAllTime=*/false, ClassName(*this));
  // Outside the check, so the click is tracked even when no dialog could be stacked.
  TrackClick();
}

void UserEventLeaderboardFeatureButton::OnLockButtonClick() {
  DisplayComingSoonAlert();
  TrackClick();
}

void UserEventLeaderboardFeatureButton::DisplayComingSoonAlert() const {
  const auto& texts = LocalizationManager::instance();
  NarratorConfirmDialog::Options options;
  options.messageText = texts.GetPrefixedText("AlertMessage_", "UserEventLeaderboardComingSoon");
  options.acceptButtonText = texts.GetText("Ok");
  options.narratorOptions = CommonNarrator::DEFAULT_NEUTRAL;
  // The alert leaves the current dialog in view, unlike the leaderboard, which hides it.
  DialogHelper::DisplayNarratorAlertDialog(std::move(options), /*hideCurrentDialog=*/false);
}

void UserEventLeaderboardFeatureButton::TrackClick() const {
  Quorvane::AnalyticsHelper::TrackNavActionEvent("", ClassName(*this), "FeatureButton", "clicked");
}

// --- the gacha box

/// A refresh that shows the button activates it too, and fetches the box again right after.
void UserEventGachaBoxFeatureButton::OnActivated() {
  m_gachaBoxConfig = nullptr;
}

void UserEventGachaBoxFeatureButton::Refresh() {
  // The base goes first because it may activate the button, which clears the config; fetching
  // earlier would leave the badge with none.
  BaseFeatureButton::Refresh();
  if (!m_gachaBoxConfig) m_gachaBoxConfig = GachaBoxManager::instance().GetGachaBoxConfig(gachaBoxIndex);
  // Inactive children are searched too, so a badge that is hidden now has its config when it
  // appears.
  if (auto* badge = GetComponentInChildren<GachaBoxFeatureBadge>(/*includeInactive=*/true))
    badge->gachaBoxConfig = m_gachaBoxConfig;
}

bool UserEventGachaBoxFeatureButton::IsVisible() const {
  // Without a config for gachaBoxIndex there is nothing to open, so the button stays away even if
  // the feature is on.
  return m_gachaBoxConfig && GachaBoxManager::instance().IsEnabled();
}

void UserEventGachaBoxFeatureButton::OnFeatureButtonClick() {
  // The config may have been cleared by an activation and not fetched again.
  if (!m_gachaBoxConfig) return;
  if (auto* dialog = ViewManager::instance().StackDialog<GachaBoxDialog>(/*hideCurrentDialog=*/true))
    dialog->Populate(m_gachaBoxConfig, ClassName(*this));
}

// --- crafting

bool UserEventCraftingFeatureButton::IsVisible() const {
  return CraftingManager::instance().IsEnabled();
}

void UserEventCraftingFeatureButton::OnFeatureButtonClick() {
  if (auto* dialog = ViewManager::instance().StackDialog<CraftingDialog>(/*hideCurrentDialog=*/true))
    dialog->Populate(ClassName(*this));
}

Routine UserEventInfoFeatureBadge::RefreshBadgeCount() {
  co_await NextFrame();
}
