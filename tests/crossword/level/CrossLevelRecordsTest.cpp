/*
 * Tests what CrossLevelManager keeps across levels: progress towards the extra word goal and its
 * reward, the latest results, and the level stored for replay. The fixture amends the config
 * before the stage starts, with a first goal of 2 words and a reward of 7 gems. The tests then
 * drive the managers directly, without playing a level.
 */
#include "crossword/level/LevelRequest.h"
#include "crossword/level/ProgressionManager.h"
#include "economy/resources/ResourceManager.h"
#include "economy/statistics/StatisticManager.h"
#include "engine/core/Json.h"
#include "stage/Expect.h"
#include "stage/Stage.h"

namespace {

class CrossRecords : public testing::Test {
 protected:
  CrossRecords() {
    stage.Amend("data/config/CrossLevelsConfig.json", R"({ "shouldSaveLevels": true, "extraWordsConfig": {
      "difficultyCurve": { "$type": "LinearInterpolation", "points": [{ "x": 0, "y": 2 }, { "x": 0.4, "y": 12.9 }, { "x": 0.5, "y": 99 }, { "x": 1, "y": 0.6 }] },
      "rewards": [{ "$type": "ResourceReward", "resourceName": "Premium", "amount": 7 }] } })");
    stage.Start();
  }

  static CrossLevelManager& Levels() { return CrossLevelManager::instance(); }
  static int Gems() { return ResourceManager::instance().GetResourceAmount("Premium"); }

  Stage stage;
};

TEST_F(CrossRecords, AGoalPaysOnceAndTheNextFollowsTheDifficulty) {
  const int gems = Gems();
  Levels().IncrementExtraWordsProgress();
  Levels().ClaimExtraWordsRewards(nullptr);
  EXPECT_EQ(Gems(), gems) << "one word of two";

  // These make 5 words. The first claim takes 2 and pays, the second finds 3 against the new goal
  // of 12 and does nothing.
  for (int word = 0; word < 4; ++word) Levels().IncrementExtraWordsProgress();
  ProgressionManager::instance().SetDifficulty(0.47f, false);
  for (int claim = 0; claim < 2; ++claim) Levels().ClaimExtraWordsRewards(nullptr);

  EXPECT_EQ(Gems(), gems + 7);
  // This is the 12.9 of the point at 0.4 without its fraction. Interpolating at 0.47 would give
  // about 73, so the curve is not read at that exact difficulty.
  EXPECT_EQ(Levels().GetExtraWordsRequirement(), 12);
  EXPECT_EQ(Levels().GetExtraWordsProgress(), 3) << "the rest counts for the next one";
  EXPECT_EQ(StatisticManager::instance().GetStatisticValue("BonusWordSpelled_AllModes"), 5);
}

TEST_F(CrossRecords, AGoalAsksForAWordAtLeast) {
  // The curve ends at 0.6, which becomes 0 as a whole number and is then raised to 1.
  ProgressionManager::instance().SetDifficulty(1, false);
  Levels().ResetExtraWordsProgress();
  EXPECT_EQ(Levels().GetExtraWordsRequirement(), 1);
  EXPECT_TRUE(HasLogged("Extra words requirement is zero; defaulting to 1."));
}

TEST_F(CrossRecords, AGoalThatCouldNotBeginAgainPaysNothing) {
  const int gems = Gems();
  // Without a curve no next goal can be worked out, and the claim must notice that before it pays.
  Levels().GetExtraWordsConfig()->difficultyCurve = nullptr;
  for (int word = 0; word < 2; ++word) Levels().IncrementExtraWordsProgress();
  Levels().ClaimExtraWordsRewards(nullptr);
  EXPECT_EQ(Gems(), gems);
}

TEST_F(CrossRecords, TheLatestResultsMeetTheirThresholdsInOrder) {
  const auto meet = [](std::vector<float> thresholds) {
    return Levels().DoesHaveConsecutiveLevelObjectivePercentages(thresholds);
  };
  EXPECT_TRUE(meet({}));
  EXPECT_FALSE(meet({0}));

  for (const float result : {1.f, 0.6f, 0.9f}) Levels().DidCompleteLevel(result);
  // The newest result is compared first: 0.9 against 0.8, then 0.6 against 0.6, where reaching the
  // threshold is enough. The next line fails because 0.6 is below 0.8.
  EXPECT_TRUE(meet({0.8f, 0.6f}));
  EXPECT_FALSE(meet({0.5f, 0.8f}));

  for (int win = 0; win < 30; ++win) Levels().DidCompleteLevel(1);
  // The history keeps 24 results, so a 25th threshold fails even at 0, while the count of
  // completed levels goes on to 33.
  EXPECT_TRUE(meet(std::vector<float>(24, 1)));
  EXPECT_FALSE(meet(std::vector<float>(25, 0)));
  EXPECT_EQ(Levels().GetCoreLevelsCompleted(), 33);
}

TEST_F(CrossRecords, OnlyAGeneratedLevelIsKeptForReplay) {
  // Saving takes the level that was set last, so both calls belong together in this order.
  const auto keep = [](const std::shared_ptr<CrossLevelConfig>& level) {
    Levels().SetAsLastDebugLevel(level);
    Levels().SaveDebugLevel();
  };
  keep(LevelRequest().Supply(stage).level);
  EXPECT_EQ(Levels().GetDebugLevel(), nullptr);

  const auto generated = LevelRequest(CrossMode::Timed).Supply(stage).level;
  keep(generated);
  // Compared as text, so the stored level need not be the same object.
  EXPECT_EQ(WriteJson(*Levels().GetDebugLevel()), WriteJson(*generated));

  Levels().ClearDebugLevel();
  EXPECT_EQ(Levels().GetDebugLevel(), nullptr);
}

}  // namespace
