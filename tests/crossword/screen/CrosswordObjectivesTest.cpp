/*
 * Plays small drawn levels in the Collect style and checks where the objective stands and what it
 * scores. Most tests start with Play(LADDER, Style::Collect), make moves through the fixture, and
 * then compare SeenObjective(), which looks at the markers on the screen, with the cell they
 * expect. The score comes from the screen and the word lists from its play. Every check of the
 * marker has to follow the moves it is about, as SeenObjective() lets the stage run before it
 * looks.
 */
#include "crossword/grid/CrossMarker.h"
#include "crossword/grid/ObjectiveMarker.h"
#include "crossword/screen/CrosswordFixture.h"
#include "engine/drawing/Graphic.h"
#include "ui/cells/IconAndIntegerAmountBehaviour.h"

using testing::ElementsAre;
using testing::IsEmpty;

class CrosswordObjectives : public CrosswordFixture {
 protected:
  /// The cell on which the player sees the objective, once it has come to rest; null for none.
  const CrossSlotCell* SeenObjective() {
    // The marker may still be moving or shrinking after a move, and a position read too early
    // would match the wrong cell or none.
    stage.Wait(0.5f);
    const CrossSlotCell* seen = nullptr;
    const CrossSlotPanel& grid = *Crossword::Screen().slotPanel;
    for (const auto* icon : grid.Owner().GetComponentsInChildren<ObjectiveMarker>()) {
      // A marker at scale zero is hidden, and it may still lie over a cell, so it must not count
      // as seen.
      if (icon->Place().Scale().x == 0) continue;
      // Fails once a second visible marker turns up after one has been matched to a cell.
      EXPECT_EQ(seen, nullptr) << "two objectives show";
      for (const auto& cell : grid.GetCells())
        if (cell->Place().Contains(icon->Place().Position())) seen = cell.get();
    }
    return seen;
  }
};

TEST_F(CrosswordObjectives, WalkFromLetterToLetterAndEachScoresOne) {
  auto& screen = Play(LADDER, Style::Collect);
  EXPECT_EQ(SeenObjective(), &Crossword::Cell("STONE", 0));

  // In LADDER, SENT runs down from the S of STONE. Finding it uncovers STONE 0, so the objective
  // scores and moves to STONE 1. SENT also uncovers the N of NOES, which is why NOES is entered at
  // index 1, while NEST touches no other word and is entered at 0.
  const struct {
    const char* word;
    int score;
    const char* nextWord;
    int nextIndex;
  } steps[] = {
      {"SENT", 1, "STONE", 1},  // crosses it
      {"STONE", 2, "NOES", 1},  // a word that is begun comes before the challenge word
      {"ONE", 2, "NOES", 1},    // misses it
      {"NOES", 3, "NEST", 0},
  };
  for (const auto& step : steps) {
    SCOPED_TRACE(step.word);
    Find({step.word});
    EXPECT_EQ(screen.score(), step.score);
    EXPECT_EQ(SeenObjective(), &Crossword::Cell(step.nextWord, step.nextIndex));
  }
  // Words found in this style build no streak.
  EXPECT_EQ(screen.play().streak(), 0);

  // Read before the last word, since the mark for winning is added on top of whatever the player
  // had.
  const int marks = ProgressionManager::instance().GetTotalMarks();
  Find({"NEST"});
  EXPECT_EQ(SeenObjective(), nullptr);
  EXPECT_EQ(ProgressionManager::instance().GetTotalMarks(), marks + 1);
  EXPECT_THAT(LoggedWarnings(), IsEmpty());
}

TEST_F(CrosswordObjectives, AreCountedAnewInTheNextLevel) {
  const auto& screen = Play(LADDER, Style::Collect);
  const auto& collected = stage.Find<IconAndIntegerAmountBehaviour>("Hud/Collected");
  Crossword::Solve(stage);
  stage.Wait(1);
  EXPECT_EQ(collected.currentAmount(), screen.score());
  Crossword::OpenNextLevel(stage);
  EXPECT_EQ(collected.currentAmount(), 0);
}

TEST_F(CrosswordObjectives, KeepOffKeysLocksAndHintLetters) {
  Start(Style::Collect);
  const auto level = Crossword::Draw(LADDER);
  Crossword::Lock(*level, "NEST", "NOES");
  auto& screen = Crossword::Play(stage, level);

  // The hint uncovers the cell under the objective without scoring, and the objective steps on to
  // the next hidden letter of the same word.
  Crossword::HintAt(stage, Crossword::Cell("STONE", 0));
  EXPECT_EQ(SeenObjective(), &Crossword::Cell("STONE", 1));
  Find({"STONE"});
  EXPECT_EQ(screen.score(), 1);
  EXPECT_EQ(SeenObjective(), &Crossword::Cell("ONE", 1)) << "SENT is begun too, but runs over the key";
}

TEST_F(CrosswordObjectives, AreNotLostToAHintThatCompletesAnotherWord) {
  auto& screen = Play(LADDER, Style::Collect);
  // NEST has four letters, so four hints complete it. The objective is on STONE, and the word that
  // is finished elsewhere must not move it.
  for (int i = 0; i < 4; ++i) Crossword::HintAt(stage, Crossword::Cell("NEST", i));
  EXPECT_THAT(screen.play().spelledWords(), ElementsAre("NEST"));
  EXPECT_EQ(SeenObjective(), &Crossword::Cell("STONE", 0));
}

TEST_F(CrosswordObjectives, AreNotLostToAShorterWordThatOvertakesTheirs) {
  Start(Style::Collect);
  // Tries gaps of 0, 2, 4, 6 and 8 frames between the two words, so NET, with three letters,
  // starts at various points while the five letters of STONE are still appearing.
  for (int frames = 0; frames < 10; frames += 2) {
    const auto& screen = Crossword::Play(stage, Crossword::Draw("STONE/...../NET../...../TONE."));
    Spell(stage, "STONE").Wait(frames / 60.f);
    Find({"NET"});
    EXPECT_GE(screen.score(), 1) << frames;
  }
}

TEST_F(CrosswordObjectives, AWordThatCrossingsCompleteCountsWithoutItsText) {
  auto& screen = Play(COMB, Style::Collect);
  // The three words cross TEN in each of its letters. TEN then counts as found, the fourth, but
  // brings no point of its own.
  Find({"NET", "EON", "SON"});
  EXPECT_EQ(screen.score(), 3);
  EXPECT_EQ(screen.play().foundWords().size(), 4u);
  // Spelling TEN afterwards lists it as an extra word, as nobody had spelled it before.
  Find({"TEN"});
  EXPECT_THAT(screen.play().extraWords(), ElementsAre("TEN"));
}

TEST_F(CrosswordObjectives, OneThatIsShownWhileItHidesStays) {
  Play(LADDER, Style::Collect);
  CrossMarker& marker = *World::Find<CrossMarker>();
  marker.HideObjective(/*release=*/true);
  // Shorter than the hiding takes, so that showing starts while the marker is on its way out.
  stage.Wait(0.1f);
  marker.ShowObjective();
  EXPECT_EQ(SeenObjective(), &Crossword::Cell("STONE", 0));
}

TEST_F(CrosswordObjectives, LeaveNoMarkersBehindForTheNextLevel) {
  auto& screen = Play(LADDER, Style::Collect);
  Find({"SENT"});
  screen.PlayNextLevel(/*skipInterstitialAd=*/true);
  Crossword::WaitUntilPlayable(stage);
  // One marker belongs to each word of the new level; any left over from the old one would raise
  // the count. The size is taken as a signed number to match ChildCount().
  EXPECT_EQ(screen.slotPanel->markerContainer->ChildCount(), std::ssize(screen.slotPanel->allCrossWords()));
  EXPECT_NE(SeenObjective(), nullptr);
}
