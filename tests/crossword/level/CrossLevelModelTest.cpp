/*
 * Tests the saved state of a level: when it may be resumed, which word a notification gives away,
 * and what is written to the save. The tests on it begin with the same small saved level, which
 * they damage, change or write out again. A last test covers how a score turns into a rank.
 */
#include "crossword/level/CrossLevelConfig.h"
#include "crossword/level/CrossLevelModel.h"
#include "engine/core/Json.h"
#include "stage/Expect.h"
#include "stage/Stage.h"

namespace {

using Words = CrossLevelModel::Words;
using testing::HasSubstr;
using testing::Not;

// Builds a new model at each call, so that damage done to one does not reach the next. The words
// interlock: ART goes down from the A of STAR at {2, 0}, and its T at {2, 2} is also the end of
// RAT, so 4 by 3 cells are just enough.
std::shared_ptr<CrossLevelModel> SavedLevel() {
  return ReadJson<CrossLevelModel>(R"({
    "version": 3, "spelledWords": ["STAR"], "spelledExtraWords": ["TAR"], "hintedLetters": ["A"],
    "levelConfig": { "plate": "STAR", "width": 4, "height": 3, "objectiveWords": [
      { "word": "STAR", "head": { "cellId": "0000", "direction": "Right" } },
      { "word": "ART", "head": { "cellId": "0200", "direction": "Down" } },
      { "word": "RAT", "head": { "cellId": "0002", "direction": "Right" } } ] } })");
}

TEST(CrossLevelModel, ResumesOnlyWhatIsWholeAndUnfinished) {
  Stage stage;
  stage.Start();
  // The undamaged level must pass first, or the refusals below would prove nothing.
  EXPECT_TRUE(SavedLevel()->IsValid());

  const std::pair<const char*, void (*)(CrossLevelModel&)> damages[] = {
      {"an older version", [](auto& model) { model.version = 2; }},
      {"no level", [](auto& model) { model.levelConfig = nullptr; }},
      {"no words", [](auto& model) { model.levelConfig->objectiveWords.clear(); }},
      {"a gap among the words", [](auto& model) { model.levelConfig->objectiveWords[1] = nullptr; }},
      {"a huge grid", [](auto& model) { model.levelConfig->height = 41; }},
      {"no grid", [](auto& model) { model.levelConfig->width = 0; }},
      {"a word beside the grid",
       [](auto& model) { model.levelConfig->objectiveWords[1]->head->cellId = "7F00"; }},
      {"a plate that is gone", [](auto& model) { model.levelConfig->plate = "QQQQ"; }},
      {"a foreign word to find", [](auto& model) { model.levelConfig->objectiveWords[1]->word = "OWL"; }},
      {"a foreign word found", [](auto& model) { model.spelledWords->push_back("OWL"); }},
      {"an empty extra word", [](auto& model) { model.spelledExtraWords->push_back(""); }},
      {"all words found",
       [](auto& model) {
         *model.spelledWords = {"STAR", "ART", "RAT"};
       }},
  };
  for (const auto& [what, damage] : damages) {
    // One damage to a fresh model at a time, so a refusal can be put down to that damage.
    const auto model = SavedLevel();
    damage(*model);
    EXPECT_FALSE(model->IsValid()) << what;
  }
}

TEST(CrossLevelModel, ANotificationGivesAwayTheFirstMissingWord) {
  const auto model = SavedLevel();
  // The order of the level decides, not the order of finding: with ART and STAR found, RAT is the
  // first one missing. With none missing, or without a level, the hint is empty.
  const std::pair<Words, std::string> cases[] = {
      {{}, "STAR"}, {{"ART", "STAR"}, "RAT"}, {{"STAR", "ART", "RAT"}, ""}};
  for (const auto& [spelled, hint] : cases) {
    *model->spelledWords = spelled;
    EXPECT_EQ(model->GetNotificationHintWord(), hint);
  }
  EXPECT_EQ(CrossLevelModel().GetNotificationHintWord(), "");
}

TEST(CrossLevelModel, ComesBackFromTheSaveAsItWas) {
  // Comparing the text of two writings covers each member that is saved. The running score, the
  // streak and the word being hinted are not among them.
  const std::string text = WriteJson(*SavedLevel());
  EXPECT_EQ(WriteJson(*ReadJson<CrossLevelModel>(text)), text);
  EXPECT_THAT(text, HasSubstr(R"("version":3)"));
  EXPECT_THAT(text, HasSubstr(R"("direction":"Down")"));
  for (const char* member : {"score", "spellStreak", "hintingWord"})
    EXPECT_THAT(text, Not(HasSubstr(member)));
}

TEST(RankLevelConfig, EqualThresholdsCountOnceAndALeadingZeroNever) {
  const struct {
    std::vector<int> ranks;
    int score, rank;
  } cases[] = {
      {{100, 200, 300}, 250, 2}, {{100, 100, 300}, 150, 1}, {{0, 50}, 10, 0}, {{6, 9, 5}, 7, 2}, {{}, 9, 0}};
  RankLevelConfig level;
  for (const auto& [ranks, score, rank] : cases) {
    level.ranks = ranks;
    EXPECT_EQ(level.GetRankForScore(score), rank) << score;
  }

  level.ranks = {100, 200};
  // Ranks count from 1, so rank 2 asks for the second threshold. Rank 0 and a rank past the end
  // give 0.
  for (const auto& [rank, score] : {std::pair{0, 0}, {1, 100}, {2, 200}, {3, 0}})
    EXPECT_EQ(level.GetScoreRequiredForRank(rank), score);
}

}  // namespace
