#include <fmt/core.h>

#include <fstream>
#include <iostream>

#include "engine/core/Log.h"
#include "stage/Script.h"

/// Plays the game without a window as the lines of a script say, from a file or from the standard input.
/// Fails when a line can't be done, and when the game has logged an error.
int main(int argc, char** argv) {
  const std::string file = argc > 1 ? argv[1] : "-";
  if (argc > 2 || file == "--help") {
    fmt::print("stage [SCRIPT]: plays the game without a window, a command a line.\n\n{}", ScriptHelp());
    return argc > 2 ? 2 : 0;
  }
  std::ifstream opened(file);
  if (file != "-" && !opened) {
    fmt::print(stderr, "cannot read {}\n", file);
    return 2;
  }
  Log::SetQuiet(true);
  static bool hasErred = false;
  Log::Lines().Add([](const LogLine& line) {
    if (line.type == LogType::Log) return;
    const bool isWarning = line.type == LogType::Warning;
    hasErred |= !isWarning;
    if (!line.message.ends_with("Remote logging will be disabled."))
      fmt::print(stderr, "{}: {}\n", isWarning ? "warning" : "error", line.message);
  });
  try {
    Stage stage;
    Perform(file == "-" ? std::cin : opened, std::cout, stage);
  } catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
  }
  return hasErred ? 1 : 0;
}
