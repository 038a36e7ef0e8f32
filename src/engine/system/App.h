#pragma once

#include <functional>
#include <map>
#include <string>

/// The program around the world: its window, its loop, its command line.
namespace App {

struct Options {
  std::string title = "Ringspell";
  std::string icon = "AppIcon";     ///< a sprite
  std::string firstScene = "Main";  ///< a template
  /// That the game speaks: their codes, and the names that it has for them.
  std::map<std::string, std::string> languages = {{"en", "English"}, {"de", "German"}};
};

/// Runs the game in a window until it quits, and gives the program's exit status. --help lists the options.
int Run(int argc, char** argv, Options options = {});

void Quit();

/// What `--dev` does: the device becomes the development editor, whatever else it is.
void EnterDevelopmentMode();
bool IsInDevelopmentMode();

/// While this holds, frames follow each other without waiting for the display, and only some are drawn: a
/// start-up is many frames of very little work.
void HurryWhile(std::function<bool()> isLoading);

/// What `--set NAME=VALUE` has told a tool's scene; `fallback` when it has not.
std::string GetParameter(const std::string& name, std::string fallback);
void SetParameter(const std::string& name, std::string value);

/// The template from which World::Reload makes the scene anew. Throws a std::runtime_error when there is
/// none.
void SetFirstScene(const std::string& name);

}  // namespace App
