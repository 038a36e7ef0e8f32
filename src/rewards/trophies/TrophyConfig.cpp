/*
 * Answers questions about one trophy's tiers: which objective applies, what it pays and how it is
 * worded. Tiers count from 1 while the vectors count from 0, so GetObjective and FindRewards
 * subtract one. GetRewards keeps what FindRewards found, and the texts draw on the objective that
 * GetObjective picks.
 */
#include "rewards/trophies/TrophyConfig.h"

#include <fmt/format.h>

#include <algorithm>

#include "content/texts/LocalizationManager.h"
#include "economy/rewards/RewardHelper.h"
#include "engine/core/Describe.h"
#include "plate/objectives/BaseObjective.h"

REGISTER_TYPE(TrophyConfig)
REGISTER_TYPE(TrophyCategoryConfig)
REGISTER_TYPE(TrophiesConfig)

int TrophyConfig::GetMaxTier() const {
  if (objectives.empty()) Log::Warning("Cannot get max tier; objectives are not set.");
  return int(objectives.size());
}

int TrophyConfig::ClampTier(int tier) const {
  // With three objectives, tier 0 gives 1 and tier 5 gives 3. The max is applied last, so an empty
  // list still gives 1 and not 0.
  return std::max(1, std::min(tier, int(objectives.size())));
}

std::shared_ptr<IObjective> TrophyConfig::GetObjective(int tier) const {
  if (!objectives.empty()) return objectives[ClampTier(tier) - 1];
  Log::Warning("Cannot get objective; objectives are not set.");
  return nullptr;
}

Rewards TrophyConfig::GetRewards(int tier) const {
  tier = ClampTier(tier);
  // An empty result is kept too, so a tier without rewards warns on its first query and not again.
  if (!m_rewardsByTier.contains(tier)) m_rewardsByTier[tier] = FindRewards(tier);
  return m_rewardsByTier[tier];
}

Rewards TrophyConfig::FindRewards(int tier) const {
  const auto refuse = [](const std::string& reason) {
    Log::Warning("Cannot get reward; " + reason);
    return Rewards();
  };
  if (rewardSets.empty()) return refuse("rewardSets are not set.");
  if (objectives.size() == 1 && rewardSets.size() > 1)
    return RewardHelper::CombineRewardSetsRewards(rewardSets);

  // With fewer sets than tiers the last set repeats: tier 5 of five, with two sets, reads index 1.
  const int index = std::min(tier, int(rewardSets.size())) - 1;
  if (rewardSets[index].empty()) return refuse(fmt::format("rewardSets at {} is not set.", index));
  const auto set = RewardHelper::GetRewardSetConfig(rewardSets[index]);
  if (!set || set->rewards.empty()) return refuse("missing rewardSetConfig for " + rewardSets[index]);
  return set->rewards;
}

std::string TrophyConfig::LocalizeName(int tier) const {
  const auto& texts = LocalizationManager::instance();
  const auto objective = std::dynamic_pointer_cast<BaseObjective>(GetObjective(tier));
  // Without a BaseObjective the name is still looked up, with the category as its one replacement.
  auto replacements = objective ? objective->GetLocalizationReplacements() : BaseObjective::Replacements();
  replacements["category"] = texts.GetPrefixedText("TrophyCategoryName_", category);
  return texts.GetText(fmt::format("TrophyName_{}_{}", name, ClampTier(tier)), replacements);
}

std::string TrophyConfig::LocalizeDescription(int tier) const {
  const auto objective = GetObjective(tier);
  return objective ? objective->Localize() : "";
}
