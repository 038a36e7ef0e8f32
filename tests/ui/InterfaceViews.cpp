/*
 * Registers named views and two script commands as the program's static objects are built. Each
 * constant pairs a name with a function that brings one piece of interface into sight on a Stage.
 * Most views skip the opening first and then open their piece; the loading, transition and scenery
 * views leave that step out. The functions share no variables and reach the game through its
 * singletons, above all the view manager.
 */
#include "content/assets/SpriteManager.h"
#include "content/texts/LocalizationManager.h"
#include "economy/resources/ResourceManager.h"
#include "stage/Script.h"
#include "ui/cells/IconizedListCell.h"
#include "ui/cells/IconizedListHelper.h"
#include "ui/cells/IconizedListItemConfig.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/home/Home.h"
#include "ui/input/TabButtonPanel.h"
#include "ui/root/BaseScenery.h"
#include "ui/root/BaseScreen.h"
#include "ui/root/FullScreenEffectHelper.h"
#include "ui/root/ViewManager.h"
#include "ui/widgets/LocalPrefsDialog.h"
#include "ui/widgets/TooltipPanel.h"

namespace {

ViewManager& Views() {
  return ViewManager::instance();
}

std::string Text(std::string_view key) {
  return LocalizationManager::instance().GetText(key);
}

const StageView g_settings("LocalPrefsDialog", [](Stage& stage) {
  Home::SkipOpening(stage);
  Views().StackDialog<LocalPrefsDialog>(/*hideCurrentDialog=*/true)->Populate();
});

const StageView g_confirm("ConfirmDialog", [](Stage& stage) {
  Home::SkipOpening(stage);
  DialogHelper::DisplayConfirmDialog({.titleText = Text("ConfirmTitle_ExitGame"),
                                      .messageText = Text("ConfirmMessage_ExitGame"),
                                      .acceptButtonText = Text("Quit"),
                                      .cancelButtonText = Text("KeepPlaying"),
                                      .favoursCancel = true},
                                     /*hideCurrentDialog=*/true);
});

const StageView g_alert("ConfirmDialog_Alert", [](Stage& stage) {
  Home::SkipOpening(stage);
  // This form takes a key from which the helper finds the texts, where the view above passes texts
  // already looked up. No replacements and no callback are needed just to look at it.
  DialogHelper::DisplayAlertDialog("AppDown", LocalizationManager::Replacements(), {});
});

const StageView g_loading("LoadingPanel", [](Stage&) {
  Views().ShowLoadingPanel();
  Views().UpdateLoadingProgress("PreInitialize_ShopManager", 2, 3);
});

const StageView g_transition("TransitionPanel", [](Stage&) {
  // ShowTransitionPanel hands back a routine, so the view has to pass it on to be run.
  Views().StartRoutine(Views().ShowTransitionPanel(/*showTransitionElements=*/true));
});

const StageView g_toast("ToasterWindow", [](Stage& stage) {
  Home::SkipOpening(stage);
  // Raises the event by hand, so the toast can be seen without a real reward being granted here.
  ResourceManager::resourceAmountModifiedEvent("TimedCrossToken", 3);
});

const StageView g_tooltip("TooltipWindow", [](Stage& stage) {
  Home::SkipOpening(stage);
  Views().ShowTooltip(Views().activeScreen()->Owner(), Text("AlertMessage_LocalPrefsDialog_LowPowerMode"),
                      TooltipAlignment::Center);
});

const StageView g_scenery("BaseScenery", [](Stage& stage) {
  // The screen is switched off first, so that the scenery is seen without it.
  Views().activeScreen()->SetActive(false);
  BaseScenery& scenery = *Views().DisplayScenery("ValleyScenery");
  // Lets the new scenery run for a moment before its reveal is triggered.
  stage.Wait(0.1f);
  scenery.TriggerStageReveal(0, {});
});

/// Parts that no view of the game has yet, or only deep inside.
const StageView g_tabs("TabButtonPanel", [](Stage& stage) {
  Home::SkipOpening(stage);
  // The list and the tab panel are built from JSON and fetched by their type further down, not by
  // name. A second component of either type in this window could make those lookups find the wrong
  // one.
  SceneObject& window = stage.Show(R"({ "template": "DialogWindow", "children": [
    { "name": "Ribbon/Title", "components": { "LocalizeText": { "localizationKey": "DialogTitle_LocalPrefsDialog" } } },
    { "name": "Content", "children": [
      { "name": "Tabs", "template": "TabButtonPanel", "components": { "LayoutElement": { "preferred": [-1, 104] } } },
      { "name": "Rows", "template": "ScrollList", "components": { "LayoutElement": { "preferred": [-1, 500] },
        "IconizedListCellLayout": { "layoutGroup": "Viewport/Content", "cellTemplate": "IconizedListCell" } } },
      { "name": "Buy", "template": "GoldButton",
        "components": { "LayoutElement": { "preferred": [-1, 124] }, "ButtonShimmer": { "shimmerInterval": 2 } },
        "children": [ { "name": "Face/Text", "components": { "LocalizeText": { "localizationKey": "Accept" } } } ] }
    ] } ] })");
  window.SetParent(&Views().activeScreen()->Owner());

  auto& rows = *window.GetComponentInChildren<IconizedListCellLayout>();
  // Two rows come from resource amounts and a third from text keys and an icon name, so that both
  // ways of making a row's data stand in one list.
  rows.PopulateCells(IconizedListHelper::GetCellDatas({{"Premium", 1200}, {"TimedCrossToken", 3}}));
  rows.AddCell(std::make_shared<IconizedListCell::CellData>(
      IconizedListItemConfig{.iconName = "BoltGold",
                             .nameKey = "LocalPrefsDialog_LowPowerMode",
                             .descriptionKey = "LocalPrefsDialog_SwipeTabs"}));

  auto& tabs = *window.GetComponentInChildren<TabButtonPanel>();
  auto& sprites = SpriteManager::instance();
  // The first tab is tied to the list's object and the second to none, which shows the panel with
  // a tab that has no page. Both are added before index 0 is chosen.
  tabs.AddTabButton(rows.Owner(), Text("LocalPrefsDialog_Music"), sprites.LoadSprite("MusicOnIcon"));
  tabs.AddTabButton(nullptr, Text("LocalPrefsDialog_Effects"), sprites.LoadSprite("SoundOnIcon"));
  tabs.SetTabIndex(0);
});

const ScriptCommand g_quiet("quiet", "hides the toasts, which would cover a picture",
                            [](Stage& stage, Arguments) { stage.Find("ToasterPanel").SetActive(false); });

const ScriptCommand g_celebrate("celebrate 7", "plays the effect for a word of that many letters",
                                [](Stage&, Arguments arguments) {
                                  // For the line "celebrate 7" the last number is 7, which becomes
                                  // the number of letters.
                                  FullScreenEffectHelper::TryShowScoreLetterEffect(
                                      int(arguments.LastNumber()));
                                });

}  // namespace
