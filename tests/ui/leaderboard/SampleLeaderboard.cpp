/*
 * Supplies the tests with a small leaderboard whose templates are given to the stage as JSON. Open
 * provides these templates, stacks the dialog and asks for its rows, which may arrive after it has
 * returned. OpenSample sends a score first, then waits for the rows and adds the player's panel,
 * and the two views at the end call it with different scores.
 */
#include "ui/leaderboard/SampleLeaderboard.h"

#include "content/texts/LocalizationManager.h"
#include "engine/core/Describe.h"
#include "engine/text/Label.h"
#include "foundation/text/StringUtil.h"
#include "save/names/AvatarLoader.h"
#include "stage/Script.h"
#include "ui/home/Home.h"
#include "ui/leaderboard/LeaderboardPlayerInfoPanel.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(SampleLeaderboardCell)
REGISTER_TYPE(SampleLeaderboardLayout)
REGISTER_TYPE(SampleLeaderboardDialog)

void SampleLeaderboardCell::Populate(std::shared_ptr<LeaderboardEntryModel> entry) {
  BaseLeaderboardEntryCell::Populate(entry);
  // The spacer's template gives SampleLeaderboardCell no scoreText, so the lines below would work
  // on a null Ref. It has no player to show either.
  if (IsSpacer()) return;
  scoreText->SetText(Quorvane::StringUtil::FormatInt(entry->score));
  avatarLoader->LoadWithPlayFabId(entry->playFabId);
}

SampleLeaderboardDialog& SampleLeaderboardDialog::Open(Stage& stage, const std::string& board) {
  // The templates have to be provided before StackDialog builds the dialog from them. They refer
  // to each other by name: the dialog's Rows name the cell and the spacer.
  stage.Provide("data/templates/SampleLeaderboardCell.json", R"({ "template": "LeaderboardEntryCell",
    "components": { "SampleLeaderboardCell": { "scoreText": "Row/Amount" } } })");
  stage.Provide("data/templates/SampleLeaderboardSpacer.json",
                R"({ "template": "LeaderboardSpacerCell", "components": { "SampleLeaderboardCell": {} } })");
  stage.Provide("data/templates/SampleLeaderboardDialog.json", R"({ "template": "LeaderboardWindow",
    "components": { "SampleLeaderboardDialog": {
      "frameTemplate": "DialogFrame", "tweenDisabled": false, "cellLayout": "Rows", "scrollRect": "Rows",
      "refreshButton": "Footer/RefreshButton", "emptyNotice": "Rows/EmptyNotice" } },
    "children": [
      { "name": "Rows", "components": { "SampleLeaderboardLayout": { "layoutGroup": "Viewport/Content",
        "cellTemplate": "SampleLeaderboardCell", "spacerCellTemplate": "SampleLeaderboardSpacer" } } },
      { "name": "Footer/RefreshButton", "components": { "Button": { "onClick": "OnRefreshClick" } } } ] })");
  // Builds on the template above and changes only the size of Rows, so whatever is bound there
  // holds in landscape too.
  stage.Provide(
      "data/templates/SampleLeaderboardDialog@Landscape.json",
      R"({ "template": "SampleLeaderboardDialog", "children": [ { "name": "Rows", "size": [820, 460] } ] })");

  auto& dialog = *ViewManager::instance().StackDialog<SampleLeaderboardDialog>(/*hideCurrentDialog=*/true);
  dialog.SetTitleText(LocalizationManager::instance().GetText("DialogTitle_BlitzLeaderboardDialog"));
  dialog.Populate(board, 10, 5, /*scrollToCurrentUser=*/true);
  return dialog;
}

static void OpenSample(Stage& stage, int score) {
  Home::SkipOpening(stage);
  // Sent before the dialog opens, so that the player has an entry for the panel further down.
  LeaderboardManager::instance().UpdateLeaderboard("Sample", score);
  stage.Wait(0.5f);
  auto& dialog = SampleLeaderboardDialog::Open(stage, "Sample");
  // Open returns while the rows may still be on their way, and the player's entry is read right
  // after this.
  stage.WaitUntil([&] { return !dialog.IsRefreshing(); }, "the rows");
  // The 15 is the earlier rank, against which the panel shows the player's rise or fall.
  Template<LeaderboardPlayerInfoPanel>("LeaderboardPlayerInfoPanel")
      .Copy(&dialog.Owner())
      .Populate(LeaderboardManager::instance().GetCurrentUserLeaderboardEntry("Sample"), 15);
  dialog.Owner().Find("Footer")->SetSiblingIndex(2);
}

static const StageView g_low("BaseLeaderboardDialog", [](Stage& stage) { OpenSample(stage, 60'004'210); });
static const StageView g_top("BaseLeaderboardDialog_First",
                             [](Stage& stage) { OpenSample(stage, 250'036'480); });
