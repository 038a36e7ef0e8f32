/*
 * Defines named views, each with a script that brings a Stage to one state of the level screen,
 * its win dialog or its dialog of extra words. Most scripts draw the same level at the same place
 * of the progression, set what should be different, then play and stop at the moment to be seen.
 * Marks and chest are set after the level is drawn, because drawing moves the progression first.
 */
#include "crossword/core/CoreCrossLevelScreen.h"
#include "crossword/grid/CrossSlotPanel.h"
#include "crossword/level/CrossLevelManager.h"
#include "crossword/level/LevelRequest.h"
#include "crossword/level/Progress.h"
#include "crossword/mechanics/CrossMechanicPlacement.h"
#include "crossword/screen/CrossItemButtonPanel.h"
#include "crossword/screen/Crossword.h"
#include "economy/abilities/AbilityManager.h"
#include "economy/items/ItemManager.h"
#include "plate/plate/Spelling.h"
#include "services/ads/Ads.h"
#include "services/experiments/Experiments.h"
#include "stage/Script.h"

namespace {

std::shared_ptr<CrossLevelConfig> DrawLevel() {
  Progress::GoTo({.world = 1, .scene = 2, .stage = 2});
  // A slash ends a row and a dot is an empty cell, so this is a grid of seven by seven whose words
  // cross: SENT runs down from the S of STONE.
  return Crossword::Draw("STONE../E.N..../NOES..T/T..O..O/...NOTE/......./TON.SET");
}

CoreCrossLevelScreen& PlayLevel(Stage& stage) {
  return Crossword::Play(stage, DrawLevel());
}

void SwitchToCollecting(Stage& stage) {
  AssignVariant("PlayStyle", "Collect");
  // The variant takes effect with the new start. Views call this first, since quitting ends
  // whatever was being played.
  stage.Quit().Start();
}

void Win(Stage& stage, const std::string& button) {
  // An empty chest is not filled by this win, so the dialog goes straight to the button that the
  // view waits for.
  ProgressionManager::instance().ResetRewardChestAmount(/*saveUser=*/true);
  Crossword::Solve(stage);
  stage.WaitFor(button);
}

// With no words the dialog opens empty, which is a view of its own.
void FindExtraWords(Stage& stage, std::initializer_list<const char*> words) {
  CoreCrossLevelScreen& screen = PlayLevel(stage);
  for (const char* word : words) Crossword::Find(stage, word);
  screen.ShowExtraWords();
}

const StageView g_level("CoreCrossLevelScreen", [](Stage& stage) {
  const auto level = DrawLevel();
  // NOTE and TOE are not among the words found below, so both locks are still closed in the view.
  Crossword::Lock(*level, "TON", "NOTE", 1);
  Crossword::Lock(*level, "SET", "TOE", 2);
  Crossword::Play(stage, level);
  for (const char* word : {"STONE", "SENT", "ONE"}) Crossword::Find(stage, word);
  Crossword::HintAt(stage, Crossword::Cell("NOES", 1));
  stage.Wait(1);
  // Comes after the wait, so that the swiped word is the last thing to happen.
  Swipe(stage, "NOT");
});

const StageView g_first("CoreCrossLevelScreenFirst", [](Stage& stage) { Crossword::Play(stage); });

const StageView g_expert("CoreCrossLevelScreenExpert", [](Stage& stage) {
  Progress::GoTo({.world = 3, .scene = 2, .stage = 3});
  LevelRequest request(CrossMode::Event, /*levelDifficulty=*/1);
  // Has to be set before Supply, which makes the level from the request.
  request.placeMechanics = CrossMechanicPlacement::PlaceKeys;
  Crossword::Play(stage, request.Supply(stage).level);
  Crossword::Solve(stage, 4);
});

const StageView g_collect("CoreCrossLevelScreenCollect", [](Stage& stage) {
  SwitchToCollecting(stage);
  PlayLevel(stage);
  Crossword::Solve(stage, 2);
  stage.Wait(1);
});

const StageView g_resources("CoreCrossLevelScreenResources", [](Stage& stage) {
  const auto level = DrawLevel();
  CrossMechanicPlacement::AddResourceMechanicToSlots(*level, CrossGrid(*level), "Premium", 1);
  Crossword::Play(stage, level);
  Crossword::Solve(stage, 1);
  stage.Wait(2);
});

const StageView g_choosing("CoreCrossLevelScreenChoosing", [](Stage& stage) {
  CoreCrossLevelScreen& screen = PlayLevel(stage);
  Crossword::Solve(stage, 1);
  // The item is tapped first and given a second, so that the next tap chooses a cell for it.
  stage.Tap(*screen.itemButtonPanel()->GetCell("HintChooseSlot")).Wait(1);
  stage.Tap(Crossword::Cell("NOTE", 1));
});

const StageView g_cheaperHints("CoreCrossLevelScreenCheaperHints", [](Stage& stage) {
  AbilityManager::instance().ActivateAbility("HintCostReduction", 15 * 60);
  ItemManager::instance().SetItemCount("Hint", 0);
  PlayLevel(stage);
  Crossword::Solve(stage, 1);
  Spell(stage, "TONES");
});

const StageView g_win("CrossLevelCompleteDialog", [](Stage& stage) {
  PlayLevel(stage);
  Win(stage, "NextButton");
});

const StageView g_stageWin("CrossLevelCompleteDialogStage", [](Stage& stage) {
  const auto level = DrawLevel();
  ProgressionManager& progression = ProgressionManager::instance();
  // One mark short of what the stage asks for, at the place where DrawLevel has put the
  // progression. Any win then completes the stage, and HomeButton appears instead of NextButton.
  progression.SetMarks(progression.GetMarksRequired(1, 2, 2) - 1, /*saveUser=*/true);
  Crossword::Play(stage, level);
  Win(stage, "HomeButton");
});

const StageView g_chestWin("CrossLevelCompleteDialogChest", [](Stage& stage) {
  // Offered before the win, as the script ends at the button for watching it.
  Ads::OfferVideo("CrossLevelCompleteBonus");
  PlayLevel(stage);
  ProgressionManager& progression = ProgressionManager::instance();
  const int room =
      progression.GetRewardChestConfig(true)->amountRequired - progression.GetRewardChestAmount();
  // Leaves the chest one short of full: with 10 required and 4 inside, room is 6 and 5 are added.
  // The helper Win is not used here, because it would empty the chest again.
  progression.ModifyRewardChestAmount(room - 1, /*saveUser=*/true);
  Crossword::Solve(stage);
  stage.WaitFor("CrossLevelCompleteDialog");
  stage.WaitFor("ContinueButton");
  stage.Wait(1);
  // The button for the video only follows once the first ContinueButton has been tapped.
  stage.Tap("ContinueButton").WaitFor("WatchAdButton");
});

const StageView g_collectWin("CrossLevelCompleteDialogCollect", [](Stage& stage) {
  SwitchToCollecting(stage);
  PlayLevel(stage);
  Win(stage, "NextButton");
});

const StageView g_noExtraWords("CrossExtraWordDialogEmpty", [](Stage& stage) { FindExtraWords(stage, {}); });

const StageView g_extraWords("CrossExtraWordDialog", [](Stage& stage) {
  // None of these seven words stands on the grid of DrawLevel, so they all count as extra words.
  FindExtraWords(stage, {"NOSE", "TONES", "NET", "ONSET", "TEN", "NEST", "NOT"});
});

}  // namespace
