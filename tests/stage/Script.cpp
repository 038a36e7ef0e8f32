/*
 * Reads a script line by line, looks up the first word among the registered commands and runs its
 * action on the stage. Commands and views register themselves through the constructors of static
 * objects, in this file and beside the features. Perform launches the game when a command first
 * needs it, and puts the number of the line in front of what a command throws. Actions get only
 * the stage and their arguments, so the stream for printing is reached through a global.
 */
#include "stage/Script.h"

#include <fmt/core.h>

#include <iostream>
#include <sstream>

#include "content/texts/LocalizationManager.h"
#include "engine/core/Background.h"
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Graphic.h"
#include "engine/drawing/Texture.h"
#include "engine/system/Files.h"
#include "foundation/startup/GameManager.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/root/ViewManager.h"

BOOST_DESCRIBE_ENUM(Key, Escape, Menu, Left, Right, Up, Down, Space, Enter, Backspace, Delete, Home, End, Tab,
                    LeftControl, Y)

namespace {

struct Command {
  std::string usage, meaning;
  ScriptCommand::Action action;
  ScriptCommand::Kind kind;

  // "wait HomeScreen" and "wait 0.5" are both named "wait". A usage without a blank is the name as
  // a whole.
  std::string Name() const { return usage.substr(0, usage.find(' ')); }
};

// Both are filled before main.
std::vector<Command>& Commands() {
  // Created at the first call, because the order in which static objects of different files are
  // constructed is not defined.
  static std::vector<Command> commands;
  return commands;
}
auto& Views() {
  // The map keeps the names sorted, which is the order in which `views` prints them.
  static std::map<std::string, std::function<void(Stage&)>> views;
  return views;
}

// Null until Perform sets it, so commands that print must be run through Perform.
std::ostream* g_output = nullptr;  // of the script that runs

// The whole text has to be a number: "0.5" is one, while "0.5s", "+1" and an empty text are not.
std::optional<float> AsNumber(const std::string& text) {
  float number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (text.empty() || error != std::errc() || end != text.data() + text.size()) return {};
  return number;
}

void SetDate(const std::string& text) {
  const auto date = DateTime::Parse(text);
  if (!date) throw StageError("expected a date instead of \"" + text + '"');
  Clock::SetUtcNow(*date);
}

// A number is taken as seconds, so an object whose name is a number cannot be waited for.
void Wait(Stage& stage, const std::string& forWhat) {
  if (const auto seconds = AsNumber(forWhat))
    stage.Wait(*seconds);
  else
    stage.WaitFor(forWhat);
}

void PressKey(Stage& stage, const std::string& name) {
  Key key;
  if (!CodecFor<Key>::FromText(name, key)) throw StageError("there is no key \"" + name + '"');
  stage.Key(key);
}

// The table goes in under the path of the default strings, whatever the file itself is called.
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

void Decode() {
  // Nothing sets this back afterwards, so it holds for the commands that follow as well.
  Background::GoWithoutWorkers(false);
  for (const auto& root : World::Roots()) Drawing::PreparePictures(*root);
}

// Changes the default kind from Plays to Watches: the commands in the table below do not wait for
// a ready game unless their action does so itself.
struct BasicCommand : ScriptCommand {
  BasicCommand(std::string usage, std::string meaning, Action action, Kind kind = Watches)
      : ScriptCommand(std::move(usage), std::move(meaning), std::move(action), kind) {}
};

// Variadic, because the preprocessor would split a statement at its commas. The lambda captures
// nothing, so an action can use only its two parameters and globals.
#define DO(...) [](Stage& stage, Arguments arguments) { __VA_ARGS__; }

// Entries are registered in this order, which is also their order in the help. The second "wait"
// is there for its usage text: a lookup stops at the first, and both run the same function.
const BasicCommand COMMANDS[] = {
    {"size 540 960", "the screen in pixels", DO(stage.Resize(arguments.LastPoint())),
     ScriptCommand::Prepares},
    {"device iphone", "plays as on a device in data/devices, or one that a JSON file describes",
     DO(stage.Use(Device::ReadProfile(arguments.Text()))), ScriptCommand::Prepares},
    {"language German", "the device's language", DO(Device::Profile().language = arguments.Text()),
     ScriptCommand::Prepares},
    {"texts FILE", "another language table", DO(ProvideTexts(stage, arguments.Text())),
     ScriptCommand::Prepares},
    {"date 2027-01-07 18:00:00", "the time of the device and the backend, in UTC",
     DO(SetDate(arguments.Text())), ScriptCommand::Prepares},
    {"scene Gallery", "begins anew with this template", DO(stage.Load(arguments.Text()))},
    {"ready", "waits until a start-up or a restart has finished", DO(stage.WaitUntilReady())},
    {"open ConfirmDialog", "a screen, page or dialog, filled", DO(StageView::Open(arguments.Text(), stage))},
    {"views", "prints what can be opened",
     DO(for (const auto& name
             : StageView::GetNames()) *
            g_output
        << name << '\n'),
     ScriptCommand::Prepares},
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
    {"decode", "has what is in sight decoded beside the game, as a device does while it starts: for timing",
     DO(Decode())},
    {"draw", "draws a frame and keeps no picture: for timing", DO(Drawing::TakePicture())},
    {"tree", "prints the objects with their rectangles and components", DO(*g_output << stage.Tree())},
    {"loading KEY", "brings the loading overlay back, with that step", DO(ShowLoadingStep(arguments.Text()))},
    {"download 0.4", "adds the bar of a download to it", DO(ShowDownload(arguments.LastNumber()))},
    {"alert AppDown", "opens the alert of that key", DO(ShowAlert(arguments.Text()))},
    {"narrate KEY", "lets the narrator say that text", DO(Narrate(arguments.Text()))},
    {"pause", "sends the window to the background", DO(stage.Pause())},
    {"resume", "brings it back", DO(stage.Resume())},
    {"quit", "closes the window", DO(stage.Quit())},
    {"launch", "begins again after that, as the same player", DO(stage.Launch())},
};

// The first command of a name wins. The reference points into the vector, so nothing may be
// registered while it is in use.
const Command& FindCommand(std::string_view name) {
  for (const Command& command : Commands())
    if (command.Name() == name) return command;
  throw StageError("there is no command \"" + std::string(name) + '"');
}

// Taking off "\r" lets scripts with Windows line ends work. The result points into the given text,
// so Perform copies it before that text changes.
std::string_view WithoutBlanks(std::string_view text) {
  const size_t first = text.find_first_not_of(" \t\r");
  return first == text.npos ? "" : text.substr(first, text.find_last_not_of(" \t\r") - first + 1);
}

}  // namespace

// From "List 0 -300" the first call takes -300 and leaves "List 0", the second takes 0 and leaves
// "List". Exactly one blank may stand between numbers, as a second one would make the next word
// empty. The text is shortened only after the word has proved to be a number.
float Arguments::LastNumber() {
  const size_t blank = m_text.rfind(' ');
  const std::string word = m_text.substr(blank == m_text.npos ? 0 : blank + 1);
  const auto number = AsNumber(word);
  if (!number) throw StageError("expected a number instead of \"" + word + '"');
  m_text.resize(blank == m_text.npos ? 0 : blank);
  return *number;
}

Vector2 Arguments::LastPoint() {
  // Declarators are evaluated from left to right, so y, which stands last, is taken first. As two
  // arguments of one call their order would be open.
  const float y = LastNumber(), x = LastNumber();
  return {x, y};
}

ScriptCommand::ScriptCommand(std::string usage, std::string meaning, Action action, Kind kind) {
  Commands().push_back({std::move(usage), std::move(meaning), std::move(action), kind});
}

// emplace leaves an existing entry alone, so the first view of a name stays.
StageView::StageView(std::string name, std::function<void(Stage&)> open) {
  Views().emplace(std::move(name), std::move(open));
}

std::vector<std::string> StageView::GetNames() {
  std::vector<std::string> names;
  for (const auto& [name, open] : Views()) names.push_back(name);
  return names;
}

void StageView::Open(const std::string& name, Stage& stage) {
  const auto view = Views().find(name);
  if (view == Views().end()) throw StageError("there is no view \"" + name + '"');
  // Waits only after the name was found, so a misspelt view fails at once. `open` is of the kind
  // Watches, and so Perform has not waited for it.
  stage.WaitUntilReady();
  view->second(stage);
}

void Perform(std::istream& script, std::ostream& output, Stage& stage) {
  g_output = &output;
  bool hasBegun = false;
  std::string text;
  // Blank lines and comments are counted too, so the number in an error is the one that an editor
  // shows.
  for (int number = 1; std::getline(script, text); ++number) {
    const std::string line(WithoutBlanks(text));
    if (line.empty() || line[0] == '#') continue;
    try {
      const std::string name = line.substr(0, line.find(' '));
      const Command& command = FindCommand(name);
      // The command is looked up before this, so an unknown name fails without a launch. Commands
      // that prepare pass by and can set the device, language or date before the game begins.
      // `scene` and `launch` load a scene themselves, and a launch here would load the game for
      // nothing.
      if (!hasBegun && command.kind != ScriptCommand::Prepares) {
        hasBegun = true;
        if (name != "scene" && name != "launch") stage.Launch();
      }
      // Asked after the launch above, so that it sees the scene just loaded. Any scene without a
      // GameManager counts as a gallery, where there is no game to wait for.
      const bool isGallery = !World::Find<GameManager>();
      if (command.kind == ScriptCommand::Plays && !isGallery) stage.WaitUntilReady();
      // For "tap PlayButton" the rest is " PlayButton", which loses its blank here. A command that
      // stands alone gets an empty text.
      command.action(stage, Arguments(std::string(WithoutBlanks(line.substr(name.size())))));
    } catch (const std::exception& error) {
      throw StageError(fmt::format("line {}: {}", number, error.what()));
    }
  }
}

std::string ScriptHelp() {
  std::string help;
  for (const Command& command : Commands())
    help += fmt::format("  {:26} {}\n", command.usage, command.meaning);
  return help;
}
