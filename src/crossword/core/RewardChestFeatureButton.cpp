/*
 * Shows the current chest's progress on a feature button and opens RewardChestDialog when it is
 * clicked. Refresh reads the chest until it has found one and then keeps it, whereas the dialog
 * reads the progress afresh at each click.
 */
#include "crossword/core/RewardChestFeatureButton.h"

#include "crossword/core/RewardChestDialog.h"
#include "crossword/level/ProgressionManager.h"
#include "economy/conditions/PrerequisiteHelper.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "save/analytics/AnalyticsHelper.h"
#include "ui/root/ViewManager.h"
#include "ui/widgets/ProgressBarBehaviour.h"

REGISTER_TYPE(RewardChestFeatureButton)

bool RewardChestFeatureButton::IsVisible() const {
  // Without a config the button is hidden, whatever the prerequisites.
  const auto config = ProgressionManager::instance().GetConfig();
  return config && PrerequisiteHelper::CheckPrerequisites(config->rewardChestFeatureButtonPrereqs);
}

void RewardChestFeatureButton::Refresh() {
  BaseFeatureButton::Refresh();
  // Once a chest is held, later calls end here and the bar keeps its value. If none was found, the
  // bar is hidden and the next call looks again. Without a bar the icon is not set either.
  if (!progressBar || m_rewardChestConfig) return;

  SetSprite(iconImage, RewardChestDialog::LoadChestIcon());

  const auto& progression = ProgressionManager::instance();
  m_rewardChestConfig = progression.GetRewardChestConfig(/*current=*/true);
  SetActive(progressBar, bool(m_rewardChestConfig));
  if (!m_rewardChestConfig) return;
  progressBar->SetMaxValue(m_rewardChestConfig->amountRequired);
  progressBar->SetCurrentValue(progression.GetRewardChestAmount());
}

void RewardChestFeatureButton::OnFeatureButtonClick() {
  auto* dialog = ViewManager::instance().StackDialog<RewardChestDialog>(/*hideCurrentDialog=*/true);
  // A dialog that could not be stacked is neither filled nor tracked.
  if (!dialog) return;
  dialog->Populate();
  Quorvane::AnalyticsHelper::TrackNavActionEvent("MainHomeScreenPanel", NameOf<RewardChestDialog>(),
                                                 NameOf<RewardChestFeatureButton>(), "clicked");
}
