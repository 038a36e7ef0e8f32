#pragma once

#include <functional>
#include <string>
#include <vector>

#include "ui/root/BaseScreen.h"

class Stage;

/// Screens that take a few frames to come and to go, and tell of it. The lobby's two buttons "Left" and
/// "Right" do what the test says.
class LobbyScreen : public BaseScreen {
 public:
  inline static std::vector<std::string> told;
  inline static std::function<void()> onLeft, onRight;

  Routine Populate(std::shared_ptr<IScreenData> data) override;
  Routine Unpopulate() override;
  void OnLeftClick() { onLeft(); }
  void OnRightClick() { onRight(); }

  BOOST_DESCRIBE_CLASS(LobbyScreen, (BaseScreen), (OnLeftClick, OnRightClick), (), ())
};

class ArenaScreen : public LobbyScreen {
 public:
  MusicName GetOnLoadMusicName() const override;

  BOOST_DESCRIBE_CLASS(ArenaScreen, (LobbyScreen), (), (), ())
};

/// Starts the game with the lobby in place of the home screen: nothing on it acts by itself.
void StartInLobby(Stage& stage);
void WaitForScreen(Stage& stage);

/// One frame of that length, in which the fingers do this.
void PlayFrame(const std::function<void()>& input = {}, double seconds = 1 / 60.0);
