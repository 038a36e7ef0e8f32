/*
 * Adds the goal that spans levels to the list of this level's words: its progress, its rewards and
 * a button to collect them. Populate keeps the place the rewards fly from, which OnCollectClick
 * needs later.
 */
#include "crossword/extrawords/CrossExtraWordDialog.h"

#include "content/texts/LocalizationManager.h"
#include "crossword/level/CrossLevelManager.h"
#include "economy/rewards/RewardHelper.h"
#include "engine/core/Describe.h"
#include "engine/text/Label.h"
#include "save/session/SessionManager.h"
#include "ui/widgets/ProgressBarBehaviour.h"

REGISTER_TYPE(CrossExtraWordDialog)

void CrossExtraWordDialog::Populate(const Options& options) {
  BaseExtraWordDialog::Populate(options);
  m_dooberOriginTransform = options.dooberOriginTransform;

  const CrossLevelManager& levels = CrossLevelManager::instance();
  if (progressBar) {
    progressBar->SetMaxValue(float(levels.GetExtraWordsRequirement()));
    progressBar->SetCurrentValue(float(levels.GetExtraWordsProgress()));
  }
  if (progressRewards) {
    LocalizationManager::Replacements replacements;
    // Without a goal nothing is put in for "rewards", but the text is still set.
    if (const auto goal = levels.GetExtraWordsConfig())
      replacements["rewards"] = RewardHelper::LocalizeRewards(goal->rewards);
    progressRewards->SetText(
        LocalizationManager::instance().GetText("CrossExtraWordDialog_ProgressRewards", replacements));
  }
  // The button panel shows only while there is something to claim.
  if (buttonPanel) buttonPanel->SetActive(levels.CanClaimExtraWordsRewards());
}

void CrossExtraWordDialog::OnCollectClick() {
  // Claimed before saving, so that the save holds the result.
  CrossLevelManager::instance().ClaimExtraWordsRewards(m_dooberOriginTransform.get());
  SessionManager::instance().SaveUser();
  Close(/*skipTween=*/false);
}
