/*
 * Runs the cycle of video offers: an entry of the loot table is rolled and offered, and once its
 * time is up or its reward is paid, a cooldown leads to the next roll. The state lives in the
 * player save as an index, a viewed flag and two start times. An active entry without the flag
 * waits to be opened, with the flag its time is running, and the flag without an entry means
 * cooldown. TryUpdateAdHocRewardState moves the cycle on, while the button starts the offer's time
 * and the video.
 */
#include "services/ads/AdHocVideoRewardManager.h"

#include <limits>

#include "economy/conditions/PrerequisiteHelper.h"
#include "economy/conditions/RegisterFeature.h"
#include "economy/loot/LootHelper.h"
#include "foundation/time/TimeHelper.h"
#include "foundation/time/TimeManager.h"
#include "save/user/UserManager.h"
#include "services/ads/RewardVideoManager.h"

REGISTER_TYPE(AdHocVideoRewardConfig)
REGISTER_FEATURE(AdHocVideoRewardManager)

static std::shared_ptr<IReward> GetReward(const LootOddsConfig* entry) {
  return entry && entry->loot ? entry->loot->GetReward() : nullptr;
}

void AdHocVideoRewardManager::OnFrame() {
  // Without a save there is no state to move on, and each getter would warn about it.
  if (m_pace.IsDue() && UserManager::instance().HasUser()) TryUpdateAdHocRewardState();
}

void AdHocVideoRewardManager::BuildState() {
  // Either sign shows that the cycle has already begun. The flag alone means a cooldown, which a
  // fresh roll at this point would cut short.
  if (GetAdHocVideRewardOfferViewed() || GetActiveLootOdds())
    TryUpdateAdHocRewardState();
  else if (!TryRollForNextLootOddsReward())
    Log::Warning("Failed to set ad hoc video reward for the first time", this);
}

// --- configuration

bool AdHocVideoRewardManager::IsEnabled() const {
  return m_config && PrerequisiteHelper::CheckPrerequisites(m_config->prereqs);
}

std::string AdHocVideoRewardManager::GetLootTableName() const {
  return m_config ? m_config->lootTableName : "";
}

std::shared_ptr<LootTableConfig> AdHocVideoRewardManager::GetLootTableConfig() const {
  return m_config ? LootHelper::GetLootTableConfig(m_config->lootTableName) : nullptr;
}

int AdHocVideoRewardManager::GetOfferPeriod() const {
  return m_config ? m_config->offerPeriod : 0;
}

int AdHocVideoRewardManager::GetCooldownPeriod() const {
  return m_config ? m_config->cooldownPeriod : 0;
}

float AdHocVideoRewardManager::GetFeatureButtonFidgetDelayTime() const {
  return m_config ? float(m_config->fidgetDelayTime) : std::numeric_limits<float>::max();
}

// --- the offer

std::shared_ptr<LootOddsConfig> AdHocVideoRewardManager::GetActiveLootOdds() const {
  const auto table = GetLootTableConfig();
  // Without a config or a table no offer is active, whatever index the save holds.
  return table ? table->GetLootOddsByIndex(UserManager::instance().GetAdHocAdsLootOddsIndex()) : nullptr;
}

std::string AdHocVideoRewardManager::GetLocalizedAdVideoReward() const {
  const auto reward = GetReward(GetActiveLootOdds().get());
  return reward ? reward->Localize(1) : "";
}

bool AdHocVideoRewardManager::GetAdHocVideRewardOfferViewed() const {
  return UserManager::instance().GetFlag(AD_HOC_VIDEO_REWARD_OFFER_VIEWED);
}

void AdHocVideoRewardManager::SetAdHocVideRewardOfferViewed(bool value) {
  UserManager::instance().SetFlag(AD_HOC_VIDEO_REWARD_OFFER_VIEWED, value);
}

// --- its clocks

int64_t AdHocVideoRewardManager::GetOfferPeriodStartTimestamp() const {
  return UserManager::instance().GetTimer(AD_HOC_VIDE_REWARD_OFFER_START_TIMESTAMP);
}

void AdHocVideoRewardManager::SetOfferPeriodStartTimestamp(int64_t time) {
  UserManager::instance().SetTimer(AD_HOC_VIDE_REWARD_OFFER_START_TIMESTAMP, time);
}

int64_t AdHocVideoRewardManager::GetCooldownPeriodStartTimestamp() const {
  return UserManager::instance().GetTimer(AD_HOC_VIDE_REWARD_COOLDOWN_START_TIMESTAMP);
}

void AdHocVideoRewardManager::SetCooldownPeriodStartTimestamp(int64_t time) {
  UserManager::instance().SetTimer(AD_HOC_VIDE_REWARD_COOLDOWN_START_TIMESTAMP, time);
}

int64_t AdHocVideoRewardManager::GetRemainingOfferTime() const {
  // Falls below zero once the offer is over, so callers test for less than 1. With a period of
  // 3600, an offer is still open after 3599 seconds with 1 left, and over after 3600 with 0.
  return GetOfferPeriod() - TimeHelper::GetTimeElapsedSinceEvent(GetOfferPeriodStartTimestamp());
}

int64_t AdHocVideoRewardManager::GetRemainingCooldowmTime() const {
  return GetCooldownPeriod() - TimeHelper::GetTimeElapsedSinceEvent(GetCooldownPeriodStartTimestamp());
}

bool AdHocVideoRewardManager::CanOfferPeriodExpire() const {
  // An offer that has not been viewed does not expire, however long it waits.
  return GetAdHocVideRewardOfferViewed() && GetActiveLootOdds() && GetRemainingOfferTime() < 1;
}

bool AdHocVideoRewardManager::CanCooldownPeriodExpire() const {
  return GetAdHocVideRewardOfferViewed() && !GetActiveLootOdds() && GetRemainingCooldowmTime() < 1;
}

// --- the cycle

bool AdHocVideoRewardManager::TryRollForNextLootOddsReward() {
  UserManager::instance().SetAdHocAdsLootOddsIndex(
      LootHelper::RollForLootOddsConfigIndex(GetLootTableConfig()));
  // Reads back the index that was just stored, so a roll that names no entry of the table counts
  // as failed. The viewed flag is then left as it was: if it was set, the cycle still counts as in
  // cooldown and a later update can roll again.
  if (!GetActiveLootOdds()) return false;
  SetAdHocVideRewardOfferViewed(false);
  // Raised after the index and the flag are set, because the button reads both at once. With the
  // old flag it would show a countdown for an offer that nobody has opened.
  onActiveAdHocRewardStatusChange();
  return true;
}

void AdHocVideoRewardManager::StartOfferTimeReward() {
  // An offer that was already viewed keeps its first start time, so a second look gains no time.
  if (!GetActiveLootOdds() || GetAdHocVideRewardOfferViewed()) return;
  SetOfferPeriodStartTimestamp(TimeManager::instance().GetServerTime());
  SetAdHocVideRewardOfferViewed(true);
}

bool AdHocVideoRewardManager::TryWatchAdHocVideForReward(std::shared_ptr<LootOddsConfig> lootOddsConfig,
                                                         ListIRewardDelegate onVideoRewardGrantSuccess,
                                                         StringDelegate onVideoRewardGrantFailed) {
  // Captures by value, so the entry and both callbacks live until the video is over, even if the
  // offer has changed by then.
  const auto grant = [=, this](const std::string&, bool success) {
    GrantAdHocVideReward(lootOddsConfig.get(), success, onVideoRewardGrantSuccess, onVideoRewardGrantFailed);
  };
  return RewardVideoManager::instance().TryDisplayRewardVideo(REWARD_VIDEO_NAME, Bound(*this, grant));
}

void AdHocVideoRewardManager::GrantAdHocVideReward(const LootOddsConfig* lootOddsConfig, bool success,
                                                   const ListIRewardDelegate& onVideoRewardGrantSuccess,
                                                   const StringDelegate& onVideoRewardGrantFailed) {
  const auto reward = GetReward(lootOddsConfig);
  if (!reward && onVideoRewardGrantFailed) onVideoRewardGrantFailed("RewardGrant");
  // With a reward but no success this ends quietly: neither callback is called, and the offer
  // stays with its time running on.
  if (!reward || !success) return;

  // The reward is paid for the entry that was on offer when the video began, even if that offer
  // has run out meanwhile. What is on offer now matters only for the dismissal below.
  const Rewards applied = reward->Apply(/*applicationCount=*/1, /*displayMessage=*/true, nullptr);
  // While the phone slept over the video, the next offer may have come.
  const bool isStillOnOffer = lootOddsConfig == GetActiveLootOdds().get() && GetAdHocVideRewardOfferViewed();
  // Comparing entries alone would not do, since the next roll may pick the same one. Its viewed
  // flag is cleared by the roll, and so a new offer that is still unopened is kept.
  if (isStillOnOffer) DismissAdHocReward();
  if (onVideoRewardGrantSuccess) onVideoRewardGrantSuccess(applied);
}

void AdHocVideoRewardManager::DismissAdHocReward() {
  UserManager::instance().SetAdHocAdsLootOddsIndex(-1);
  // The setter of the index queues no save, so this one also gets the cleared index written.
  SetCooldownPeriodStartTimestamp(TimeManager::instance().GetServerTime());
  onActiveAdHocRewardStatusChange();
}

bool AdHocVideoRewardManager::TryUpdateAdHocRewardState() {
  // A start that lies far ahead, as after the date was set back, would stretch the cooldown well
  // beyond its period. Zero lets it count from the distant past instead.
  if (TimeHelper::IsFarAhead(GetCooldownPeriodStartTimestamp(), GetCooldownPeriod()))
    SetCooldownPeriodStartTimestamp(0);
  // Whenever the last cooldown began: the date may have been set back since.
  if (CanOfferPeriodExpire()) return EndExpiredOffer();
  return CanCooldownPeriodExpire() && TryRollForNextLootOddsReward();
}

/// The cooldown counts from the offer's end, however long the game was closed since.
bool AdHocVideoRewardManager::EndExpiredOffer() {
  const int64_t offerEnd = GetOfferPeriodStartTimestamp() + GetOfferPeriod();
  // With a start at 1000, an offer period of 3600 and a cooldown of 7200, the offer ends at 4600.
  // A player who returns at 5600 still has 6200 seconds of cooldown left; one who returns at 11800
  // or later gets the next roll at once.
  if (TimeHelper::GetTimeElapsedSinceEvent(offerEnd) >= GetCooldownPeriod())
    return TryRollForNextLootOddsReward();
  DismissAdHocReward();
  // Has to follow DismissAdHocReward, which has just stored the present time as the start of the
  // cooldown.
  SetCooldownPeriodStartTimestamp(offerEnd);
  return true;
}
