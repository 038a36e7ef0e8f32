/*
 * Shows the score of a finished timed run, along with any rewards, and plays a sound. The caller's
 * follow-up is stored in afterClosing, and the close button is hidden, which leaves the accept
 * button to close the dialog.
 */
#include "modes/timed/TimedCrossLevelOverDialog.h"

#include "content/audio/AudioManager.h"
#include "content/texts/OwnText.h"
#include "economy/display/RewardCell.h"
#include "engine/core/Describe.h"
#include "engine/text/Label.h"
#include "foundation/text/StringUtil.h"

REGISTER_TYPE(TimedCrossLevelOverDialog)

void TimedCrossLevelOverDialog::Populate(int score, const Rewards& appliedRewards,
                                         std::function<void()> onAcceptCallback) {
  afterClosing = std::move(onAcceptCallback);
  SetCloseButtonActive(false);
  // A run that earned nothing gets a text of its own; a score of 1 is enough for the usual one.
  SetText(infoText, OwnText(*this, score > 0 ? "InfoText" : "NoGems"));
  SetText(scoreText, Quorvane::StringUtil::FormatInt(score));
  if (rewardsContainer) rewardsContainer->SetActive(!appliedRewards.empty());
  if (rewardCellLayout) rewardCellLayout->PopulateCells(appliedRewards);
  AudioManager::instance().PlayEffect("Level_CompleteRank_1");
}
