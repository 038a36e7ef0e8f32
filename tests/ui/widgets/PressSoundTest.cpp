/*
 * Presses controls built from JSON snippets and compares the clips then playing with the expected
 * name. It listens while the finger is still down, so a sound that came only on release would
 * fail.
 */
#include "content/audio/AudioManager.h"
#include "stage/Expect.h"
#include "stage/Stage.h"
#include "ui/root/TrialScreens.h"

namespace {

TEST(PressSounds, AnswerTheFingerAtOnceUnlessTheControlIsOffOrSilent) {
  Stage stage;
  StartInLobby(stage);
  const std::pair<std::string, std::string> cases[] = {
      {R"("Button": {})", "Sound_Button"},
      {R"("Toggle": {})", "Sound_Button"},
      {R"("Button": {}, "PressSound": { "effect": "Toaster" })", "Sound_Toast"},
      {R"("Button": {}, "PressSound": {})", ""},
      {R"("Button": { "interactable": false })", ""}};
  for (const auto& [components, expected] : cases) {
    stage.Wait(3);  // until the one before has died away
    stage.Press(stage.Show(R"({ "components": { "Image": {}, )" + components + " } }"));
    std::string heard;
    // Names are joined, so two sounds at once match no case, and silence gives the empty text.
    for (const AudioSource* source : AudioManager::instance().Owner().GetComponents<AudioSource>())
      if (source->IsPlaying()) heard += source->clip->name;
    EXPECT_EQ(heard, expected) << components;
    stage.Release();
  }
}

}  // namespace
