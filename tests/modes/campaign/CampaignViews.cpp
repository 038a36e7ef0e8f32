/*
 * Makes the campaign reachable for scripts and for named views of the stage. Each global pairs a
 * name with a function that is handed the stage and brings the game to one state. The three
 * commands build on one another: one opens a level, the other two play on in whatever level is
 * open. The views either play a level up to the wanted moment or stack a dialog and fill it with
 * fixed values.
 */
#include "economy/energy/EnergyManager.h"
#include "modes/campaign/Campaign.h"
#include "modes/campaign/dialogs/CampaignFeatureMenuCell.h"
#include "modes/campaign/dialogs/CampaignLevelInfoDialog.h"
#include "modes/campaign/dialogs/CampaignLevelLostDialog.h"
#include "modes/campaign/dialogs/CampaignLevelSelectDialog.h"
#include "modes/campaign/dialogs/CampaignLevelWonDialog.h"
#include "modes/campaign/progress/CampaignProgressManager.h"
#include "plate/plate/Spelling.h"
#include "stage/Script.h"
#include "ui/home/FeatureMenuCellLayout.h"
#include "ui/home/FeatureMenuHomeScreenPanel.h"
#include "ui/home/Home.h"
#include "ui/home/MainHomeScreenPanel.h"
#include "ui/root/ViewManager.h"

namespace {

const ScriptCommand g_campaign("campaign 7", "opens the campaign's level of that number",
                               [](Stage& stage, Arguments arguments) {
                                 // Players count levels from 1 through all stages: with six to a
                                 // stage, 7 becomes index 6, which is stage 1, level 0.
                                 const int index = int(arguments.LastNumber()) - 1;
                                 // The length of stage 0 stands for that of every stage, so the
                                 // number finds the right level only while all stages are equally
                                 // long.
                                 const int perStage =
                                     CampaignProgressManager::instance().GetLevelCountForStage(
                                         Campaign::WORLD, 0);
                                 Campaign::Play(stage, index / perStage, index % perStage);
                               });

const ScriptCommand g_move("move 4", "spells a word of that length into the campaign's current row",
                           [](Stage& stage, Arguments arguments) {
                             Spell(stage, Campaign::FindWord(int(arguments.LastNumber())));
                           });

const ScriptCommand g_finish("finish", "plays the open level of the campaign to its end",
                             [](Stage& stage, Arguments) { Campaign::PlayToEnd(stage); });

// Gives ranks to the six levels of stage 0 and the first two of stage 1. The last of the eight has
// index 7, which is stage 1, level 1, with rank 2 and 287 points. The division by 6 has to match
// the number of levels in a stage.
void ReachTheSecondStage(Stage& stage) {
  Home::SkipOpening(stage);
  for (int index = 0; const int rank : {3, 3, 2, 3, 1, 2, 3, 2}) {
    CampaignProgressManager::instance().UpdateLevelProgress(Campaign::WORLD, index / 6, index % 6, rank,
                                                            140 * rank + index);
    ++index;
  }
}

// Opens a dialog over the current one, which is hidden. It comes back without contents, so the
// caller has to call Populate on it next.
template <class Dialog>
Dialog& Stack() {
  return *ViewManager::instance().StackDialog<Dialog>(/*hideCurrentDialog=*/true);
}

const StageView g_first("CampaignLevelScreen", [](Stage& stage) { Campaign::Play(stage, 0, 0); });

const StageView g_swiping("CampaignLevelScreen_Swiping", [](Stage& stage) {
  Campaign::Play(stage, Campaign::Draw("F2S.oP* .C.+-W3 ..XO.G. F..gF .P.", "CollectGoals", 24));
  // Swipe leaves the finger down, so the word stands in the row without having been played.
  Swipe(stage, Campaign::FindWord(4));
});

const StageView g_hinted("CampaignLevelScreen_Hinted", [](Stage& stage) {
  Campaign::Play(stage, 2, 5);
  Campaign::Move(stage, 4);
  // Each hint shows one more letter, so two taps leave two letters in the row.
  for (int hint = 0; hint < 2; ++hint) {
    Campaign::TapItem(stage, "Hint");
    stage.Wait(0.3f);
  }
});

const StageView g_aiming("CampaignLevelScreen_Aiming", [](Stage& stage) {
  Campaign::Play(stage, 2, 4);
  Campaign::OfferItem("TriggerSlot");
  // The offered item needs a moment to appear in the bar before it can be tapped. Once tapped, it
  // waits for its target, and that is the state to be seen.
  stage.Wait(0.1f);
  Campaign::TapItem(stage, Campaign::OFFERED_ITEM);
});

const StageView g_quitting("CampaignLevelScreen_Quitting",
                           [](Stage& stage) { Campaign::Play(stage, 1, 0).QuitLevel(); });

const StageView g_select("CampaignLevelSelectDialog", [](Stage& stage) {
  ReachTheSecondStage(stage);
  Stack<CampaignLevelSelectDialog>().Populate(Campaign::WORLD);
});

const StageView g_info("CampaignLevelInfoDialog", [](Stage& stage) {
  ReachTheSecondStage(stage);
  // One life is taken away so that the dialog has one spent life to show.
  EnergyManager::instance().ModifyAmount(EnergyManager::DEFAULT, -1);
  // Stage 1, level 1 is the last level that ReachTheSecondStage has filled, so the dialog has a
  // rank and a score to show.
  Stack<CampaignLevelInfoDialog>().Populate(Campaign::WORLD, 1, 1, /*showLevelSelectDialogOnClose=*/false);
});

const StageView g_won("CampaignLevelWonDialog", [](Stage& stage) {
  Campaign::Play(stage, 0, 2);
  Stack<CampaignLevelWonDialog>().Populate(
      312, 248, 2, [] {}, [] {}, /*forceReturnToProgress=*/false);
});

const StageView g_stageWon("CampaignLevelWonDialog_Stage", [](Stage& stage) {
  // Level 5 is the last of stage 0, where a win completes the stage.
  Campaign::Play(stage, 0, 5);
  Stack<CampaignLevelWonDialog>().Populate(1204, 1204, 3, {}, {}, /*forceReturnToProgress=*/true);
});

const StageView g_lost("CampaignLevelLostDialog", [](Stage& stage) {
  // This dialog is not stacked by hand: the level runs out of moves and opens it itself, so the
  // view has to wait for it.
  Campaign::Play(stage, 1, 2).ForceOutOfMoves();
  stage.WaitFor<CampaignLevelLostDialog>();
});

// Neither of these two is offered to a player.

const StageView g_menuCell("CampaignFeatureMenuCell", [](Stage& stage) {
  Home::SkipOpening(stage);
  auto& page = Home::Open<FeatureMenuHomeScreenPanel>(stage);
  page.Component::SetEnabled(false);  // its refresh would hide the cell again
  BaseFeatureMenuCell& cell = *page.featureMenuCellLayout->GetCell(FeatureMenuCellLayout::CAMPAIGN_CELL);
  cell.SetActive(true);
  // Index 0 puts the cell before its siblings.
  cell.Owner().SetSiblingIndex(0);
});

const StageView g_button("CampaignFeatureButton", [](Stage& stage) {
  Home::SkipOpening(stage);
  Home::Open<MainHomeScreenPanel>(stage);
  // The button is built from its template and then hung among the buttons on the left of the home
  // screen.
  stage.Show(R"({ "template": "CampaignFeatureButton" })").SetParent(&stage.Find("LeftButtons"));
});

}  // namespace
