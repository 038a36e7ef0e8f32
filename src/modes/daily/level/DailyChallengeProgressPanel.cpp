/*
 * Fills the progress panel of a daily level with the required score and the moves left. Populate
 * lets the base class set itself up first and then reads the target from the level screen.
 */
#include "modes/daily/level/DailyChallengeProgressPanel.h"

#include "content/texts/LocalizationManager.h"
#include "engine/core/Describe.h"
#include "engine/text/Label.h"
#include "foundation/text/StringUtil.h"
#include "modes/daily/level/DailyChallengeLevelScreen.h"
#include "ui/widgets/ProgressBarBehaviour.h"

REGISTER_TYPE(DailyChallengeProgressPanel)
REGISTER_TYPE(DailyChallengePlateScorePanel)
REGISTER_TYPE(DailyChallengeItemButtonPanel)

using Quorvane::StringUtil::FormatInt;

void DailyChallengeProgressPanel::Populate(ILevelScreen& screen) {
  BaseProgressPanel::Populate(screen);
  if (!levelScreen()) return Log::Warning("Cannot populate; levelScreen is null.", this);

  const int requiredScore = levelScreen()->requiredScore();
  // The required score is the only rank threshold, so there are no steps in between.
  PopulateRanks({requiredScore}, {}, /*showRanks=*/true);
  if (requiredScoreText) requiredScoreText->SetText("/ " + FormatInt(requiredScore));
}

void DailyChallengeProgressPanel::RefreshMovesLeft(int movesLeft) {
  // The label is optional; without it the count is not shown.
  if (!movesLeftText) return;
  movesLeftText->SetText(LocalizationManager::instance().GetText("DailyChallengeLevelScreen_MovesLeftText",
                                                                 {{"movesLeft", FormatInt(movesLeft)}}));
}
