/*
 * Drives the campaign level editor through the stage with taps, typing and Ctrl+Enter, and checks
 * both what it shows and what it writes. Apart from the first two tests, a level is either drawn
 * with Campaign::Draw or named in an amended progress config, then played as a developer, and the
 * editor key is pressed. Edits are read from the screen through Rows(), and what the editor saves
 * goes to a temporary config folder, where Written() finds it.
 */
#include <fmt/format.h>

#include <filesystem>

#include "engine/drawing/Image.h"
#include "engine/system/App.h"
#include "engine/system/Files.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/DropDown.h"
#include "engine/widgets/TextInput.h"
#include "foundation/startup/KeyboardShortcuts.h"
#include "modes/campaign/Campaign.h"
#include "modes/campaign/dialogs/CampaignLevelSelectDialog.h"
#include "modes/campaign/progress/CampaignManager.h"
#include "modes/campaign/progress/CampaignProgressManager.h"
#include "modes/campaign/progress/PuzzleLevelObjective.h"
#include "stage/Services.h"
#include "tools/debug/DebugDialog.h"
#include "tools/editor/CampaignLevelEditor.h"
#include "tools/editor/CampaignLevelEditorRowCell.h"
#include "tools/editor/CampaignLevelEditorSlotCell.h"
#include "tools/editor/PuzzleObjectivesEditorDialog.h"
#include "tools/editor/PuzzleSlotMechanicSelectDialog.h"
#include "ui/home/Home.h"
#include "ui/root/ViewManager.h"

using testing::HasSubstr;
using testing::StartsWith;

namespace {

struct LevelEditor : testing::Test {
  LevelEditor() { App::SetParameter("config", folder.path); }

  static ViewManager& Views() { return ViewManager::instance(); }
  // Dereferences the result of the search, so this and the helpers built on it need an editor in
  // the world.
  static CampaignLevelEditor& Editor() { return *World::Find<CampaignLevelEditor>(); }
  // Rows are keyed by their zero-based index as a string, while the label on the row counts from
  // one: Row(0) shows "1".
  static CampaignLevelEditorRowCell& Row(int index) {
    return *Editor().rowCellLayout->GetCell(std::to_string(index));
  }
  static CampaignLevelEditorSlotCell& Slot(int row, int index) {
    return *Row(row).slotCellLayout->GetCell(index);
  }
  /// Each with the number that it shows, like "1 Flower,, 2 ,,Stone ".
  static std::string Rows() {
    // A row without slots and a row with one empty slot both join to nothing, so either prints as
    // its number and two spaces, like "1  ".
    std::string text;
    for (const auto& row : Editor().rowCellLayout->GetCells())
      text += fmt::format("{} {} ", row->rowNumber->GetText(), fmt::join(row->GetRowMechanics(), ","));
    return text;
  }

  void StartAsDeveloper() {
    App::EnterDevelopmentMode();
    Home::Start(stage);
  }
  // Toggles the editor: the same keys open it and close it, and closing can write the level.
  void PressEditorKey() {
    Input::KeyDown(Key::LeftControl);
    stage.Key(Key::Enter);
    Input::KeyUp(Key::LeftControl);
    stage.Wait(0.1f);
  }
  void Edit(std::shared_ptr<PuzzleLevelConfig> level) {
    StartAsDeveloper();
    Campaign::Play(stage, std::move(level));
    PressEditorKey();
  }
  // Replaces the worlds with one that holds a single level of this name, so world 0, level 0 is
  // the one played. The config has to be amended before Home starts.
  void EditFirstLevelNamed(const std::string& name) {
    stage.Amend("data/config/CampaignProgressConfig.json",
                R"({ "worlds": [{ "name": "Garden", "stages": [[")" + name + R"("]] }] })");
    StartAsDeveloper();
    Campaign::Play(stage, 0, 0);
    PressEditorKey();
  }
  // The row is looked up again for every tap, because a tap may move or remove the row that had
  // this index.
  void TapInRow(int row, const std::string& path, int times = 1) {
    while (times-- > 0) stage.Tap(*Row(row).Owner().Find(path));
  }
  template <class Dialog>
  Dialog& OpenWith(const Stage::Spot& spot) {
    stage.Tap(spot).Wait(0.5f);
    return stage.WaitFor<Dialog>();
  }
  std::string PathOf(const std::string& level) const {
    return folder.path + "/campaign_levels/" + level + ".json";
  }
  // A file that does not exist reads as JSON null, so IsNull() on the result means that nothing
  // was written.
  Value Written(const std::string& level = "Garden_01") const {
    return ReadJsonValue(Files::Read(PathOf(level)).value_or("null"));
  }

  // Declared before the stage, so it is destroyed after it and the folder object outlives the game
  // that was told its path.
  TempFolder folder;
  Stage stage;
};

// Both conditions are needed: development mode and a campaign level in play. The isEditor flag of
// the device does not stand in for the first, and Home does not satisfy the second. While the
// editor is open, the shortcut that wins a level is refused too.
TEST_F(LevelEditor, OpensOnlyForADeveloperInACampaignLevel) {
  Home::Start(stage);
  Campaign::Play(stage, 0, 0);
  Views().ToggleLevelEditor();
  EXPECT_FALSE(Views().IsLevelEditorActive());
  Device::Profile().isEditor = true;
  PressEditorKey();
  EXPECT_FALSE(Views().IsLevelEditorActive());

  App::EnterDevelopmentMode();
  Home::Load(stage);
  PressEditorKey();
  EXPECT_FALSE(stage.Find("LevelEditorPanel").IsActive());

  Campaign::Play(stage, 0, 0);
  PressEditorKey();
  EXPECT_TRUE(Views().IsLevelEditorActive());
  EXPECT_FALSE(World::Find<KeyboardShortcuts>()->ForceWinCurrentPuzzleLevel(3));
  PressEditorKey();
  EXPECT_FALSE(stage.Find("LevelEditorPanel").IsActive());
}

TEST_F(LevelEditor, TheDebugDialogLeadsToTheCampaign) {
  StartAsDeveloper();
  const auto tapInDebugDialog = [&](const std::string& button) {
    Views().StackDialog<DebugDialog>(true)->Populate();
    stage.Wait(0.5f);
    stage.Tap("DebugDialog/Campaign/" + button).Wait(0.5f);
  };
  tapInDebugDialog("Unlock");
  EXPECT_TRUE(CampaignProgressManager::instance().IsLevelUnlocked(Campaign::WORLD, 2, 5));
  tapInDebugDialog("Reset");
  EXPECT_FALSE(CampaignProgressManager::instance().IsLevelUnlocked(Campaign::WORLD, 0, 1));
  tapInDebugDialog("Open");
  EXPECT_TRUE(Views().IsActiveDialog<CampaignLevelSelectDialog>());
}

// Goes the whole way round: a level is created, edited, saved, then provided to a fresh game as
// its own data and played to the end.
TEST_F(LevelEditor, ALevelMadeFromNothingIsWrittenReadBackAndWon) {
  EditFirstLevelNamed("default");
  EXPECT_TRUE(HasLogged("Level config for default not found, creating..."));
  EXPECT_EQ(Editor().editObjectivesButtonText->GetText(), "OBJECTIVES (NONE)");
  // The moves field drops what is not a digit, so "nine 9" becomes 9.
  stage.Tap("MovesInput").Type("nine 9").Tap("OneStarInput").Type("1").Tap("AddRowButton");
  EXPECT_EQ(Rows(), "1  ");
  // Two taps lead to the three slots written below, as the row added to an empty level already has
  // one.
  TapInRow(0, "SlotOptions/AddSlotButton", 2);
  stage.Tap(*OpenWith<PuzzleSlotMechanicSelectDialog>(Slot(0, 1)).GetCell(0)).Wait(0.5f);
  OpenWith<PuzzleObjectivesEditorDialog>("ObjectivesButton");
  stage.Tap("AddButton");
  // Pressed while the objectives dialog is still open, so closing the editor must also take in the
  // objective just added.
  PressEditorKey();

  ExpectJson(Written("default"), R"({ "moves": 9,
      "objectives": [{ "$type": "PuzzleLevelObjective", "name": "CollectGoals", "amount": 1 }],
      "ranks": [1, 0, 0], "rows": [["", "Flower", ""]] })");
  Campaign::WaitForTurn(stage);
  EXPECT_EQ(Campaign::CurrentRow(), ".F.");

  stage.Quit().Provide("data/config/campaign_levels/default.json", *Files::Read(PathOf("default")));
  Campaign::Play(Home::Start(stage), 0, 0);
  EXPECT_EQ(Campaign::CurrentRow(), ".F.");
  EXPECT_TRUE(Campaign::PlayToEnd(stage));
}

// A new level without any rows is dropped on closing: no document appears, and the selected level
// still has the rows of the fallback.
TEST_F(LevelEditor, ClosingAnEmptyOneLeavesTheFallbackAlone) {
  EditFirstLevelNamed("default");
  PressEditorKey();
  EXPECT_FALSE(Views().IsLevelEditorActive());
  EXPECT_TRUE(Written("default").IsNull());
  EXPECT_FALSE(CampaignManager::instance().GetSelectedLevelConfig()->rows.empty());
}

TEST_F(LevelEditor, ALevelWithoutADocumentGetsOneOfItsOwn) {
  ExpectError("Failed to load config Unwritten");
  EditFirstLevelNamed("Unwritten");
  // The level has no document, so the editor starts from the content of "default". The JSON taken
  // here is compared after the edits, which would reveal a change made to the shared fallback
  // instead of to a copy.
  const auto fallback = CampaignManager::instance().GetLevelConfig("default", false);
  const std::string before = WriteJson(*fallback);
  TapInRow(0, "SlotOptions/ClearButton");
  OpenWith<PuzzleObjectivesEditorDialog>("ObjectivesButton").GetCell(0)->objectiveAmount->SetText("77");
  PressEditorKey();

  EXPECT_EQ(WriteJson(*fallback), before);
  ExpectJson(Written("Unwritten")["objectives"],
             R"([{ "$type": "PuzzleLevelObjective", "name": "CollectGoals", "amount": 77 }])");
  Campaign::WaitForTurn(stage);
  EXPECT_EQ(Campaign::CurrentRow(), "....");
}

// What the editor has no control for must survive a save: maxRank, the comment at the head of the
// document and the mechanic "Unheard", which merely shows no icon. Two ranks come back as three,
// the last one 0.
TEST_F(LevelEditor, WritesBackWhatItDoesNotEdit) {
  const auto level = Campaign::Draw("F.. ..o");
  level->ranks = {100, 200};
  level->maxRank = 5;
  level->rows[1][0] = "Unheard";
  Edit(level);
  EXPECT_FALSE(Slot(1, 0).mechanicIcon->IsActive());
  // Written after the editor has opened, so the comment is kept only if the document is read again
  // when saving.
  folder.Write("campaign_levels/Garden_01.json", "// Flowers.\n{}");
  stage.Tap("DoneButton");
  EXPECT_THAT(*Files::Read(PathOf("Garden_01")), StartsWith("// Flowers.\n{\n"));
  EXPECT_THAT(*Files::Read(PathOf("Garden_01")),
              HasSubstr(R"("$type": "PuzzleLevelObjective", "name": "CollectGoals", "amount": 99)"));
  ExpectJson(Written()["ranks"], "[100, 200, 0]");
  EXPECT_EQ(Written()["maxRank"].ToInt(), 5);
  ExpectJson(Written()["rows"], R"([["Flower", "", ""], ["Unheard", "", "Stone"]])");
}

TEST_F(LevelEditor, RowsAreAddedMovedAndRemoved) {
  Edit(Campaign::Draw("F.. .F. ..F"));
  // Row 0 is the lowest on screen and "up" leads to a higher index. The last row therefore cannot
  // go up nor the first one down, and both taps leave the order as it was. Up on row 0 then swaps
  // it with row 1.
  stage.Tap("ShiftToggle");
  TapInRow(2, "ShiftOptions/UpButton");
  TapInRow(0, "ShiftOptions/DownButton");
  EXPECT_EQ(Rows(), "1 Flower,, 2 ,Flower, 3 ,,Flower ");
  TapInRow(0, "ShiftOptions/UpButton");
  EXPECT_EQ(Rows(), "1 ,Flower, 2 Flower,, 3 ,,Flower ");
  EXPECT_LT(Row(0).Place().Position().y, Row(1).Place().Position().y);

  TapInRow(1, "ShiftOptions/RemoveRowButton");
  // An added row repeats the last one, here ",,Flower", and shows the shift options that are
  // switched on.
  stage.Tap("AddRowButton");
  EXPECT_EQ(Rows(), "1 ,Flower, 2 ,,Flower 3 ,,Flower ");
  EXPECT_TRUE(Row(2).shiftOptionsContainer->IsActive());

  stage.Tap("ShiftToggle");
  // Seven slots are the limit: the row has three, and of five taps only four add one. Removing
  // more slots than a row has does no harm either.
  TapInRow(2, "SlotOptions/AddSlotButton", 5);
  TapInRow(1, "SlotOptions/RemoveSlotButton", 4);
  EXPECT_EQ(Rows(), "1 ,Flower, 2  3 ,,Flower,,,, ");
}

// Done is refused twice, first for a row with two slots and then for a failed write. Neither may
// close the editor or lose the edits, and the level in the game keeps its three slots until a save
// succeeds.
TEST_F(LevelEditor, StaysOpenWithWorkThatItCannotKeep) {
  Edit(Campaign::Draw("F.. .F."));
  TapInRow(1, "SlotOptions/RemoveSlotButton");
  stage.Tap("DoneButton");
  EXPECT_THAT(Editor().statusText->GetText(), HasSubstr("Row 2"));
  EXPECT_TRUE(Written().IsNull());
  TapInRow(1, "SlotOptions/AddSlotButton", 2);
  EXPECT_EQ(Editor().statusText->GetText(), "") << "it is mended";

  // A plain file where the folder belongs makes the write fail; removing it below lets the same
  // edits be saved.
  folder.Write("campaign_levels", "in the way");
  ExpectError("Cannot write");
  stage.Tap("DoneButton");
  EXPECT_EQ(Rows(), "1 Flower,, 2 ,Flower,, ");
  EXPECT_EQ(CampaignManager::instance().GetSelectedLevelConfig()->rows[1].size(), 3u);

  std::filesystem::remove(folder.path + "/campaign_levels");
  stage.Tap("DoneButton");
  EXPECT_EQ(Written()["rows"][1].List()->size(), 4u);
}

TEST_F(LevelEditor, ALevelThatHasLostItsRowsIsNotPlayedAsItWas) {
  Edit(Campaign::Draw("F.."));
  stage.Tap("ShiftToggle");
  TapInRow(0, "ShiftOptions/RemoveRowButton");
  stage.Tap("DoneButton");
  EXPECT_EQ(Editor().statusText->GetText(), "A level needs a row.");
  // There is no row left to copy, so the new one is too short and the complaint moves on to it.
  stage.Tap("AddRowButton");
  EXPECT_THAT(Editor().statusText->GetText(), HasSubstr("Row 1"));
}

TEST_F(LevelEditor, ASlotTakesOnlyWhatMayStandThere) {
  Edit(Campaign::Draw("F.."));
  // A right click empties a filled slot, and the next one puts the mechanic back.
  const auto rightClick = [&] {
    Input::ClickWith(PointerButton::Right, Slot(0, 0).Place().Position());
    return Rows();
  };
  EXPECT_EQ(rightClick(), "1 ,, ");
  EXPECT_EQ(rightClick(), "1 Flower,, ");

  // Slot 0 refuses the stone, so its picker stays open until Escape and the flower remains. Slot 2
  // accepts it and the picker closes. Only the mechanic already in the slot is highlighted, hence
  // none for the empty slot 2.
  for (const int slot : {0, 2}) {
    const auto& picker = OpenWith<PuzzleSlotMechanicSelectDialog>(Slot(0, slot));
    for (const auto& cell : picker.GetCells()) {
      EXPECT_EQ(cell->colorBackground->IsActive(), slot == 0 && cell->data->mechanic == "Flower");
      if (cell->data->mechanic == "Stone") cell->selectButton->Click();
    }
    EXPECT_EQ(picker.IsClosing(), slot == 2);
    stage.Key(Key::Escape).Wait(0.5f);
  }
  EXPECT_EQ(Rows(), "1 Flower,,Stone ");
}

// The unknown objective name is replaced by CollectGoals but its amount of 4 is kept. Of the two
// objectives added, the first is deleted and the second becomes CollectStones, written without an
// amount after "12a" was entered.
TEST_F(LevelEditor, ObjectivesAreMendedChangedAndDeletedAfterAQuestion) {
  Edit(Campaign::Draw("F..", "SpellWordCount", 4));
  const auto& dialog = OpenWith<PuzzleObjectivesEditorDialog>("ObjectivesButton");
  EXPECT_TRUE(HasLogged("SpellWordCount is not a valid objective name!"));
  stage.Tap("AddButton").Tap("AddButton");
  stage.Tap(*dialog.GetCell(2)->objectiveDropdown);
  stage.Tap(dialog.GetCell(2)->Owner().Find("Kind/List")->Child(3));
  dialog.GetCell(2)->objectiveAmount->SetText("12a");

  // The same delete button is tapped twice: cancelling the question keeps all three entries,
  // accepting it leaves two.
  for (const auto& [answer, entriesLeft] : {std::pair{"CancelButton", 3}, {"AcceptButton", 2}}) {
    stage.Tap(*dialog.GetCell(1)->Owner().Find("DeleteButton")).Wait(1);
    stage.Tap(answer).Wait(1);
    EXPECT_EQ(dialog.GetCellCount(), entriesLeft);
  }
  stage.Tap("PuzzleObjectivesEditorDialog/CloseButton").Wait(0.5f);
  EXPECT_EQ(Editor().editObjectivesButtonText->GetText(), "OBJECTIVES (2)");
  stage.Tap("DoneButton");
  ExpectJson(Written()["objectives"],
             R"([{ "$type": "PuzzleLevelObjective", "name": "CollectGoals", "amount": 4 },
                                          { "$type": "PuzzleLevelObjective", "name": "CollectStones" }])");
}

}  // namespace
