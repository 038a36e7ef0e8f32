/*
 * Fills the dialog from the current chest's config and the amount collected so far, and offers the
 * chest icon to other classes through LoadChestIcon.
 */
#include "crossword/core/RewardChestDialog.h"

#include "content/assets/SpriteManager.h"
#include "content/texts/LocalizationManager.h"
#include "crossword/level/ProgressionManager.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "ui/widgets/ProgressBarBehaviour.h"

REGISTER_TYPE(RewardChestDialog)

std::shared_ptr<Sprite> RewardChestDialog::LoadChestIcon() {
  return SpriteManager::instance().LoadPrefixedSprite("", "RewardChestIcon");
}

void RewardChestDialog::Populate() {
  SetSprite(iconImage, LoadChestIcon());

  const auto& progression = ProgressionManager::instance();
  const auto chest = progression.GetRewardChestConfig(/*current=*/true);
  // Without a current chest the text and the bar are hidden, and the icon alone is filled in.
  SetActive(infoText, bool(chest));
  SetActive(progressBar, bool(chest), /*suppressDebugLog=*/true);
  if (!chest) return;

  // The text tells what is left, while the bar shows what is there: 15 of 20 reads as 5 to go.
  SetText(infoText, GetInfoText(chest->amountRequired - progression.GetRewardChestAmount()));
  if (!progressBar) return;
  progressBar->SetMaxValue(chest->amountRequired);
  progressBar->SetTweenValue(progression.GetRewardChestAmount());
}

// The style picks the text's key. A remaining amount of 1 leaves the plural empty; any other, 0
// included, gives "s".
std::string RewardChestDialog::GetInfoText(int remaining) const {
  return LocalizationManager::instance().GetPrefixedText(
      GetLocalizationPrefix() + "InfoText_",
      ProgressionManager::instance().IsUsingLevelsAsMarks() ? "Levels" : "Marks",
      {{"amount", std::to_string(remaining)}, {"plural", remaining == 1 ? "" : "s"}});
}
