/*
 * Registers a view of the crossword tool with a puzzle made and marked, and a control-click on its
 * corner cell.
 */
#include "engine/system/App.h"
#include "stage/Script.h"
#include "tools/crossword/CrossGeneratorTool.h"

static const StageView g_crossTool("CrossGeneratorTool", [](Stage& stage) {
  // The folder is empty, so the tool runs without word lists.
  const TempFolder lists;
  App::SetParameter("tool-data", lists.path);
  stage.Load("CrossGeneratorScene");
  auto& tool = stage.WaitFor<CrossGeneratorTool>();
  stage.WaitUntil([&] { return tool.hasInit(); }, "the catalogues");
  stage.Tap("GenerateButton").Tap("MarkButton");
  Input::KeyDown(Key::LeftControl);
  stage.Tap("0000");
  Input::KeyUp(Key::LeftControl);
  stage.Wait(0.1f);
});
