/*
 * Hands out materials for one crafting recipe once the narrator has been heard out, then lets the
 * base class finish the tutorial. The allowance is worked out from the recipe's costs, applied,
 * shown in a stacked dialog and reported to analytics.
 */
#include "ui/tutorials/CharactersNarratorTutorial.h"

#include "content/texts/LocalizationManager.h"
#include "economy/costs/CostHelper.h"
#include "economy/crafting/CraftingManager.h"
#include "economy/crafting/CraftingRecipeConfig.h"
#include "economy/display/RewardsNarratorDialog.h"
#include "economy/rewards/RewardHelper.h"
#include "engine/core/Describe.h"
#include "save/analytics/AnalyticsHelper.h"
#include "save/analytics/EconomyAnalyticsEvent.h"
#include "save/analytics/FunnelTrackingHelper.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(CharactersNarratorTutorial)

static constexpr int FUNNEL_STEP_MATERIALS_GRANTED = 4;

static void ShowAllowance(const Rewards& rewards) {
  auto* dialog = ViewManager::instance().StackDialog<RewardsNarratorDialog>(/*hideCurrentDialog=*/false);
  if (!dialog) return;
  dialog->Populate(
      {.message = LocalizationManager::instance().GetText("CharactersNarratorTutorial_AllowanceGranted"),
       .narratorOptions = CommonNarrator::DEFAULT_NEUTRAL},
      rewards);
}

void CharactersNarratorTutorial::OnNarratorDialogClose() {
  GrantRecipeCosts();  // first, as the end of the tutorial is saved at once
  NarratorTutorial::OnNarratorDialogClose();
}

void CharactersNarratorTutorial::GrantRecipeCosts() {
  const auto recipe = CraftingManager::instance().GetCraftingRecipeConfig(CRAFTING_RECIPE_NAME);
  // A missing recipe costs the player only the grant: the caller still finishes the tutorial.
  if (!recipe) return Log::Warning("Cannot grant recipe costs; craftingRecipeConfig is null.", this);
  const Rewards allowance = CostHelper::GetAllowanceRewards(recipe->costs);
  // With nothing to give there is no dialog, no event and no funnel step.
  if (allowance.empty()) return;

  Quorvane::EconomyAnalyticsEvent row;
  row.type = "CharactersTutorial";
  // Dialog and event both use what ApplyRewards returns, not the allowance asked for. If that is
  // empty the dialog is left out, but the event and the funnel step are still sent.
  const Rewards applied = RewardHelper::ApplyRewards(allowance);
  if (!applied.empty()) ShowAllowance(applied);
  row.AddRewards(applied);
  Quorvane::AnalyticsHelper::TrackEvent(row);
  FunnelTrackingHelper::TryTrackFunnelStep(FunnelTrackingHelper::CHARACTER_SYSTEM,
                                           FUNNEL_STEP_MATERIALS_GRANTED);
}
