#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "economy/costs/AmountChoice.h"
#include "economy/gacha/GachaBoxConfig.h"
#include "engine/core/Event.h"
#include "foundation/managers/FeatureManager.h"

class GachaBoxModel;
class ItemReward;

/// Boxes from which the player draws, for a price, until they are empty. No start-up list names it; until its
/// steps have run it is disabled.
class GachaBoxManager : public FeatureManager<GachaBoxManager, GachaBoxesConfig> {
 public:
  static constexpr const char* NO_CONFIG = "GachaBoxManager is not initialized yet.";
  static constexpr bool IS_CONFIG_OPTIONAL = true;

  using Box = std::shared_ptr<GachaBoxConfig>;
  using Item = GachaBoxConfig::Item;
  using GachaBoxes = OrderedMap<std::string, std::shared_ptr<GachaBoxModel>>;

  static constexpr int NON_COMMON_PULL_AD_AMOUNT = 1;
  static constexpr int PULL_MAX = AmountChoice::MAX;
  static constexpr char NON_COMMON_PULL_VIDEO[] = "GachaBoxNonCommonPull";

  inline static Event<> pullAmountUpdatedCallbacks, gachaBoxPulledCallbacks;

  void OnCreate() override;

  // --- configuration
  bool IsEnabled() const override;
  std::vector<Box> GetGachaBoxConfigs() const;
  Box GetGachaBoxConfig(int index) const;
  Box GetGachaBoxConfig(const std::string& gachaBoxName) const;
  Box GetGachaBoxConfigByItemRewardName(const std::string& itemName) const;
  Item GetGachaBoxItemConfigByItemRewardName(const std::string& itemName) const;
  bool IsCompletionItem(const Item& item, const std::string& gachaBoxName) const;

  // --- the player's progress
  GachaBoxes* GetGachaBoxes() const;  ///< null without a save
  std::shared_ptr<GachaBoxModel> GetGachaBox(
      const std::string& gachaBoxName) const;  ///< added when it is missing
  bool IsGachaBoxCompleted(const std::string& gachaBoxName) const;
  int GetConsecutiveCommonPulls(const std::string& gachaBoxName) const;
  int GetTotalPulls(const std::string& gachaBoxName) const;
  int GetPullsLeft(const std::string& gachaBoxName) const;
  int GetPullsLeftForBoxItem(const Item& item, const std::string& gachaBoxName) const;

  // --- pulling
  /// How many at once the player has chosen.
  const AmountChoice& pullAmount() const { return m_pullAmount; }
  void IncrementPullAmount();
  /// Gives how many pulls were made, and paid for: fewer when the box runs empty.
  int PullGachaBox(const Box& box, int requestedPulls, bool isFree, bool nonCommonPull);

  // --- a video makes the next pull one that is not common; it still has its price
  bool IsNonCommonPullAdEnabled() const;
  bool CanTriggerNonCommonPullAd(const Box& box) const;
  int GetNonCommonPullAdCooldown() const;
  int64_t GetNonCommonPullAdCooldownLeft(const std::string& gachaBoxName) const;  ///< can be negative
  void TriggerNonCommonPullAdFlow(const Box& box);
  void ProcessNonCommonPullAdComplete(bool success);

  // --- items of a box that the player has got in another way; neither queues a save
  /// Once the reward is applied. False when its item is in no box.
  bool TryDisplayRewardsDialogAndSyncGachaBox(const ItemReward* itemReward);
  /// Of the items that were drawn before, as many count as drawn as the player owns.
  void SyncGachaBox(const Box& box);

  BOOST_DESCRIBE_CLASS(GachaBoxManager, (FeatureManager), (), (), ())

 private:
  void ReadConfig() override;

  bool CanPull(const Box& box, int requestedPulls, bool isFree) const;
  Rewards CompleteIfEmpty(const GachaBoxConfig& box, GachaBoxModel& progress);
  ValueMap DescribePull(const GachaBoxConfig& box, int pulls, bool nonCommonPull) const;
  void RewardVideoViewComplete(const std::string& rewardVideoName, bool success);
  static void DisplayRewardsDialog(const GachaBoxItemAmounts& drawn, bool hideCurrentDialog);
  void Warn(const std::string& message) const;

  Box m_pendingNonCommonPullAdBox;
  AmountChoice m_pullAmount{{1, 5, 10, PULL_MAX}};
};
