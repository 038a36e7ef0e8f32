/*
 * Defaults for a screen: filling and emptying it just wait one frame, and loading asks for the
 * main music.
 */
#include "ui/root/BaseScreen.h"

#include "content/audio/AudioManager.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(BaseScreen)

Routine BaseScreen::Populate(std::shared_ptr<IScreenData> data) {
  co_await NextFrame();
}

Routine BaseScreen::Unpopulate() {
  co_await NextFrame();
}

MusicName BaseScreen::GetOnLoadMusicName() const {
  return MusicName::Main;
}
