#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Value.h"
#include "foundation/managers/FeatureManager.h"
#include "foundation/time/Pace.h"
#include "rewards/scratch/DailyScratchConfig.h"
#include "rewards/scratch/ScratchTimes.h"

class DailyScratchModel;

/// A run of scratch cards, one a day, each known by the name of its loot table. Every cell that the player
/// uncovers shows a draw from that table, and the first loot to show as often as the table has loots is paid.
/// A card that is let pass sends the run back to its first day, as does the last one.
///
/// Without its document every answer is 0, -1, false or none.
class DailyScratchManager : public FeatureManager<DailyScratchManager, DailyScratchConfig> {
 public:
  static constexpr const char* LOAD_ERROR = "Unable to load daily scratch config.";
  static constexpr const char* NO_CONFIG = "Cannot get config; config is not set.";

  using VoidDelegate = Event<>;
  using DailyScratches = OrderedMap<std::string, std::shared_ptr<DailyScratchModel>>;
  using RevealedLoots = OrderedMap<int, int>;  ///< by cell

  static constexpr char ACTIVE_INDEX_COUNTER[] = "ActiveDailyScratch";
  static constexpr char OPEN_TIMER[] = "RewardOpenTime";
  static constexpr char CLOSE_TIMER[] = "DailyScratchClose";
  static constexpr char INTERSTITIAL_SEEN_TIMER[] = "DailyScratchInterstitialSeen";
  static constexpr float UPDATE_INTERVAL = 1;  ///< seconds

  inline static VoidDelegate claimableEvent;  ///< whether a card can be played may have changed
  inline static VoidDelegate resetDailyScratcherEvent;

  Routine Initialize() override;
  void OnFrame() override;

  // --- configuration
  std::vector<std::string> GetLootTableNames() const;
  std::string GetLootTableName(int index) const;
  int GetLootTableIndex(const std::string& table) const;
  bool IsLastDailyScratch(const std::string& table) const;
  Rewards GetRewards(const std::string& table) const;
  std::shared_ptr<IReward> GetReward(const std::string& table, int lootIndex) const;
  int GetRewardCount(const std::string& table) const;
  int GetCellCount(const std::string& table) const;
  int GetOpenPeriod() const;
  int GetClosePeriod() const;
  Prerequisites GetInterstitialPrereqs() const;

  // --- the run
  int GetActiveDailyScratchIndex() const;  ///< 0 on the first day
  std::string GetActiveDailyScratcherName() const;
  ScratchTimes GetTimes() const;
  int64_t GetRemainingOpenTime() const { return GetTimes().GetRemainingOpenTime(); }
  int64_t GetNextClaimTime() const { return GetTimes().GetNextClaimTime(); }
  int64_t GetTimeRemainingUntilNextClaim() const { return GetTimes().GetTimeUntilNextClaim(); }

  /// `online` is false for catching up with the time in which the game was closed.
  bool TryLoadNextScratcher(bool online);
  bool CanForceResetDailyScratcher() const;
  bool CanLoadNextDailyScratcher() const;
  void ResetDailyScratch(bool online);
  void LoadNextDailyScratch(bool online);

  // --- a card; cells and loots count from 1, and 0 is none
  std::shared_ptr<DailyScratchModel> GetDailyScratch(const std::string& table,
                                                     bool createIfEmpty = false) const;
  int GetRevealedLoot(const std::string& table, int cellIndex) const;
  bool HasRevealedLoot(const std::string& table, int cellIndex) const {
    return GetRevealedLoot(table, cellIndex) > 0;
  }
  int GetRewardedLoot(const std::string& table) const;
  bool HasRewardedLoot(const std::string& table) const { return GetRewardedLoot(table) > 0; }
  bool CanClaim(const std::string& table) const;  ///< whether it can be played

  /// Pays the card when that cell completes it. `context` goes to analytics.
  bool TryRevealLoot(const std::string& table, int index, const ValueMap& context = {},
                     SceneObject* dooberOrigin = nullptr);
  bool TryGrantReward(const std::string& table, const ValueMap& context = {},
                      SceneObject* dooberOrigin = nullptr);
  bool SetRevealedLoot(const std::string& table, int cellIndex, int lootIndex);
  bool SetRewardedLoot(const std::string& table, int lootIndex);

  static bool DisplayDialog(const std::string& origin);
  /// Opens a card that can be played, if the configuration allows that.
  bool TryDisplayInterstitialDialog();

  // --- as the player save has it
  DailyScratches* GetDailyScratches() const;  ///< null without a save
  RevealedLoots* GetRevealedLoots(const std::string& table, bool createIfEmpty = false) const;
  void SetDailyScratchIndex(int index);
  int64_t GetRewardOpenTimer() const;  ///< the phone's date may have been wrong then: GetTimes knows better
  void SetRewardOpenTimer(int64_t time);
  int64_t GetRewardCloseTimer() const;
  void SetRewardCloseTimer(int64_t time);
  void SetInterstitialSeenTimer(int64_t time);

  BOOST_DESCRIBE_CLASS(DailyScratchManager, (FeatureManager), (), (), ())

 private:
  bool HasDays() const { return m_config && !m_config->lootTableNames.empty(); }
  int64_t GetNextOpening(bool online) const;
  void OpenCard(int index, int64_t time);
  void FollowTables();
  bool Refuse(const std::string& warning) const;

  Pace m_pace{UPDATE_INTERVAL};
};
