#pragma once

#include <string>
#include <vector>

#include "stage/Stage.h"
#include "ui/home/HomeScreen.h"

/// A new player begins with a comic in place of the play button, and Quill explains each thing once. Tests of
/// anything else begin after all that:
///
///   Home::Start(stage).Tap("Play");
namespace Home {

Stage& Start(Stage& stage);
Stage& SkipOpening(Stage& stage);  ///< for a game that is ready

/// Loads the home screen anew, without a transition, so that it shows the player's state as it is now.
HomeScreen& Load(Stage& stage, const Type* panelType = nullptr);
template <class Panel>
Panel& Open(Stage& stage) {
  return *Load(stage, &TypeOf<Panel>()).template GetPanel<Panel>();
}

/// Taps all that Quill has to say away, each as soon as it may be, and gives it.
std::vector<std::string> HearQuillOut(Stage& stage);
void WaitForComic(Stage& stage);  ///< until it asks for a tap
/// Taps through the comic that is open, until the level begins to load.
void ReadComic(Stage& stage);

}  // namespace Home
