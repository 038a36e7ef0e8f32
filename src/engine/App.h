#pragma once

#include <functional>
#include <string>
#include <vector>

/// The program around the world: its window, its loop, its command line.
namespace App {

struct Options {
  std::string title = "Ringspell";
  std::string firstScene = "Main";             ///< a template
};

/// Runs the game in a window until it quits. Understands --device FILE, --data FOLDER, --size WIDTHxHEIGHT and --scene NAME.
int Run(int argc, char** argv, Options options = {});

void Quit();

}  // namespace App
