/*
 * Plays the blitz mode on a test stage, for the tests as well as for the script commands and the
 * table of views at the end. A run goes from loading the screen, through the countdown, to
 * spelling words or using items, and ends when the clock is emptied and the offer of more time
 * declined. The helpers keep no state: they look up the open screen when they need it, so a run
 * must have been started first. Most steps end in a wait, because the next one relies on what the
 * screen shows by then.
 */
#include "modes/blitz/Blitz.h"

#include "economy/items/ItemReward.h"
#include "engine/core/Clock.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"
#include "foundation/scene/UIUtil.h"
#include "modes/blitz/BlitzFeatureMenuCell.h"
#include "modes/blitz/BlitzManager.h"
#include "modes/blitz/BlitzRewards.h"
#include "modes/blitz/BlitzRunEnd.h"
#include "modes/blitz/leaderboard/BlitzLeaderboardDialog.h"
#include "modes/blitz/screen/BlitzItemButtonPanel.h"
#include "modes/blitz/screen/BlitzLevelCompleteDialog.h"
#include "modes/blitz/screen/BlitzLevelScreen.h"
#include "modes/blitz/screen/BuyTimeDialog.h"
#include "modes/blitz/words/BlitzWordPanel.h"
#include "modes/common/TimedCountdownDialog.h"
#include "plate/plate/Spelling.h"
#include "services/ads/Ads.h"
#include "stage/Script.h"
#include "ui/home/FeatureMenuHomeScreenPanel.h"
#include "ui/home/Home.h"
#include "ui/root/ViewManager.h"
#include "ui/tutorials/TutorialManager.h"

namespace Blitz {

int64_t Period() {
  return BlitzManager::instance().currentPeriodStartTime();
}

BlitzFeatureMenuCell& OpenCard(Stage& stage) {
  using namespace FeatureLockHelper;
  SetFeatureLockState(GetFeatureLockConfigByName(BlitzManager::FEATURE_LOCK_NAME), LockState::Unlocked);
  Home::Open<FeatureMenuHomeScreenPanel>(Home::SkipOpening(stage));
  return stage.WaitFor<BlitzFeatureMenuCell>();
}

void Enter(Stage& stage) {
  Home::SkipOpening(stage);
  TutorialManager::instance().SetAllTutorialFlags(true);
  ViewManager::instance().LoadScreen<BlitzLevelScreen>(
      std::make_shared<BlitzLevelScreen::ScreenData>(Period()), false, false);
  stage.WaitFor<TimedCountdownDialog>();
}

BlitzLevelScreen& Play(Stage& stage) {
  Enter(stage);
  ViewManager::instance().CloseAllDialogs(/*escapeKeyForceClose=*/true);  // nobody needs to get ready
  return WaitUntilPlaying(stage);
}

BlitzLevelScreen& WaitUntilPlaying(Stage& stage) {
  auto& screen = stage.WaitFor<BlitzLevelScreen>();
  // The state alone is not enough: a dialog that is still open would take the taps meant for the
  // plate, so both conditions must hold in the same check.
  stage.WaitUntil(
      [&] { return screen.state() == LevelScreenState::Playing && !ViewManager::instance().activeDialog(); },
      "the run");
  stage.Wait(0.3f);
  return screen;
}

BlitzLevelScreen& Screen() {
  if (auto* screen = World::Find<BlitzLevelScreen>()) return *screen;
  throw StageError("no blitz is open");
}

void Find(Stage& stage, std::string word) {
  // The index is copied before spelling, because the last word of a plate moves it on. Comparing
  // it afterwards tells whether a new plate was dealt.
  const int level = Screen().plateEntry().index();
  Spell(stage, word);
  stage.WaitUntil([] { return !Screen().IsResolvingWordSpelled(); }, word + " to pay");
  if (Screen().plateEntry().index() != level) stage.Wait(0.3f);  // the new tiles are still growing
}

void WaitForWords(Stage& stage) {
  stage.WaitUntil([] { return !Screen().IsResolvingWordSpelled(); }, "the words to pay");
  stage.Wait(0.3f);
}

void FinishPlates(Stage& stage, int count) {
  // The list of unused words is copied for each plate, since finding a word changes the original
  // while the loop runs over it. Find waits for the next plate to be dealt, so the next pass reads
  // that plate's words.
  for (int plate = 0; plate < count; ++plate)
    for (const std::string& word : std::vector(Screen().plateEntry().unusedWords())) Find(stage, word);
}

void UseItem(Stage& stage, const std::string& itemName) {
  // The item is granted first, so its button can be used whatever the player owned before.
  std::make_shared<ItemReward>(itemName, 1)->Apply(1, false, nullptr);
  stage.Tap(*Screen().itemButtonPanel()->GetCell(itemName)).Wait(0.25f);
}

void EmptyClock(Stage& stage) {
  // Advances by exactly what is left, so the clock reaches zero however much time the run had
  // gained.
  Clock::Advance(Screen().remainingTime());
  stage.Wait(0.1f);
}

// Needs a run that still has time to offer: without the offer, the wait for BuyTimeDialog would
// not be met. The dialog shows one of two sets of buttons, depending on whether a video is
// offered, so either one ends the wait.
BlitzLevelCompleteDialog& EndRun(Stage& stage) {
  EmptyClock(stage);
  stage.WaitFor<BuyTimeDialog>();
  stage.Wait(0.4f);
  auto& dialog = stage.Tap("DeclineButton").WaitFor<BlitzLevelCompleteDialog>();
  stage.WaitUntil(
      [&] { return dialog.continueButtonsContainer->IsActive() || dialog.adButtonsContainer->IsActive(); },
      "its buttons");
  stage.Wait(0.3f);
  return dialog;
}

}  // namespace Blitz

namespace {

void SkipTo(Stage& stage, int level) {
  BlitzLevelScreen& screen = Blitz::Screen();
  // The index is set to one less than the wanted level before the reroll, so for level 5 it is set
  // to 4.
  screen.plateEntry().SetIndex(level - 1);
  screen.StartRoutine(screen.TryRerollPlate());
  stage.Wait(0.4f);
}

void OpenLevel(Stage& stage, int level) {
  BlitzLevelScreen& screen = Blitz::Play(stage);
  SkipTo(stage, level);
  // Stands in for the score of the levels that were skipped, at 14 points each: level 5 starts
  // with 14 * 4 = 56 points, level 18 with 238.
  BlitzPointsReward earlierLevels(14 * (level - 1));
  screen.AddPoints(earlierLevels, 1, nullptr);
  Blitz::Find(stage, screen.plateEntry().unusedWords().front());
  // One word has just been found, so the plate shows a found word beside hinted ones. The hint for
  // all words is used only if more than one word is left.
  Blitz::UseItem(stage, screen.CountUnusedWords() > 1 ? "HintAllWords" : "Hint");
  stage.Wait(1);
}

BlitzFeatureMenuCell& OpenCardAfterRun(Stage& stage) {
  BlitzRunEnd{Blitz::Period(), 6, 640}.Record();
  stage.Wait(0.5f);
  return Blitz::OpenCard(stage);
}

void OpenLeaderboard(Stage& stage, bool isAllTime) {
  OpenCardAfterRun(stage);
  auto& dialog = *ViewManager::instance().StackDialog<BlitzLeaderboardDialog>(true);
  dialog.Populate(isAllTime, "Stage");
  stage.WaitUntil([&] { return !dialog.IsRefreshing(); }, "the rows");
}

void OpenCompleteDialog(Stage& stage, int highLevel) {
  // Sets the best level before the run. With 7 the run at level 6 stays below it; with 2, recorded
  // with 340 points, the run goes beyond it.
  BlitzRunEnd{Blitz::Period(), highLevel, highLevel * 170}.Record();
  OpenLevel(stage, 6);
  Blitz::EndRun(stage);
}

const ScriptCommand g_blitz("blitz 4", "begins a blitz run at that level",
                            [](Stage& stage, Arguments arguments) {
                              const int level = int(arguments.LastNumber());
                              Blitz::Play(stage);
                              // A new run already stands at level 1, so only higher levels need
                              // the skip.
                              if (level > 1) SkipTo(stage, level);
                            });
const ScriptCommand g_plates("plates 2", "finishes so many plates of the blitz",
                             [](Stage& stage, Arguments arguments) {
                               Blitz::FinishPlates(stage, int(arguments.LastNumber()));
                             });

const StageView g_views[] = {
    {"BlitzFeatureMenuCell", OpenCardAfterRun},
    {"BlitzFeatureMenuCell_New", Blitz::OpenCard},
    {"BlitzFeatureMenuCell_Locked",
     [](Stage& stage) { Home::Open<FeatureMenuHomeScreenPanel>(Home::SkipOpening(stage)); }},
    {"TimedCountdownDialog", Blitz::Enter},
    {"BlitzLevelScreen", [](Stage& stage) { OpenLevel(stage, 5); }},
    {"BlitzLevelScreen_Late",
     [](Stage& stage) {
       OpenLevel(stage, 18);
       // Leaves nine seconds on the clock, whatever the run had gained.
       Clock::Advance(Blitz::Screen().remainingTime() - 9);
     }},
    {"BlitzItemButtonPanel",
     [](Stage& stage) {
       OpenLevel(stage, 9);
       Blitz::UseItem(stage, "HintChooseSlot");
       // A single tap selects the slot without confirming it, which keeps the item waiting in the
       // picture.
       stage.Tap(*Blitz::Screen().wordPanel->GetBlankSlots()[1]);
     }},
    {"BlitzPauseDialog", [](Stage& stage) { Blitz::Play(stage).OnPauseButtonClick(); }},
    {"BuyTimeDialog",
     [](Stage& stage) {
       Blitz::Play(stage);
       Blitz::EmptyClock(stage);
     }},
    {"BlitzLevelCompleteDialog", [](Stage& stage) { OpenCompleteDialog(stage, 7); }},
    {"BlitzLevelCompleteDialog_Milestone",
     [](Stage& stage) {
       // The video is offered before the run, so that it is there when the dialog chooses its
       // buttons.
       Ads::OfferVideo("BlitzLevelCompleteBonus");
       OpenCompleteDialog(stage, 2);
     }},
    {"BlitzLeaderboardDialog", [](Stage& stage) { OpenLeaderboard(stage, false); }},
    {"BlitzLeaderboardDialog_AllTime", [](Stage& stage) { OpenLeaderboard(stage, true); }},
};

}  // namespace
