/*
 * Gathers who plays and what they own into the map that goes with analytics events. Once the game
 * is ready and has a user, the values come from the managers and a copy is kept as JSON in the
 * local settings; before that the copy answers, unless it belongs to another player. The publisher
 * gets GetCommonProps as a callback when it is started, so it has to cope with being called before
 * the game is ready.
 */
#include "services/publisher/HarbindaCommonPropsHelper.h"

#include "crossword/level/ProgressionManager.h"
#include "economy/bank/BankManager.h"
#include "economy/items/ItemManager.h"
#include "economy/resources/ResourceManager.h"
#include "economy/statistics/StatisticManager.h"
#include "foundation/config/JsonUtil.h"
#include "foundation/device/LocalPrefsHelper.h"
#include "foundation/performance/QualitySettingsHelper.h"
#include "foundation/startup/GameManager.h"
#include "modes/blitz/leaderboard/BlitzLeaderboardManager.h"
#include "save/backend/PlayFabManager.h"
#include "save/leaderboards/LeaderboardModel.h"
#include "save/user/UserManager.h"
#include "services/experiments/ExperimentManager.h"

namespace HarbindaCommonPropsHelper {

namespace {

constexpr const char* HARD_CURRENCY = "Premium";
constexpr const char* BANK_ACCOUNT = "BankedPremium";

Value GetBlitzPosition() {
  const auto entry = BlitzLeaderboardManager::instance().GetPeriodicCurrentUserLeaderboardEntry();
  // Positions count from 1; no entry, or a position of 0, is reported as null rather than as a
  // rank.
  return entry && entry->position > 0 ? Value(entry->position) : Value();
}

// Currency amounts are written as text while the hint counts are passed on as they come, so
// changing a type here changes what is sent. The player's id has to stay in the map:
// AreOfAnotherPlayer compares it with the current one.
ValueMap ReadPlayer() {
  const auto& resources = ResourceManager::instance();
  const auto& items = ItemManager::instance();
  return {{"playfab_id", PlayFabManager::instance().playFabId},
          {"hard_currency_balance", std::to_string(resources.GetResourceAmount(HARD_CURRENCY))},
          {"hard_currency_earned", std::to_string(resources.GetResourceEarned(HARD_CURRENCY))},
          {"hard_currency_bought", std::to_string(resources.GetResourceBought(HARD_CURRENCY))},
          {"hard_currency_spent", std::to_string(resources.GetResourceSpent(HARD_CURRENCY))},
          {"cross_levels_completed", StatisticManager::instance().GetStatisticValue("CrossLevelsCompleted")},
          {"total_cross_stars_earned", ProgressionManager::instance().GetTotalMarks()},
          {"experiments", JsonUtil::SerializeObject(ExperimentManager::instance().activeExperiments())},
          {"super_hints_balance", items.GetItemCount("HintAllWords")},
          {"directed_hints_balance", items.GetItemCount("HintChooseSlot")},
          {"regular_hints_balance", items.GetItemCount("Hint")},
          {"blitz_leaderboard_position", GetBlitzPosition()}};
}

/// Most events change none of them, and are not to wait for the disk.
void Store(const ValueMap& props) {
  const std::string text = WriteJson(Value(props));
  if (text != LocalPrefsHelper::GetString(COMMON_PROPS_KEY))
    LocalPrefsHelper::SetString(COMMON_PROPS_KEY, text, /*saveImmediately=*/true);
}

bool AreOfAnotherPlayer(const Value& props) {
  // While the current id is unknown the stored copy is accepted. Stored "A" against a current "B"
  // is refused; stored "A" against an empty id is kept.
  const std::string player = PlayFabManager::exists() ? PlayFabManager::instance().playFabId : "";
  return !player.empty() && props["playfab_id"].ToText() != player;
}

ValueMap ReadStored() {
  try {
    // With nothing stored, the default "{}" parses to an empty map instead of failing.
    const Value props = ReadJsonValue(LocalPrefsHelper::GetString(COMMON_PROPS_KEY, "{}"));
    return props.Map() && !AreOfAnotherPlayer(props) ? *props.Map() : ValueMap();
  } catch (const JsonError&) {
    return {};  // without a line in the log: an error would be an event, and ask for them again
  }
}

}  // namespace

ValueMap GetCommonProps() {
  const bool knowsPlayer = GameManager::IsReady() && UserManager::instance().HasUser();
  ValueMap props = knowsPlayer ? ReadPlayer() : ReadStored();
  if (knowsPlayer) Store(props);
  // Added after storing, so it is read afresh each time and never comes from the copy.
  props["device_quality"] = int(Quorvane::QualitySettingsHelper::GetCurrentDeviceQuality());
  return props;
}

void RefreshCommonPropsInLocalPrefs() {
  // Called for the storing alone; until the game is ready and has a user, it writes nothing.
  GetCommonProps();
}

void AddBankAccountProps(ValueMap& props) {
  const auto& bank = BankManager::instance();
  // With the bank off the property is left out; with the bank on but the account missing or
  // inactive, it is present and null.
  if (!bank.IsEnabled()) return;
  const auto account = bank.GetBankAccountConfig(BANK_ACCOUNT);
  props["BankedPremium_bank_balance"] =
      account && account->IsActive() ? Value(std::to_string(bank.GetBankAccountAmount(account))) : Value();
}

}  // namespace HarbindaCommonPropsHelper
