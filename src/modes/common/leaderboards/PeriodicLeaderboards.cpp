/*
 * Reads the numbers of the periodic boards from the backend's title data, and turns a player's
 * final row into a prize. The row's position selects a tier, whose rewards are applied; the
 * outcome then goes to analytics, to the player and to the backend, in that order.
 */
#include "modes/common/leaderboards/PeriodicLeaderboards.h"

#include "content/texts/LocalizationManager.h"
#include "economy/rewards/RewardHelper.h"
#include "foundation/config/JsonUtil.h"
#include "foundation/text/StringUtil.h"
#include "modes/common/leaderboards/ModeLeaderboardConfig.h"
#include "save/analytics/AnalyticsHelper.h"
#include "save/analytics/EconomyAnalyticsEvent.h"
#include "save/backend/PlayFabManager.h"
#include "save/leaderboards/LeaderboardModel.h"

using Quorvane::StringUtil::FormatInt;

void PeriodicLeaderboards::ReadBoardNumbers(std::shared_ptr<BoardNumbers>& numbers) {
  const std::string unable = "Unable to RefreshLeaderboardNumberByDayOfWeek: ";
  const auto& titleData = PlayFabManager::instance().titleData;
  if (!titleData) return Log::Warning(unable + "PlayFab title data is null.");

  const auto found = titleData->find(TITLE_DATA_KEY);
  if (found == titleData->end())
    return Log::Warning(unable + "PlayFab title data does not contain key " + TITLE_DATA_KEY + ".");
  if (found->second.empty()) return Log::Warning(unable + "leaderboardNumberData is null.");
  // The returns above leave the caller's pointer alone; only here is it replaced.
  numbers = JsonUtil::DeserializeObject<BoardNumbers>(found->second);
}

int PeriodicLeaderboards::SendPrize(const PeriodicLeaderboardConfig& config,
                                    const LeaderboardEntryModel& ownRow, PrizeLabel label) {
  const int tier = config.GetTier(ownRow.position);
  const auto tierConfig = config.GetTierConfig(tier);
  // Without a configuration for the tier nothing is sent, but the caller still learns the tier.
  if (!tierConfig) return tier;
  const std::string place = LocalizationManager::instance().GetText(
      "LeaderboardPrize_Place", {{"board", label.boardName}, {"position", FormatInt(ownRow.position)}});
  const Rewards rewards = tierConfig->GetRewardsForInbox(label.inboxTags, place);
  if (rewards.empty()) return tier;

  Quorvane::EconomyAnalyticsEvent row;
  row.type = label.rowType;
  row.context = label.rowContext;
  // The analytics row takes what ApplyRewards returns, while the player event below lists the
  // rewards that were passed in.
  row.AddRewards(RewardHelper::ApplyRewards(rewards, 1, /*displayMessages=*/true));
  Quorvane::AnalyticsHelper::TrackEvent(row);
  // Moves the tags out of the label, so it has to follow their use for the rewards.
  AnnouncePrize(place, std::move(label.inboxTags));

  ValueMap& body = label.playerEventBody;
  body["LeaderboardEntry"] = JsonUtil::ToValue(ownRow);
  body["Tier"] = tier;
  body["Rewards"] = JsonUtil::ToValue(rewards);
  PlayFabManager::instance().WritePlayerEvent(label.playerEvent, body);
  return tier;
}
