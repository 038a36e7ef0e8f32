#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "economy/conditions/ConditionalConfig.h"
#include "economy/rewards/IReward.h"
#include "foundation/util/ICellData.h"
#include "plate/objectives/IObjective.h"
#include "ui/home/BaseNavigator.h"

namespace TrophyCategoryName {

inline constexpr char DEFAULT[] = "Default";
inline constexpr char DAILY[] = "Daily";
inline constexpr char WEEKLY[] = "Weekly";
inline constexpr char USER_EVENT[] = "UserEvent";

/// Whether its trophies begin anew with the statistics of the day or the week.
inline bool HasResetRule(const std::string& category) {
  return category == DAILY || category == WEEKLY;
}

}  // namespace TrophyCategoryName

/// A goal in tiers, which count from 1. A tier that it does not have stands for the nearest one that it has.
class TrophyConfig : public ICellData {
 public:
  std::string name;       ///< unique over all categories
  Prerequisites prereqs;  ///< for joining its category's list
  Objectives objectives;  ///< one for each tier
  /// One for each tier; a trophy of a single tier gives all of them.
  std::vector<std::string> rewardSets;
  std::shared_ptr<INavigator> navigator;

  // --- from its document, when that is loaded
  std::string category;
  int sortIndex = 0;

  std::string GetId() const override { return name; }

  int GetMaxTier() const;
  int ClampTier(int tier) const;
  std::shared_ptr<IObjective> GetObjective(int tier) const;
  Rewards GetRewards(int tier) const;
  std::string LocalizeName(int tier) const;
  std::string LocalizeDescription(int tier) const;

  BOOST_DESCRIBE_CLASS(TrophyConfig, (), (name, prereqs, objectives, rewardSets, navigator), (), ())

 private:
  Rewards FindRewards(int tier) const;

  mutable std::map<int, Rewards> m_rewardsByTier;
};

/// A document of "config/trophies". Of several for one category, the first has the say in all but trophies.
struct TrophyCategoryConfig {
  std::string category;
  Prerequisites prereqs;
  std::vector<std::shared_ptr<TrophyConfig>> trophies;
  bool sortByProgression = false, sortByName = false;

  BOOST_DESCRIBE_CLASS(TrophyCategoryConfig, (), (category, prereqs, trophies, sortByProgression, sortByName),
                       (), ())
};

struct TrophiesConfig : ConditionalConfig {
  std::vector<std::string> categoryFiles;

  BOOST_DESCRIBE_CLASS(TrophiesConfig, (ConditionalConfig), (categoryFiles), (), ())
};
