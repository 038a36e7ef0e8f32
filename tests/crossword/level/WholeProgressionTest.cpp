#include <set>

#include "crossword/core/CoreCrossWin.h"
#include "crossword/level/LevelRequest.h"
#include "economy/Economy.h"
#include "economy/items/ItemManager.h"
#include "engine/core/Random.h"
#include "plate/plate/AlphaWordManager.h"
#include "services/experiments/Experiments.h"
#include "stage/Expect.h"
#include "stage/Stage.h"
#include "ui/root/ViewManager.h"

namespace {

constexpr int PRICE_OF_A_HINT = 25;
constexpr float KNOWN = 0.26f;  ///< the difficulty up to which this player knows the words

int CountRareWords(const CrossLevelConfig& level) {
  return int(std::ranges::count_if(level.objectiveWords, [](const auto& entry) {
    return AlphaWordManager::instance().GetWordDifficulty(entry->word) > KNOWN;
  }));
}

/// With an extra word for every four words of the grid, and a slip in every third level.
void WinLevel(const CrossLevelConfig& level) {
  auto& levels = CrossLevelManager::instance();
  for (size_t i = 0; i < level.objectiveWords.size() / 4; ++i) levels.IncrementExtraWordsProgress();
  levels.ClaimExtraWordsRewards(nullptr);
  const int stars = levels.GetCoreLevelsCompleted() % 3 == 2 ? 2 : 3;
  CoreCrossWin::Book({}, 0, ProgressionManager::instance().IsUsingLevelsAsMarks() ? 1 : stars, "");
  ViewManager::instance().CloseAllDialogs(false);
}

/// The purse leaves out trophies, cards and the other modes: chests and extra words alone must do.
TEST(WholeProgression, SomebodyWhoBuysAHintForEachRareWordGetsThroughOnWhatTheGameGives) {
  Stage stage;
  stage.Start();
  Random::Seed(1);
  const auto& levels = CrossLevelManager::instance();
  int hintsOwed = -ItemManager::instance().GetItemCount("Hint"), hintsBought = 0;
  while (!ProgressionManager::instance().ProgressionMaxed()) {
    SCOPED_TRACE(levels.GetCoreLevelsCompleted() + 1);
    const auto level = LevelRequest().Supply(stage).level;
    for (hintsOwed += CountRareWords(*level); hintsOwed > 0; --hintsOwed, ++hintsBought) {
      ASSERT_GE(AmountOf("Premium"), PRICE_OF_A_HINT);
      SetAmount("Premium", AmountOf("Premium") - PRICE_OF_A_HINT);
    }
    EXPECT_LE(AmountOf("Premium"), 20 * PRICE_OF_A_HINT);
    WinLevel(*level);
  }
  EXPECT_GT(hintsBought, 10) << "rare words still come";
  EXPECT_NEAR(levels.GetCoreLevelsCompleted(), 300, 20);
}

/// The play style, and whether the player spends every gem at once: an empty purse gets other levels.
class Story : public testing::TestWithParam<std::tuple<const char*, bool>> {};
INSTANTIATE_TEST_SUITE_P(PlayStylesAndPurses, Story,
                         testing::Combine(testing::Values("Combos", "Collect"), testing::Bool()));

TEST_P(Story, NeverRepeatsALevelNorNeedsOneLaidOutOnTheWay) {
  Stage stage;
  const auto [playStyle, spendsAll] = GetParam();
  AssignVariant("PlayStyle", playStyle);
  stage.Start();
  auto& levels = CrossLevelManager::instance();
  std::set<std::string> plates;
  while (!ProgressionManager::instance().ProgressionMaxed()) {
    SCOPED_TRACE(levels.GetCoreLevelsCompleted() + 1);
    if (spendsAll) SetAmount("Premium", 0);
    const auto level = LevelRequest().Supply(stage).level;
    ASSERT_THAT(levels.GetPreGeneratedLevels().GetUsedLevels("All"), testing::Contains(level));
    ASSERT_TRUE(plates.insert(level->plate).second) << level->plate;
    WinLevel(*level);
  }
}

}  // namespace
