#pragma once

#include <cstdint>
#include <memory>

#include "engine/core/DateTime.h"
#include "engine/core/Event.h"
#include "engine/core/OrderedMap.h"
#include "foundation/config/IPrerequisite.h"
#include "foundation/managers/FeatureManager.h"

class AmountCostConfig;
class DailyChallengeDayModel;
class DailyChallengeLevelConfig;
class DailyChallengeLevelModel;
class DailyChallengeMonthModel;
class ICost;
struct DailyChallengesConfig;

/// The daily challenge: the same few levels on every day of the studio's calendar, and the player's record of
/// them. Of a date only year, month and day count; levels count from 1. A day without a record reads as 0.
class DailyChallengeManager : public FeatureManager<DailyChallengeManager, DailyChallengesConfig> {
 public:
  static constexpr const char* LOAD_ERROR = "Cannot pre-initialize; unable to load config.";

  using Months = OrderedMap<int, std::shared_ptr<DailyChallengeMonthModel>>;
  using Years = OrderedMap<int, Months>;

  static constexpr char FEATURE[] = "DailyChallenge";  ///< the name of its lock, tutorial and help page
  static constexpr int MONTHS_KEPT = 3;                ///< at least, the current one included

  /// Each with the day concerned, at midnight.
  inline static Event<DateTime> progressModifiedEvent, maxProgressModifiedEvent, replayDayEvent;

  // --- the configuration
  int GetNumLevels() const;
  std::shared_ptr<DailyChallengeLevelConfig> GetLevelConfig(int level) const;
  int GetMiniumWordCountMultiplier() const;
  int GetBasePointsPerExtraMove() const;
  int GetAdditionalPointsPerExtraMove() const;
  std::shared_ptr<AmountCostConfig> GetMoveAmountCostConfig() const;
  std::shared_ptr<ICost> GetReplayCost() const;
  TimeSpan GetLocalNotificationTimeSpan() const;

  static int64_t GetDailyExpirationServerTime();  ///< the next midnight at the studio
  static int64_t GetTimeRemainingUntilDailyExpiration();

  // --- the calendar; each change queues a save
  Years* GetYears() const;  ///< null without a save
  std::shared_ptr<DailyChallengeDayModel> GetDay(DateTime date, bool createIfEmpty) const;

  int GetProgressForDay(DateTime date) const;
  void SetProgressForDay(DateTime date, int progress);  ///< takes the max progress along, without its event
  int GetMaxProgressForDay(DateTime date) const;
  void SetMaxProgressForDay(DateTime date, int maxProgress);
  int GetScoreForLevel(DateTime date, int level) const;
  void SetScoreForLevel(DateTime date, int level, int score);
  int GetTotalScoreForDay(DateTime date) const;
  bool HasCompletedLevel(DateTime date, int level) const { return GetProgressForDay(date) >= level; }
  bool HasCompletedDay(DateTime date) const { return HasCompletedLevel(date, GetNumLevels()); }

  void ResetDay(DateTime date);  ///< for developers: its rewards can be won again
  bool TryPrune();               ///< whether anything was removed

  // --- playing a day again, for a better score and no rewards
  void DisplayReplayDayConfirmationDialog(DateTime date);
  void OnReplayDayConfirmation(DateTime date);
  void ReplayDay(DateTime date);

  // --- the level in progress: one at most, of whatever day; none clears it
  std::shared_ptr<DailyChallengeLevelModel> GetSavedLevel() const;
  void SetSavedLevel(std::shared_ptr<DailyChallengeLevelModel> levelModel, bool saveUser);

  BOOST_DESCRIBE_CLASS(DailyChallengeManager, (FeatureManager), (), (), ())

 private:
  void BuildState() override;

  static constexpr char REPLAY_DAY[] = "DailyChallenge_ReplayDay";  ///< of its question, and as an origin

  template <class T>
  T GetSetting(T DailyChallengesConfig::*setting, T fallback = {}) const;
  std::shared_ptr<DailyChallengeDayModel> GetDayToSet(DateTime date, const char* what) const;
  void OnChanged();
  void OnReplayTooDear(const ICost& cost) const;
};
