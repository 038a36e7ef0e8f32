/*
 * Drives the daily challenge on the stage for tests, for a script command and for named views.
 * Unlock comes first, as it gets the game past its opening; SkipToLevel then writes wins straight
 * into the manager, and Play goes in through the card on the home screen. From there WordsLeft
 * supplies the words with which Win and RunOutOfMoves play until the level ends. The level screen
 * is looked up anew on each call, so none of these helpers keeps a pointer to it.
 */
#include "modes/daily/Daily.h"

#include <algorithm>

#include "crossword/level/Progress.h"
#include "foundation/time/TimeHelper.h"
#include "modes/daily/DailyChallengeManager.h"
#include "modes/daily/home/DailyChallengeFeatureMenuCell.h"
#include "modes/daily/level/DailyChallengeLevelCompleteDialog.h"
#include "modes/daily/level/DailyChallengeLevelScreen.h"
#include "plate/plate/AlphaWordManager.h"
#include "plate/plate/Spelling.h"
#include "stage/Script.h"
#include "ui/home/FeatureMenuHomeScreenPanel.h"
#include "ui/home/Home.h"
#include "ui/root/ViewManager.h"

namespace Daily {

DateTime Today() {
  return TimeHelper::GetStudioDateTime().Date();
}

void Unlock(Stage& stage) {
  Home::SkipOpening(stage);
  Progress::GoToStars(30);
  // The lock is set by hand, so nobody has to tap it on the card.
  FeatureLockHelper::SetFeatureLockState(FeatureLockHelper::GetFeatureLockConfigByName("DailyChallenge"),
                                         FeatureLockHelper::LockState::Unlocked);
}

void SkipToLevel(int level) {
  // Levels below the given one get 37, 44, 51 points and so on. For level 1 the loop does nothing,
  // and progress already made today stays.
  for (int won = 1; won < level; ++won) {
    DailyChallengeManager::instance().SetProgressForDay(Today(), won);
    DailyChallengeManager::instance().SetScoreForLevel(Today(), won, 30 + 7 * won);
  }
}

DailyChallengeFeatureMenuCell& OpenCell(Stage& stage) {
  Home::Open<FeatureMenuHomeScreenPanel>(stage);
  return stage.WaitFor<DailyChallengeFeatureMenuCell>();
}

DailyChallengeLevelScreen& Play(Stage& stage) {
  OpenCell(stage);
  return WaitUntilPlayable(stage.Tap("DailyChallengeFeatureMenuCell/PlayButton"));
}

DailyChallengeLevelScreen& WaitUntilPlayable(Stage& stage) {
  auto& screen = stage.WaitFor<DailyChallengeLevelScreen>();
  // The screen can be found before it is playable, so both its state and the loading screen have
  // to be waited for.
  stage.WaitUntil(
      [&] { return screen.state() == LevelScreenState::Playing && !ViewManager::instance().loadingScreen(); },
      "the daily level to load");
  stage.Wait(0.5f);  // for the last level's dialog to go
  return screen;
}

DailyChallengeLevelScreen& Screen() {
  if (auto* screen = World::Find<DailyChallengeLevelScreen>()) return *screen;
  // Throwing ends the script or test with a clear message, where a null pointer would crash it.
  throw StageError("no daily level is open");
}

std::vector<std::string> WordsLeft() {
  const DailyChallengePlateEntry& plate = Screen().plateEntry();
  std::vector<std::string> words = plate.unusedWords();
  // Words too long for the current limit are dropped, since they couldn't be spelled now.
  std::erase_if(words, [&](const std::string& word) { return !plate.IsWordWithinSpellLength(word); });
  // Sorted by points through the projection, highest first. Words of equal points come in no fixed
  // order.
  std::ranges::sort(words, std::greater(),
                    [](const std::string& word) { return AlphaWordManager::instance().GetWordPoints(word); });
  return words;
}

// The list is made afresh for each word, because spelling one uses it up and may change the limit.
// There must be a word left while the level is playing. Should the moves run out first, the loop
// ends too, and the wait for the dialog fails.
void Win(Stage& stage) {
  while (Screen().state() == LevelScreenState::Playing) Spell(stage, WordsLeft().front());
  const auto& dialog = stage.WaitFor<DailyChallengeLevelCompleteDialog>();
  // Which of the two sets of buttons appears depends on the level's outcome, so either will do.
  stage.WaitUntil(
      [&] { return dialog.continueButtonsContainer->IsActive() || dialog.adButtonsContainer->IsActive(); },
      "the dialog's buttons");
  stage.Wait(0.5f);
}

void RunOutOfMoves(Stage& stage) {
  while (Screen().movesLeft() > 0) {
    // Taken away before each word, so the score never holds more than one poor word's points and
    // can't add up to a win.
    Screen().ModifyScore(-Screen().score());
    Spell(stage, WordsLeft().back());
  }
}

}  // namespace Daily

namespace {

void PlayLevel(Stage& stage, int level) {
  Daily::Unlock(stage);
  Daily::SkipToLevel(level);
  // A level past the last has no screen to play, so the card is opened with the whole day won.
  if (level <= DailyChallengeManager::instance().GetNumLevels())
    Daily::Play(stage);
  else
    Daily::OpenCell(stage);
}

const ScriptCommand g_daily("daily 3", "opens that level of today's challenge",
                            [](Stage& stage, Arguments arguments) {
                              PlayLevel(stage.WaitUntilReady(), int(arguments.LastNumber()));
                            });

const StageView g_cell("DailyChallengeFeatureMenuCell", [](Stage& stage) {
  PlayLevel(stage, 3);
  // Back to the home screen, where the card now shows two levels won.
  Daily::OpenCell(stage);
  stage.Wait(2);  // for the badge
});
const StageView g_locked("DailyChallengeFeatureMenuCell_Locked",
                         [](Stage& stage) { Daily::OpenCell(Home::SkipOpening(stage)); });
// There are five levels, so 6 means that all are won.
const StageView g_done("DailyChallengeFeatureMenuCell_Done", [](Stage& stage) { PlayLevel(stage, 6); });
const StageView g_replay("DailyChallengeFeatureMenuCell_Replay", [](Stage& stage) {
  PlayLevel(stage, 6);
  stage.Tap("ReplayButton");
});
const StageView g_start("DailyChallengeLevelScreen_Start", [](Stage& stage) { PlayLevel(stage, 1); });
const StageView g_few("DailyChallengeLevelScreen", [](Stage& stage) {
  PlayLevel(stage, 4);
  for (int word = 0; word < 3; ++word) Spell(stage, Daily::WordsLeft().back());
  for (int hint = 0; hint < 2; ++hint) Daily::Screen().TryGenerateHint();
  // Swiped but not released, so the view shows a word being spelled.
  Swipe(stage, Daily::WordsLeft().front());
});
const StageView g_many("DailyChallengeLevelScreen_ManyWords", [](Stage& stage) {
  PlayLevel(stage, 4);
  // Eight words need more moves than the level has to give, and the points taken off below help to
  // keep them from winning it.
  Daily::Screen().ModifyMovesLeft(6);
  Daily::Screen().TryGenerateHint();
  for (int word = 0; word < 8; ++word) {
    Daily::Screen().ModifyScore(-5);
    Spell(stage, Daily::WordsLeft().back());
  }
});
const StageView g_offer("BuyMovesDialog", [](Stage& stage) {
  PlayLevel(stage, 4);
  Daily::RunOutOfMoves(stage);
});
const StageView g_won("DailyChallengeLevelCompleteDialog", [](Stage& stage) {
  PlayLevel(stage, 3);
  Daily::Win(stage);
});
const StageView g_last("DailyChallengeLevelCompleteDialog_Last", [](Stage& stage) {
  PlayLevel(stage, 5);
  Daily::Win(stage);
});

}  // namespace
