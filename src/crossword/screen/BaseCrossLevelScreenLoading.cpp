// How a level comes to the screen, and into the player's save.

#include <fmt/format.h>

#include <cmath>

#include "crossword/core/CoreCrossFunnelHelper.h"
#include "crossword/extrawords/BaseCrossExtraWordPanel.h"
#include "crossword/grid/CrossSlotPanel.h"
#include "crossword/level/CrossLevelManager.h"
#include "crossword/level/CrossLevelModel.h"
#include "crossword/screen/BaseCrossLevelScreen.h"
#include "crossword/screen/BaseCrossProgressPanel.h"
#include "crossword/screen/CrossComboPanel.h"
#include "crossword/screen/CrossItemButtonPanel.h"
#include "crossword/screen/CrossPlateScorePanel.h"
#include "economy/statistics/StatisticManager.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "plate/level/LevelSettingsPanel.h"
#include "plate/plate/AlphaPlateManager.h"
#include "plate/plate/PlateTilePanel.h"
#include "plate/plate/SpellPanel.h"
#include "ui/root/ViewManager.h"

// --- getting a level

float BaseCrossLevelScreen::GetLevelDifficulty() {
  // The fallback for a mode that has no difficulty of its own: it logs a warning and goes on with
  // 1.
  Log::Warning(ClassName(*this) + " does not implement GetLevelDifficulty", this);
  return 1;
}

Routine BaseCrossLevelScreen::GetNextLevel() {
  CrossLevelManager& levels = CrossLevelManager::instance();
  if (levels.IsGeneratingLevel()) co_return;

  // Filled in while the routine waits below; it tests false when no level was found.
  const auto result = std::make_shared<CrossLevelConfigAndAlphaPlateConfigEntry>();
  co_await levels.GetCrossword(*this, result);
  if (!*result) co_return;

  // Has to be set before OnNextLevelGenerated, which builds the play from levelConfig().
  m_levelConfig = result->level;
  levels.SetAsLastDebugLevel(result->level);
  SetPlate(result->plate);
  OnNextLevelGenerated();
}

void BaseCrossLevelScreen::OnNextLevelGenerated() {
  // The routines of the old level must end before m_play is replaced, or they would go on with a
  // play that isn't theirs.
  StopLevelRoutines();
  m_play = CrosswordPlay(*levelConfig(), GetRules());
  // Both parts of the time are cleared before the model is updated, since TryUpdateLevelModel adds
  // them up again.
  m_playTime = 0;
  if (m_levelModel) m_levelModel->timeSpentInMode = 0;  // some modes keep theirs from level to level
  TryUpdateLevelModel();
}

void BaseCrossLevelScreen::SetPlate(std::shared_ptr<AlphaPlateConfig> plateConfig) {
  // Without a plate the present one stays, along with its spell lengths.
  if (!plateConfig) return;
  CrossPlateEntry& plate = plateEntry();
  plate.PopulatePlate(std::move(plateConfig));
  plate.minSpellLength = CrossLevelManager::instance().GetMinimumSpellLength();
  // Read after PopulatePlate, so that it counts the new letters: with seven of them the longest
  // word has seven.
  plate.maxSpellLength = int(plate.letters().size());
}

// --- loading it

void BaseCrossLevelScreen::ReplayCurrentLevel() {
  StartRoutine(LoadCurrentLevel());
}

Routine BaseCrossLevelScreen::LoadCurrentLevel() {
  if (!levelConfig()) co_return Log::Warning("Cannot load current level; config is null.", this);
  co_await LoadLevel(levelConfig());
}

Routine BaseCrossLevelScreen::LoadLevel(std::shared_ptr<CrossLevelConfig> config) {
  // A config that is refused leaves the play and the picture alone; the routine then only waits
  // for a frame.
  if (TrySetLevelConfig(std::move(config))) {
    // Built from the config alone, so a replay starts with nothing found. The overload below
    // builds it from the model instead.
    m_play = CrosswordPlay(*levelConfig(), GetRules());
    co_await ShowLevel(/*isResumed=*/false);
  }
  co_await NextFrame();
}

Routine BaseCrossLevelScreen::LoadLevel(std::shared_ptr<CrossLevelModel> model) {
  // The model must hold a levelConfig: the plate is looked up through it on the next line.
  m_levelConfig = model->levelConfig;
  SetPlate(AlphaPlateManager::instance().GetPlate(levelConfig()->plate));
  m_play = CrosswordPlay(*model, GetRules());
  co_await ShowLevel(/*isResumed=*/true);
  // Started only after ShowLevel, which stops all level routines and would end this one too.
  StartLevelRoutine(ResolveLevelState());  // earlier versions have saved levels that their hints had finished
}

Routine BaseCrossLevelScreen::ShowLevel(bool isResumed) {
  // One beyond the completed levels, so 41 completed make this level 42. It is read once, so that
  // both funnel events name the same level.
  const int level = GetTrackingLevelsCompletedCount() + 1;
  TrackFunnelEvent({.level = level, .levelLoading = true});
  StatisticManager::instance().ResetLevelStatistics(/*saveUser=*/false);
  StopLevelRoutines();
  // StoreProgress writes only while Playing, so from here until the level is shown it saves
  // nothing.
  SetState(LevelScreenState::Loading);  // in which nothing is heard
  // Cleared before the state becomes Playing; a force left over from the last level would win or
  // lose this one at once.
  m_forceWin = m_forceLose = false;
  m_marksEarned = m_misspelledWordsCount = 0;
  m_idleTimer = 0;
  lastClickedSlot = nullptr;

  PopulateViews();
  // Follows PopulateViews, which sets up the grid that the state of play is drawn on.
  ShowPlay();
  if (isResumed)
    slotPanel->SkipAnimations();
  else
    slotPanel->AnimateAppear();
  co_await NextFrame();

  SetState(LevelScreenState::Playing);
  OnLevelLoadComplete();
  Image::PrepareAll(Owner());
  TrackFunnelEvent({.level = level, .levelLoaded = true});
}

void BaseCrossLevelScreen::PopulateViews() {
  RefreshLevelName();
  if (progressPanel()) {
    progressPanel()->Populate(*this);
    // Set and then snapped, so that the score of a resumed level stands there at once.
    SetScore(GetScoreToShow());
    progressPanel()->SnapScore();
  }
  if (scorePanel()) scorePanel()->Populate(*this);
  if (tilePanel) {
    tilePanel->Populate(this, m_plateEntry);
    tilePanel->SetPointsShown(false);
  }
  slotPanel->Populate(*levelConfig());
  // Needs the slot panel populated, because the markers are made from its words.
  CreateObjectiveMarkers();
  if (spellPanel) spellPanel->RemoveAllLetters();
  if (extraWordPanel) extraWordPanel->Populate(*this);
  if (comboPanel) comboPanel->Populate(*this);
  ShowFeedbackText("");
  CloseLevelSettings();
  RefreshAdContainer();
}

void BaseCrossLevelScreen::OnLevelLoadComplete() {
  if (tilePanel) tilePanel->EnableAllTiles();
  if (itemButtonPanel()) itemButtonPanel()->Populate(*this, {"Hint", "HintAllWords", "HintChooseSlot"});
  RefreshHintButtons();
  ViewManager::instance().CloseAllDialogs(/*escapeKeyForceClose=*/false);
}

void BaseCrossLevelScreen::ShowDifficultyOnDebugButton() {
  const auto* button =
      levelSettingsPanel ? levelSettingsPanel->GetCell(LevelSettingsPanel::BUTTON_NAME_DEBUG_TWO) : nullptr;
  if (button) SetText(button->text, fmt::format("{}", levelConfig()->difficulty));
}

// --- the saved level

bool BaseCrossLevelScreen::IsLevelValid(const CrossLevelModel* model) {
  return model && model->IsValid();
}

std::shared_ptr<CrossLevelModel> BaseCrossLevelScreen::CreateNewLevelModel() {
  return std::make_shared<CrossLevelModel>();
}

void BaseCrossLevelScreen::StoreProgress() {
  // A mode whose TryUpdateLevelModel returns false is not saved either.
  if (state() == LevelScreenState::Playing && TryUpdateLevelModel()) SaveLevelModel(/*saveUser=*/true);
}

bool BaseCrossLevelScreen::TryUpdateLevelModel() {
  // Made at the first update, after which the same model is written over and over.
  if (!m_levelModel) m_levelModel = CreateNewLevelModel();
  CrossLevelModel& model = *m_levelModel;
  model.version = CrossLevelModel::MODEL_VERSION;
  model.levelConfig = levelConfig();
  m_play.WriteTo(model);

  // Must come before the subtraction below. With 120 seconds in the model and 3.7 in m_playTime it
  // stores 123, and then 0.7 stays for the next time. The other way round, the 3 seconds would be
  // lost.
  model.timeSpentInMode = GetTrackingTimeSpent();
  m_playTime -= std::floor(m_playTime);
  return true;
}
