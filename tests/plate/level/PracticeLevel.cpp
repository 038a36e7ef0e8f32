/*
 * Makes a small level that can really be played, on top of the game's base classes, for the tests
 * and for the views at the end. Open() provides a template, loads the screen and waits until the
 * level is there. From then on each spelled word goes through OnTrySpellSelectedTiles(), which
 * changes score, moves and statistics or shows a message. Resolutions, rerolls and hints are
 * merely recorded, so tests can count them. The views bring the screen and the dialog into
 * particular states by playing up to them.
 */
#include "plate/level/PracticeLevel.h"

#include "economy/items/ItemManager.h"
#include "economy/items/ItemReward.h"
#include "economy/resources/ResourceReward.h"
#include "engine/core/Describe.h"
#include "plate/plate/AlphaPlateConfig.h"
#include "plate/plate/Spelling.h"
#include "services/ads/Ads.h"
#include "stage/Script.h"
#include "stage/Stage.h"
#include "ui/root/ViewManager.h"
#include "ui/tutorials/TutorialManager.h"

// The JSON templates below name these four classes as components, so the names have to be known.
REGISTER_TYPE(PracticeProgressPanel)
REGISTER_TYPE(PracticeItemButtonPanel)
REGISTER_TYPE(PracticeLevelScreen)
REGISTER_TYPE(PracticeLevelCompleteDialog)

bool PracticePlateEntry::TryGenerateHint() {
  // A refused hint leaves both counts as they are.
  if (!CanGenerateHint()) return false;
  --hintsLeft;
  ++hintsGiven;
  return true;
}

void PracticeProgressPanel::Populate(ILevelScreen& screen) {
  BaseProgressPanel::Populate(screen);
  // A word of five letters earns 500, so each such word fills one more star.
  PopulateRanks({500, 1000, 1500}, {1, 2, 3}, /*showRanks=*/true);
}

// --- the screen

PracticeLevelScreen& PracticeLevelScreen::Open(Stage& stage) {
  // Has to be in place before the screen is loaded. It builds on the general level template and
  // adds the practice components, with the progress panel found by its path.
  stage.Provide("data/templates/PracticeLevelScreen.json", R"({
    "name": "PracticeLevelScreen", "template": "LevelScreen",
    "components": { "PracticeLevelScreen": { "progressPanel": "Hud/Progress" } },
    "children": [
      { "name": "Hud", "children": [
        { "name": "Progress", "template": "ScoreProgressPanel", "components": { "PracticeProgressPanel": {} } } ] },
      { "name": "PlateScore", "active": true },
      { "name": "ItemBar", "components": { "PracticeItemButtonPanel": {} } } ] })");
  ViewManager& views = ViewManager::instance();
  // Dialogs left open from before would otherwise lie over the new level.
  views.CloseAllDialogs(/*escapeKeyForceClose=*/false);
  views.LoadScreen<PracticeLevelScreen>(nullptr, /*playTransition=*/false, /*showTransitionElements=*/false);
  stage.WaitUntil([&] { return !views.loadingScreen(); }, "the level to load");
  stage.Wait(0.6f);  // the tiles appear
  return stage.WaitFor<PracticeLevelScreen>();
}

Routine PracticeLevelScreen::Populate(std::shared_ptr<IScreenData> data) {
  co_await BaseLevelScreen::Populate(data);
  auto config = std::make_shared<BaseLevelConfig>();
  config->moves = MOVES;
  co_await LoadLevel(config);
}

Routine PracticeLevelScreen::PopulateLevel(std::shared_ptr<BaseLevelConfig> config) {
  const AlphaPlateConfig::Words words{"ONE", "TON", "NOTE", "STONE", "NOTES"};
  plateEntry().PopulatePlate(std::make_shared<AlphaPlateConfig>("STONE", words));
  // The limits fit the words above, which have three to five letters.
  plateEntry().minSpellLength = 3;
  plateEntry().maxSpellLength = 5;
  co_await BaseLevelScreen::PopulateLevel(config);
  itemButtonPanel()->Populate(*this, {"Hint", "HintAllWords", "HintChooseSlot"});
  // Comes last, because while a level is loading its words stay out of the statistics and its
  // stars make no sound.
  SetState(LevelScreenState::Playing);
}

void PracticeLevelScreen::OnTrySpellSelectedTiles() {
  const std::string word = plateEntry().spelledWord();
  // A word that has been used is no longer valid and so reaches the second branch. TON earns 300
  // points the first time and only a message after that.
  if (plateEntry().IsSpelledWordValid()) {
    plateEntry().MarkWordAsUsed(word);
    ModifyScore(100 * int(word.size()));
    ModifyMovesLeft(-1);
    RecordNewSpellWordStatistics(word);
  } else if (plateEntry().IsWordUsed(word)) {
    ShowPreviouslySpelledWordFeedbackText(word);
  } else {
    ShowInvalidWordFeedbackText(word);
  }
  // Done in all three cases, so the next word starts with nothing selected.
  ClearSpelledWord();
}

Routine PracticeLevelScreen::ResolveLevelState() {
  // A forced win goes before a forced loss if both are set. The co_return below makes this a
  // coroutine although it waits for nothing.
  resolutions.push_back(m_forceWin ? "won" : m_forceLose ? "lost" : "on");
  co_return;
}

Routine PracticeLevelScreen::TryRerollPlate() {
  co_await Seconds(1);
  // Counted only after the second has passed, so a reroll that is still running does not show yet.
  ++rerolls;
}

// --- the dialog

PracticeLevelCompleteDialog& PracticeLevelCompleteDialog::Open(Stage& stage, const Component& screen,
                                                               LevelCompleteOptions options,
                                                               const std::string& placedTemplate) {
  // The template's name is put into the JSON as it is, which lets the same dialog be tried with
  // different layouts.
  stage.Provide("data/templates/PracticeLevelCompleteDialog.json",
                R"({ "name": "PracticeLevelCompleteDialog", "template": ")" + placedTemplate +
                    R"(", "components": { "PracticeLevelCompleteDialog": {} },
                    "children": [ { "name": "Window/Progress", "size": [820, 0] } ] })");
  auto& dialog =
      *ViewManager::instance().StackDialog<PracticeLevelCompleteDialog>(/*hideCurrentDialog=*/true);
  // The dialog gets its own shared copy of the options, so the caller's need not live on.
  dialog.StartPopulate(screen, std::make_shared<LevelCompleteOptions>(std::move(options)));
  return dialog;
}

// --- views

namespace {

PracticeLevelScreen& OpenMidway(Stage& stage) {
  TutorialManager::instance().SkipAllTutorials();  // the hints come with theirs
  auto& screen = PracticeLevelScreen::Open(stage);
  // Two words of five letters: 1000 points, two stars filled and three of the five moves left.
  Spell(stage, "STONE");
  Spell(stage, "NOTES");
  stage.Wait(1.5f);
  return screen;
}

LevelCompleteOptions WithRewards() {
  LevelCompleteOptions options;
  // Two different kinds of reward, unlike the tests' pair of gems, which is added up into one
  // cell.
  options.appliedRewards = {std::make_shared<ResourceReward>("Premium", 25),
                            std::make_shared<ItemReward>("Hint", 1)};
  options.bonusRewardVideoName = "Bonus";
  return options;
}

const StageView g_screen("LevelScreen", [](Stage& stage) {
  OpenMidway(stage);
  // SONET is not among the level's words, so its message is still showing while TON is swiped and
  // left selected.
  Spell(stage, "SONET");
  Swipe(stage, "TON");
  stage.Wait(0.3f);
});

const StageView g_menu("LevelSettingsPanel", [](Stage& stage) {
  OpenMidway(stage);
  // Spelled for the second time, so the message about a word already found appears behind the
  // menu.
  Spell(stage, "NOTES");
  stage.Tap("MenuButton").Wait(0.5f);
});

const StageView g_waitingItem("ItemButtonPanel_Waiting", [](Stage& stage) {
  // Set before the level opens, so the button finds the two items when the bar is filled.
  ItemManager::instance().SetItemCount("HintChooseSlot", 2);
  PracticeItemButtonPanel& bar = *OpenMidway(stage).itemButtonPanel();
  bar.GetCell("HintAllWords")->ShowCostMultiplier(0.75);
  stage.Tap(*bar.GetCell("HintChooseSlot")).Wait(0.5f);
});

const StageView g_chest("LevelCompleteDialog_Chest", [](Stage& stage) {
  // The level is played while the arguments are made, before the dialog opens over it. With empty
  // options there are no rewards to show.
  PracticeLevelCompleteDialog::Open(stage, OpenMidway(stage), {});
  stage.WaitFor("ContinueButtons");
  stage.Wait(0.5f);
});

const StageView g_bonus("LevelCompleteDialog_Bonus", [](Stage& stage) {
  // The video is offered before the dialog opens, under the same name that the options carry.
  Ads::OfferVideo("Bonus");
  PracticeLevelCompleteDialog::Open(stage, OpenMidway(stage), WithRewards(), "LevelCompleteDialog");
  stage.WaitFor("AdButtons");
  stage.Wait(0.5f);
});

}  // namespace
