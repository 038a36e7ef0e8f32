/*
 * Defines the trial screens and the steps that tests share for starting, changing screens and
 * playing single frames. StartInLobby puts its templates in place before the game starts. From
 * then on the screens write to the static list told as they fill and empty, and WaitForScreen lets
 * time pass until no screen is loading.
 */
#include "ui/root/TrialScreens.h"

#include "content/audio/AudioManager.h"
#include "engine/core/Describe.h"
#include "stage/Stage.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(LobbyScreen)
REGISTER_TYPE(ArenaScreen)

Routine LobbyScreen::Populate(std::shared_ptr<IScreenData> data) {
  // Told both before and after the wait, so an event that came in the middle of the filling would
  // show up between the two entries.
  told.push_back("filling " + ClassName(*this));
  co_await Seconds(0.05f);
  told.push_back("filled " + ClassName(*this));
}

Routine LobbyScreen::Unpopulate() {
  co_await Seconds(0.05f);
  told.push_back("emptied " + ClassName(*this));
}

MusicName ArenaScreen::GetOnLoadMusicName() const {
  return MusicName::LevelPlay;
}

void StartInLobby(Stage& stage) {
  const std::string lobby = R"({ "stretch": [0, 0, 0, 0], "components": { "Image": {}, "LobbyScreen": {} },
    "children": [
      { "name": "Left", "template": "SmallCoralButton", "position": [-250, -700],
        "components": { "Button": { "onClick": "OnLeftClick" } } },
      { "name": "Right", "template": "SmallCoralButton", "position": [250, -700],
        "components": { "Button": { "onClick": "OnRightClick" } } } ] })";
  // The same lobby goes under both names: as HomeScreen the game's own start opens it, as
  // LobbyScreen a test can load it by type.
  for (const std::string name : {"LobbyScreen", "HomeScreen"})
    stage.Provide("data/templates/" + name + ".json", lobby);
  stage.Provide("data/templates/ArenaScreen.json",
                R"({ "stretch": [0, 0, 0, 0], "components": { "Image": {}, "ArenaScreen": {} } })");
  stage.Start();
  // Starting has already filled the lobby, and the static list outlives a stage, so it is emptied
  // here to leave a test just its own events.
  LobbyScreen::told.clear();
}

void WaitForScreen(Stage& stage) {
  stage.WaitUntil([] { return !ViewManager::instance().loadingScreen(); }, "the screen change to end");
}

void PlayFrame(const std::function<void()>& input, double seconds) {
  World::Step(seconds, [&] {
    Input::BeginFrame();
    if (input) input();
  });
}
