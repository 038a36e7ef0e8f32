#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "economy/rewards/IReward.h"
#include "engine/core/Event.h"
#include "foundation/config/IPrerequisite.h"
#include "foundation/managers/FeatureManager.h"

struct DailyRewardsConfig {
  Prerequisites prereqs;
  Prerequisites interstitialPrereqs;  ///< for showing the calendar unasked
  int version = 0;                    ///< raised, it lets who has finished the calendar claim its last day
  int period = 0;                     ///< seconds between two claims
  Rewards rewards;                    ///< by day

  BOOST_DESCRIBE_CLASS(DailyRewardsConfig, (), (prereqs, interstitialPrereqs, version, period, rewards), (),
                       ())
};

/// A calendar with a reward for each day, which waits for the player however long, and begins again after its
/// last. Days count from 0. No start-up list names it; until its steps have run it is not ready.
class DailyRewardManager : public FeatureManager<DailyRewardManager, DailyRewardsConfig> {
 public:
  static constexpr const char* LOAD_ERROR = "Unable to load daily rewards config.";
  static constexpr const char* NO_CONFIG = "Cannot get config; config is not set.";

  using IntDelegate = Event<int>;

  static constexpr char REWARD_KEY[] = "DailyReward";  ///< counter and timer: the last claim's day and time
  static constexpr char VERSION_COUNTER[] = "DailyRewardVersion";
  static constexpr char INTERSTITIAL_SEEN_TIMER[] = "DailyRewardInterstitialSeen";

  inline static IntDelegate claimedEvent;  ///< with the day

  Routine Initialize() override;

  // --- the document; 0 or none without one
  Prerequisites GetPrereqs() const { return GetPrerequisites(); }
  Prerequisites GetInterstitialPrereqs() const;
  int GetVersion() const;
  int GetPeriod() const;
  Rewards GetRewards() const;
  int GetRewardsCount() const { return int(GetRewards().size()); }
  std::shared_ptr<IReward> GetReward(int day) const;

  // --- the player's place
  int GetLastClaimDay() const;  ///< -1 before the first claim
  int GetNextClaimDay() const;
  int64_t GetNextClaimTime() const;                ///< 0 before the first claim, like the next
  int64_t GetTimeRemainingUntilNextClaim() const;  ///< negative once it is due
  bool CanClaim() const;

  bool TryClaimReward(const std::string& origin);
  bool TryDisplayInterstitialDialog(const std::string& origin);

  // --- as the player save has it
  int GetRewardCounter() const;  ///< the day of the last claim, like the next
  void SetRewardCounter(int day);
  int64_t GetRewardTimer() const;  ///< its time, or 0 before the first claim
  void SetRewardTimer(int64_t time);
  int GetVersionCounter() const;  ///< the latest version that this player has met
  void SetVersionCounter(int version);
  void SetInterstitialSeenTimer(int64_t time);

  BOOST_DESCRIBE_CLASS(DailyRewardManager, (FeatureManager), (), (), ())

 private:
  static bool DisplayInterstitialDialog(const std::string& origin);
  void ApplyVersion();
};
