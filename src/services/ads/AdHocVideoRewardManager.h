#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "economy/rewards/IReward.h"
#include "engine/core/Event.h"
#include "foundation/config/IPrerequisite.h"
#include "foundation/managers/FeatureManager.h"
#include "foundation/time/Pace.h"

struct LootOddsConfig;
class LootTableConfig;

struct AdHocVideoRewardConfig {
  Prerequisites prereqs;  ///< for the button
  std::string lootTableName;
  int cooldownPeriod = 0;   ///< seconds, like the others; from the end of one offer to the next
  int offerPeriod = 0;      ///< from the moment at which the player first looks at it
  int fidgetDelayTime = 0;  ///< between two calls for attention

  BOOST_DESCRIBE_CLASS(AdHocVideoRewardConfig, (),
                       (prereqs, lootTableName, cooldownPeriod, offerPeriod, fidgetDelayTime), (), ())
};

/// The recurring offer of a piece of loot for a video. It is drawn, waits without a clock until the player
/// looks at it, then runs until it is watched or its time is up; after a cooldown the next is drawn.
class AdHocVideoRewardManager : public FeatureManager<AdHocVideoRewardManager, AdHocVideoRewardConfig> {
 public:
  static constexpr bool IS_CONFIG_OPTIONAL = true;

  using ListIRewardDelegate = std::function<void(const Rewards& appliedRewards)>;
  using StringDelegate = std::function<void(const std::string& reason)>;

  static constexpr const char* AD_HOC_VIDE_REWARD_COOLDOWN_START_TIMESTAMP =
      "AdHocVideoRewardCooldownStartTimestamp";
  static constexpr const char* AD_HOC_VIDE_REWARD_OFFER_START_TIMESTAMP =
      "AdHocVideoRewardOfferStartTimestamp";
  static constexpr const char* AD_HOC_VIDEO_REWARD_OFFER_VIEWED = "AdHocVideoRewardOfferViewed";
  static constexpr const char* REWARD_VIDEO_NAME = "AdHocVideoReward";
  static constexpr float UDPATE_INTERVAL = 1;  ///< seconds

  inline static Event<> onActiveAdHocRewardStatusChange;  ///< an offer has come or gone

  void OnFrame() override;

  bool IsEnabled() const override;
  std::string GetLootTableName() const;
  std::shared_ptr<LootTableConfig> GetLootTableConfig() const;
  int GetOfferPeriod() const;
  int GetCooldownPeriod() const;
  float GetFeatureButtonFidgetDelayTime() const;

  // --- the offer
  std::shared_ptr<LootOddsConfig> GetActiveLootOdds() const;
  bool HasActiveLootOdds() const { return IsEnabled() && GetActiveLootOdds(); }
  std::string GetLocalizedAdVideoReward() const;
  bool GetAdHocVideRewardOfferViewed() const;
  void SetAdHocVideRewardOfferViewed(bool value);

  // --- its clocks, in server time; what remains can be negative
  int64_t GetOfferPeriodStartTimestamp() const;
  void SetOfferPeriodStartTimestamp(int64_t time);
  int64_t GetCooldownPeriodStartTimestamp() const;
  void SetCooldownPeriodStartTimestamp(int64_t time);
  int64_t GetRemainingOfferTime() const;
  int64_t GetRemainingCooldowmTime() const;
  bool CanOfferPeriodExpire() const;
  bool CanCooldownPeriodExpire() const;

  // --- the cycle
  bool TryRollForNextLootOddsReward();
  void StartOfferTimeReward();  ///< the player looks at it; only the first time counts
  /// Whether the video has begun. One that is not watched to its end calls neither.
  bool TryWatchAdHocVideForReward(std::shared_ptr<LootOddsConfig> lootOddsConfig,
                                  ListIRewardDelegate onVideoRewardGrantSuccess,
                                  StringDelegate onVideoRewardGrantFailed);
  void DismissAdHocReward();
  bool TryUpdateAdHocRewardState();

  BOOST_DESCRIBE_CLASS(AdHocVideoRewardManager, (FeatureManager), (), (), ())

 private:
  void BuildState() override;

  void GrantAdHocVideReward(const LootOddsConfig* lootOddsConfig, bool success,
                            const ListIRewardDelegate& onVideoRewardGrantSuccess,
                            const StringDelegate& onVideoRewardGrantFailed);
  bool EndExpiredOffer();

  Pace m_pace{UDPATE_INTERVAL};
};
