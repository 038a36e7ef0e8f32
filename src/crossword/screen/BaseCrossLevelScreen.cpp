/*
 * Carries a crossword level's screen from filling it, through the time in play, to the next level
 * or back home. A valid level in progress is resumed; otherwise the next one is fetched and
 * loaded. While levels change, m_isTransitioningLevel stops the timers, turns away a second change
 * and makes quitting wait, so a routine that sets it has to clear it at its end.
 */
#include "crossword/screen/BaseCrossLevelScreen.h"

#include "content/assets/TemplateManager.h"
#include "content/texts/LocalizationManager.h"
#include "crossword/extrawords/BaseCrossExtraWordPanel.h"
#include "crossword/grid/CrossSlotPanel.h"
#include "crossword/level/CrossLevelManager.h"
#include "crossword/level/CrossLevelModel.h"
#include "crossword/level/ProgressionManager.h"
#include "crossword/screen/CrossComboPanel.h"
#include "crossword/screen/CrossItemButtonPanel.h"
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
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
    co_await LoadLevel(m_levelModel);
    co_return;
  }
  co_await GetNextLevel();
  co_await LoadCurrentLevel();
  // Without a configuration even now there is no level to play; closing the alert leads home.
  if (levelConfig()) co_return;
  auto* alert = DialogHelper::DisplayAlertDialog("NoCrossLevel", LocalizationManager::Replacements(), {});
  if (alert) alert->afterClosing = GoHome;
}

Routine BaseCrossLevelScreen::Unpopulate() {
  // The level's routines stop first, before the markers and cells are cleared away.
  StopLevelRoutines();
  ClearMarkers();
  slotPanel->ClearCells();
  co_await BaseLevelScreen::Unpopulate();
}

void BaseCrossLevelScreen::OnFrame() {
  // Neither idle time nor play time runs during a change of level or outside Playing, and the ad
  // container rests too.
  if (m_isTransitioningLevel || state() != LevelScreenState::Playing) return;
  m_idleTimer += Clock::Delta();
  m_playTime += Clock::Delta();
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

// --- winning it, and moving on

bool BaseCrossLevelScreen::IsLevelSolved() const {
  // A forced win needs no found words, but it also counts only in Playing, so a level that is
  // already won is not won again.
  return state() == LevelScreenState::Playing && (m_forceWin || m_play.IsSolved());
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
  // Tests and sets the flag in one step: a second call during the change returns without another
  // ad or level.
  if (std::exchange(m_isTransitioningLevel, true)) co_return;
  co_await OnPlayNextLevelPreTransition();
  if (showTransition) co_await ViewManager::instance().ShowTransitionPanel(/*showTransitionElements=*/true);
  if (!skipInterstitialAd)
    InterstitialAdsManager::instance().TryDisplayInterstitialAd("CrosswordLevelComplete");

  co_await GetNextLevel();
  co_await LoadCurrentLevel();

  if (showTransition) {
    // Loading has gone on behind the panel, which stays closed until the ad is over, so the new
    // level is not uncovered during it.
    co_await Until([] { return !AdPlatformManager::instance().isInterstitialAdPlaying(); });
    co_await ViewManager::instance().HideTransitionPanel(/*showTransitionElements=*/true);
  }
  // Comes last, as QuitLevelRoutine waits for it and OnFrame counts no time before it.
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

  // Set only after all the checks, because returning early with it set would stop the timers and
  // block every later change of level.
  m_isTransitioningLevel = true;
  co_await ViewManager::instance().ShowTransitionPanel(/*showTransitionElements=*/true);
  // Level and plate are set here in place of GetNextLevel, which would fetch another one.
  m_levelConfig = level;
  SetPlate(plate);
  co_await LoadCurrentLevel();
  co_await ViewManager::instance().HideTransitionPanel(/*showTransitionElements=*/true);
  m_isTransitioningLevel = false;
}

// --- leaving

void BaseCrossLevelScreen::QuitLevel() {
  // Further calls do nothing while one is waiting. If that one ended because the level was won, a
  // later call starts anew.
  if (!m_quitting.IsRunning()) m_quitting = StartRoutine(QuitLevelRoutine());
}

/// Whoever has just found the last word stays to see the win.
Routine BaseCrossLevelScreen::QuitLevelRoutine() {
  if (state() == LevelScreenState::Won && IsShowing()) co_return;
  // Leaving in the middle of a change would cut across its panels and loading, so it waits for
  // both to finish.
  co_await Until([this] { return !m_isTransitioningLevel && !ViewManager::instance().loadingScreen(); });
  // Stored after the wait, when a change of level is complete, and before the state is given up.
  StoreProgress();
  SetState(LevelScreenState::None);  // nothing more happens here while the transition closes
  GoHome();
}
