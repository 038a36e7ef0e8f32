#include "crossword/core/CoreCrossWin.h"
#include "crossword/level/LevelRequest.h"
#include "economy/items/ItemManager.h"
#include "economy/resources/ResourceManager.h"
#include "engine/core/Random.h"
#include "plate/plate/AlphaWordManager.h"
#include "stage/Expect.h"
#include "stage/Stage.h"
#include "ui/root/ViewManager.h"

namespace {

constexpr int PRICE_OF_A_HINT = 25;

/// The purse leaves out trophies, cards and the other modes: chests and extra words alone must do.
TEST(WholeProgression, SomebodyWhoBuysAHintForEachRareWordGetsThroughOnWhatTheGameGives) {
  Stage stage;
  stage.Start();
  Random::Seed(1);
  auto& levels = CrossLevelManager::instance();

  int spent = -ItemManager::instance().GetItemCount("Hint") * PRICE_OF_A_HINT;
  while (!ProgressionManager::instance().ProgressionMaxed()) {
    const int number = levels.GetCoreLevelsCompleted() + 1;
    const auto level = LevelRequest().Supply(stage).level;
    ASSERT_TRUE(level) << "level " << number;
    for (const auto& entry : level->objectiveWords)
      if (AlphaWordManager::instance().GetWordDifficulty(entry->word) > 0.26f) spent += PRICE_OF_A_HINT;

    const int purse = ResourceManager::instance().GetResourceAmount("Premium") - spent;
    if (number % 20 == 0) printf("%d: %d\n", number, purse);
    EXPECT_GE(purse, 0) << "level " << number;
    EXPECT_LE(purse, 20 * PRICE_OF_A_HINT) << "level " << number;

    for (size_t words = level->objectiveWords.size(); words >= 4; words -= 4) levels.IncrementExtraWordsProgress();
    levels.ClaimExtraWordsRewards(nullptr);
    CoreCrossWin::Book(*level, level->maxRank, /*earnedMarks=*/number % 3 == 0 ? 2 : 3, "");
    ViewManager::instance().CloseAllDialogs(false);
  }
  EXPECT_NEAR(levels.GetCoreLevelsCompleted(), 300, 20);
}

}  // namespace
