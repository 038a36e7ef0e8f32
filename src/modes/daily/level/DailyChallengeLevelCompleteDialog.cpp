/*
 * Shows the day's progress after a win, with home offered only when no level is left. Populate
 * settles that before the base sets up the dialog, and AnimateProgress later fills and reveals the
 * day panel.
 */
#include "modes/daily/level/DailyChallengeLevelCompleteDialog.h"

#include "content/audio/AudioManager.h"
#include "content/texts/LocalizationManager.h"
#include "engine/core/Describe.h"
#include "modes/common/ModesPage.h"
#include "modes/daily/DailyChallengeManager.h"
#include "modes/daily/home/DailyChallengeDatePanel.h"

REGISTER_TYPE(DailyChallengeLevelCompleteDialog)

Routine DailyChallengeLevelCompleteDialog::Populate(std::shared_ptr<Options> options) {
  // This has to be read first: options is moved into the base call below, and the button getters
  // rely on the result.
  m_hasNextLevel = options && options->level < DailyChallengeManager::instance().GetNumLevels();
  if (datePanelContainer) datePanelContainer->SetActive(false);
  co_await BaseLevelCompleteDialog::Populate(std::move(options));
}

Routine DailyChallengeLevelCompleteDialog::AnimateProgress() {
  if (!options()) co_return;
  co_await NextFrame();  // until then the title has not got its usual text
  if (!m_hasNextLevel)
    SetTitleText(LocalizationManager::instance().GetPrefixedText(GetLocalizationPrefix(), "AllDone"));
  if (datePanel) datePanel->Populate(options()->date);
  if (datePanelContainer) datePanelContainer->SetActive(true);
  AudioManager::instance().PlayEffect(m_hasNextLevel ? "Level_CompleteRank_1" : "Level_CompleteRank_3");
}

void DailyChallengeLevelCompleteDialog::OnHomeButtonClick() {
  GoToModesPage();
  Close(/*skipTween=*/false);
}
