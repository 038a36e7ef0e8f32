#include "modes/ModeFixture.h"

#include <fmt/format.h>

#include "engine/assets/Asset.h"
#include "engine/core/Json.h"

static std::string Reward(int gems) {
  return fmt::format(R"({{ "$type": "ResourceReward", "resourceName": "Premium", "amount": {} }})", gems);
}

static std::string Cost(int gems) {
  return fmt::format(R"({{ "$type": "ResourceCost", "resourceName": "Premium", "amount": {} }})", gems);
}

static std::string Offer(int amount, int gems) {
  return fmt::format(R"({{ "amount": {}, "cost": {} }})", amount, Cost(gems));
}

static void FixBlitz(Stage& stage) {
  stage.Amend("data/config/BlitzConfig.json", R"({ "milestoneRewards": null })");
  stage.Amend("data/config/BlitzConfig.json",
              fmt::format(R"({{ "startingTime": 60, "additionalTime": 10, "maxTime": 120,
                                "extendAmountCosts": [{}, {}, {}], "milestoneRewards": {{ "3": [{}], "5": [{}] }} }})",
                          Offer(15, 20), Offer(30, 35), Offer(60, 60), Reward(5), Reward(10)));
  stage.Amend("data/config/BlitzLeaderboardConfig.json",
              fmt::format(R"({{ "unlockLevel": 3, "periodicTiers": [
                  {{ "minPosition": 1, "maxPosition": 3, "reward": {} }},
                  {{ "minPosition": 4, "maxPosition": 10, "reward": {} }} ] }})",
                          Reward(60), Reward(30)));
}

static void FixDailyChallenge(Stage& stage) {
  std::string levels;
  for (const int gems : {2, 3, 5, 5, 10})
    levels += fmt::format(
        R"({{ "moves": 8, "plateSize": 6, "minWordLength": 3, "pointsPercentage": 0.55, "rewards": [{}] }},)",
        Reward(gems));
  stage.Amend("data/config/DailyChallengesConfig.json",
              fmt::format(R"({{ "levels": [{}], "moveAmountCost": {}, "replayCost": {} }})", levels,
                          Offer(3, 10), Cost(10)));
}

static void FixEventMilestones(Stage& stage) {
  ValueList sets =
      *ReadJsonValue(Assets::Load<TextAsset>("data/config/RewardsConfig")->text)["rewardSets"].List();
  for (Value& set : sets)
    for (const auto& [name, gems] : {std::pair{"EventMilestone1", 10}, {"EventMilestone2", 15}})
      if (set["name"] == Value(name)) (*set.Map())["rewards"] = ValueList{ReadJsonValue(Reward(gems))};
  stage.Amend("data/config/RewardsConfig.json", WriteJson(Value(ValueMap{{"rewardSets", sets}})));
}

ModeFixture::ModeFixture() {
  FixBlitz(stage);
  FixDailyChallenge(stage);
  FixEventMilestones(stage);
  stage.Amend("data/config/CrossLevelsConfig.json", R"({
      "timedCrossLevelSeconds": 60, "costToPlayTimedLevel": { "amount": 1 }, "timedCrossLevelResourceMechanicAmount": 1,
      "leagueCrossLevelResourceMechanicAmount": 1 })");
}
