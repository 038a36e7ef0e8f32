#include <map>

#include "crossword/core/CoreCrossWin.h"
#include "crossword/level/LevelRequest.h"
#include "economy/Economy.h"
#include "economy/items/ItemManager.h"
#include "engine/core/Random.h"
#include "plate/plate/AlphaWordManager.h"
#include "stage/Expect.h"
#include "stage/Stage.h"
#include "ui/root/ViewManager.h"

namespace {

constexpr int PRICE_OF_A_HINT = 25;
constexpr float KNOWN = 0.26f;  ///< the difficulty up to which this player knows the words

/// In an average level of the bucket.
float CountRareWords(Stage& stage, const CrossLevelDifficultyConfig& bucket) {
  constexpr int LEVELS = 150;
  if (bucket.maxWordDifficulty <= KNOWN) return 0;

  float count = 0;
  for (int i = 0; i < LEVELS; ++i) {
    const auto level = LevelRequest(CrossMode::Event, bucket.levelDifficulty).Supply(stage).level;
    for (const auto& entry : level->objectiveWords)
      count += AlphaWordManager::instance().GetWordDifficulty(entry->word) > KNOWN;
  }
  return count / LEVELS;
}

/// With an extra word for every four words of the grid, and a slip in every third level.
void WinLevel(const CrossLevelDifficultyConfig& bucket) {
  auto& levels = CrossLevelManager::instance();
  for (int i = 0; i < bucket.maxWords / 4; ++i) levels.IncrementExtraWordsProgress();
  levels.ClaimExtraWordsRewards(nullptr);
  CoreCrossWin::Book({}, 0, /*earnedMarks=*/levels.GetCoreLevelsCompleted() % 3 == 2 ? 2 : 3, "");
  ViewManager::instance().CloseAllDialogs(false);
}

/// The purse leaves out trophies, cards and the other modes: chests and extra words alone must do.
TEST(WholeProgression, SomebodyWhoBuysAHintForEachRareWordGetsThroughOnWhatTheGameGives) {
  Stage stage;
  stage.Start();
  Random::Seed(1);
  auto& levels = CrossLevelManager::instance();
  std::map<CrossLevelManager::Bucket, float> rareWords;
  for (const auto& bucket : levels.levelsDifficultyConfig->levelDifficulties)
    rareWords[bucket] = CountRareWords(stage, *bucket);

  float hintsOwed = -ItemManager::instance().GetItemCount("Hint");
  int hintsBought = 0;
  while (!ProgressionManager::instance().ProgressionMaxed()) {
    SCOPED_TRACE(levels.GetCoreLevelsCompleted() + 1);
    const auto bucket = levels.GetCurrentCoreLevelDifficultyConfig();
    for (hintsOwed += rareWords.at(bucket); hintsOwed > 0; --hintsOwed, ++hintsBought) {
      ASSERT_GE(AmountOf("Premium"), PRICE_OF_A_HINT);
      SetAmount("Premium", AmountOf("Premium") - PRICE_OF_A_HINT);
    }
    EXPECT_LE(AmountOf("Premium"), 20 * PRICE_OF_A_HINT);
    WinLevel(*bucket);
  }
  EXPECT_GT(hintsBought, 10) << "rare words still come";
  EXPECT_NEAR(levels.GetCoreLevelsCompleted(), 300, 20);
}

}  // namespace
