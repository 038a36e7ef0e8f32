/*
 * Opens the ad service's wall for the player and turns the credits earned there into inbox
 * rewards. Credits wait in a queue of AdPlatformManager until a save is loaded; each is then
 * checked, noted by id in the user's tags and granted. Its id stays in m_unconfirmedCreditIds
 * until a save is started for it, and the service gets the confirmation from the callback of that
 * save. Grant, save, confirm is the order that everything here depends on. For a while after the
 * wall was opened, OnFrame also polls for late credits.
 */
#include "services/ads/OfferWallManager.h"

#include <climits>

#include "content/texts/LocalizationManager.h"
#include "economy/conditions/PrerequisiteHelper.h"
#include "economy/conditions/RegisterFeature.h"
#include "economy/conditions/time/EndPrerequisite.h"
#include "economy/resources/ResourceName.h"
#include "economy/resources/ResourceReward.h"
#include "economy/rewards/RewardHelper.h"
#include "engine/core/Random.h"
#include "foundation/config/JsonUtil.h"
#include "foundation/startup/GameManager.h"
#include "foundation/time/TimeHelper.h"
#include "foundation/time/TimeManager.h"
#include "rewards/inbox/InboxReward.h"
#include "rewards/inbox/InboxTag.h"
#include "save/analytics/AnalyticsHelper.h"
#include "save/analytics/EconomyAnalyticsEvent.h"
#include "save/backend/PlayFabManager.h"
#include "save/session/SessionManager.h"
#include "save/user/UserManager.h"
#include "services/ads/AdPlatformManager.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(OfferWallConfig)
REGISTER_FEATURE(OfferWallManager)

namespace {

/// The oldest ids are forgotten. They were confirmed long ago, and the service no longer reports them.
constexpr size_t MAX_GRANTED_CREDITS_LENGTH = 1024;
// Bounds how much of the tag one id can take. With its brackets a mark has at most 66 characters,
// so the latest 15 always fit whole: 15 * 66 = 990, while a sixteenth could reach 1056 and be cut.
constexpr size_t MAX_CREDIT_ID_LENGTH = 64;

std::string GetPlayer() {
  return UserManager::instance().GetTag(OfferWallManager::OFFERWALL_PLAYER);
}

/// False for one that is noted already.
bool TryNoteAsGranted(const std::string& creditId) {
  auto& user = UserManager::instance();
  // The brackets make the search match whole ids: "[12]" is not found in "[123]". New marks go in
  // front, so the cut at the maximum length hits the oldest, and a mark that has lost its closing
  // bracket matches nothing any more.
  const std::string mark = '[' + creditId + ']';
  const std::string granted = user.GetTag(OfferWallManager::OFFERWALL_GRANTED_CREDITS);
  if (granted.find(mark) != granted.npos) return false;
  return user.SetTag(OfferWallManager::OFFERWALL_GRANTED_CREDITS,
                     (mark + granted).substr(0, MAX_GRANTED_CREDITS_LENGTH));
}

void Grant(int credits) {
  const auto reward = std::make_shared<InboxReward>();
  reward->reward = std::make_shared<ResourceReward>(ResourceName::PREMIUM, credits);
  reward->tags = {InboxTag::OFFERWALL_CREDIT_REWARD};

  Quorvane::EconomyAnalyticsEvent row;
  row.type = "OfferWall";
  row.AddRewards(RewardHelper::ApplyRewards({reward}, /*applicationCount=*/1, /*displayMessages=*/true));
  Quorvane::AnalyticsHelper::TrackEvent(row);
  PlayFabManager::instance().WritePlayerEvent("player_credited_offerwall",
                                              ValueMap{{"Rewards", JsonUtil::ToValue(Rewards{reward})}});
}

void DisplayAlert(const std::string& key, std::shared_ptr<const NarratorPanel::Options> narrator) {
  const auto& texts = LocalizationManager::instance();
  NarratorConfirmDialog::Options options;
  options.messageText = texts.GetPrefixedText("AlertMessage_", key);
  options.acceptButtonText = texts.GetText("Ok");
  options.narratorOptions = std::move(narrator);
  DialogHelper::DisplayNarratorAlertDialog(std::move(options), /*hideCurrentDialog=*/false);
}

}  // namespace

void OfferWallManager::OnCreate() {
  AdPlatformManager::offerWallOpenedEvent.Add(*this, &OfferWallManager::OfferWallOpened);
  AdPlatformManager::offerWallClosedEvent.Add(*this, &OfferWallManager::OfferWallClosed);
  AdPlatformManager::offerWallShowFailedEvent.Add(*this, &OfferWallManager::OfferWallShowFailed);
  // Credits are handled as soon as they are announced; OnFrame picks up those that came while no
  // save was loaded.
  AdPlatformManager::offerWallCreditedEvent.Add(*this, &OfferWallManager::ProcessOfferWallCredits);
  AdPlatformManager::offerWallGetCreditsFailedEvent.Add(*this, &OfferWallManager::GetOfferWallCreditsFailed);
}

void OfferWallManager::OnFrame() {
  if (!IsSaveLoaded()) return;
  // This runs even when the wall is disabled, so that credits earned earlier still arrive.
  // Granting comes before confirming, which lets the ids of this frame go out with a save that
  // already holds their rewards.
  ProcessOfferWallCredits();
  ConfirmCreditsOnceSaved();
  if (IsEnabled()) PollOfferWallForCredits();
}

void OfferWallManager::ReadConfig() {
  if (!m_config) Log::Warning("Unable to load offer wall config.", this);
}

void OfferWallManager::ClearState() {
  m_unconfirmedCreditIds.clear();  // writing the next save says nothing about them
}

// --- configuration

bool OfferWallManager::IsEnabled() const {
  return m_config && PrerequisiteHelper::CheckPrerequisites(m_config->enablePrereqs);
}

bool OfferWallManager::IsOfferWallAvailable() const {
  return IsEnabled() && AdPlatformManager::instance().isOfferWallAvailable();
}

bool OfferWallManager::IsPromoActive() const {
  // IsOfferWallAvailable is true only with a configuration, so m_config can be read after it.
  return IsOfferWallAvailable() && m_config->promoBonus > 0 &&
         PrerequisiteHelper::CheckPrerequisites(m_config->promoPrereqs);
}

int64_t OfferWallManager::GetPromoTimeLeft() const {
  const auto end = PrerequisiteHelper::GetPrerequisite<EndPrerequisite>(GetPromoPrerequisites());
  return end && end->GetTimestamp() > 0 ? TimeHelper::GetTimeRemainingUntilEvent(end->GetTimestamp()) : 0;
}

int OfferWallManager::GetPromoBonus() const {
  return m_config ? m_config->promoBonus : 0;
}

int OfferWallManager::GetMaxFailedAlerts() const {
  // Without a configuration there is no limit on the alerts.
  return m_config ? m_config->maxFailedAlerts : INT_MAX;
}

int OfferWallManager::GetPollingCheckInterval() const {
  return m_config ? m_config->pollingCheckInterval : INT_MAX;
}

int OfferWallManager::GetPollingEngagementInterval() const {
  return m_config ? m_config->pollingEngagementInterval : INT_MAX;
}

Prerequisites OfferWallManager::GetEnablePrerequisites() const {
  return m_config ? m_config->enablePrereqs : Prerequisites();
}

Prerequisites OfferWallManager::GetPromoPrerequisites() const {
  return m_config ? m_config->promoPrereqs : Prerequisites();
}

// --- the wall

void OfferWallManager::DisplayOfferWall(const std::string& trackingOrigin) {
  if (GetPlayer().empty()) {
    UserManager::instance().SetTag(OFFERWALL_PLAYER, Random::SecureHex(8));
    SessionManager::instance().SaveUserImmediately();  // it is the only way to what they are about to earn
  }
  AdPlatformManager::instance().ShowOfferWall(trackingOrigin, GetPlayer());
}

void OfferWallManager::OfferWallOpened() {
  // Done before the save is checked, because the handlers for closing and for a failed opening
  // turn the camera on again in any case.
  ViewManager::instance().SetMainCameraEnabled(false);
  if (!IsSaveLoaded()) return;
  UserManager::instance().SetTimer(LAST_OFFERWALL_ENGAGEMENT_TIMESTAMP,
                                   TimeManager::instance().GetServerTime());
  SessionManager::instance()
      .SaveUserImmediately();  // errands lead out of the game, which may not outlive them
}

void OfferWallManager::OfferWallClosed() {
  // The player is told of a delay only when no credit is queued; otherwise the reward is about to
  // appear.
  if (MayDisplayAlert() && AdPlatformManager::instance().GetOfferWallCreditQueueCount() < 1)
    DisplayAlert("OfferWallCreditDelay", CommonNarrator::DEFAULT_HAPPY);
  ViewManager::instance().SetMainCameraEnabled(true);
}

void OfferWallManager::OfferWallShowFailed() {
  TryDisplayFailedAlert("OfferWallUnavailable");
  ViewManager::instance().SetMainCameraEnabled(true);
}

void OfferWallManager::GetOfferWallCreditsFailed() {
  TryDisplayFailedAlert("OfferWallCreditFailed");
}

void OfferWallManager::TryDisplayFailedAlert(const std::string& key) {
  // An alert that may not be shown now does not use up the allowance, as the counter rises only
  // after a display. With maxFailedAlerts at 2, the third failure stays silent.
  if (!MayDisplayAlert() || m_failedAlertsDisplayed >= GetMaxFailedAlerts()) return;
  DisplayAlert(key, CommonNarrator::DEFAULT_SAD);
  ++m_failedAlertsDisplayed;
}

bool OfferWallManager::MayDisplayAlert() const {
  return IsSaveLoaded() && ViewManager::MayTakeTime();
}

// --- credits

bool OfferWallManager::IsSaveLoaded() const {
  return initialized && GameManager::IsReady() && SessionManager::instance().initialized &&
         UserManager::instance().HasUser();
}

void OfferWallManager::PollOfferWallForCredits() {
  auto& platform = AdPlatformManager::instance();
  const int64_t now = TimeManager::instance().GetServerTime();
  const int interval = GetPollingCheckInterval();
  // With an interval of 30 and a last poll at 1000, second 1030 is still early and 1031 is not.
  // The IsFarAhead test keeps a last poll that lies far in the future from blocking the polls
  // until the clock has caught up.
  const bool isEarly =
      now - m_lastOfferWallPoll <= interval && !TimeHelper::IsFarAhead(m_lastOfferWallPoll, interval);
  if (platform.isOfferWallOpened() || isEarly) return;

  const int64_t engagement = UserManager::instance().GetTimer(LAST_OFFERWALL_ENGAGEMENT_TIMESTAMP);
  // With an engagement interval of 600 and an opening at 1000, credits are asked for up to second
  // 1599. A player who has never opened the wall has no timer above 0 and causes no request.
  if (engagement > 0 && now - engagement < GetPollingEngagementInterval())
    platform.PollOfferWall(GetPlayer());
  // Noted even when nothing was asked, so the engagement is looked at once per interval and not in
  // every frame.
  m_lastOfferWallPoll = now;
}

void OfferWallManager::ProcessOfferWallCredits() {
  if (!IsSaveLoaded()) return;
  while (const auto credit = AdPlatformManager::instance().DequeueNextOfferWallCredit())
    ProcessOfferWallCredit(*credit);
}

void OfferWallManager::ProcessOfferWallCredit(const Value& creditData) {
  const Value& player = creditData["player"];
  // Returning before the id is collected leaves a foreign credit unconfirmed. A record that names
  // no player is accepted.
  if (!player.IsNull() && player.ToText() != GetPlayer())  // the service keeps it for its owner
    return Log::Warning("Cannot grant offer wall credit; it belongs to another player.", this);

  const std::string id = creditData["id"].ToText();
  // Collected before the amount is examined, so that empty, malformed and already granted records
  // are confirmed too; otherwise the service would go on reporting them.
  if (!id.empty()) m_unconfirmedCreditIds.push_back(id);

  const Value& amount = creditData["credits"];
  if (amount.IsNull() || amount.ToText() == "0") return;
  // An amount that is neither number nor text becomes 0 and fails the range check below. An amount
  // of 1,000,000 still passes, 1,000,001 does not.
  const int credits = amount.IsNumber() || amount.IsText() ? amount.ToInt() : 0;
  if (credits < 1 || credits > MAX_CREDITS || id.size() > MAX_CREDIT_ID_LENGTH)
    return Log::Warning("Cannot grant offer wall credit; the record is malformed.", this);
  // A credit that is reported again finds its mark and is not granted a second time. Mark and
  // reward change the same user data, so one save carries both.
  if (id.empty() || TryNoteAsGranted(id)) Grant(credits);
}

/// When the write fails, the service reports them again.
void OfferWallManager::ConfirmCreditsOnceSaved() {
  auto& session = SessionManager::instance();
  // A save that is already running may have started before the latest grant, so its success would
  // prove nothing about these ids. They wait for a save of their own.
  if (m_unconfirmedCreditIds.empty() || session.IsSavingUser()) return;
  // The exchange empties the list before the save begins: ids that arrive meanwhile wait for the
  // next one. After a failed write these are gone from memory, but the repeated report collects
  // them again.
  session.SaveUserImmediately([ids = std::exchange(m_unconfirmedCreditIds, {})] {
    for (const std::string& id : ids) AdPlatformManager::instance().ConfirmOfferWallCredit(id);
  });
}
