/*
 * Registers views of the narrator's speech, the rating talk, a cutscene, the help dialog and the
 * tutorial pointers. A view first brings up the screen it needs beneath, then opens what is to be
 * seen and, where that takes time to appear, waits for it. AskForRating and Say hold the steps
 * that several views share.
 */
#include "content/assets/TemplateManager.h"
#include "content/texts/LocalizationManager.h"
#include "services/ratings/RatingsConfig.h"
#include "stage/Script.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/home/Home.h"
#include "ui/narrator/NarratorDialog.h"
#include "ui/narrator/NarratorRatingsDialog.h"
#include "ui/root/ViewManager.h"
#include "ui/tutorials/TutorialsConfig.h"

namespace {

void AskForRating(Stage& stage) {
  const auto config = std::make_shared<RatingsConfig>();
  // Each platform gets an address for both outcomes, so the talk has somewhere to lead wherever
  // the view is run.
  config->positiveUrlAndroid = config->negativeUrlAndroid = "https://example.org/";
  config->positiveUrlIOS = config->negativeUrlIOS = config->positiveUrlAndroid;
  config->positiveUrlWeb = config->negativeUrlWeb = config->positiveUrlAndroid;
  config->minimumRatingToAutoTriggerRateUsFlow = 4;
  Home::SkipOpening(stage);
  ViewManager::instance()
      .StackDialog<NarratorRatingsDialog>(/*hideCurrentDialog=*/true)
      ->Populate(config, "Stage", NarratorRatingsDialog::RatingsStep::Suggest);
}

void Say(Stage& stage, const char* key) {
  DialogHelper::DisplayNarratorDialog({.message = LocalizationManager::instance().GetText(key),
                                       .narratorOptions = CommonNarrator::DEFAULT_HAPPY},
                                      /*hideCurrentDialog=*/false);
  // Long enough for the first message and for the prompt to continue below it.
  stage.Wait(1.5f);
}

const StageView g_speech("NarratorDialog", [](Stage& stage) {
  Home::SkipOpening(stage);
  Say(stage, "TutorialMessage_LeagueEnabled_1");
});
const StageView g_overLevel("NarratorDialog_Level", [](Stage& stage) {
  // Opens another registered view by its name to have a level beneath, so this one depends on that
  // name.
  StageView::Open("CoreCrossLevelScreenExpert", stage);
  Say(stage, "TutorialMessage_CrossHints_1");
});
const StageView g_ratings("NarratorRatingsDialog", AskForRating);
const StageView g_lowRating("NarratorRatingsDialog_Low", [](Stage& stage) {
  AskForRating(stage);
  stage.Wait(0.5f);
  // Child 1 is the second star. Two stars are below the minimum of 4, so the dialog stays open and
  // offers to write instead of going to the store.
  stage.Tap(stage.Find("NarratorRatingsDialog/Stars").Child(1));
});
const StageView g_cutscene("CutscenePanel", [](Stage& stage) {
  // Given 5 and waited on for only 1.5 seconds, so the view shows the cutscene while it is still
  // running.
  ViewManager::instance().ShowCutscene("SettingOffCutscene", 5, [] { return true; }, {});
  stage.Wait(1.5f);
});
const StageView g_help("GameHelpDialog", [](Stage& stage) {
  Home::SkipOpening(stage);
  DialogHelper::DisplayGameHelpDialog("", /*disablePagination=*/false);
});
const StageView g_pointers("TutorialPointers", [](Stage& stage) {
  Home::SkipOpening(stage);
  auto& templates = TemplateManager::instance();
  // Each pointer becomes a child of the button it points at, so its place is relative to that
  // button and holds in another layout.
  templates.AddChildTemplate(&stage.Find("MainHomeScreenPanel/Play"),
                             TutorialConfig::POINTER_BOTTOM_RIGHT_TEMPLATE_NAME);
  templates.AddChildTemplate(&stage.Find("MapButton"), TutorialConfig::POINTER_TOP_LEFT_TEMPLATE_NAME);
});

}  // namespace
