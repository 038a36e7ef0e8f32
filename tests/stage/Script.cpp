#include "stage/Script.h"

#include <fmt/core.h>

#include <iostream>
#include <sstream>

#include "content/LocalizationManager.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Graphic.h"
#include "engine/system/Files.h"
#include "ui/DialogHelper.h"
#include "ui/ViewManager.h"

BOOST_DESCRIBE_ENUM(Key, Escape, Menu, Left, Right, Up, Down, Space, Enter, Backspace, Delete, Home, End, Tab,
                    LeftControl, Y)

namespace {

/// The rest of a line behind its command, taken apart piece by piece.
class Arguments {
 public:
  explicit Arguments(std::string text) : m_text(std::move(text)) {}

  std::string Text() { return std::exchange(m_text, {}); }

  /// The last word, so that the names before it may hold blanks.
  float LastNumber() {
    const size_t blank = m_text.rfind(' ');
    const std::string word = m_text.substr(blank == m_text.npos ? 0 : blank + 1);
    const auto number = AsNumber(word);
    if (!number) throw StageError("expected a number instead of \"" + word + '"');
    m_text.resize(blank == m_text.npos ? 0 : blank);
    return *number;
  }
  Vector2 LastPoint() {
    const float y = LastNumber(), x = LastNumber();
    return {x, y};
  }

  static std::optional<float> AsNumber(const std::string& text) {
    float number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (text.empty() || error != std::errc() || end != text.data() + text.size()) return {};
    return number;
  }

 private:
  std::string m_text;
};

void Wait(Stage& stage, const std::string& forWhat) {
  if (const auto seconds = Arguments::AsNumber(forWhat))
    stage.Wait(*seconds);
  else
    stage.WaitFor(forWhat);
}

void PressKey(Stage& stage, const std::string& name) {
  Key key;
  if (!CodecFor<Key>::FromText(name, key)) throw StageError("there is no key \"" + name + '"');
  stage.Key(key);
}

void ProvideTexts(Stage& stage, const std::string& file) {
  const auto table = Files::Read(file);
  if (!table) throw StageError("cannot read " + file);
  stage.Provide("data/texts/DefaultStrings.csv", *table);
}

void ShowLoadingStep(const std::string& key) {
  ViewManager::instance().ShowLoadingPanel();
  ViewManager::instance().UpdateLoadingProgress(key, 2, 3);
}

void ShowDownload(float progress) {
  auto& views = ViewManager::instance();
  views.SetDownloadProgressActive(true);
  views.UpdateDownloadProgress(progress);
}

void ShowAlert(const std::string& key) {
  DialogHelper::DisplayAlertDialog(key, {{"version", "1.2.0"}, {"url", "https://example.com/ringspell"}}, {});
}

void Narrate(const std::string& key) {
  DialogHelper::DisplayNarratorAlertDialog(LocalizationManager::instance().GetText(key), nullptr, {}, false);
}

struct Command {
  std::string_view usage, meaning;
  void (*perform)(Stage& stage, Arguments arguments, std::ostream& output);

  std::string_view Name() const { return usage.substr(0, usage.find(' ')); }
};

#define DO(...) [](Stage& stage, Arguments arguments, std::ostream& output) { __VA_ARGS__; }

const Command COMMANDS[] = {
    {"size 540 960", "the screen in pixels", DO(stage.Resize(arguments.LastPoint()))},
    {"device iphone", "plays as on a device in data/devices, or one that a JSON file describes",
     DO(stage.Use(Device::ReadProfile(arguments.Text())))},
    {"language German", "the device's language", DO(Device::Profile().language = arguments.Text())},
    {"texts FILE", "another language table", DO(ProvideTexts(stage, arguments.Text()))},
    {"scene Gallery", "begins anew with this template", DO(stage.Load(arguments.Text()))},
    {"ready", "waits until a start-up or a restart has finished", DO(stage.WaitUntilReady())},
    {"wait HomeScreen", "until there is an active object of that name", DO(Wait(stage, arguments.Text()))},
    {"wait 0.5", "seconds", DO(Wait(stage, arguments.Text()))},
    {"tap PlayButton", "its middle, as a finger does; also a path like Dialog/CloseButton",
     DO(stage.Tap(arguments.Text()))},
    {"press TileS", "puts the finger down on it", DO(stage.Press(arguments.Text()))},
    {"enter TileT", "moves the finger there", DO(stage.Enter(arguments.Text()))},
    {"release", "lifts the finger", DO(stage.Release())},
    {"drag List 0 -300", "from its middle, by that many pixels to the right and up",
     DO(const Vector2 distance = arguments.LastPoint(); stage.Drag(arguments.Text(), distance))},
    {"type TEXT", "into what has the focus", DO(stage.Type(arguments.Text()))},
    {"key Escape", "presses and lets go", DO(PressKey(stage, arguments.Text()))},
    {"shot home.png", "takes a picture of the screen", DO(stage.Shot(arguments.Text()))},
    {"draw", "draws a frame and keeps no picture: for timing", DO(Drawing::TakePicture())},
    {"tree", "prints the objects with their rectangles and components", DO(output << stage.Tree())},
    {"loading KEY", "brings the loading overlay back, with that step", DO(ShowLoadingStep(arguments.Text()))},
    {"download 0.4", "adds the bar of a download to it", DO(ShowDownload(arguments.LastNumber()))},
    {"alert AppDown", "opens the alert of that key", DO(ShowAlert(arguments.Text()))},
    {"narrate KEY", "lets the narrator say that text", DO(Narrate(arguments.Text()))},
    {"pause", "sends the window to the background", DO(stage.Pause())},
    {"resume", "brings it back", DO(stage.Resume())},
    {"quit", "closes the window", DO(stage.Quit())},
    {"launch", "begins again after that, as the same player", DO(stage.Launch())},
};

const Command& FindCommand(std::string_view name) {
  for (const Command& command : COMMANDS)
    if (command.Name() == name) return command;
  throw StageError("there is no command \"" + std::string(name) + '"');
}

bool PreparesLaunch(std::string_view command) {
  return command == "size" || command == "device" || command == "language" || command == "texts";
}

std::string_view WithoutBlanks(std::string_view text) {
  const size_t first = text.find_first_not_of(" \t\r");
  return first == text.npos ? "" : text.substr(first, text.find_last_not_of(" \t\r") - first + 1);
}

}  // namespace

void Perform(std::istream& script, std::ostream& output, Stage& stage) {
  bool hasBegun = false;
  std::string text;
  for (int number = 1; std::getline(script, text); ++number) {
    const std::string line(WithoutBlanks(text));
    if (line.empty() || line[0] == '#') continue;
    try {
      const std::string name = line.substr(0, line.find(' '));
      const Command& command = FindCommand(name);
      if (!hasBegun && !PreparesLaunch(name)) {
        hasBegun = true;
        if (name != "scene" && name != "launch") stage.Launch();
      }
      command.perform(stage, Arguments(std::string(WithoutBlanks(line.substr(name.size())))), output);
    } catch (const std::exception& error) {
      throw StageError(fmt::format("line {}: {}", number, error.what()));
    }
  }
}

std::string ScriptHelp() {
  std::string help;
  for (const Command& command : COMMANDS) help += fmt::format("  {:18} {}\n", command.usage, command.meaning);
  return help;
}
