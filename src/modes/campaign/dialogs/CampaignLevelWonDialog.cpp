/*
 * Shows the result of a won level and sends the player on. Populate fills the stars and scores and
 * shows one of two button groups: the default one, or the one for returning to progress when
 * forceReturnToProgress is set. It keeps the two callbacks, and retry and next level each run
 * theirs before closing. Returning to progress advances the selection and marks a stage reveal as
 * seen, then leaves as OnHomeClick does.
 */
#include "modes/campaign/dialogs/CampaignLevelWonDialog.h"

#include <algorithm>

#include "content/audio/AudioManager.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "modes/campaign/progress/CampaignManager.h"
#include "modes/campaign/progress/CampaignProgressManager.h"
#include "ui/home/MainHomeScreenPanel.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(CampaignLevelWonDialog)

void CampaignLevelWonDialog::Populate(int highScore, int score, int rank,
                                      std::function<void()> onRetryCallback,
                                      std::function<void()> onNextLevelCallback, bool forceReturnToProgress) {
  SetCloseButtonActive(false);
  m_onRetryCallback = std::move(onRetryCallback);
  m_onNextLevelCallback = std::move(onNextLevelCallback);

  CampaignViews::ShowRank(starsImage, rank);
  SetText(scoreText, CampaignViews::LocalizeScore("ScoreLabel", score));
  SetText(highScoreText, CampaignViews::LocalizeScore("HighScoreLabel", highScore));
  SetActive(defaultButtonContainer, !forceReturnToProgress);
  // An empty callback means that there is no next level to offer.
  SetActive(nextLevelButton, bool(m_onNextLevelCallback));
  SetActive(forceReturnToProgressButtonContainer, forceReturnToProgress);
  // Rank 1 plays Level_CompleteRank_1, and a rank of 5 is cut to Level_CompleteRank_3; rank 0
  // stays silent.
  if (rank > 0)
    AudioManager::instance().PlayEffect("Level_CompleteRank_" + std::to_string(std::min(rank, 3)));
}

void CampaignLevelWonDialog::OnHomeClick() {
  ViewManager::instance().LoadHomeScreenWithPanel<MainHomeScreenPanel>(/*playTransition=*/true,
                                                                       /*showTransitionElements=*/false);
  Close(/*skipTween=*/false);
}

void CampaignLevelWonDialog::OnRetryClick() {
  if (m_onRetryCallback) m_onRetryCallback();
  Close(/*skipTween=*/false);
}

void CampaignLevelWonDialog::OnNextLevelClick() {
  if (m_onNextLevelCallback) m_onNextLevelCallback();
  Close(/*skipTween=*/false);
}

void CampaignLevelWonDialog::OnReturnToProgressClick() {
  CampaignManager& campaign = CampaignManager::instance();
  // Must come before the call below, which reads the stage index that this may change.
  campaign.SelectNextLevel();
  CampaignProgressManager::instance().SetStageRevealSeen(campaign.selectedWorldName(),
                                                         campaign.selectedStageIndex(), /*hasSeen=*/true);
  OnHomeClick();
}
