/*
 * Sets up named views of the world map and of a row of marks, each built by a function that is
 * handed a stage. The map views share one helper that sets the progress, opens the dialog and
 * waits a second.
 */
#include "crossword/level/Progress.h"
#include "crossword/map/MapDialog.h"
#include "crossword/map/MarkCell.h"
#include "stage/Script.h"
#include "ui/home/Home.h"
#include "ui/root/ViewManager.h"

namespace {

// Opens the dialog directly and not through its button. A position for shown is stored after the
// progress and makes the map start there and walk to the reached one.
void OpenMapAt(Stage& stage, ProgressionPosition position, std::optional<ProgressionPosition> shown = {}) {
  Progress::GoTo(position);
  if (shown) ProgressionManager::instance().SetMapPosition(*shown, /*saveUser=*/true);
  ViewManager::instance().StackDialog<MapDialog>(/*hideCurrentDialog=*/true)->Populate();
  stage.Wait(1);
}

const StageView g_valley("MapDialog", [](Stage& stage) { OpenMapAt(stage, {1, 2, 3}); });
const StageView g_coast("MapDialogCoast", [](Stage& stage) { OpenMapAt(stage, {2, 3, 1}); });
// The map starts one world back, two steps from the goal, so the view falls into the passage
// between the worlds.
const StageView g_crossing("MapDialogCrossing", [](Stage& stage) {
  OpenMapAt(stage, {2, 1, 2}, {{1, 4, 4}});
});
const StageView g_snow("MapDialogSnow", [](Stage& stage) { OpenMapAt(stage, {3, 4, 2}); });

const StageView g_marks("MarkCell", [](Stage& stage) {
  Home::SkipOpening(stage);
  SceneObject& panel = stage.Show(R"({ "name": "Marks", "template": "PaperPanel", "size": [700, 200],
                                       "children": [{ "name": "Row", "template": "MarkRow" }] })");
  panel.SetParent(stage.Find("ScreenPanel").Parent());
  MarkCellLayout::CellDatas marks;
  // Five marks, of which the first three are passed true and the last two false.
  for (int index = 0; index < 5; ++index)
    marks.push_back(std::make_shared<MarkCell::CellData>(index, index < 3));
  panel.GetComponentInChildren<MarkCellLayout>()->PopulateCells(marks);
});

}  // namespace
