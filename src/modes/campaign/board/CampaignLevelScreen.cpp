/*
 * Runs one campaign level from its loading to its closing dialog. The level is not handed in:
 * CampaignManager holds the selection, and loading, title, record and dialog read it from there. A
 * life goes when the player leaves during play or loses, and a win is booked before its show
 * begins. Both endings let the base finish, wait for a clear view and then stack their dialog.
 */
#include "modes/campaign/board/CampaignLevelScreen.h"

#include "content/texts/LocalizationManager.h"
#include "economy/energy/EnergyManager.h"
#include "engine/core/Describe.h"
#include "engine/text/Label.h"
#include "modes/campaign/dialogs/CampaignLevelLostDialog.h"
#include "modes/campaign/dialogs/CampaignLevelWonDialog.h"
#include "modes/campaign/progress/CampaignAlphaPlateDifficultyManager.h"
#include "modes/campaign/progress/CampaignLeaderboardManager.h"
#include "modes/campaign/progress/CampaignManager.h"
#include "modes/campaign/progress/CampaignProgressManager.h"
#include "modes/common/ModesPage.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(CampaignLevelScreen)

/// The level editor also begins a level for somebody who has none.
static void LoseLife() {
  // Checked first, so the amount can go from 1 to 0 but is left alone at 0.
  EnergyManager& energy = EnergyManager::instance();
  if (energy.HasAmount(EnergyManager::DEFAULT, 1)) energy.ModifyAmount(EnergyManager::DEFAULT, -1);
}

// --- beginning

Routine CampaignLevelScreen::Populate(std::shared_ptr<IScreenData> data) {
  co_await BasePuzzleLevelScreen::Populate(data);
  m_pointsPerExtraMove = CampaignProgressManager::instance().GetPointsPerExtraMove();
  PlaySelectedLevel();
  co_await NextFrame();
}

void CampaignLevelScreen::PlaySelectedLevel() {
  // Runs as a routine of its own, so Populate waits one frame and not for the level to load.
  StartRoutine(LoadLevel(CampaignManager::instance().GetSelectedLevelConfig()));
}

void CampaignLevelScreen::PlayNextLevel() {
  // The selection has to move first: the new screen gets no data and asks CampaignManager for its
  // level.
  CampaignManager::instance().SelectNextLevel();
  ViewManager::instance().LoadScreen<CampaignLevelScreen>(nullptr, /*playTransition=*/true,
                                                          /*showTransitionElements=*/false);
}

// A plain function, not a coroutine: range and title are set during the call, and the caller gets
// the base's routine to run. Without a config the difficulty range stays as it was, but the title
// is still set.
Routine CampaignLevelScreen::LoadLevel(std::shared_ptr<PuzzleLevelConfig> config) {
  if (config) {
    const Vector2 range =
        CampaignAlphaPlateDifficultyManager::instance().GetPlateDifficultyRangeForCurrentLevel();
    plateEntry().SetPlateDifficultyRange(range.x, range.y);
  }
  const CampaignManager& campaign = CampaignManager::instance();
  SetText(titleText,
          CampaignProgressManager::instance().LocalizeLevel(
              campaign.selectedWorldName(), campaign.selectedStageIndex(), campaign.selectedLevelIndex()));
  return BasePuzzleLevelScreen::LoadLevel(config);
}

std::string CampaignLevelScreen::GetCurrentLevelName() const {
  return CampaignManager::instance().GetSelectedLevelName();
}

// --- leaving

void CampaignLevelScreen::QuitLevel() {
  if (state() != LevelScreenState::Playing) return Leave();  // there is nothing left to lose

  const std::string icon = EnergyManager::instance().LocalizeEnergyIcon(EnergyManager::DEFAULT);
  AskWhetherToLeave(LocalizationManager::instance().GetPrefixedText("ConfirmMessage_", "QuitWithEnergyLoss",
                                                                    {{"energyIcon", icon}}),
                    Bound(*this, [this] { Leave(); }));
}

void CampaignLevelScreen::Leave() {
  // Asked again here, because the level may have ended while the question stood open; leaving then
  // costs nothing.
  if (state() == LevelScreenState::Playing) {
    LoseLife();
    SetState(LevelScreenState::None);  // a word that is still taking effect can't cost another
  }
  GoToModesPage();
}

// --- the two endings

Routine CampaignLevelScreen::ResolveLevelWon() {
  RecordWin();  // before the spare moves are counted, which the player need not wait for
  co_await BasePuzzleLevelScreen::ResolveLevelWon();
  co_await MakeWayForDialog();
  ShowWonDialog();
}

void CampaignLevelScreen::RecordWin() const {
  const CampaignManager& campaign = CampaignManager::instance();
  const std::string& world = campaign.selectedWorldName();
  CampaignProgressManager& progress = CampaignProgressManager::instance();
  // The spare moves are not in m_score yet, so the final rank and score are worked out ahead of
  // the count.
  progress.UpdateLevelProgress(world, campaign.selectedStageIndex(), campaign.selectedLevelIndex(),
                               GetFinalRank(), GetFinalScore());
  // Follows the update, so that the world's totals include this win.
  CampaignLeaderboardManager::instance().UpdateLeaderboard(world, progress.GetEarnedRankForWorld(world),
                                                           progress.GetTotalScoreForWorld(world));
}

void CampaignLevelScreen::ShowWonDialog() {
  auto* dialog = StackFinalDialog<CampaignLevelWonDialog>();
  if (!dialog) return;

  // A win without a mark opens nothing.
  const CampaignManager& campaign = CampaignManager::instance();
  const bool leadsOn = campaign.IsNextLevelUnlocked();
  const bool revealsStage = leadsOn && campaign.CanSeeNextStageUnlock();
  std::function<void()> retry, playNext;
  // An empty function stands for a choice the dialog isn't given. With no next level unlocked
  // there is only retry; with one unlocked there are both; when a new stage is to be revealed
  // there is neither, and revealsStage tells the dialog why.
  if (!revealsStage) retry = Bound(*this, [this] { ReplayCurrentLevel(); });
  if (!revealsStage && leadsOn) playNext = Bound(*this, [this] { PlayNextLevel(); });
  dialog->Populate(campaign.GetSelectedLevelHighScore(), m_score, rank(), retry, playNext, revealsStage);
}

Routine CampaignLevelScreen::ResolveLevelLost() {
  // Taken before the first wait, so going away during the ending doesn't save the life.
  LoseLife();
  co_await BasePuzzleLevelScreen::ResolveLevelLost();
  co_await MakeWayForDialog();
  if (auto* dialog = StackFinalDialog<CampaignLevelLostDialog>())
    dialog->Populate(Bound(*this, [this] { ReplayCurrentLevel(); }));
}

/// When the player is leaving, this never ends: the screen goes first.
Routine CampaignLevelScreen::MakeWayForDialog() {
  // All three must hold in the same check: the rows have finished showing, no full-screen effect
  // runs and no loading screen is up.
  co_await Until([this] {
    const ViewManager& views = ViewManager::instance();
    return !isShowingRows() && !views.activeFullScreenEffect() && !views.loadingScreen();
  });
}
