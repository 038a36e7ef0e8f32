/*
 * Registers stage views of the campaign level editor and of the dialogs reached from it. They all
 * begin with OpenEditor, which enters development mode and plays a drawn level first, because the
 * editor opens only for a developer inside a campaign level. The other views tap on from there.
 */
#include "engine/system/App.h"
#include "modes/campaign/Campaign.h"
#include "stage/Script.h"
#include "ui/home/Home.h"
#include "ui/root/ViewManager.h"

namespace {

Stage& OpenEditor(Stage& stage) {
  App::EnterDevelopmentMode();
  Campaign::Play(Home::SkipOpening(stage),
                 Campaign::Draw("F.o. .+F P.gS-W2 ..CX* 3.O.G.", "CollectGoals", 8));
  ViewManager::instance().ToggleLevelEditor();
  stage.Wait(0.1f);
  return stage;
}

const StageView g_editor("CampaignLevelEditor", OpenEditor);

const StageView g_shifting("CampaignLevelEditor_Shifting", [](Stage& stage) {
  OpenEditor(stage)
      .Tap("RemoveSlotButton")
      .Tap("RemoveSlotButton")
      .Tap("ShiftToggle")
      .Tap("DoneButton")
      .Wait(0.5f);
});

const StageView g_objectives("PuzzleObjectivesEditorDialog", [](Stage& stage) {
  OpenEditor(stage).Tap("ObjectivesButton").Wait(0.5f);
  stage.Tap("AddButton").Wait(0.1f);
});

const StageView g_picker("PuzzleSlotMechanicSelectDialog", [](Stage& stage) {
  OpenEditor(stage).Tap("CampaignLevelEditorSlotCell").Wait(0.5f);
});

}  // namespace
