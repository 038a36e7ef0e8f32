#pragma once

#include <iosfwd>
#include <string>
#include <utility>
#include <vector>

#include "stage/Stage.h"

/// What the program `stage` understands: a command a line, as ScriptHelp lists them. Empty lines and those
/// that begin with # are skipped. Without a `scene` the game begins as it does for a player. Throws a
/// StageError that begins with the number of the line.
void Perform(std::istream& script, std::ostream& output, Stage& stage);

std::string ScriptHelp();

/// The rest of a line behind its command, taken apart from its end, so that the names in front may hold
/// blanks.
class Arguments {
 public:
  explicit Arguments(std::string text) : m_text(std::move(text)) {}

  std::string Text() { return std::exchange(m_text, {}); }
  float LastNumber();
  Vector2 LastPoint();

 private:
  std::string m_text;
};

/// A feature adds its commands in a file beside its tests:
///
///   const ScriptCommand g_gems("gems 40", "gives the player that many", [](Stage& stage, Arguments
///   arguments) {
///     …
///   });
struct ScriptCommand {
  using Action = std::function<void(Stage& stage, Arguments arguments)>;
  enum Kind {
    Plays,    ///< finds a game that is ready
    Watches,  ///< works during a start-up, too
    Prepares  ///< the device or a resource: does not launch the game by itself
  };

  ScriptCommand(std::string usage, std::string meaning, Action action, Kind kind = Plays);
};

/// A screen, page or dialog for the command `open`, filled with believable data. The function finds a game
/// that is ready, and leaves the view on the screen. Every view has one, so that all can be looked at.
///
///   const StageView g_chest("RewardChestDialog", [](Stage& stage) { … });
struct StageView {
  StageView(std::string name, std::function<void(Stage& stage)> open);

  static std::vector<std::string> GetNames();
  static void Open(const std::string& name, Stage& stage);
};
