#include "crossword/screen/BaseCrossLevelScreen.h"

#include <fmt/format.h>

#include "content/assets/TemplateManager.h"
#include "content/texts/LocalizationManager.h"
#include "crossword/core/CoreCrossFunnelHelper.h"
#include "crossword/extrawords/BaseCrossExtraWordPanel.h"
#include "crossword/grid/CrossSlotPanel.h"
#include "crossword/level/CrossLevelManager.h"
#include "crossword/level/ProgressionManager.h"
#include "crossword/screen/BaseCrossProgressPanel.h"
#include "crossword/screen/CrossComboPanel.h"
#include "crossword/screen/CrossItemButtonPanel.h"
#include "crossword/screen/CrossPlateScorePanel.h"
#include "economy/statistics/StatisticManager.h"
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "foundation/time/TimeManager.h"
#include "plate/level/LevelSettingsPanel.h"
#include "plate/plate/AlphaPlateManager.h"
#include "plate/plate/PlateTilePanel.h"
#include "plate/plate/SpellPanel.h"
#include "services/ads/AdPlatformManager.h"
#include "services/ads/InterstitialAdsManager.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/home/HomeScreen.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(BaseCrossLevelScreen)

static void GoHome() {
  ViewManager::instance().LoadScreen<HomeScreen>(nullptr, /*playTransition=*/true,
                                                 /*showTransitionElements=*/false);
}

// --- the screen's life

Routine BaseCrossLevelScreen::Populate(std::shared_ptr<IScreenData> data) {
  co_await BaseLevelScreen::Populate(std::move(data));
  if (const auto scene = GetSceneTemplate()) PopulateScene(scene);

  m_levelModel = GetCrossLevelModel();
  if (IsLevelValid(m_levelModel.get())) {
    co_await Resume(m_levelModel);
    co_return;
  }
  co_await GetNextLevel();
  co_await LoadCurrentLevel();
  if (!levelConfig())
    DialogHelper::DisplayAlertDialog("NoCrossLevel", LocalizationManager::Replacements(), GoHome);
}

Routine BaseCrossLevelScreen::Unpopulate() {
  StopLevelRoutines();
  ClearMarkers();
  slotPanel->ClearCells();
  co_await BaseLevelScreen::Unpopulate();
}

void BaseCrossLevelScreen::OnFrame() {
  if (m_isTransitioningLevel || m_state != LevelScreenState::Playing) return;
  m_idleTimer += Clock::Delta();
  if (m_pace.IsDue()) RefreshAdContainer();
}

std::shared_ptr<SceneObject> BaseCrossLevelScreen::GetSceneTemplate() {
  const ProgressionManager& progression = ProgressionManager::instance();
  return TemplateManager::instance().GetSceneTemplate(progression.GetWorld(), progression.GetScene());
}

void BaseCrossLevelScreen::MakeRoomForBanner() {
  if (spellPanel) m_bannerRoom.Lift(spellPanel->Owner(), BANNER_AD_LIFT);
  m_bannerRoom.LiftBottom(slotPanel->Owner(), BANNER_AD_LIFT);  // its top has the score above it
}

RoutineHandle BaseCrossLevelScreen::StartLevelRoutine(Routine routine) {
  const RoutineHandle handle = StartRoutine(std::move(routine));
  std::erase_if(m_levelRoutines, [](const RoutineHandle& earlier) { return !earlier.IsRunning(); });
  m_levelRoutines.push_back(handle);
  return handle;
}

bool BaseCrossLevelScreen::IsBusy() const {
  return std::ranges::any_of(m_levelRoutines, &RoutineHandle::IsRunning);
}

void BaseCrossLevelScreen::StopLevelRoutines() {
  for (RoutineHandle& routine : std::exchange(m_levelRoutines, {})) routine.Stop();
  m_wordsBeingSpelled.clear();
}

// --- getting a level

float BaseCrossLevelScreen::GetLevelDifficulty() {
  Log::Warning(ClassName(*this) + " does not implement GetLevelDifficulty", this);
  return 1;
}

Routine BaseCrossLevelScreen::GetNextLevel() {
  CrossLevelManager& levels = CrossLevelManager::instance();
  if (levels.IsGeneratingLevel()) co_return;

  const auto result = std::make_shared<CrossLevelConfigAndAlphaPlateConfigEntry>();
  co_await levels.GetCrossword(*this, result);
  if (!*result) co_return;

  m_levelConfig = result->level;
  levels.SetAsLastDebugLevel(result->level);
  SetPlate(result->plate);
  OnNextLevelGenerated();
}

void BaseCrossLevelScreen::OnNextLevelGenerated() {
  ResetPlay();
  TryUpdateLevelModel();
}

void BaseCrossLevelScreen::SetPlate(std::shared_ptr<AlphaPlateConfig> plateConfig) {
  if (!plateConfig) return;
  CrossPlateEntry& plate = plateEntry();
  plate.PopulatePlate(std::move(plateConfig));
  plate.minSpellLength = CrossLevelManager::instance().GetMinimumSpellLength();
  plate.maxSpellLength = int(plate.letters().size());
}

// --- loading it

void BaseCrossLevelScreen::ReplayCurrentLevel() {
  StartRoutine(LoadCurrentLevel());
}

Routine BaseCrossLevelScreen::LoadCurrentLevel() {
  TrackFunnelEvent({.level = GetTrackingLevelsCompletedCount() + 1, .levelLoading = true});
  if (!levelConfig()) co_return Log::Warning("Cannot load current level; config is null.", this);
  RefreshLevelName();
  co_await LoadLevel(levelConfig());
}

Routine BaseCrossLevelScreen::LoadLevel(std::shared_ptr<CrossLevelConfig> config) {
  if (TrySetLevelConfig(std::move(config))) {
    StatisticManager::instance().ResetLevelStatistics(/*saveUser=*/false);
    m_state = m_isResuming ? LevelScreenState::Loading : LevelScreenState::Playing;
    ResetPlay();
    PopulateViews();
    co_await NextFrame();

    SetupObjectiveMarkers();
    RefreshAdContainer();
    co_await NextFrame();

    if (!m_isResuming) CompleteLevelLoad();
  }
  co_await NextFrame();
}

/// Leaves nothing of the last level that could find its way into the model of the next one.
void BaseCrossLevelScreen::ResetPlay() {
  StopLevelRoutines();
  ClearMarkers();
  m_forceWin = m_forceLose = false;
  m_score = m_scorePerSpelledWord = m_marksEarned = m_misspelledWordsCount = m_hintsUsed = 0;
  m_idleTimer = 0;
  m_spelledCrossWords.clear();
  m_spelledWords.clear();
  m_spelledExtraWords.clear();
  m_hintedWords.clear();
  m_hintingWord = nullptr;
  lastClickedSlot = nullptr;
  for (const Ref<CrossSlotCell>& cell : slotPanel->GetCells()) cell->SetHintLetterVisible(false);
  ResetSpellStreak();
}

void BaseCrossLevelScreen::PopulateViews() {
  if (progressPanel()) progressPanel()->Populate(*this);
  if (scorePanel()) scorePanel()->Populate(*this);
  if (tilePanel) {
    tilePanel->Populate(this, m_plateEntry);
    tilePanel->SetPointsShown(false);
  }
  slotPanel->Populate(*levelConfig());
  slotPanel->AnimateAppear();
  if (spellPanel) spellPanel->RemoveAllLetters();
  if (extraWordPanel) extraWordPanel->Populate(*this);
  if (comboPanel) comboPanel->Populate(*this);
  ShowFeedbackText("");
  CloseLevelSettings();
}

void BaseCrossLevelScreen::CompleteLevelLoad() {
  OnLevelLoadComplete();
  Image::PrepareAll(Owner());
  TrackFunnelEvent({.level = GetTrackingLevelsCompletedCount() + 1, .levelLoaded = true});
}

void BaseCrossLevelScreen::OnLevelLoadComplete() {
  m_levelStartTimestamp = TimeManager::instance().GetServerTime(/*ignoreTimeTravel=*/true);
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

// --- winning it, and moving on

bool BaseCrossLevelScreen::IsLevelSolved() const {
  if (m_state != LevelScreenState::Playing) return false;
  return m_forceWin || m_spelledCrossWords.size() == slotPanel->allCrossWords().size();
}

void BaseCrossLevelScreen::OnLevelWon() {
  ClearSpelledWord();  // a finger may be on its way to another word
  if (tilePanel) tilePanel->DisableUnselectedTiles();
  if (itemButtonPanel() && !itemButtonPanel()->IsUsingItem()) itemButtonPanel()->EndUseCurrentItem();
}

void BaseCrossLevelScreen::PlayNextLevel(bool skipInterstitialAd) {
  StartRoutine(PlayNextLevelRoutine(skipInterstitialAd, /*showTransition=*/true));
}

Routine BaseCrossLevelScreen::OnPlayNextLevelPreTransition() {
  co_await NextFrame();
}

Routine BaseCrossLevelScreen::PlayNextLevelRoutine(bool skipInterstitialAd, bool showTransition) {
  if (std::exchange(m_isTransitioningLevel, true)) co_return;
  co_await OnPlayNextLevelPreTransition();
  if (showTransition) co_await ViewManager::instance().ShowTransitionPanel(/*showTransitionElements=*/true);
  if (!skipInterstitialAd)
    InterstitialAdsManager::instance().TryDisplayInterstitialAd("CrosswordLevelComplete");

  co_await GetNextLevel();
  co_await LoadCurrentLevel();

  if (AdPlatformManager::instance().isInterstitialAdPlaying()) co_await NextFrame();
  if (showTransition) co_await ViewManager::instance().HideTransitionPanel(/*showTransitionElements=*/true);
  m_isTransitioningLevel = false;
}

void BaseCrossLevelScreen::PlaySavedLevel() {
  const auto& config = CrossLevelManager::instance().config;
  if (config && config->shouldSaveLevels)
    StartRoutine(PlayDebugLevelRoutine());
  else
    Log::Info("Cannot play previous level, CrossLevelManager is not configured to save levels.", this);
}

Routine BaseCrossLevelScreen::PlayDebugLevelRoutine() {
  if (m_isTransitioningLevel) co_return;
  const auto level = CrossLevelManager::instance().GetDebugLevel();
  if (!level) co_return Log::Info("Could not load a saved level.", this);
  const auto plate = level->plate.empty() ? nullptr : AlphaPlateManager::instance().GetPlate(level->plate);
  if (!plate) co_return;

  m_isTransitioningLevel = true;
  co_await ViewManager::instance().ShowTransitionPanel(/*showTransitionElements=*/true);
  m_levelConfig = level;
  SetPlate(plate);
  co_await LoadCurrentLevel();
  co_await ViewManager::instance().HideTransitionPanel(/*showTransitionElements=*/true);
  m_isTransitioningLevel = false;
}

// --- leaving

void BaseCrossLevelScreen::QuitLevel() {
  if (!m_quitting.IsRunning()) m_quitting = StartRoutine(QuitLevelRoutine());
}

/// A word that is still appearing gets its time. When it wins the level, the player stays to see that.
Routine BaseCrossLevelScreen::QuitLevelRoutine() {
  if (m_state == LevelScreenState::Playing) {
    co_await Until([this] { return !IsBusy(); });
    if (m_state == LevelScreenState::Won) co_return;
  }
  co_await Until([this] { return !m_isTransitioningLevel && !ViewManager::instance().loadingScreen(); });
  StoreProgress();
  m_state = LevelScreenState::None;  // nothing more happens here while the transition closes
  GoHome();
}
