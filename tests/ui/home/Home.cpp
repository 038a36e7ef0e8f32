/*
 * Brings the game to a known place for the tests: past the opening, onto a fresh home screen, or
 * through a talk or a comic. SkipOpening() changes the player's state first and loads the screen
 * last, so that the screen is built from the new state. The script commands at the end offer the
 * same helpers by name.
 */
#include "ui/home/Home.h"

#include "crossword/level/ProgressionManager.h"
#include "engine/text/Label.h"
#include "stage/Script.h"
#include "ui/narrator/NarratorDialog.h"
#include "ui/root/ViewManager.h"
#include "ui/tutorials/TutorialManager.h"

namespace Home {

Stage& Start(Stage& stage) {
  return SkipOpening(stage.Start());
}

Stage& SkipOpening(Stage& stage) {
  TutorialManager::instance().SkipAllTutorials();
  ProgressionManager::instance().SetRevealStage(false, /*saveUser=*/true);
  Load(stage);
  return stage;
}

HomeScreen& Load(Stage& stage, const Type* panelType) {
  auto& views = ViewManager::instance();
  // Runs before the load, so as not to run into one under way, and after it, so that GetActive()
  // gives the new screen.
  const auto finishLoading = [&] { stage.WaitUntil([&] { return !views.loadingScreen(); }, "the screen"); };
  finishLoading();
  views.LoadScreen<HomeScreen>(std::make_shared<HomeScreen::ScreenData>(panelType), /*playTransition=*/false,
                               /*showTransitionElements=*/false);
  finishLoading();
  return *HomeScreen::GetActive();
}

std::vector<std::string> HearQuillOut(Stage& stage) {
  const Ref<NarratorDialog> dialog = stage.WaitFor<NarratorDialog>();
  std::vector<std::string> said;
  // The Ref turns null when the dialog is destroyed, which may happen between two taps, so it is
  // tested in each round.
  while (dialog && !dialog->IsClosing()) {
    // The text to continue stays empty until the message is complete; a tap before that would not
    // count as an answer to it.
    stage.WaitUntil([&] { return !dialog->continueText->GetText().empty(); }, "Quill to have spoken");
    said.push_back(dialog->messageText->GetText());
    stage.Tap(*dialog);
  }
  stage.WaitUntil([&] { return !dialog; }, "Quill to leave");
  return said;
}

void WaitForComic(Stage& stage) {
  stage.WaitUntil([&] { return !stage.Find("TapGuard").IsActive(); }, "the scene to make way for its comic");
  stage.WaitFor("ComicsPanel/Continue");
}

void ReadComic(Stage& stage) {
  // The tap on the last picture brings up the loading screen and so ends the loop. If one is
  // already up, nothing is tapped.
  while (!ViewManager::instance().loadingScreen()) {
    WaitForComic(stage);
    stage.Tap("ComicTapArea");
  }
}

}  // namespace Home

static const ScriptCommand g_skip("skip", "goes past the opening comic and all tutorials",
                                  [](Stage& stage, Arguments) { Home::SkipOpening(stage.WaitUntilReady()); });
static const ScriptCommand g_home("home", "loads the home screen anew",
                                  [](Stage& stage, Arguments) { Home::Load(stage); });
static const ScriptCommand g_listen("listen", "taps all that Quill says away",
                                    [](Stage& stage, Arguments) { Home::HearQuillOut(stage); });
static const ScriptCommand g_comic("comic", "taps through the comic that is open",
                                   [](Stage& stage, Arguments) { Home::ReadComic(stage); });
