/*
 * Checks that a level left in any way comes back just as it was. A test plays, takes a snapshot
 * with State(), leaves by the menu, by a kill or by a restart, opens the saved level again with
 * Crossword::Play(stage) and compares. Two parameterized suites do this after each move of fixed
 * games and during random, hurried play. The rest deal with single awkward moments and with saves
 * that are edited by hand through CrossLevelManager before the level is opened.
 */
#include <fmt/ranges.h>

#include "crossword/level/CrossLevelModel.h"
#include "crossword/level/LevelRequest.h"
#include "crossword/mechanics/CrossMechanicPlacement.h"
#include "crossword/screen/BaseCrossProgressPanel.h"
#include "crossword/screen/CrossItemButtonPanel.h"
#include "crossword/screen/CrosswordFixture.h"
#include "economy/items/ItemManager.h"
#include "engine/core/Json.h"
#include "engine/core/Random.h"
#include "engine/widgets/Button.h"
#include "foundation/startup/GameManager.h"
#include "plate/level/LevelSettingsPanel.h"
#include "plate/level/ScoreRankElement.h"
#include "plate/plate/AlphaPlateConfig.h"
#include "save/session/SessionManager.h"
#include "stage/Override.h"
#include "stage/Setting.h"
#include "ui/dialogs/ConfirmDialog.h"
#include "ui/home/HomeScreen.h"
#include "ui/root/ViewManager.h"
#include "ui/tutorials/BaseTutorial.h"
#include "ui/tutorials/TutorialManager.h"

using testing::ElementsAre;
using testing::IsEmpty;

// The using declarations make the style and the pictures public, because the table of games below
// lies outside the class and has to name them.
class CrosswordResume : public CrosswordFixture {
 public:
  using CrosswordFixture::COMB;
  using CrosswordFixture::LADDER;
  using CrosswordFixture::Style;

 protected:
  void LeaveByTheMenu() {
    // The pause gives the settings panel time to open before its cell is tapped.
    stage.Tap(*Crossword::Screen().levelSettingsPanel->levelSettingsButton).Wait(0.4f);
    stage.Tap(*Crossword::Screen().levelSettingsPanel->GetCell("MainMenu")).WaitFor<HomeScreen>();
  }
  /// Once the queued save has gone out, and without the one that a quit makes.
  void Kill() {
    // Without this wait the last move might not be in the save yet, and the comparison would fail
    // for a reason that has nothing to do with resuming.
    stage.Wait(2.5f);
    World::Clear();
    stage.Start();
  }

  /// All that the player has, in the level and beyond it.
  std::string State() {
    // Rewards, stars and letters may still be on their way, so the values are read only after they
    // have settled. Callers therefore move the game on by a second with each snapshot.
    stage.Wait(1);
    const BaseCrossLevelScreen& screen = Crossword::Screen();
    const auto& objective = screen.play().objective();
    const auto& stars = screen.progressPanel()->rankElements();
    std::vector<std::string> remaining;
    for (const auto& word : screen.play().remainingObjectives()) remaining.push_back(word->word);
    // One string makes a failed comparison show every value at once. The playId is part of it, so
    // a fresh level that happens to look alike still counts as a difference, and the gems, items
    // and statistics reveal a reward that is given or taken twice.
    return fmt::format(
        "{} state {} words {} of {} extra {} score {} stars {} streak {} hints {} {} objective {} of {} play "
        "{} "
        "gems {} items {} spelled {} goal {}",
        Crossword::Picture(), int(screen.state()), screen.play().spelledWords(),
        screen.play().foundWords().size(), screen.play().extraWords(), screen.score(),
        std::ranges::count_if(stars, &ScoreRankElement::isFilled), screen.play().streak(),
        screen.play().hintsUsed(), screen.play().hintedWords(),
        objective ? objective->word->word + '@' + objective->cell.GetId() : "", remaining,
        screen.levelModel()->playId, Balance("Premium"), ItemManager::instance().GetItemCount("Hint"),
        Statistic("SpellWordCount"), CrossLevelManager::instance().GetExtraWordsProgress());
  }
};

// --- after every move

namespace {

// One row of the table: a level, something done to it before play, and the moves after each of
// which the player leaves. An empty prepare leaves the level as drawn.
struct Game {
  const char* name;
  CrosswordResume::Style style;
  const char* picture;
  std::function<void(CrossLevelConfig&)> prepare;
  std::vector<std::string> moves;  ///< a word, an item, or "@" with a word and the index of a cell to hint

  // Lets a failing test print the name of the game instead of the bytes of the struct.
  friend void PrintTo(const Game& game, std::ostream* out) { *out << game.name; }
};

void LockNest(CrossLevelConfig& level) {
  Crossword::Lock(level, "NEST", "NOES");
}

void AddGems(CrossLevelConfig& level) {
  CrossMechanicPlacement::AddResourceMechanicToSlots(level, CrossGrid(level), "Premium", 1);
}

// Short names for the table, which is built at namespace scope and cannot see the members of the
// fixture unqualified.
constexpr auto COMBOS = CrosswordResume::Style::Combos, COLLECT = CrosswordResume::Style::Collect;
constexpr const char *LADDER = CrosswordResume::LADDER, *COMB = CrosswordResume::COMB;

// The moves mix progress with attempts that add no word to the grid. In Keys, for example, TON is
// an extra word and TSO is no word at all, so the end of a streak has to survive as well as its
// growth. The names become parts of test names and must stay unique and alphanumeric.
const Game GAMES[] = {
    {"Keys", COMBOS, LADDER, LockNest, {"@NEST2", "SENT", "NEST", "TON", "TSO", "ONE"}},
    {"KeyTurnedByAHint", COMBOS, LADDER, LockNest, {"@NOES0", "NEST", "HintAllWords"}},
    {"ResourceCells", COMBOS, LADDER, AddGems, {"Hint", "SENT", "HintAllWords", "STONE"}},
    {"DoubledLetters", COMBOS, "SWEET/E..W./E..E.", nullptr, {"Hint", "Hint", "Hint", "Hint", "Hint"}},
    {"Crossings", COMBOS, COMB, nullptr, {"NET", "SON", "EON"}},
    {"Objectives", COLLECT, LADDER, LockNest, {"@STONE0", "SENT", "ONE", "STONE", "@NOES1", "@NOES3"}},
    {"ObjectivesAndCrossings", COLLECT, COMB, nullptr, {"NET", "EON", "SON", "TEN"}},
};

}  // namespace

class CrosswordResumeAfterEachMove : public CrosswordResume, public testing::WithParamInterface<Game> {
 protected:
  // Runs the whole game once, leaving and resuming after every single move, so a later move always
  // starts from a resumed level. State() is taken before leaving and again after returning. At the
  // end the level is solved to show that it can still be won after all these returns, and that it
  // is counted once.
  void PlayAndLeave(const std::function<void()>& leave) {
    const Game& game = GetParam();
    Start(game.style);
    const auto level = Crossword::Draw(game.picture);
    // Calling an empty std::function would throw, and some games have nothing to prepare.
    if (game.prepare) game.prepare(*level);
    Crossword::Play(stage, level);

    for (const std::string& move : game.moves) {
      Make(move);
      const std::string before = State();
      leave();
      // Given no level, this opens the one that was saved; the drawn level is handed over only at
      // the start.
      Crossword::Play(stage);
      // An assertion rather than an expectation, as all later moves would start from a state that
      // is already wrong.
      ASSERT_EQ(State(), before) << "after " << move;
    }
    Crossword::Solve(stage);
    EXPECT_EQ(Statistic("CrossLevelsCompleted"), LEVEL);
    EXPECT_THAT(LoggedWarnings(), IsEmpty());
  }

 private:
  // Tells the kinds of move apart by their beginning. Words are in capitals, so none can be taken
  // for an item that starts with "Hint".
  void Make(const std::string& move) {
    if (move.starts_with("Hint"))
      Crossword::UseItem(stage, move);
    else if (move.starts_with('@'))
      Crossword::HintAt(stage, Crossword::Cell(move.substr(1, move.size() - 2), move.back() - '0'));
    else
      Crossword::Find(stage, move);
  }
};

TEST_P(CrosswordResumeAfterEachMove, ByTheMenu) {
  PlayAndLeave([this] { LeaveByTheMenu(); });
}

TEST_P(CrosswordResumeAfterEachMove, ByAKill) {
  PlayAndLeave([this] { Kill(); });
}

INSTANTIATE_TEST_SUITE_P(Games, CrosswordResumeAfterEachMove, testing::ValuesIn(GAMES),
                         [](const auto& info) { return info.param.name; });

// --- after a hasty player

/// Plays generated levels with keys, and makes each move before the last one has come to rest.
class CrosswordResumeAfterHaste : public CrosswordResume,
                                  public testing::WithParamInterface<CrosswordResume::Style> {
 protected:
  void MakeARandomMove() {
    const BaseCrossLevelScreen& screen = Crossword::Screen();
    // 0 uses HintAllWords, 1 and 2 use Hint, 3 and 4 spell a word of the plate, which need not be
    // on the grid, and the rest spell a word of the grid, perhaps one already found.
    const int choice = Random::Range(0, 10);
    if (choice < 3) {
      const std::string item = choice == 0 ? "HintAllWords" : "Hint";
      // Gives the player the item first, so the tap has something to use up.
      ItemManager::instance().SetItemCount(item, 1);
      stage.Tap(*screen.itemButtonPanel()->GetCell(item));
    } else if (choice < 5) {
      Spell(stage, Random::Pick(screen.plateEntry().plateConfig()->words));
    } else {
      Spell(stage, Random::Pick(screen.slotPanel->allCrossWords())->word);
    }
    // At most 0.3 seconds, which can be less than a long word takes to appear, so moves overlap.
    stage.Wait(Random::Range(0.f, 0.3f));
  }
  static bool IsPlaying() { return Crossword::Screen().state() == LevelScreenState::Playing; }
};

// Each seed gives one level, played in bursts of up to five hasty moves. After each burst the game
// settles, takes a snapshot, opens the level again and compares, until the level is won.
// RINGSPELL_LEVELS sets how many seeds are tried.
TEST_P(CrosswordResumeAfterHaste, NothingIsLostAndEachLevelIsWonOnce) {
  Start(GetParam());
  LevelRequest request(CrossMode::Event, /*levelDifficulty=*/0.6f);
  request.placeMechanics = CrossMechanicPlacement::PlaceKeys;

  for (int seed = 0; seed < Setting("RINGSPELL_LEVELS", 6); ++seed) {
    // Fixes both the level and the moves, so a failure can be repeated from the seed in its
    // message.
    Random::Seed(seed);
    ViewManager::instance().CloseAllDialogs(/*escapeKeyForceClose=*/false);
    Crossword::Play(stage, request.Supply(stage).level);
    while (IsPlaying()) {
      // Stops early when no word is left to find, since the level is then about to be won.
      for (int move = 0; move < 5 && IsPlaying() && !Crossword::NextWord().empty(); ++move) MakeARandomMove();
      Crossword::WaitUntilSettled(stage);
      // The burst may have won the level, and then there is nothing to resume.
      if (!IsPlaying()) break;

      const std::string before = State();
      Crossword::Play(stage);
      ASSERT_EQ(State(), before) << "seed " << seed;
    }
    // Seed 0 has to bring the count to LEVEL, seed 1 to LEVEL + 1 and so on. A level won twice, or
    // not counted, breaks the sum at its own seed.
    ASSERT_EQ(Statistic("CrossLevelsCompleted"), LEVEL + seed);
  }
  EXPECT_THAT(LoggedWarnings(), IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(Styles, CrosswordResumeAfterHaste, testing::Values(COMBOS, COLLECT),
                         [](const auto& info) { return info.param == COMBOS ? "Combos" : "Collect"; });

// --- at awkward moments

TEST_F(CrosswordResume, ANewLevelIsKeptBeforeItsFirstWordAndStartsOnlyOnce) {
  Start();
  TutorialManager::instance().SkipAllTutorials();
  // Kept as text, because the kill destroys the screen that holds the configuration.
  const std::string level = WriteJson(*Crossword::Play(stage).levelConfig());
  Kill();
  EXPECT_EQ(WriteJson(*Crossword::Play(stage).levelConfig()), level);
  Crossword::Solve(stage);

  // The level was opened twice, but only one start may be logged, and its id has to match that of
  // the single end.
  ASSERT_EQ(Rows("play_starts").size(), 1u);
  ASSERT_EQ(Rows("play_ends").size(), 1u);
  EXPECT_EQ(Rows("play_ends")[0]["play_id"], Rows("play_starts")[0]["play_id"]);
}

TEST_F(CrosswordResume, LeavingWaitsForAWordThatIsStillAppearing) {
  auto& screen = Play(LADDER);
  Spell(stage, "STONE");
  // Called while the letters of STONE are still appearing; the word must be in the save by the
  // time the home screen is there.
  screen.QuitLevel();
  stage.WaitFor<HomeScreen>();
  EXPECT_THAT(Crossword::Play(stage).play().spelledWords(), ElementsAre("STONE"));

  Find({"NOES", "NEST", "SENT"});
  // ONE is the last word that LADDER lacks, so this time the pending word wins the level and its
  // dialog takes the place of the trip home.
  Spell(stage, "ONE");
  Crossword::Screen().QuitLevel();
  stage.WaitFor("CrossLevelCompleteDialog");
  // Leaves time for a late trip home to show itself.
  stage.Wait(1);
  EXPECT_EQ(World::Find<HomeScreen>(), nullptr);
  EXPECT_EQ(Statistic("CrossLevelsCompleted"), LEVEL);
}

TEST_F(CrosswordResume, ALevelThatItsHintsFinishIsWonOnceAndSaysSo) {
  Start();
  TutorialManager::instance().SkipAllTutorials();
  Crossword::Save(Crossword::Draw("SWEET/E..../E...."));
  // The progress is written straight into the saved model, which exists only after Save().
  const auto model = CrossLevelManager::instance().GetCoreCrossLevel();
  model->spelledWords = std::make_shared<CrossLevelModel::Words>(CrossLevelModel::Words{"SWEET"});
  // The two cells below the S. Together with it they complete SEE, so the level is already
  // finished when it opens, with no move by the player.
  model->hintedCells = {"0001", "0002"};
  model->score = 3;

  auto& screen = Crossword::Play(stage);
  stage.WaitFor("NextButton");
  // A second win on a level that is won already must not raise the count.
  screen.ForceWin(/*forceResolve=*/true);
  EXPECT_EQ(screen.state(), LevelScreenState::Won);
  EXPECT_EQ(Statistic("CrossLevelsCompleted"), LEVEL);
  EXPECT_EQ(CrossLevelManager::instance().GetCoreCrossLevel(), nullptr);
}

TEST_F(CrosswordResume, IsSilentAndLeavesTheLevelsTutorialOpen) {
  Play(LADDER);
  Find({"STONE", "NOES"});
  LeaveByTheMenu();
  // Lets the sounds of the two words fade, as they would otherwise be taken for sounds of the
  // resume.
  stage.Wait(3);
  TutorialManager::instance().SetAllTutorialFlags(false);

  ViewManager::instance().LoadScreen<CoreCrossLevelScreen>(nullptr, false, false);
  // Listens in every frame of loading, since a short effect could come and go between two longer
  // waits. Restoring found words and stars must not replay their effects.
  while (ViewManager::instance().loadingScreen()) {
    for (const char* effect : {"Plate_ValidSpell", "Level_Combo_1", "Level_RankEarned_1"})
      ASSERT_FALSE(IsHeard(effect)) << effect;
    stage.Wait(1 / 60.f);
  }
  stage.Wait(3);
  EXPECT_TRUE(World::Find<BaseTutorial>());
}

TEST_F(CrosswordResume, ARestartInTheMiddleOfAWordLosesOnlyThatWord) {
  Play(LADDER);
  Find({"SENT"});
  // SENT has to be in the save before the restart; only STONE is allowed to be at risk.
  stage.Wait(2.5f);
  Spell(stage, "STONE");
  SessionManager::instance().RestartSession(/*forceHard=*/false, /*forceContent=*/false);
  stage.WaitFor<HomeScreen>();
  stage.WaitUntilReady();
  // Asks only for SENT, so it doesn't matter whether STONE made it into the save.
  EXPECT_THAT(Crossword::Play(stage).play().spelledWords(), testing::Contains("SENT"));
}

// --- bad saves

TEST_F(CrosswordResume, AnObjectiveThatIsMissingOrMisplacedIsChosenAnew) {
  using Words = CrossLevelModel::Words;
  // Remaining words, cell and expected word, with STONE already spelled. GONE is not in the level,
  // and 0002 is the N that begins NOES. FFFF is off the grid, so a word is chosen anew: ONE, begun
  // by the O of STONE, comes before the untouched NOES. In the last row STONE is done, which
  // leaves NEST.
  const std::tuple<std::shared_ptr<Words>, const char*, const char*> cases[] = {
      {nullptr, "", "SENT"},
      {std::make_shared<Words>(Words{"GONE", "NOES"}), "0002", "NOES"},
      {std::make_shared<Words>(Words{"NOES", "ONE"}), "FFFF", "ONE"},
      {std::make_shared<Words>(Words{"STONE", "NEST"}), "0000", "NEST"},
  };
  Start(Style::Collect);
  TutorialManager::instance().SkipAllTutorials();
  for (const auto& [remaining, cell, expected] : cases) {
    // A fresh save for each case, so that nothing of the one before remains.
    Crossword::Save(Crossword::Draw(LADDER));
    CrossLevelModel& model = *CrossLevelManager::instance().GetCoreCrossLevel();
    model.spelledWords = std::make_shared<Words>(Words{"STONE"});
    model.remainingObjectives = remaining;
    model.objectiveCell = cell;
    const auto& objective = Crossword::Play(stage).play().objective();
    EXPECT_EQ(objective ? objective->word->word : "", expected);
  }
}

TEST_F(CrosswordResume, ALevelThatCannotBePlayedGivesWayToANewOne) {
  using Model = CrossLevelModel;
  const auto words = [](Model::Words list) { return std::make_shared<Model::Words>(std::move(list)); };
  // Each entry spoils one thing in an otherwise good save of LADDER, so a failure points to the
  // single check that let it through.
  const std::pair<const char*, std::function<void(Model&)>> damages[] = {
      {"another version", [](Model& model) { model.version = 2; }},
      {"no level", [](Model& model) { model.levelConfig = nullptr; }},
      {"huge", [](Model& model) { model.levelConfig->width = 2'000'000'000; }},
      {"its plate is gone", [](Model& model) { model.levelConfig->plate = "QQQQQ"; }},
      {"a gap in its words", [](Model& model) { model.levelConfig->objectiveWords[1] = nullptr; }},
      {"a foreign word", [&](Model& model) { model.spelledExtraWords = words({"ZEBRA"}); }},
      {"finished",
       [&](Model& model) {
         // All five words of LADDER, which leaves nothing to play.
         model.spelledWords = words({"STONE", "NOES", "NEST", "SENT", "ONE"});
       }},
      {"no word on the grid",
       [](Model& model) {
         // Moves the first cell of every word off the grid.
         for (const auto& entry : model.levelConfig->objectiveWords) entry->head->cellId = "FFFF";
       }},
      {"words on top of each other",
       [](Model& model) { model.levelConfig->objectiveWords[2]->head->cellId = "0000"; }},
      {"a word without a direction",
       [](Model& model) { model.levelConfig->objectiveWords[2]->head->direction = CrossDirection::None; }},
  };
  Start();
  TutorialManager::instance().SkipAllTutorials();
  for (const auto& [name, damage] : damages) {
    Crossword::Save(Crossword::Draw(LADDER));
    damage(*CrossLevelManager::instance().GetCoreCrossLevel());
    auto& screen = Crossword::Play(stage);
    // The saved level carries the id "drawn"; any other id shows that a new level took its place.
    EXPECT_NE(screen.levelModel()->playId, "drawn") << name;
    EXPECT_EQ(screen.state(), LevelScreenState::Playing) << name;
    EXPECT_THAT(screen.play().spelledWords(), IsEmpty()) << name;
  }
}

TEST_F(CrosswordResume, NonsenseBesideASoundLevelDoesNoHarm) {
  // The largest int: adding even one to a counter that holds it would overflow.
  constexpr int MOST = std::numeric_limits<int>::max();
  Start();
  TutorialManager::instance().SkipAllTutorials();
  const auto level = Crossword::Draw(LADDER);
  level->ranks = {-MOST, MOST - 1, MOST};
  level->firstObjective = "GONE";
  level->objectiveWords[0]->mechanicName = "Key1";
  // Two ids that name no cell, and one, 0404, that lies in the empty fifth row of LADDER.
  level->objectiveWords[0]->mechanicSlotIds = {"", "zz", "0404"};
  Crossword::Save(level);
  CrossLevelModel& model = *CrossLevelManager::instance().GetCoreCrossLevel();
  // SENT stands in the list twice, but can fill its four cells only once.
  model.spelledWords = std::make_shared<CrossLevelModel::Words>(CrossLevelModel::Words{"SENT", "SENT"});
  model.hintedCells = {"", "zz", "FFFF", "0000", "0404"};
  model.hintingWord = "GONE";
  model.hintedLetters = {'?'};
  model.score = model.spellStreak = model.hintsUsed = model.timeSpentInMode = MOST;
  model.playStart = std::numeric_limits<int64_t>::min();

  Crossword::Play(stage);
  // Only the letters of SENT show. The useless hints uncover nothing, and 0000 is its S, which
  // shows anyway.
  EXPECT_EQ(Crossword::Picture(), "S____/E._../N___./T..../...../.____");
  stage.Wait(2);
  // Play goes on from the extreme counters: a hint is used and the level is won like any other.
  Crossword::UseItem(stage, "Hint");
  Crossword::Solve(stage);
  EXPECT_EQ(Statistic("CrossLevelsCompleted"), LEVEL);
}

TEST_F(CrosswordResume, WithoutAnyLevelThePlayerIsToldAndTakenHome) {
  Start();
  // Lasts until the end of the test, so both rounds of the loop find no tables to make a level
  // from.
  const Override noTables(CrossLevelManager::instance().levelsDifficultyConfig, nullptr);
  // The message can be closed in two ways, and both have to lead home.
  for (const bool byBackKey : {false, true}) {
    Crossword::Play(stage);
    stage.Wait(0.5f);
    EXPECT_THAT(stage.WaitFor<ConfirmDialog>().options.messageText, testing::HasSubstr("prepare a puzzle"));
    byBackKey ? stage.Key(Key::Escape) : stage.Tap("AcceptButton");
    stage.WaitFor<HomeScreen>();
    stage.Wait(1);
  }
  EXPECT_EQ(CrossLevelManager::instance().GetCoreCrossLevel(), nullptr);
}
