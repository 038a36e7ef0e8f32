/*
 * Follows a spelled word from its first letter to its points, its feedback and its flyups, in the
 * Combos rules that Play() uses by default. Find() lets one word finish before the next, so tests
 * that count points use it through Score(). Spell() returns while the letters are still appearing,
 * which the tests of overlapping words rely on, followed by WaitUntilSettled(). Changes to
 * maxCombo are made before Play(), so that the level starts with them.
 */
#include "crossword/screen/CrossComboPanel.h"
#include "crossword/screen/CrossFlyup.h"
#include "crossword/screen/CrosswordFixture.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "ui/cells/IconAndIntegerAmountBehaviour.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class CrosswordWords : public CrosswordFixture {
 protected:
  /// The points of each attempt.
  std::vector<int> Score(std::initializer_list<const char*> words) {
    std::vector<int> points;
    for (const char* word : words) {
      const int before = Crossword::Screen().score();
      Find({word});
      points.push_back(Crossword::Screen().score() - before);
    }
    return points;
  }
  static std::vector<std::string> Flyups() {
    std::vector<std::string> texts;
    for (const auto* flyup : Crossword::Screen().Owner().GetComponentsInChildren<CrossFlyup>())
      texts.push_back(flyup->leftText->GetText() + flyup->rightText->GetText());
    return texts;
  }
  static std::string Feedback() { return Crossword::Screen().feedbackText->GetText(); }
};

TEST_F(CrosswordWords, AppearLetterByLetterAndScoreWhenTheyAreWhole) {
  auto& screen = Play(LADDER);
  Spell(stage, "STONE");
  // Right after the spelling only the first letter is there; the others follow one by one.
  EXPECT_EQ(Crossword::Picture(), "S____/_._../____./_..../...../.____");
  EXPECT_TRUE(IsHeard("Plate_ValidSpell"));
  stage.Wait(0.2f);
  EXPECT_THAT(Crossword::Picture(), testing::StartsWith("STO__/"));
  // Points come with the last letter, not with the spelling.
  EXPECT_EQ(screen.score(), 0);

  Crossword::WaitUntilSettled(stage);
  EXPECT_EQ(screen.score(), 1);
  EXPECT_THAT(screen.play().spelledWords(), ElementsAre("STONE"));
  EXPECT_EQ(Statistic("SpellWordLength_5"), 1);
  EXPECT_THAT(LoggedWarnings(), IsEmpty());
}

TEST_F(CrosswordWords, TheStreakGrowsToItsCap) {
  stage.Amend("data/config/CrossLevelsConfig.json", R"({ "maxCombo": 3 })");
  Play(LADDER);
  // The n-th word in a row scores n, up to one more than maxCombo: with 3, the fourth and the
  // fifth both score 4.
  EXPECT_THAT(Score({"STONE", "NOES", "NEST", "SENT", "ONE"}), ElementsAre(1, 2, 3, 4, 4));
  EXPECT_EQ(Statistic("ChallengeWordSpelled_AllModes"), 1);
}

TEST_F(CrosswordWords, TheLastFlameBurnsOnInALongerStreak) {
  stage.Amend("data/config/CrossLevelsConfig.json", R"({ "maxCombo": 9 })");
  auto& screen = Play(LADDER);
  // Four words reach the last picture of the badge, although the cap of 9 lets the number grow
  // further.
  Find({"STONE", "NOES", "NEST", "SENT"});
  const auto& badge = *screen.comboPanel->comboContainer;
  const auto last = badge.icon->GetSprite();
  // Without this, two missing pictures would compare as equal below.
  ASSERT_TRUE(last);
  Find({"ONE"});
  // The badge tells what the next word will score, so five words in a row show 6.
  EXPECT_EQ(badge.labelText(), "×6");
  EXPECT_EQ(badge.icon->GetSprite(), last);
}

TEST_F(CrosswordWords, OnlyARealMistakeEndsTheStreak) {
  auto& screen = Play(LADDER);
  // A tap, two letters, a word again, an extra word, that again.
  EXPECT_THAT(Score({"STONE", "T", "TS", "STONE", "TON", "TON", "NOES"}), ElementsAre(1, 0, 0, 0, 0, 0, 2));
  EXPECT_EQ(screen.comboPanel->comboContainer->labelText(), "×3");

  Find({"TS"});
  EXPECT_EQ(Feedback(), "Words need 3 letters or more");
  EXPECT_THAT(Score({"TSO"}), ElementsAre(0));
  EXPECT_THAT(Feedback(), HasSubstr("TSO isn’t a word I know"));
  EXPECT_FALSE(screen.comboPanel->comboContainer->IsActive());
  // After the mistake the streak starts again from one. A good word also hides the feedback.
  EXPECT_THAT(Score({"NEST"}), ElementsAre(1));
  EXPECT_EQ(screen.feedbackBubble->alpha, 0);
}

TEST_F(CrosswordWords, AnExtraWordCountsOnce) {
  auto& screen = Play(LADDER);
  Find({"TON"});
  EXPECT_THAT(Feedback(), HasSubstr("extra word"));
  Find({"TON"});
  EXPECT_THAT(Feedback(), HasSubstr("already found TON"));

  EXPECT_THAT(screen.play().extraWords(), ElementsAre("TON"));
  EXPECT_EQ(CrossLevelManager::instance().GetExtraWordsProgress(), 1);
  EXPECT_EQ(Statistic("SpellWordCount"), 1);
}

TEST_F(CrosswordWords, OneThatCrossingsCompleteIsSpelledAndScored) {
  auto& screen = Play(COMB);
  // EON scores 3 as the third word and, by filling the last gap of TEN, brings 4 more for the
  // fourth.
  EXPECT_THAT(Score({"NET", "SON", "EON"}), ElementsAre(1, 2, 3 + 4));
  EXPECT_THAT(screen.play().spelledWords(), ElementsAre("NET", "SON", "EON", "TEN"));
}

TEST_F(CrosswordWords, ThoseThatOverlapInTimeCountOnceEach) {
  auto& screen = Play(COMB);
  // A finger on the stage is quicker than the letters appear.
  for (const char* word : {"STONE", "STONE", "NET", "SON", "EON", "TEN", "TEN"}) Spell(stage, word);
  Crossword::WaitUntilSettled(stage);

  EXPECT_EQ(screen.play().foundWords().size(), 5u);
  EXPECT_THAT(screen.play().extraWords(), IsEmpty());
  EXPECT_EQ(screen.score(), 1 + 2 + 3 + 4 + 5);
  EXPECT_EQ(Statistic("CrossLevelsCompleted"), LEVEL);
}

TEST_F(CrosswordWords, FlyupsTellTheComboAndReturnToTheirPool) {
  Play(LADDER);
  Find({"STONE"});
  stage.Wait(0.1f);
  EXPECT_THAT(Flyups(), ElementsAre("+"));
  stage.Wait(1.7f);
  Find({"NOES"});
  stage.Wait(0.1f);
  // The flyup of STONE has gone by now. Both of these belong to NOES: one plain, and one with the
  // number from the streak.
  EXPECT_THAT(Flyups(), ElementsAre("+", "+2"));
  stage.Wait(1.8f);
  EXPECT_THAT(Flyups(), IsEmpty());
}

TEST_F(CrosswordWords, NumbersThatComeTogetherStandSideBySide) {
  Play(COMB);
  for (const char* word : {"NET", "SON", "EON"}) Spell(stage, word);
  Crossword::WaitUntilSettled(stage);
  stage.Wait(0.1f);
  // The first word sends one flyup and each later one two, TEN included, which makes seven.
  EXPECT_THAT(Flyups(), ElementsAre("+", "+", "+2", "+", "+3", "+", "+4"));

  // The right edge of the number before. Each number must begin beyond it, so the list has to run
  // from left to right without overlap.
  float end = 0;
  for (const auto* flyup : Crossword::Screen().Owner().GetComponentsInChildren<CrossFlyup>()) {
    const std::string number = flyup->rightText->GetText();
    // A plain flyup has no number and takes no part in the comparison.
    if (number.empty()) continue;
    const float middle = flyup->Place().Position().x, width = flyup->rightText->WidthOf(number.size());
    EXPECT_GT(middle - width / 2, end) << number;
    end = middle + width / 2;
  }
}

TEST_F(CrosswordWords, FlyupsEndWithTheirLevel) {
  Play(COMB);
  // With TEN completed by its crossings, these four words finish the level, so flyups are still
  // due when the next level opens.
  for (const char* word : {"NET", "SON", "EON", "STONE"}) Spell(stage, word);
  stage.Tap(World::ScreenSize() / 2);  // in a hurry
  Crossword::OpenNextLevel(stage);
  EXPECT_THAT(Flyups(), IsEmpty());
}
