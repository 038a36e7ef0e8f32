/*
 * Registers two views of the language list, one with the list alone and one with the question that
 * choosing a language brings up.
 */
#include "content/texts/Localization.h"
#include "stage/Script.h"
#include "stage/Stage.h"
#include "ui/home/Home.h"
#include "ui/language/LanguageSelectDialog.h"
#include "ui/root/ViewManager.h"

namespace {

void OpenLanguages(Stage& stage) {
  Home::SkipOpening(stage);
  ViewManager::instance().StackDialog<LanguageSelectDialog>(/*hideCurrentDialog=*/true)->Populate();
}

const StageView g_languages("LanguageSelectDialog", OpenLanguages);
const StageView g_question("LanguageSelectDialog_Question", [](Stage& stage) {
  OpenLanguages(stage);
  stage.Wait(0.5f);
  // The current language cannot be chosen, so the tap goes to the other one.
  stage.Tap(Localization::language() == "German" ? "Languages/English" : "Languages/German");
});

}  // namespace
