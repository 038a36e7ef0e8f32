#pragma once

#include <cstdint>
#include <memory>
#include <set>
#include <string>
#include <unordered_map>

#include "engine/core/Event.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Value.h"
#include "foundation/managers/BaseManager.h"
#include "foundation/time/Pace.h"
#include "rewards/trophies/TrophyConfig.h"
#include "rewards/trophies/TrophyModel.h"

/// Goals in tiers, by category. A trophy is active while the save lists it under its category. Once a second
/// those whose objective is met become ready; a claim pays the tier and begins the next. Daily and weekly
/// trophies begin anew with their statistics, and what was ready then goes to the inbox.
///
/// A trophy that is not active counts as tier 0, neither ready nor claimed.
class TrophyManager : public BaseManager<TrophyManager> {
 public:
  using Trophy = std::shared_ptr<TrophyConfig>;
  using TrophiesByName = OrderedMap<std::string, Trophy>;
  using ActiveTrophies = OrderedMap<std::string, TrophyModels>;  ///< by category
  using StatisticCounts = OrderedMap<std::string, int>;
  using VoidStringDelegate = Event<const std::string&>;

  static constexpr float UPDATE_INTERVAL = 1;  ///< seconds
  static constexpr char CONFIG_PATH[] = "config/trophies";

  inline static VoidStringDelegate onTrophyRefresh;          ///< the trophy of that name is ready, or claimed
  inline static VoidStringDelegate onTrophyCategoryRefresh;  ///< its list, or a state in it, has changed

  void OnCreate() override;
  void OnFrame() override;
  Routine OnAppPause(bool paused) override;
  Routine OnAppQuit() override;
  Routine PreInitialize();
  Routine Initialize();
  Routine Reset(bool initialize);

  // --- configuration (TrophyCatalogue.cpp)
  std::shared_ptr<TrophiesConfig> GetConfig() const;
  bool IsEnabled() const;
  std::shared_ptr<TrophyCategoryConfig> GetTrophyCategoryConfig(const std::string& trophyCategory) const;
  bool IsCategoryEnabled(const std::string& trophyCategory) const;
  bool SortTophiesByProgress(const std::string& trophyCategory) const;
  bool SortTophiesByName(const std::string& trophyCategory) const;
  const TrophiesByName* GetTrophyConfigsByNameInCategory(const std::string& trophyCategory) const;
  Trophy GetTrophyConfig(const std::string& trophyName) const;
  std::string GetTrophyCategory(const std::string& trophyName) const;
  int GetMaxTier(const std::string& trophyName) const;

  // --- the player's trophies
  ActiveTrophies* GetActiveTrophiesByCategory() const;  ///< null without a save
  TrophyModels* GetActiveTrophiesInCategory(const std::string& category, bool createIfEmpty = false) const;
  /// Without those that the documents have no more. They stay in the save: a device with others may pay them.
  TrophyModels ListOf(const std::string& category) const;
  std::shared_ptr<TrophyModel> GetActiveTrophy(const std::string& category,
                                               const std::string& trophyName) const;
  int GetAchievedTier(const std::string& trophyCategory, const std::string& trophyName) const;
  int GetClaimedTier(const std::string& trophyCategory, const std::string& trophyName) const;
  bool IsReadyForClaim(const std::string& trophyCategory, const std::string& trophyName) const;
  bool IsClaimed(const std::string& trophyCategory, const std::string& trophyName) const;
  int GetReadyToClaimTrophiesCount(const std::string& category) const;
  std::shared_ptr<Sprite> GetTrophyIcon(const std::string& trophyName) const;

  std::shared_ptr<IObjective> GetActiveTierObjective(const std::string& trophyCategory,
                                                     const std::string& trophyName) const;
  int GetActiveTierObjectiveRequieredAmount(const std::string& trophyCategory,
                                            const std::string& trophyName) const;
  int GetActiveTierObjectiveRemainingAmount(const std::string& trophyCategory,
                                            const std::string& trophyName) const;
  /// What a word adds to each statistic that a letter objective of an active trophy counts.
  StatisticCounts GetActiveLetterSetStatisticObjectiveCompliedCount(const std::string& word);

  // --- claiming
  /// Gives what the player got. `context` goes to analytics.
  Rewards ClaimTrophyRewards(const std::string& trophyCategory, const std::string& trophyName,
                             ValueMap context = {}, bool displayMessages = true);
  void ClaimAllTrophiesInCategory(const std::string& trophyCategory);
  void ClaimAllTrophies();

  // --- days and weeks
  int64_t GetTimeUntilCategoryReset(const std::string& category) const;  ///< seconds
  bool CanResetTrophyCategory(const std::string& category) const;
  void ResetActiveTrophyCategory(const std::string& trophyCategory);
  void CollectTrophiesCategoryAsInboxItem(const std::string& trophyCategory);

  BOOST_DESCRIBE_CLASS(TrophyManager, (BaseManager), (PreInitialize, Initialize, Reset), (), ())

 private:
  void LoadCategoryFile(const std::string& categoryFile);
  void AddTrophy(const Trophy& trophy, const std::string& category, int sortIndex);

  void PrepareList(const TrophyCategoryConfig& category);
  void FollowTiers(TrophyModel& model) const;
  bool Enlist(const std::string& category, const std::vector<Trophy>& trophies);
  void EnlistNewcomers();
  void EmptyList(const std::string& category);

  bool CanUpdate() const;
  void UpdateBeforeLeaving();
  bool UpdateActiveTrophiesState();
  bool UpdateCategory(const std::string& category);
  bool CanBeSetAsReady(const TrophyModel& model) const;
  void EnqueueToaster(const std::string& localizationKey, const TrophyModel* model) const;

  void OnDailyStatisticsReset() { ResetActiveTrophyCategory(TrophyCategoryName::DAILY); }
  void OnWeeklyStatisticsReset() { ResetActiveTrophyCategory(TrophyCategoryName::WEEKLY); }
  void Warn(const std::string& message) const { Log::Warning(message, this); }

  std::shared_ptr<TrophiesConfig> m_config;
  TrophiesByName m_trophyConfigsByName;
  OrderedMap<std::string, std::shared_ptr<TrophyCategoryConfig>> m_trophyCategoryConfigsByCategory;
  OrderedMap<std::string, TrophiesByName> m_trophyConfigsByCategory;

  Pace m_pace{UPDATE_INTERVAL};
  std::set<std::string> m_categoriesResetEarly;  ///< before Initialize, which fills them
  /// Good until a tier or a list changes.
  std::unordered_map<std::string, StatisticCounts> m_wordToLetterSetUsageObjectives;
};
