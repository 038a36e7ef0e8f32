/*
 * Runs the gacha boxes: it finds their configuration, tracks the player's progress in saved
 * GachaBoxModel objects and carries out pulls. PullGachaBox is the centre: it validates, draws
 * through the model, takes the costs, applies the rewards, gives the completion item when the box
 * is empty, then saves, reports and shows the result. The video flow remembers a box, waits for
 * the video's completion event and ends in the same PullGachaBox. Items won elsewhere enter
 * through TryDisplayRewardsDialogAndSyncGachaBox, which brings the counts in line with what the
 * player owns.
 */
#include "economy/gacha/GachaBoxManager.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "economy/Amounts.h"
#include "economy/Entries.h"
#include "economy/SavedModels.h"
#include "economy/conditions/PrerequisiteHelper.h"
#include "economy/conditions/RegisterFeature.h"
#include "economy/costs/CostHelper.h"
#include "economy/gacha/GachaBoxModel.h"
#include "economy/items/ItemManager.h"
#include "economy/items/ItemReward.h"
#include "economy/rewards/RewardHelper.h"
#include "economy/statistics/StatisticManager.h"
#include "economy/statistics/StatisticName.h"
#include "engine/core/Log.h"
#include "foundation/time/TimeHelper.h"
#include "foundation/time/TimeManager.h"
#include "modes/events/UserEventManager.h"
#include "save/analytics/AnalyticsHelper.h"
#include "save/analytics/EconomyAnalyticsEvent.h"
#include "save/session/SessionManager.h"
#include "save/user/UserModel.h"
#include "services/ads/AdPlatformManager.h"

REGISTER_FEATURE(GachaBoxManager)

void GachaBoxManager::OnCreate() {
  // The event also reports other videos, so the handler filters by name.
  AdPlatformManager::rewardVideoViewCompleteEvent.Add(*this, &GachaBoxManager::RewardVideoViewComplete);
}

void GachaBoxManager::ReadConfig() {
  m_pullAmount.Reset();
}

void GachaBoxManager::Warn(const std::string& message) const {
  Log::Warning("GachaBoxManager: " + message, this);
}

// --- configuration

bool GachaBoxManager::IsEnabled() const {
  return m_config && PrerequisiteHelper::CheckPrerequisites(m_config->prereqs);
}

auto GachaBoxManager::GetGachaBoxConfigs() const -> std::vector<Box> {
  // Without a config this is an empty list, so the lookups built on it need no null check of their
  // own.
  return m_config ? m_config->gachaBoxes : std::vector<Box>();
}

auto GachaBoxManager::GetGachaBoxConfig(int index) const -> Box {
  return Entries::At(GetGachaBoxConfigs(), index);
}

auto GachaBoxManager::GetGachaBoxConfig(const std::string& gachaBoxName) const -> Box {
  return gachaBoxName.empty() ? nullptr : Entries::Named(GetGachaBoxConfigs(), gachaBoxName);
}

auto GachaBoxManager::GetGachaBoxConfigByItemRewardName(const std::string& itemName) const -> Box {
  // The box item found inside serves as the condition, and the first box with a match wins when
  // several grant the same item.
  return Entries::FirstOf<GachaBoxConfig>(GetGachaBoxConfigs(), [&](const GachaBoxConfig& box) {
    return box.GetBoxItemConfigByItemRewardName(itemName);
  });
}

auto GachaBoxManager::GetGachaBoxItemConfigByItemRewardName(const std::string& itemName) const -> Item {
  const Box box = GetGachaBoxConfigByItemRewardName(itemName);
  return box ? box->GetBoxItemConfigByItemRewardName(itemName) : nullptr;
}

bool GachaBoxManager::IsCompletionItem(const Item& item, const std::string& gachaBoxName) const {
  const Box box = GetGachaBoxConfig(gachaBoxName);
  // Compared by name, so a different object with the same name counts too.
  return item && box && box->completionItem && box->completionItem->name == item->name;
}

// --- the player's progress

auto GachaBoxManager::GetGachaBoxes() const -> GachaBoxes* {
  return SavedModels::GetField(&UserModel::gachaBoxes);
}

std::shared_ptr<GachaBoxModel> GachaBoxManager::GetGachaBox(const std::string& gachaBoxName) const {
  // Despite being const, this can add a model to the save: a mere query for a box not yet touched
  // creates its entry. Callers still have to handle null, as for an empty name.
  return gachaBoxName.empty() ? nullptr : SavedModels::FindOrAdd(GetGachaBoxes(), gachaBoxName);
}

bool GachaBoxManager::IsGachaBoxCompleted(const std::string& gachaBoxName) const {
  const auto progress = GetGachaBox(gachaBoxName);
  return progress && progress->completed;
}

int GachaBoxManager::GetConsecutiveCommonPulls(const std::string& gachaBoxName) const {
  const auto progress = GetGachaBox(gachaBoxName);
  return progress ? progress->consecutiveCommonPulls : 0;
}

int GachaBoxManager::GetTotalPulls(const std::string& gachaBoxName) const {
  const Box box = GetGachaBoxConfig(gachaBoxName);
  // A fresh model has nothing pulled, so its copies left are the whole content of the box.
  return box ? GachaBoxModel().CountCopiesLeft(*box) : 0;
}

int GachaBoxManager::GetPullsLeft(const std::string& gachaBoxName) const {
  const Box box = GetGachaBoxConfig(gachaBoxName);
  // The config is looked up first, so an unknown box name adds no model to the save.
  const auto progress = box ? GetGachaBox(gachaBoxName) : nullptr;
  return progress ? progress->CountCopiesLeft(*box) : 0;
}

int GachaBoxManager::GetPullsLeftForBoxItem(const Item& item, const std::string& gachaBoxName) const {
  const auto progress = GetGachaBox(gachaBoxName);
  return item && progress ? progress->CountCopiesLeft(*item) : 0;
}

// --- pulling

void GachaBoxManager::IncrementPullAmount() {
  // Stepped before the callbacks, so that listeners read the new choice.
  m_pullAmount.Step();
  pullAmountUpdatedCallbacks();
}

int GachaBoxManager::PullGachaBox(const Box& box, int requestedPulls, bool isFree, bool nonCommonPull) {
  if (!CanPull(box, requestedPulls, isFree)) return 0;
  const auto progress = GetGachaBox(box->name);
  // Asking for 10 with 3 copies left makes 3 pulls, and 3 are paid for. CanPull has by then
  // checked the price of all 10.
  const int pulls = std::min(requestedPulls, progress->CountCopiesLeft(*box));
  if (pulls < requestedPulls)
    Warn(fmt::format("requested {} pulls, but only {} pulls left. Capping.", requestedPulls, pulls));

  GachaBoxItemAmounts drawn;
  for (int pull = 0; pull < pulls; ++pull) {
    // Each draw changes the model at once, so the next one sees a smaller box. Equal items are
    // added up: A, B, A becomes A 2 and B 1, and each item's rewards are then applied once with
    // its number of copies.
    if (const Item item = progress->Draw(*box, nonCommonPull))
      ++drawn[item];
    else
      Warn("Something went wrong, unable to pull anything.");
  }

  Quorvane::EconomyAnalyticsEvent row;
  row.type = "PullGachaBox";
  // Described after the draws, so pullsSoFar includes them: with 20 copies in a full box, 5 gone
  // before and 3 drawn now, it is 8.
  row.context = DescribePull(*box, pulls, nonCommonPull);
  if (!isFree && pulls > 0) row.AddCosts(CostHelper::DeductCosts(box->costs, pulls));
  for (const auto& [item, copies] : drawn)
    row.AddRewards(RewardHelper::ApplyRewards(item->rewards, copies, /*displayMessages=*/true));
  // Has to follow the draws, as it checks whether they emptied the box.
  row.AddRewards(CompleteIfEmpty(*box, *progress));

  if (pulls > 0) StatisticManager::instance().ModifyStatistic(StatisticName::GACHA_PULL, pulls);
  // Saved once costs, rewards, the completion item and the statistic are all in place, so that
  // they go into the save together.
  SessionManager::instance().SaveUser();
  Quorvane::AnalyticsHelper::TrackEvent(row);
  gachaBoxPulledCallbacks();

  // For the dialog only; the completion item's rewards were applied by CompleteIfEmpty above.
  if (progress->completed && box->completionItem) drawn[box->completionItem] = 1;
  DisplayRewardsDialog(drawn, /*hideCurrentDialog=*/false);
  return pulls;
}

bool GachaBoxManager::CanPull(const Box& box, int requestedPulls, bool isFree) const {
  const auto refuse = [this](const std::string& message) {
    Warn(message);
    return false;
  };
  if (!box) return refuse("Unable to pull gacha box, box config is null.");
  if (box->boxItems.empty()) return refuse("Unable to pull gacha box, no box items are defined.");
  if (requestedPulls < 1) return refuse("Unable to pull gacha box, requested pulls is <= 0.");
  // PullGachaBox uses the model without another null check, so a missing one has to stop the pull
  // here.
  if (!GetGachaBox(box->name)) return refuse("Unable to pull gacha box, box model is null.");
  // Checks the price without taking anything; the costs are deducted after the draws.
  if (!isFree && !CostHelper::CheckCosts(box->costs, requestedPulls))
    return refuse("Unable to cover pull costs.");
  return true;
}

Rewards GachaBoxManager::CompleteIfEmpty(const GachaBoxConfig& box, GachaBoxModel& progress) {
  // The usual way out: copies remain, so nothing is due and nothing is logged.
  if (progress.CountCopiesLeft(box) > 0) return {};
  if (!box.completionItem || progress.completed) {
    const char* reason = box.completionItem ? "box is already completed" : "completion item is null";
    Warn(fmt::format("Unable to reward completion item for {}, {}.", box.name, reason));
    return {};
  }
  // Set before the rewards are applied, so the box already counts as completed while they take
  // effect, and a further call gives nothing.
  progress.completed = true;
  return RewardHelper::ApplyRewards(box.completionItem->rewards, 1, /*displayMessages=*/true);
}

ValueMap GachaBoxManager::DescribePull(const GachaBoxConfig& box, int pulls, bool nonCommonPull) const {
  const int totalPulls = GetTotalPulls(box.name);
  ValueMap context{{"gachaBoxName", box.name},
                   {"requestedPulls", pulls},
                   {"totalPulls", totalPulls},
                   {"pullsSoFar", totalPulls - GetPullsLeft(box.name)},
                   {"nonCommonPull", nonCommonPull}};
  UserEventManager::instance().AddActivatedEventToContext(context);
  return context;
}

// --- the pull for a video

bool GachaBoxManager::IsNonCommonPullAdEnabled() const {
  return m_config && m_config->nonCommonPullAd &&
         PrerequisiteHelper::CheckPrerequisites(m_config->nonCommonPullAd->prereqs);
}

bool GachaBoxManager::CanTriggerNonCommonPullAd(const Box& box) const {
  // The price is checked before the video because the pull that follows it is not free.
  return box && IsNonCommonPullAdEnabled() && GetNonCommonPullAdCooldownLeft(box->name) < 1 &&
         CostHelper::CheckCosts(box->costs, NON_COMMON_PULL_AD_AMOUNT) &&
         AdPlatformManager::instance().IsRewardVideoAvailable();
}

int GachaBoxManager::GetNonCommonPullAdCooldown() const {
  // Without an ad config the wait is UNLIMITED instead of 0, which would read as ready.
  return m_config && m_config->nonCommonPullAd ? m_config->nonCommonPullAd->cooldown : Amounts::UNLIMITED;
}

int64_t GachaBoxManager::GetNonCommonPullAdCooldownLeft(const std::string& gachaBoxName) const {
  const auto progress = GetGachaBox(gachaBoxName);
  if (!progress) return Amounts::UNLIMITED;
  // With a cooldown of 3600 and a video seen 600 seconds ago, 3000 are left; after 4000 seconds it
  // is -400. Callers therefore test for less than 1, not for 0.
  return GetNonCommonPullAdCooldown() -
         TimeHelper::GetTimeElapsedSinceEvent(progress->lastNonCommonPullAdViewed);
}

void GachaBoxManager::TriggerNonCommonPullAdFlow(const Box& box) {
  if (!box) return Warn("Unable to trigger non-common pull ad flow, gacha box config is null.");
  // The completion event brings only the video's name, so the box has to be remembered before the
  // video starts. A later call replaces it.
  m_pendingNonCommonPullAdBox = box;
  AdPlatformManager::instance().PlayRewardVideo(NON_COMMON_PULL_VIDEO, "", "Gacha Box Non Common Pull Ad");
}

void GachaBoxManager::RewardVideoViewComplete(const std::string& rewardVideoName, bool success) {
  if (rewardVideoName == NON_COMMON_PULL_VIDEO) ProcessNonCommonPullAdComplete(success);
}

void GachaBoxManager::ProcessNonCommonPullAdComplete(bool success) {
  if (!success) return;  // the reward may still follow
  // Taken and cleared in one step, so a second completion event finds no box and can't pull again.
  // After a failure the box stays pending.
  const Box box = std::exchange(m_pendingNonCommonPullAdBox, nullptr);
  if (!box) return Warn("Unable to process non-common pull ad bonus, gacha box config is null.");
  const auto progress = GetGachaBox(box->name);
  if (!progress) return Warn("Unable to process non-common pull ad bonus, box model is null.");

  // Stamped before the pull, so the save made in PullGachaBox includes the start of the new
  // cooldown.
  progress->lastNonCommonPullAdViewed = TimeManager::instance().GetServerTime();
  PullGachaBox(box, NON_COMMON_PULL_AD_AMOUNT, /*isFree=*/false, /*nonCommonPull=*/true);
}

// --- items that came in another way

bool GachaBoxManager::TryDisplayRewardsDialogAndSyncGachaBox(const ItemReward* itemReward) {
  if (!itemReward || !ItemManager::instance().GetItemConfig(itemReward->name)) return false;
  const Box box = GetGachaBoxConfigByItemRewardName(itemReward->name);
  // With no box for the item there is no progress either, and the caller gets false without a
  // dialog.
  const auto progress = box ? GetGachaBox(box->name) : nullptr;
  if (!progress) return false;

  // Can't be null: the box was found by this same lookup.
  const Item item = box->GetBoxItemConfigByItemRewardName(itemReward->name);
  // Read before SyncGachaBox, which can erase the entry. If 1 copy was drawn before and the reward
  // brought 2, the sync sets the count to the 3 now owned and TakeOut adds 0. An item never drawn
  // is passed over by the sync, so TakeOut adds the 2 itself.
  const bool isCountedBySync = progress->pulledItems.contains(item->name);  // the reward is owned already
  SyncGachaBox(box);
  progress->TakeOut(*item, isCountedBySync ? 0 : itemReward->count);

  GachaBoxItemAmounts received{{item, itemReward->count}};
  // The test for completed keeps CompleteIfEmpty from warning about a box finished earlier. It may
  // still find copies left, so the flag is read again before the completion item is shown.
  if (box->completionItem && !progress->completed) {
    CompleteIfEmpty(*box, *progress);
    if (progress->completed) received[box->completionItem] = 1;
  }
  DisplayRewardsDialog(received, /*hideCurrentDialog=*/true);
  return true;
}

void GachaBoxManager::SyncGachaBox(const Box& box) {
  const auto progress = box ? GetGachaBox(box->name) : nullptr;
  if (!progress) return;
  // An empty result means the item is not to be synced: it is missing, grants no item or has no
  // entry in pulledItems. That differs from 0, which means the player owns none any more.
  const auto countOwned = [&](const Item& item) -> std::optional<int> {
    if (!item || item->GetGrantedItemName().empty() || !progress->pulledItems.contains(item->name)) return {};
    return ItemManager::instance().GetItemCount(item->GetGrantedItemName());
  };

  for (const Item& item : box->boxItems) {
    const std::optional<int> owned = countOwned(item);
    // An empty optional is neither greater than 0 nor equal to 0, so for items not to be synced
    // both lines do nothing.
    if (owned > 0) progress->pulledItems[item->name] = *owned;
    if (owned == 0) progress->pulledItems.erase(item->name);
  }
  if (const std::optional<int> owned = countOwned(box->completionItem)) progress->completed = *owned > 0;
}
