/*
 * Fills the dialog at the end of a run. Populate hides both panels before the base class does its
 * part, and AnimateProgress then shows the scores and, where it applies, the next milestone.
 * Without options the panels stay hidden.
 */
#include "modes/blitz/screen/BlitzLevelCompleteDialog.h"

#include "content/audio/AudioManager.h"
#include "content/texts/LocalizationManager.h"
#include "content/texts/OwnText.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "foundation/text/StringUtil.h"
#include "modes/blitz/BlitzRewards.h"
#include "modes/common/ModesPage.h"

REGISTER_TYPE(BlitzLevelCompleteDialog)

using Quorvane::StringUtil::FormatInt;

Routine BlitzLevelCompleteDialog::Populate(std::shared_ptr<Options> options) {
  SetActive(infoContainer, false);
  SetActive(nextRewardPanel, false);
  return BaseLevelCompleteDialog::Populate(std::move(options));
}

Routine BlitzLevelCompleteDialog::AnimateProgress() {
  if (!options()) co_return;
  AudioManager::instance().PlayEffect("Level_CompleteRank_2");
  ShowScores();
  ShowNextReward();
  co_await NextFrame();
}

// Each label gets all four numbers as replacements, and its text key decides which of them appear.
void BlitzLevelCompleteDialog::ShowScores() {
  const LocalizationManager::Replacements numbers{{"level", FormatInt(options()->level)},
                                                  {"highLevel", FormatInt(options()->highLevel)},
                                                  {"score", FormatInt(options()->score)},
                                                  {"totalScore", FormatInt(options()->totalScore)}};
  for (const auto& [label, key] : {std::pair{levelLabel, "Level"},
                                   {highLevelLabel, "HighLevel"},
                                   {scoreLabel, "Score"},
                                   {totalScoreLabel, "TotalScore"}})
    SetText(label, OwnText(*this, key, numbers));
  for (const Ref<Image>& icon : {scoreIcon, totalScoreIcon}) SetSprite(icon, BlitzPointsReward().GetIcon());
  SetActive(infoContainer, true);
}

void BlitzLevelCompleteDialog::ShowNextReward() {
  // Returning here leaves the panel hidden, as Populate set it. With a next milestone of 20 and no
  // applied rewards the panel shows 20; with a milestone earned in this run, or a next one of 0,
  // it does not.
  if (options()->nextLevelReward <= 0 || !options()->appliedRewards.empty()) return;

  SetText(nextRewardText, OwnText(*this, "NextReward", {{"level", FormatInt(options()->nextLevelReward)}}));
  SetActive(nextRewardPanel, true);
}

void BlitzLevelCompleteDialog::OnHomeButtonClick() {
  GoToModesPage();
  Close(/*skipTween=*/false);
}
