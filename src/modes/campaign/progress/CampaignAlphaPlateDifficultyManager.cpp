/*
 * Turns the selected level into a range of plate difficulty. The stage's interpolation gives the
 * middle for the level's index, and half of the width goes to either side. FindStage looks up the
 * world and then the stage; when it finds nothing, it logs why and the default range is used.
 */
#include "modes/campaign/progress/CampaignAlphaPlateDifficultyManager.h"

#include <fmt/core.h>

#include <algorithm>

#include "economy/conditions/RegisterFeature.h"
#include "modes/campaign/progress/CampaignManager.h"
#include "modes/campaign/rows/PuzzlePlateEntry.h"

REGISTER_TYPE(CampaignStageAlphaPlateDifficultyConfig)
REGISTER_TYPE(CampaignAlphaPlateDifficultyConfig)
REGISTER_FEATURE(CampaignAlphaPlateDifficultyManager)

Vector2 CampaignAlphaPlateDifficultyManager::GetPlateDifficultyRangeForCurrentLevel() const {
  const CampaignManager& campaign = CampaignManager::instance();
  const auto* stage = FindStage(campaign.selectedWorldName(), campaign.selectedStageIndex());
  // A stage without an interpolation gets the default range as well, but with no warning.
  if (!stage || !stage->difficultyByLevelInterpolation) return {0, DIFFICULTY_DEFAULT_MAX};

  const float middle =
      stage->difficultyByLevelInterpolation->Interpolate(float(campaign.selectedLevelIndex()));
  // The document is sure to be there, since FindStage finds no stage without it.
  const float width = stage->difficultyRange > 0 ? stage->difficultyRange : m_config->defaultDifficultyRange;
  // Middle 6 and width 3 give 4.5 to 7.5. Each end is cut on its own, so the range narrows at the
  // edge and does not shift: middle 1 and width 4 give 0 to 3.
  return {std::max(0.f, middle - width / 2), std::min(PuzzlePlateEntry::DIFFICULTY_MAX, middle + width / 2)};
}

const CampaignStageAlphaPlateDifficultyConfig* CampaignAlphaPlateDifficultyManager::FindStage(
    const std::string& worldName, int stageIndex) const {
  const auto refuse = [this](const std::string& reason) {
    Log::Warning("Unable to get plate difficulty range, config " + reason + ".", this);
    return nullptr;
  };
  // A document without any worlds is treated like a missing one.
  if (!m_config || m_config->stageAlphaPlateDifficulty.empty()) return refuse("is null");

  const auto world = m_config->stageAlphaPlateDifficulty.find(worldName);
  if (world == m_config->stageAlphaPlateDifficulty.end()) return refuse("for " + worldName + " not found");

  const auto stage = world->second.find(stageIndex);
  // A stage that is listed but null counts as not found.
  if (stage == world->second.end() || !stage->second)
    return refuse(fmt::format("for {}, stage {} not found", worldName, stageIndex));
  // The document still owns the stage, so the pointer must not outlive it.
  return stage->second.get();
}
