/*
 * Writes trophy configuration as JSON text and can move a player past the tiers he has earned.
 * Objectives go into trophies, trophies into categories, and Provide stores each category as a
 * file of its own together with the list that names them.
 */
#include "rewards/trophies/Trophies.h"

#include <fmt/format.h>

#include "economy/conditions/PrerequisiteHelper.h"
#include "rewards/trophies/TrophyManager.h"

namespace Trophies {

void Provide(Stage& stage, const std::vector<std::string>& categories) {
  std::string files;
  for (size_t i = 0; i < categories.size(); ++i) {
    stage.Provide(fmt::format("data/config/trophies/Test{}.json", i), categories[i]);
    files += fmt::format(R"("Test{}",)", i);
  }
  stage.Provide("data/config/TrophiesConfig.json", R"({ "categoryFiles": [)" + files + "] }");
}

std::string Counting(const std::string& name, const std::string& statistic, const std::vector<int>& values,
                     const std::string& moreMembers) {
  std::string objectives;
  for (const int value : values)
    objectives +=
        fmt::format(R"({{ "$type": "StatisticObjective", "name": "{}", "value": {}, "context": "Day" }},)",
                    statistic, value);
  // The further members are bare JSON text after a comma. Without any, that comma stays, so the
  // reader has to accept it.
  return fmt::format(R"({{ "name": "{}", "objectives": [{}], "rewardSets": ["TrophyGems5"], {} }})", name,
                     objectives, moreMembers);
}

std::string Category(const std::string& name, const std::vector<std::string>& trophies,
                     const std::string& moreMembers) {
  return fmt::format(R"({{ "category": "{}", "trophies": [{}], {} }})", name, fmt::join(trophies, ","),
                     moreMembers);
}

void SkipEarnedTiers() {
  const auto& trophies = TrophyManager::instance();
  const auto* lasting = trophies.GetTrophyConfigsByNameInCategory(TrophyCategoryName::DEFAULT);
  if (!lasting) return;
  for (const auto& [name, trophy] : *lasting) {
    if (!PrerequisiteHelper::CheckPrerequisites(trophy->prereqs)) continue;
    auto model = trophies.GetActiveTrophy(trophy->category, name);
    // A trophy that is open but not yet listed gets a model, so that its tiers can be passed too.
    if (!model)
      model = trophies.GetActiveTrophiesInCategory(trophy->category, /*createIfEmpty=*/true)
                  ->emplace_back(std::make_shared<TrophyModel>(name));
    // With tiers at 2, 4 and 6 and a statistic of 5, this passes two tiers and stops at the third.
    // Completing the model at the highest tier ends the loop before an objective beyond it is
    // asked for.
    while (!model->IsClaimed() && trophy->GetObjective(model->achievedTier)->Check())
      model->UpdateTiers(/*isCompleted=*/model->achievedTier >= trophy->GetMaxTier());
  }
}

}  // namespace Trophies
