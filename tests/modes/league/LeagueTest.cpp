/*
 * Plays the league, the mode that takes over once the progression is finished, and checks its
 * points, rewards, statistics, logged rows and what outlives a leave or a kill. In the fixture,
 * Begin starts the game and jumps to the league, Enter goes in from the home screen, and Win
 * solves the open grid and stops at its complete dialog. Begin has to come before Enter, and
 * changes to the config data come before Begin. Expected points are derived from the grid itself:
 * one for each cell.
 */
#include "crossword/grid/CrossSlotPanel.h"
#include "crossword/level/CrossLevelManager.h"
#include "crossword/level/Progress.h"
#include "crossword/screen/Crossword.h"
#include "engine/text/Label.h"
#include "modes/ModeFixture.h"
#include "modes/league/LeagueCrossLevelCompleteDialog.h"
#include "modes/league/LeagueCrossLevelScreen.h"
#include "plate/plate/AlphaPlateConfig.h"
#include "plate/plate/AlphaPlateManager.h"
#include "stage/Sleep.h"
#include "ui/cells/IconAndIntegerAmountBehaviour.h"
#include "ui/narrator/NarratorRemark.h"
#include "ui/tutorials/TutorialManager.h"

using testing::IsEmpty;

// Begin runs once in a test, while Enter may be repeated, after leaving or after a kill, because
// it loads home anew each time.
class League : public ModeFixture {
 protected:
  void Begin() {
    // Who leaps to the end is told of every feature at once, and those toasts would cover the menu.
    stage.Amend("data/config/ToasterConfig.json", R"({ "prereqs": [{ "$type": "DisabledPrerequisite" }] })");
    // The game has to be running before its progress is moved, and home keeps its old buttons
    // until it is loaded again, which Enter does.
    Home::Start(stage);
    Progress::GoToLeague();
  }
  // The reference stays good when NextButton brings another level: the screen is kept and only its
  // grid changes.
  LeagueCrossLevelScreen& Enter() {
    Home::Load(stage);
    Crossword::WaitUntilPlayable(stage.Tap("League"));
    return stage.WaitFor<LeagueCrossLevelScreen>();
  }
  // Solve without a count finishes whatever is left of the grid. The continue buttons are awaited
  // as well, so that a caller can tap NextButton or HomeButton straight away.
  LeagueCrossLevelCompleteDialog& Win() {
    Crossword::Solve(stage);
    stage.WaitFor("ContinueButtons");
    stage.Wait(0.5f);
    return stage.WaitFor<LeagueCrossLevelCompleteDialog>();
  }
  // Reads what the player sees for the current level, after a second for the label to settle.
  // Points reads the whole balance at once, so the two agree on the first level only; on the
  // second the label starts from 0 again.
  std::string PointsShown() {
    stage.Wait(1);
    return stage.Find<Label>("Hud/Points/Text").GetText();
  }
  static int Points() { return AmountOf("LeaguePoint"); }
};

TEST_F(League, TakesThePlayButtonsPlaceAtTheEndOfTheProgression) {
  Home::Start(stage);
  // Find also returns inactive objects, so a hidden button is checked by its state and not by its
  // absence.
  EXPECT_FALSE(stage.Find("League").IsActive());
  Progress::GoToLeague();
  // The buttons are compared only after home has loaded with the new progress.
  Home::Load(stage);
  EXPECT_TRUE(stage.Find("League").IsActive());
  EXPECT_FALSE(stage.Find("MainHomeScreenPanel/Play").IsActive());
}

TEST_F(League, EveryCellPaysOnceAndAWinPaysTheRewardsWhoseConditionsPass) {
  // The first entry has a prerequisite that does not pass, so its 500 must never show up in the
  // balance; the second has none and pays 7 for each win.
  stage.Amend("data/config/CrossLevelsConfig.json", R"({ "leagueLevelCompleteRewards": [
      { "prereqs": [{ "$type": "DisabledPrerequisite" }],
        "rewards": [{ "$type": "ResourceReward", "resourceName": "Premium", "amount": 500 }] },
      { "rewards": [{ "$type": "ResourceReward", "resourceName": "Premium", "amount": 7 }] } ] })");
  Begin();
  const int gems = Gems();
  auto& screen = Enter();
  // Counted before the win, because the panel holds the next grid later on.
  const int cells = int(screen.slotPanel->GetCells().size());

  SkipSeconds(400 * 24 * 3600);  // the league knows no calendar
  EXPECT_EQ(Win().scoreLabel->GetText(), std::to_string(cells) + " points");
  EXPECT_EQ(Points(), cells);
  EXPECT_EQ(Gems(), gems + 7);
  // A league win leaves the streak untouched.
  EXPECT_EQ(screen.play().streak(), 0);
  // The finished level is dropped at the win and a new one is made only on the way to the next, so
  // a null here is the normal state between two levels.
  EXPECT_EQ(CrossLevelManager::instance().GetLeagueCrossLevel(), nullptr);
  EXPECT_EQ(Statistic("LeagueLevelsCompleted"), 1);
  EXPECT_EQ(Transactions("LeagueCrossLevelWon").size(), 1u);

  Crossword::WaitUntilPlayable(stage.Tap("NextButton"));
  EXPECT_EQ(PointsShown(), "0");
  EXPECT_NE(CrossLevelManager::instance().GetLeagueCrossLevel(), nullptr);
  // The same screen now shows another grid, which may have another number of cells.
  const int nextCells = int(screen.slotPanel->GetCells().size());
  Win();
  stage.Tap("HomeButton");
  WaitForHome();
  // The balance runs on over both levels although the label began again at 0, and the gems have
  // grown by 2 * 7 = 14.
  EXPECT_EQ(Points(), cells + nextCells);
  EXPECT_EQ(Gems(), gems + 14);
  // Each level writes a start and an end of its own; staying on the same screen does not merge
  // them.
  EXPECT_EQ(Rows("play_starts").size(), 2u);
  EXPECT_EQ(Rows("play_ends").size(), 2u);
  EXPECT_THAT(LoggedWarnings(), IsEmpty());
}

TEST_F(League, TheNextLevelBeginsWithoutThePointsOfTheLast) {
  Begin();
  Enter();
  // Found once and kept over the change of level. Its amount is read directly, without the second
  // that PointsShown waits, so a count that was still running down from the old total would be
  // noticed.
  const auto& points = stage.Find<IconAndIntegerAmountBehaviour>("Hud/Points");
  Win();
  EXPECT_GT(points.currentAmount(), 0);
  Crossword::OpenNextLevel(stage);
  EXPECT_EQ(points.currentAmount(), 0);
}

TEST_F(League, EachLevelReportsItsOwnSecondsOfPlay) {
  Begin();
  Enter();
  // These seconds belong to the first level, whose range is 30 to 49 to leave room for the
  // solving.
  stage.Wait(30);
  Win();
  // Time on the complete dialog counts for neither level: a hundred seconds more would give three
  // digits, and the pattern must match the whole text.
  stage.Wait(100);
  Crossword::WaitUntilPlayable(stage.Tap("NextButton"));
  // The pause must not count either. The second level has ten seconds plus the solving, hence 10
  // to 29.
  stage.Pause();
  SleepFor(50);
  stage.Resume().Wait(10);
  Win();
  const ValueList ends = Rows("play_ends");
  EXPECT_THAT(WriteJson(ends.at(0)["time_spent_in_mode"]), testing::MatchesRegex("[34][0-9]"));
  EXPECT_THAT(WriteJson(ends.at(1)["time_spent_in_mode"]), testing::MatchesRegex("[12][0-9]"));
}

TEST_F(League, AWordOffTheGridIsAnsweredAndCountsOnce) {
  Begin();
  const auto& screen = Enter();
  // Short words are left out first, so that the one chosen is turned down for not being in the
  // grid and not for its length.
  const auto isOffTheGrid = [&](const std::string& word) {
    return word.size() >= 3 && screen.play().Judge(word) == CrosswordPlay::Answer::OffTheGrid;
  };
  const auto& words = AlphaPlateManager::instance().GetPlate(screen.levelConfig()->plate)->words;
  const auto word = std::ranges::find_if(words, isOffTheGrid);
  // Has to stop the test, because the iterator is dereferenced below.
  ASSERT_NE(word, words.end());

  // Taken beforehand, so that the checks compare growth and do not depend on what the game has
  // counted already.
  const int spelled = Statistic("SpellWordCount"), extra = Statistic("BonusWordSpelled_AllModes");
  Crossword::Find(stage, *word);
  EXPECT_EQ(screen.feedbackText->GetText(), *word + " isn’t in this puzzle");
  // The same word again changes only the answer; both statistics stay at one more than before.
  Crossword::Find(stage, *word);
  EXPECT_EQ(screen.feedbackText->GetText(), "You already found " + *word);
  EXPECT_EQ(Statistic("SpellWordCount"), spelled + 1);
  EXPECT_EQ(Statistic("BonusWordSpelled_AllModes"), extra + 1) << "for a lasting trophy";
  EXPECT_EQ(CrossLevelManager::instance().GetExtraWordsProgress(), 0) << "but no jar";
}

TEST_F(League, TheFirstWinPaysTheJarsThatWereFullWhenTheStoryEnded) {
  stage.Amend("data/config/CrossLevelsConfig.json", R"({
      "extraWordsConfig": { "rewards": [{ "$type": "ResourceReward", "resourceName": "Premium", "amount": 11 }] },
      "leagueLevelCompleteRewards": [
        { "rewards": [{ "$type": "ResourceReward", "resourceName": "Premium", "amount": 7 }] } ] })");
  Begin();
  CrossLevelManager& levels = CrossLevelManager::instance();
  // Two full jars and three words over. If a jar took 20, this would be 43 words: two claims, and
  // 3 left as progress. The remainder is 3 only while a jar takes more than three words.
  const int words = 2 * levels.GetExtraWordsRequirement() + 3;
  for (int word = 0; word < words; ++word) levels.IncrementExtraWordsProgress();
  const int gems = Gems();

  Enter();
  LeaveByTheMenu();
  WaitForHome();
  // Entering, leaving and being killed pay nothing for the full jars; they wait for a win.
  KillInThisFrame();
  EXPECT_EQ(Gems(), gems);
  Enter();
  Win();
  // 7 for the level and 11 for each of two jars, 29 in all.
  EXPECT_EQ(Gems(), gems + 7 + 2 * 11);
  // The manager is asked for again, since the reference above was taken before the kill.
  EXPECT_EQ(CrossLevelManager::instance().GetExtraWordsProgress(), 3);
  EXPECT_EQ(Transactions("ClaimExtraWords").size(), 2u);

  Crossword::WaitUntilPlayable(stage.Tap("NextButton"));
  Win();
  // The jars are settled, so the second win adds its own 7 and no more.
  EXPECT_EQ(Gems(), gems + 7 + 2 * 11 + 7);
}

TEST_F(League, ALevelOutlastsLeavingAndAKillAndPaysNothingTwice) {
  Begin();
  const int cells = int(Enter().slotPanel->GetCells().size());

  // The first round leaves by the menu and the second is killed. Each adds a word and a hint
  // beforehand, so there is fresh progress to lose; the grid must be large enough not to be
  // finished by the two rounds.
  for (const bool isKilled : {false, true}) {
    Crossword::Solve(stage, 1);
    Crossword::UseItem(stage, "Hint");
    const std::string picture = Crossword::Picture();
    const int points = Points();
    if (isKilled) {
      KillAndRelaunch();
    } else {
      LeaveByTheMenu();
      WaitForHome();
    }

    Enter();
    // The grid is compared as a whole, then the balance and the label: coming back may neither
    // lose cells nor pay for them again.
    EXPECT_EQ(Crossword::Picture(), picture);
    EXPECT_EQ(Points(), points);
    EXPECT_EQ(PointsShown(), std::to_string(points));
  }
  Win();
  // The total after two returns is still one point for each cell, which would fail if restored
  // cells were paid a second time.
  EXPECT_EQ(Points(), cells);
}

TEST_F(League, AKillWhileAWordAppearsPaysNoneOfItsCellsTwice) {
  Begin();
  const int cells = int(Enter().slotPanel->GetCells().size());
  // Spell does not wait for the grid to come to rest as the solving helpers do, so the kill below
  // falls while the word is still appearing.
  Spell(stage, Crossword::NextWord());
  // The points are booked before the cells have finished appearing. Without any booked, the kill
  // would test nothing.
  ASSERT_GT(Points(), 0);
  KillInThisFrame();

  Enter();
  EXPECT_EQ(PointsShown(), std::to_string(Points()));
  Win();
  EXPECT_EQ(Points(), cells);
}

TEST_F(League, QuillExplainsItAndADeveloperCanSkipALevel) {
  stage.Amend("data/config/environment.json", R"({ "DevelopmentMode": true })");
  Begin();
  TutorialManager& tutorials = TutorialManager::instance();
  // Clearing the flag makes the explanation due again; the other tests leave it alone and meet no
  // remark.
  tutorials.SetTutorialFlag(*tutorials.GetTutorialConfig("LeagueGameplay"), false);
  auto& screen = Enter();
  EXPECT_THAT(stage.WaitFor<NarratorRemark>().messageText->GetText(), testing::HasSubstr("league point"));

  // Kept for comparison, because the skip changes the level within the same screen.
  const auto level = screen.levelConfig();
  stage.Tap("MenuButton").Wait(0.5f);
  Crossword::WaitUntilPlayable(stage.Tap(*screen.levelSettingsPanel->GetCell("DebugTwo")));
  EXPECT_NE(screen.levelConfig(), level);
  // A skipped level is replaced without counting as completed.
  EXPECT_EQ(Statistic("LeagueLevelsCompleted"), 0);
}
