#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "foundation/managers/BaseModel.h"
#include "save/user/UserData.h"

class AbilityModel;
class BlitzPeriodModel;
class CampaignProgressModel;
class CrossLevelModel;
class DailyChallengeLevelModel;
class DailyChallengeMonthModel;
class DailyScratchModel;
class EnergyModel;
class GachaBoxModel;
class InboxItemModel;
class ProgressionModel;
class ResourceModel;
class StatisticModel;
class TrophyModel;
class UserEventModel;

/// The player save: all lasting state of a player, written and read as one JSON text. Each feature owns a
/// field, changes it in place and then asks the session for a save. A feature's model needs no more than its
/// REGISTER_TYPE to be saved with it.
class UserModel : public BaseModel {
 public:
  template <class Model, class Key = std::string>
  using Models = OrderedMap<Key, std::shared_ptr<Model>>;

  UserModel();

  Models<AbilityModel> abilities;
  std::shared_ptr<ProgressionModel> progression;
  Models<BlitzPeriodModel, int64_t> blitzPeriods;  ///< by the period's start time
  std::shared_ptr<CampaignProgressModel> campaignProgress;
  std::shared_ptr<CrossLevelModel> crossLevel;  ///< none unless one is in progress, like the other levels
  Models<UserEventModel> userEvents;
  std::shared_ptr<CrossLevelModel> leagueCrossLevel;
  std::shared_ptr<DailyChallengeLevelModel> dailyChallengeLevel;
  int currentAdHocVideoRewardLootOddsIndex = -1;                                  ///< -1: no offer is active
  OrderedMap<int, Models<DailyChallengeMonthModel, int>> dailyChallengeProgress;  ///< by year and month
  Models<DailyScratchModel> dailyScratches;
  Models<GachaBoxModel> gachaBoxes;
  OrderedMap<std::string, std::vector<std::shared_ptr<TrophyModel>>> trophyCategories;
  Models<ResourceModel> resources;
  Models<EnergyModel> energies;
  OrderedMap<std::string, int> bankAccounts;
  Models<StatisticModel> statistics;
  OrderedMap<std::string, GameLog> gameLogs;
  std::vector<std::shared_ptr<InboxItemModel>> inboxItems;
  OrderedMap<std::string, std::string> experimentOverrides;
  OrderedMap<std::string, int> items;
  OrderedMap<std::string, int> counters;
  OrderedMap<std::string, bool> flags;
  OrderedMap<std::string, int64_t> timers;  ///< server time
  OrderedMap<std::string, std::string> tags;

  static std::string Serialize(const UserModel& userModel);
  /// None for an empty text, and with an error in the log for one that cannot be read.
  static std::shared_ptr<UserModel> Deserialize(const std::string& serializedUser);
  std::shared_ptr<UserModel> Clone() const;

  /// The older layout, with a key for each field. None for no data at all; a field whose text cannot be read
  /// is left empty.
  static std::shared_ptr<UserModel> UnPack(const UserData& data);
  static UserData Pack(const UserModel* userModel);

  /// Empty when no core level is in progress.
  std::string GetCoreCrossNotificationHintWord() const;

  static constexpr std::string_view ALWAYS_WRITTEN[] = {"currentAdHocVideoRewardLootOddsIndex"};
  BOOST_DESCRIBE_CLASS(UserModel, (BaseModel),
                       (abilities, progression, blitzPeriods, campaignProgress, crossLevel, userEvents,
                        leagueCrossLevel, dailyChallengeLevel, currentAdHocVideoRewardLootOddsIndex,
                        dailyChallengeProgress, dailyScratches, gachaBoxes, trophyCategories, resources,
                        energies, bankAccounts, statistics, gameLogs, inboxItems, experimentOverrides, items,
                        counters, flags, timers, tags),
                       (), ())
};

/// What only the backend writes about a player.
class UserReadOnlyModel : public BaseModel {
 public:
  bool isCheater = false;

  static std::shared_ptr<UserReadOnlyModel> UnPack(const UserData& data);

  BOOST_DESCRIBE_CLASS(UserReadOnlyModel, (BaseModel), (isCheater), (), ())
};
