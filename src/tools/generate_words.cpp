#include <fmt/core.h>

#include <cstdio>

#include "engine/core/Log.h"
#include "engine/scene/Template.h"
#include "engine/scene/World.h"
#include "engine/system/App.h"
#include "tools/generator/PlateGeneratorTool.h"
#include "tools/generator/ToolPlatePanel.h"

/// Runs the generator's scene without a window: `generate_words [TOOL_DATA [CONFIG]]` makes the word and
/// plate files from the lists in the first folder and puts them below the second. words/generate calls it.
int main(int argc, char** argv) {
  if (argc > 3 || (argc > 1 && argv[1][0] == '-')) {
    std::fputs("usage: generate_words [TOOL_DATA [CONFIG]]\n", stderr);
    return 2;
  }
  if (argc > 1) App::SetParameter("tool-data", argv[1]);
  if (argc > 2) App::SetParameter("config", argv[2]);
  Log::SetQuiet(true);

  auto& tool = *Template<>("PlateGeneratorScene").Copy().GetComponentInChildren<PlateGeneratorTool>();
  tool.Perform(tool.GenerateEverything());
  while (tool.IsBusy()) World::Step(1.0 / 60);

  for (const std::string& letters : tool.platePanel->GetRetiredPlates())
    fmt::print("{} is retired: only levels in progress still find it\n", letters);
  const bool hasFailed = tool.HasFailed();
  World::Clear();
  return hasFailed ? 1 : 0;
}
