/*
 * Runs a page of buttons that lead to dialogs, account actions and developer tools. Populate
 * settles which buttons are shown, by the state of the managers behind them and by the development
 * mode; after that OnFrame, at the pace of m_refreshClock, renews the texts that change and
 * whether the player may save. The click handlers pass the work on to dialogs and managers.
 * Restoring purchases and resetting the user begin in the callback of a dialog, not with the tap
 * on the button itself.
 */
#include "ui/home/MoreHomeScreenPanel.h"

#include "content/texts/LocalizationManager.h"
#include "economy/items/views/InventoryDialog.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "foundation/config/EnvironmentManager.h"
#include "foundation/device/PlatformBindings.h"
#include "foundation/device/PlatformUtil.h"
#include "foundation/time/TimeManager.h"
#include "rewards/calendar/DailyRewardManager.h"
#include "rewards/calendar/DailyRewardsDialog.h"
#include "rewards/inbox/InboxDialog.h"
#include "save/analytics/AnalyticsHelper.h"
#include "save/analytics/CrashlyticsManager.h"
#include "save/backend/PlayFabManager.h"
#include "save/session/SessionManager.h"
#include "services/news/GameNewsDialog.h"
#include "services/news/GameNewsManager.h"
#include "services/publisher/HarbindaManager.h"
#include "shop/core/IAPBundleConfig.h"
#include "shop/core/IAPManager.h"
#include "shop/core/IAPPurchase.h"
#include "tools/debug/DebugDialog.h"
#include "tools/debug/ExperimentDialog.h"
#include "tools/debug/StatsDialog.h"
#include "tools/debug/TimeTravelDialog.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/language/LanguageSelectDialog.h"
#include "ui/root/ViewManager.h"
#include "ui/tutorials/GameHelpManager.h"
#include "ui/tutorials/TutorialManager.h"
#include "ui/widgets/LocalPrefsDialog.h"

REGISTER_TYPE(MoreHomeScreenPanel)
REGISTER_TYPE(MoreHomeScreenPanelFeatureButton)
REGISTER_TYPE(MoreHomeScreenPanelFeatureBadge)

using Quorvane::AnalyticsHelper::TrackNavActionEvent;

namespace {

// Names this page to the tracking, to dialogs opened from it and to the purchase restoration.
constexpr const char* ORIGIN = "MoreHomeScreenPanel";

std::string Text(std::string_view key, const LocalizationManager::Replacements& replacements = {}) {
  return LocalizationManager::instance().GetText(key, replacements);
}

void Show(const Ref<Button>& button, bool shown) {
  // Switches the object that carries the button, and passes over a button that the template has
  // not got.
  if (button) button->Owner().SetActive(shown);
}

template <class Dialog>
void Open() {
  // Serves dialogs whose Populate takes no arguments; the daily rewards dialog needs some and is
  // therefore opened without this helper. When no dialog comes back, there is nothing to fill.
  if (auto* dialog = ViewManager::instance().StackDialog<Dialog>(/*hideCurrentDialog=*/true))
    dialog->Populate();
}

void ReportFailedRestoration(const std::string& error) {
  DialogHelper::DisplayNarratorAlertDialog(Text("IAPRestorationError", {{"error", error}}), nullptr, {},
                                           /*hideCurrentDialog=*/false);
}

}  // namespace

// --- set-up and refreshing

void MoreHomeScreenPanel::OnStart() {
  // Gathered once, with the inactive ones, so that GetBadgeCount can add them up without a search.
  // A badge that joins the page later is not counted.
  const auto badges = Owner().GetComponentsInChildren<BaseFeatureBadge>(/*includeInactive=*/true);
  m_featureBadges.assign(badges.begin(), badges.end());
}

Routine MoreHomeScreenPanel::Populate(int index) {
  co_await BaseHomeScreenPanel::Populate(index);
  // Stays empty until RefreshSaveButton knows what to say.
  SetText(saveButtonText, "");
  ShowAvailableButtons();
  co_await NextFrame();
}

void MoreHomeScreenPanel::ShowAvailableButtons() {
  // This is asked in Populate and not in OnFrame, so a manager that becomes ready later does not
  // bring out its button by itself.
  Show(dailyRewardsButton, DailyRewardManager::instance().IsReady());
  Show(gameHelpButton, GameHelpManager::instance().IsReady());
  Show(gameNewsButton, GameNewsManager::instance().IsReady());
  Show(languageSelectButton, LocalizationManager::instance().IsReady());
  Show(forumsButton, GameNewsManager::instance().HasForum());
  Show(iOSRestorePurchaseButton, IAPManager::instance().AllowNonConsumablePurchaseRestoration());
  Show(harbindaButton, HarbindaManager::instance().IsHButtonVisible());
  // These four are hidden whatever the platform or the sign-in says.
  for (const auto& button :
       {trophiesButton, iosGameCenterButton, androidGameCenterButton, gameCenterAchievementsButton})
    Show(button, false);
  // Outside the development mode the tools are all hidden, and RefreshTimeTravelButton then has
  // nothing to do.
  for (const auto& tool : {crashFatalButton, crashNonFatalButton, debugButton, resetUserButton, statsButton,
                           timeTravelButton, experimentButton})
    Show(tool, EnvironmentManager::instance().developmentMode());
}

int MoreHomeScreenPanel::GetBadgeCount() const {
  // A badge that has gone since OnStart is passed over; before OnStart the list is empty and the
  // page reports 0.
  int count = 0;
  for (const auto& badge : m_featureBadges)
    if (badge) count += badge->badgeCount();
  return count;
}

void MoreHomeScreenPanel::OnFrame() {
  // Without this test the texts below would be looked up and formatted in every frame.
  if (!m_refreshClock.IsDue()) return;
  RefreshSaveButton();
  RefreshHarbindaButton();
  RefreshTimeTravelButton();
}

void MoreHomeScreenPanel::RefreshSaveButton() {
  const auto& session = SessionManager::instance();
  // Being signed out is tested first and so hides the other states. Both early answers lock the
  // button.
  if (!PlayFabManager::instance().IsClientLoggedIn())
    return ShowSaveState(Text("SaveButton_NotLoggedIn"), /*canSave=*/false);
  if (session.IsSavingUser()) return ShowSaveState(Text("SaveButton_Saving"), /*canSave=*/false);

  const auto seconds = int64_t(session.GetTimeSinceLastSave());
  const std::string time = LocalizationManager::instance().FormatTime(seconds, /*numSignificantUnits=*/1);
  // At 59 seconds the text is SaveButton_JustSaved, at 60 it is SaveButton_LastSave with the time.
  // Whether the button can be pressed follows SECONDS_BETWEEN_SAVES instead, so the text and the
  // button need not change together.
  const std::string text =
      seconds < 60 ? Text("SaveButton_JustSaved") : Text("SaveButton_LastSave", {{"time", time}});
  ShowSaveState(text, seconds >= SECONDS_BETWEEN_SAVES);
}

void MoreHomeScreenPanel::ShowSaveState(const std::string& text, bool canSave) {
  // Text and button are set in one place, so that a new state cannot change one and forget the
  // other.
  if (saveButtonText) saveButtonText->SetText(text);
  if (saveButton) saveButton->SetInteractable(canSave);
}

/// Who is signed in, or why one should be.
void MoreHomeScreenPanel::RefreshHarbindaButton() {
  const auto& publisher = HarbindaManager::instance();
  SetText(harbindaButtonText,
          publisher.isGuest() ? Text("MoreHomeScreenPanel_AccountDetail") : publisher.username());
}

void MoreHomeScreenPanel::RefreshTimeTravelButton() {
  if (!timeTravelButton || !timeTravelButton->IsActive()) return;
  const int64_t seconds = TimeManager::instance().GetTimeTravelDuration();
  // No shift at all reads "Off" rather than a time of zero.
  const std::string offset =
      seconds == 0 ? "Off" : LocalizationManager::instance().FormatTime(seconds, /*numSignificantUnits=*/0);
  SetText(timeTravelButtonText, "Time Travel:\n" + offset);
}

// --- for players

void MoreHomeScreenPanel::OnDailyRewardsButtonClick() {
  if (auto* dialog = ViewManager::instance().StackDialog<DailyRewardsDialog>(/*hideCurrentDialog=*/true))
    dialog->Populate(ORIGIN, /*closeOnClaim=*/false);
}

void MoreHomeScreenPanel::OnForumsButtonClick() {
  // The forum opens from the accept callback, so a tap on the button alone only brings up the
  // question.
  DialogHelper::DisplayAcceptDialog({.titleText = Text("ConfirmTitle_GoToForums"),
                                     .messageText = Text("ConfirmMessage_GoToForums"),
                                     .acceptButtonText = Text("ConfirmDialog_GoToForumsAcceptButton"),
                                     .acceptButtonCallback = [] { GameNewsManager::instance().OpenForum(); },
                                     .cancelButtonText = Text("ConfirmDialog_GoToForumsCancelButton")},
                                    /*hideCurrentDialog=*/true);
}

void MoreHomeScreenPanel::OnGameHelpButtonClick() {
  DialogHelper::DisplayGameHelpDialog("", /*disablePagination=*/false);
}

void MoreHomeScreenPanel::OnGameNewsClick() {
  Open<GameNewsDialog>();
}

void MoreHomeScreenPanel::OnInboxClick() {
  Open<InboxDialog>();
}

void MoreHomeScreenPanel::OnInventoryButtonClick() {
  Open<InventoryDialog>();
}

void MoreHomeScreenPanel::OnLanguageSelectButtonClick() {
  Open<LanguageSelectDialog>();
}

void MoreHomeScreenPanel::OnLocalPrefsButtonClick() {
  Open<LocalPrefsDialog>();
}

void MoreHomeScreenPanel::OnTrophiesButtonClick() {
  TrackNavActionEvent(ORIGIN, "", "", "", "clicked");
  DialogHelper::DisplayTrophiesDialog(ORIGIN, {"Default"}, /*hideCurrentDialog=*/true);
}

// --- the save and the accounts

void MoreHomeScreenPanel::OnSaveButtonClick() {
  // A running save is left alone. The button may still be open to taps then, as its state is
  // renewed only when the refresh clock is due.
  if (SessionManager::instance().IsSavingUser()) return;
  const auto& backend = PlayFabManager::instance();
  if (!backend.initialized || !backend.IsClientLoggedIn()) {
    DialogHelper::DisplayAlertDialog("CloudSave_NotLoggedIn", LocalizationManager::Replacements(), {});
    return;
  }
  // Locks the button now instead of at the next refresh, which closes the gap in which a second
  // tap could come. Later refreshes judge its state anew.
  ShowSaveState(Text("SaveButton_Saving"), /*canSave=*/false);
  SessionManager::instance().SaveUserImmediately();
}

void MoreHomeScreenPanel::OnGameCenterButtonClick() {
  // There are three cases: without a connection the login comes up, a connected player on Android
  // is asked about signing out, and a connected one elsewhere gets no dialog.
  if (!Quorvane::PlatformBindings::IsUserGCConnected()) {
    Quorvane::PlatformBindings::PresentGameCenterLogin();
  } else if (Quorvane::PlatformUtil::isAndroid()) {
    NarratorConfirmDialog::Options question;
    question.messageText = Text("ConfirmMessage_AndroidGameCenterLogout");
    // The answer comes later and changes a button of this page, so the callback is tied to the
    // page by Bound.
    question.acceptButtonCallback = Bound(*this, [this] { SignOutOfGameCenter(); });
    DialogHelper::DisplayNarratorConfirmDialog(std::move(question), /*hideCurrentDialog=*/true);
  }
  if (Quorvane::PlatformUtil::isIPhone()) Show(iosGameCenterButton, false);
}

void MoreHomeScreenPanel::SignOutOfGameCenter() {
  Quorvane::PlatformBindings::SignOutOfGameCenter();
  // The achievements need the account that has just been signed out, so their button goes with it.
  Show(gameCenterAchievementsButton, false);
}

void MoreHomeScreenPanel::OnGameCenterAchievementsButtonClick() {
  Quorvane::PlatformBindings::ShowGameCenterAchievements();
}

void MoreHomeScreenPanel::OnHarbindaButtonClick() {
  // The tutorial has the first turn; the registration box comes only when it did not start.
  if (!TutorialManager::instance().TryActivateTutorial("Harbinda"))
    HarbindaManager::instance().ShowRegistrationBox();
}

void MoreHomeScreenPanel::OnIOSRestorePurchaseClick() {
  TrackNavActionEvent(ORIGIN, "IOSRestorePurchaseButton", "", "clicked");
  // Captures nothing of this page, so the restoration can still report back after the page has
  // gone.
  const auto restore = [] {
    IAPManager::instance().RestoreNonConsumablePurchases(
        ValueMap{{"origin", ORIGIN}}, OnISORestorationPurchaseSuccess, ReportFailedRestoration);
  };
  DialogHelper::DisplayNarratorAlertDialog(Text("IAPRestorationRequest"), nullptr, restore,
                                           /*hideCurrentDialog=*/false);
}

void MoreHomeScreenPanel::OnISORestorationPurchaseSuccess(const IAPPurchase& purchase) {
  const std::string failure = "Failed to record player_restore_non_consumable_item playfab event; ";
  // This callback only records the restoration and hands out nothing itself. The event carries the
  // bundle's name, not the product id, so a product without a bundle is logged as an error and
  // leaves no event.
  const auto bundle = IAPManager::instance().GetBundleConfigByProductId(purchase.productId);
  if (!bundle) return Log::Error(failure + "missing iapBundleConfig for product id : " + purchase.productId);
  PlayFabManager::instance().WritePlayerEvent("player_restore_non_consumable_item",
                                              ValueMap{{"IAPBundleName", bundle->name}});
}

// --- for developers

void MoreHomeScreenPanel::OnCrashFatalButtonClick() {
  CrashlyticsManager::instance().Crash();
}

void MoreHomeScreenPanel::OnCrashNonFatalButtonClick() {
  CrashlyticsManager::instance().ThrowNonFatal();
}

void MoreHomeScreenPanel::OnDebugButtonClick() {
  Open<DebugDialog>();
}

void MoreHomeScreenPanel::OnResetUserClick() {
  const auto reset = Bound(*this, [this] {
    // Input goes off before the reset begins, so that no other button of the page can be pressed
    // while it runs.
    DisableSelectableComponents();
    SessionManager::instance().ResetUser();
  });
  DialogHelper::DisplayConfirmDialog({.titleText = Text("ConfirmTitle_ResetUser"),
                                      .messageText = Text("ConfirmMessage_ResetUser"),
                                      .acceptButtonCallback = reset},
                                     /*hideCurrentDialog=*/false);
}

void MoreHomeScreenPanel::OnTimeTravelButtonClick() {
  Open<TimeTravelDialog>();
}

void MoreHomeScreenPanel::OnStatsButtonClick() {
  Open<StatsDialog>();
}

void MoreHomeScreenPanel::OnExperimentButtonClick() {
  Open<ExperimentDialog>();
}

// --- its navigation button

SceneObject* MoreHomeScreenPanelFeatureButton::TryGetDooberTarget(const std::string& dooberName) {
  // With an icon, "Item_Coin" gives the icon's object, while "Coin" gives null; without an icon
  // the result is null for both.
  return dooberName.starts_with("Item_") && iconImage ? &iconImage->Owner() : nullptr;
}
