/*
 * Declares three named stage views of the registration box: freshly opened, after a sign-in with a
 * guessed password, and opened for a player whom the local publisher signed in beforehand.
 */
#include "platform/LocalPublisher.h"
#include "services/publisher/HarbindaManager.h"
#include "stage/Script.h"

namespace {

Stage& OpenWindow(Stage& stage) {
  HarbindaManager::instance().ShowRegistrationBox();
  stage.Wait(0.6f);
  return stage;
}

const StageView g_new("AccountWindow", OpenWindow);

const StageView g_refused("AccountWindow_Refused", [](Stage& stage) {
  OpenWindow(stage).Tap("SignInTab").Tap("NameInput").Type("Ann Lee").Tap("PasswordInput").Type("a guess");
  stage.Tap("SignInButton").Wait(0.6f);
});

const StageView g_signedIn("AccountWindow_SignedIn", [](Stage& stage) {
  LocalPublisher::instance().SignIn("Wilhelmina Wordsmith");
  OpenWindow(stage);
});

}  // namespace
