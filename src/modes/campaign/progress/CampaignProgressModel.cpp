/*
 * Adds up ranks and scores from levels to stages to worlds to the whole campaign, all through Sum.
 * Totals are computed anew on each call and not stored, so they cannot drift from the levels'
 * results.
 */
#include "modes/campaign/progress/CampaignProgressModel.h"

#include <algorithm>
#include <climits>
#include <functional>

#include "economy/Entries.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(CampaignLevelModel)
REGISTER_TYPE(CampaignStageModel)
REGISTER_TYPE(CampaignWorldModel)
REGISTER_TYPE(CampaignProgressModel)

/// A damaged save may hold gaps, and any number.
static int Sum(const auto& models, auto amountOf) {
  // The sum is 64 bits wide so that large values do not overflow before the clamp: two scores of
  // INT_MAX give INT_MAX, and a negative total gives 0.
  int64_t sum = 0;
  for (const auto& model : models)
    if (model) sum += std::invoke(amountOf, *model);
  return int(std::clamp<int64_t>(sum, 0, INT_MAX));
}

int CampaignStageModel::GetEarnedRank() const {
  return Sum(levels, &CampaignLevelModel::rank);
}

int CampaignStageModel::GetTotalScore() const {
  return Sum(levels, &CampaignLevelModel::score);
}

int CampaignWorldModel::GetEarnedRank() const {
  return Sum(stages, &CampaignStageModel::GetEarnedRank);
}

int CampaignWorldModel::GetTotalScore() const {
  return Sum(stages, &CampaignStageModel::GetTotalScore);
}

int CampaignProgressModel::GetEarnedRank() const {
  return Sum(Entries::Values(worlds), &CampaignWorldModel::GetEarnedRank);
}
