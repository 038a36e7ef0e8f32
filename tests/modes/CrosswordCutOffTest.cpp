// Whatever ends the game in the middle of a crossword, in any of its modes, leaves the state before a move or
// the one after it.

#include "crossword/grid/CrossSlotPanel.h"
#include "crossword/level/CrossLevelManager.h"
#include "crossword/level/CrossLevelModel.h"
#include "crossword/level/Progress.h"
#include "crossword/screen/BaseCrossLevelScreen.h"
#include "crossword/screen/CrossItemButtonPanel.h"
#include "crossword/screen/Crossword.h"
#include "economy/items/ItemManager.h"
#include "engine/core/Json.h"
#include "modes/events/EventFixture.h"
#include "modes/league/LeagueCrossLevelScreen.h"
#include "modes/timed/TimedRun.h"
#include "ui/tutorials/TutorialManager.h"

namespace {

// Runs each test in the four modes. The mode is the test's parameter, and Draw, Open and GetMoves
// hide most of the differences between them.
struct CutOff : EventFixture, testing::WithParamInterface<CrossMode> {
  CutOff() { Schedule(During("First", 2, 6)); }

  /// STONE pays with each letter, and NEST is locked by a key on the way of SENT. A timed run deals its own.
  std::shared_ptr<CrossLevelConfig> Draw() {
    // What the letters of STONE pay differs by mode, so that State shows a payment of the mode's
    // own kind. There is no entry for a timed run, which never gets here.
    static const std::map<CrossMode, const char*> payingCells{{CrossMode::Core, "Resource_Premium1"},
                                                              {CrossMode::League, "Resource_LeaguePoint1"},
                                                              {CrossMode::Event, "EventMeter"}};
    // Rows are parted by slashes and dots are empty cells. STONE, NOES and NEST run across, SENT
    // and ONE run down; SENT and NOES share the N in the third row.
    const auto level = Crossword::Draw("STONE/E.N../NOES./T..../...../.NEST");
    Crossword::Lock(*level, "NEST", "NOES");
    level->objectiveWords[0]->mechanicName = payingCells.at(GetParam());
    const auto stone = CrossGrid(*level).GetWord("STONE");
    for (const CrossCell cell : stone->GetCells())
      level->objectiveWords[0]->mechanicSlotIds.push_back(cell.GetId());
    return level;
  }

  // The date lies within the scheduled event, from the 2nd to the 6th. Tutorials are skipped so
  // that they do not get in the way of the moves.
  void Begin() {
    Start();
    Events::GoTo(stage, "2026-01-03 12:00:00");
    TutorialManager::instance().SkipAllTutorials();
    Run().accumulatedMeterValue = 90;
    ItemManager::instance().SetItemCount("HintAllWords", 9);
    Open(GetParam() == CrossMode::Timed ? nullptr : Draw());
  }
  /// Without a level it is the saved one.
  void Open(std::shared_ptr<CrossLevelConfig> level = nullptr) {
    if (GetParam() == CrossMode::Timed) {
      TimedRun::Begin(stage, 9);
      TimedRun::WaitForTheClock(stage);
    } else if (GetParam() == CrossMode::Event) {
      Events::Play(stage, level);
    } else if (GetParam() == CrossMode::Core) {
      // Saves only a level that was handed in; otherwise the one left behind is played on.
      if (level) Crossword::Save(level);
      Crossword::Play(stage);
    } else {
      if (level) {
        Crossword::Save(level);
        // The drawn level is saved as the core one first, and then handed on to the league from
        // there.
        CrossLevelManager::instance().SetLeagueCrossLevel(CrossLevelManager::instance().GetCoreCrossLevel(),
                                                          true);
      }
      // The next screen is loaded only after the loading screen of the last one has gone.
      stage.WaitUntil([] { return !ViewManager::instance().loadingScreen(); }, "the last screen");
      ViewManager::instance().LoadScreen<LeagueCrossLevelScreen>(nullptr, false, false);
      Crossword::WaitUntilPlayable(stage);
    }
  }

  /// The level, and what it has given and cost.
  static std::string State() {
    // Written from the screen's own play, so this is what the player sees and not what was last
    // saved.
    CrossLevelModel level;
    Crossword::Screen().play().WriteTo(level);
    return fmt::format("{} gems {} points {} hints {} meter {}", WriteJson(level), Gems(),
                       AmountOf("LeaguePoint"), ItemManager::instance().GetItemCount("HintAllWords"),
                       Run().accumulatedMeterValue);
  }

  /// Uses that item or spells that word; without either, any word.
  void Make(const std::string& move) {
    // Item names begin with Hint, and everything else is a word to spell. None of the words in the
    // drawn level begins that way.
    if (move.starts_with("Hint"))
      stage.Tap(*Crossword::Screen().itemButtonPanel()->GetCell(move));
    else
      Spell(stage, move.empty() ? Crossword::NextWord() : move);
  }

  using Moves = std::vector<std::string>;
  static Moves GetMoves() {
    // The words of a timed run are not known beforehand, so its second move is empty and stands
    // for whichever word comes next.
    return GetParam() == CrossMode::Timed ? Moves{"Hint", ""} : Moves{"STONE", "SENT", "HintAllWords"};
  }
};

TEST_P(CutOff, LeavesTheStateBeforeAMoveOrTheOneAfterIt) {
  Begin();
  for (const std::string& move : GetMoves()) {
    int gems = 0;
    ExpectOneChange(move, [&] {
      Make(move);
      // Taken right after the move, before anything has settled: gems that arrive only with the
      // animation make the check below fail.
      gems = Gems();
      Crossword::WaitUntilSettled(stage);
    });
    EXPECT_EQ(Gems(), gems) << "paid later than the move";
  }
}

TEST_P(CutOff, ComesBackAsItWasLeft) {
  Begin();
  if (GetParam() == CrossMode::Timed) {  // a run ends with the game, and leaves its gems
    Make("");
    const int gems = Gems();
    KillInThisFrame();
    ASSERT_EQ(Gems(), gems);
    return;
  }
  // Each move is paired with another way of ending the game, and each round goes on from the state
  // that the last one left.
  for (const auto& [move, way] :
       {std::pair{"STONE", "kill"}, {"SENT", "background"}, {"HintAllWords", "quit"}}) {
    SCOPED_TRACE(move);
    Make(move);
    const std::string left = State();
    // Saved on purpose, since this test is about coming back and not about what a sudden end may
    // cost.
    Session().SaveUserImmediately();
    EndGame(way);
    Start();
    // Without a level, so that the saved one has to come back.
    Open();
    EXPECT_EQ(State(), left);
    const std::string picture = Crossword::Picture();
    stage.Wait(1);
    // Compared with the picture of a second earlier: a word or letter still being filled in on
    // return would differ.
    EXPECT_EQ(Crossword::Picture(), picture) << "it was not finished when it was first seen";
  }
  // STONE and SENT are solved and stand in capitals. The hint adds one small letter to each word
  // still open: the n of ONE, the o of NOES, whose N came with SENT, and the n of NEST.
  // Underscores are still hidden.
  EXPECT_EQ(Crossword::Picture(), "STONE/E.n../No__./T..../...../.n___");
}

TEST_P(CutOff, InAnyFrameLosesNothingAndPaysOnce) {
  Begin();
  const bool isResumed = GetParam() != CrossMode::Timed;  // whose run ends with the game
  const auto comeBack = [&] {
    Open();
    const std::string picture = Crossword::Picture();
    stage.Wait(1);
    EXPECT_EQ(Crossword::Picture(), picture) << "it was not finished when it was first seen";
  };
  for (const std::string& move : GetMoves()) {
    const auto perform = [&] {
      Make(move);
      // Gives the move a moment to begin before the wait for its end.
      stage.Wait(0.3f);
      Crossword::WaitUntilSettled(stage);
    };
    // A timed run has nothing to come back to, so it passes an empty function.
    CutOffEverywhere({move, [&] { Open(); }, perform, isResumed ? comeBack : std::function<void()>()});
  }
  if (!isResumed) return;
  Open();
  // The same picture as after three undisturbed moves, however often the game was cut off on the
  // way.
  EXPECT_EQ(Crossword::Picture(), "STONE/E.n../No__./T..../...../.n___");
}

std::string NameOf(CrossMode mode) {
  // Looked up by the mode's number, so the order must be that of the enum.
  static const char* const names[] = {"Core", "League", "Timed", "Event"};
  return names[int(mode)];
}

INSTANTIATE_TEST_SUITE_P(Modes, CutOff,
                         testing::Values(CrossMode::Core, CrossMode::League, CrossMode::Timed,
                                         CrossMode::Event),
                         [](const auto& info) { return NameOf(info.param); });

}  // namespace
