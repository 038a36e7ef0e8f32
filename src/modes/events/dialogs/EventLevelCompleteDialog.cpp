/*
 * Fills the end screen of a rage run from its options and leads the player home or into another
 * run. Populate hides the info block and adds the themed background, then the base takes the
 * options; AnimateProgress fills the block and shows it.
 */
#include "modes/events/dialogs/EventLevelCompleteDialog.h"

#include "content/assets/SpriteManager.h"
#include "content/assets/TemplateManager.h"
#include "content/audio/AudioManager.h"
#include "content/texts/OwnText.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "foundation/text/StringUtil.h"
#include "modes/common/ModesPage.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(EventLevelCompleteDialog)

Routine EventLevelCompleteDialog::Populate(std::shared_ptr<Options> options) {
  // Hidden until AnimateProgress has set its texts, so that no unfilled labels show.
  SetActive(infoContainer, false);
  if (options && backgroundContainer) {
    auto& templates = TemplateManager::instance();
    // Uses the theme before the options are moved into the base below.
    templates.AddChildTemplate(
        backgroundContainer.get(),
        templates.GetTemplateName(options->eventTheme + "_EventSceneBackground_Completed"));
  }
  return BaseLevelCompleteDialog::Populate(std::move(options));
}

Routine EventLevelCompleteDialog::AnimateProgress() {
  if (!options()) co_return;
  AudioManager::instance().PlayEffect("Level_CompleteRank_2");
  const Options& run = *options();
  SetText(levelLabel, LocalizeLevel("MaxLevel", run.highestLevel));
  SetText(scoreLabel, std::to_string(run.mechanicCollected));
  SetSprite(scoreIcon, SpriteManager::instance().LoadPrefixedSprite("EventMechanic_", run.eventTheme));
  // With no further milestone the level is 0 and the panel stays hidden, whatever its text says.
  SetActive(nextRewardPanel, run.nextMilestoneLevel >= 1);
  SetText(nextRewardText, LocalizeLevel("NextReward", run.nextMilestoneLevel));
  SetActive(infoContainer, true);
  co_await NextFrame();
}

std::string EventLevelCompleteDialog::LocalizeLevel(const std::string& key, int level) const {
  return OwnText(*this, key, {{"level", Quorvane::StringUtil::FormatInt(level)}});
}

void EventLevelCompleteDialog::OnHomeButtonClick() {
  // The callback runs before the loading screen is checked, so if it brings one up, the change of
  // page is left out.
  if (options() && options()->onHomeButtonClick) options()->onHomeButtonClick();
  if (!ViewManager::instance().loadingScreen()) GoToModesPage();
  Close(/*skipTween=*/false);
}

void EventLevelCompleteDialog::OnReplayButton() {
  // The callback is what starts anything new; this dialog itself just closes.
  if (options() && options()->onReplayButtonClick) options()->onReplayButtonClick();
  Close(/*skipTween=*/false);
}

void EventLevelCompleteDialog::OnAdWatchRewardsApplied() {
  Log::Error(ClassName(*this) + " does not implement method OnAdWatchRewardsApplied()", this);
}
