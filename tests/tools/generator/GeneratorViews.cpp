/*
 * Registers the stage view of the plate generator. Its six words and their difficulties come from
 * a temporary folder, which both parameters must name before the scene loads.
 */
#include "engine/system/App.h"
#include "stage/Script.h"
#include "tools/generator/PlateGeneratorTool.h"

static const StageView g_generator("PlateGeneratorTool", [](Stage& stage) {
  const TempFolder lists;
  lists.Write("words_swear_jar.txt", "");
  lists.Write("words_not_fun.txt", "ms\n");
  lists.Write("12dicts-6.0.2/International/3of6game.txt", "at\nate\neat\neta\nneat\ntea\n");
  lists.Write("difficulty_scowl.txt", "AT,0.5\nATE,1\nEAT,0.5\nNEAT,1.5\nTEA,0.5\n");
  App::SetParameter("tool-data", lists.path);
  App::SetParameter("config", lists.path);
  stage.Load("PlateGeneratorScene");
  stage.Wait(0.5f);
});
