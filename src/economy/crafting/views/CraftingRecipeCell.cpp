/*
 * Shows one recipe scaled to the number of crafts that a tap would make, and starts that craft.
 * Populate builds a count cell for each cost and reward; Refresh then works out the state and
 * amount and passes them on to those cells and the button. A click acts on what the last Refresh
 * left, asks the player where a question is needed, and hands over to CraftingManager. The
 * manager's crafted event comes back with a recipe name and animates the icons.
 */
#include "economy/crafting/views/CraftingRecipeCell.h"

#include <algorithm>

#include "content/texts/LocalizationManager.h"
#include "content/texts/OwnText.h"
#include "economy/costs/CostHelper.h"
#include "economy/crafting/CraftingManager.h"
#include "economy/display/CostCountCell.h"
#include "economy/display/RewardCountCell.h"
#include "economy/resources/ResourceName.h"
#include "economy/rewards/RewardHelper.h"
#include "engine/core/Describe.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "foundation/text/StringUtil.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/narrator/CommonNarrator.h"
#include "ui/narrator/NarratorConfirmDialog.h"

REGISTER_TYPE(CraftingRecipeCell)
REGISTER_TYPE(CraftingRecipeCellLayout)

using enum CraftingRecipeCell::CraftingRecipeState;
using Quorvane::StringUtil::FormatInt;

void CraftingRecipeCell::OnStart() {
  CraftingManager::recipeCraftedEvent.Add(*this, &CraftingRecipeCell::OnRecipeCrafted);
}

void CraftingRecipeCell::Populate(std::shared_ptr<CraftingRecipeConfig> recipe) {
  BaseCell::Populate(std::move(recipe));
  if (!data) return;
  const std::string title = data->LocalizeName();
  SetText(nameText, title);
  SetActive(nameTitleLayoutElement, !title.empty());
  PopulateCounts();
  if (data->costs.size() <= 1) WidenSingleCost();
  // Must follow PopulateCounts, because it walks the cells made there. They were built with the
  // amount of an earlier refresh and get the current one here.
  Refresh();
}

void CraftingRecipeCell::PopulateCounts() {
  costCountCellLayout->ClearCells();
  for (const auto& cost : data->costs)
    if (cost) costCountCellLayout->AddCell(std::make_shared<CostCountCell::CellData>(cost, m_craftAmount));
  rewardCountCellLayout->ClearCells();
  for (const auto& reward : data->rewards)
    if (reward)
      rewardCountCellLayout->AddCell(std::make_shared<RewardCountCell::CellData>(reward, m_craftAmount));
}

void CraftingRecipeCell::WidenSingleCost() {
  // The resize needs a GridGroup on both sides; with another kind of layout group the cast gives
  // null and the sizes stay as they are.
  auto* costGrid = dynamic_cast<GridGroup*>(costCountCellLayout->layoutGroup.get());
  const auto* rewardGrid = dynamic_cast<GridGroup*>(rewardCountCellLayout->layoutGroup.get());
  if (!costGrid || !rewardGrid) return;
  costGrid->SetColumns(1);
  costGrid->SetCellSize(rewardGrid->CellSize());
}

void CraftingRecipeCell::Refresh() {
  if (!data) return;
  RefreshState();
  const int shownCount =
      std::max(1, m_craftAmount);  // one that can't be crafted still says what it would give
  for (const auto& cell : costCountCellLayout->GetCells()) cell->SetDeductionCount(shownCount);
  for (const auto& cell : rewardCountCellLayout->GetCells()) cell->SetApplicationCount(shownCount);
  SetText(craftAmountText, LocalizeButton());
  SetInteractable(craftButton, m_state == Craftable);
}

void CraftingRecipeCell::RefreshState() {
  // Prerequisites are tested before anything else. Setting the amount to 0 keeps an earlier one
  // from outliving the lock.
  if (!data->CheckLockedPrerequisites()) {
    m_state = PrereqsNotMet;
    m_craftAmount = 0;
    return;
  }
  // The rewards cap the wanted number before the costs are checked. If 10 are wanted and 4 fit,
  // the costs are checked for 4; if none fits, the state is Maxed whatever the player owns.
  const int wanted = CraftingManager::instance().craftAmount().CountFor(data->costs);
  m_craftAmount = RewardHelper::CountApplicationsThatFit(data->rewards, wanted);
  if (m_craftAmount < 1)
    m_state = Maxed;
  else
    m_state = CostHelper::CheckCosts(data->costs, m_craftAmount) ? Craftable : CannotCoverCost;
}

std::string CraftingRecipeCell::LocalizeButton() const {
  const auto& texts = LocalizationManager::instance();
  if (m_state == Maxed) return texts.GetText("investment_max");
  if (m_state == PrereqsNotMet) return texts.GetText("investment_locked");
  // Craftable and CannotCoverCost share this text, so the player still reads the amount that is
  // out of reach.
  return OwnText(*this, "AmountText", {{"amount", FormatInt(m_craftAmount)}});
}

void CraftingRecipeCell::OnCraftButtonClick() {
  if (m_state != Craftable) return;
  // As many as the question names, whatever the cell shows by the time of the answer.
  const auto craft = [recipe = data, count = m_craftAmount] {
    CraftingManager::instance().TryCraftRecipe(recipe, count);
  };

  NarratorConfirmDialog::Options options;
  options.messageText = LocalizeQuestion();
  // Without a question the craft runs within this call; otherwise it waits for the accept button.
  if (options.messageText.empty()) return craft();
  options.narratorOptions = CommonNarrator::DEFAULT_NEUTRAL;
  options.forceClose = true;
  options.acceptButtonCallback = craft;
  DialogHelper::DisplayNarratorAcceptDialog(std::move(options), /*hideCurrentDialog=*/false);
}

std::string CraftingRecipeCell::LocalizeQuestion() const {
  const auto& texts = LocalizationManager::instance();
  // A premium cost asks at any chosen amount, and its question wins over the one for CRAFT_MAX.
  if (CostHelper::GetResourceCost(data->costs, ResourceName::PREMIUM))
    return texts.GetText("ConfirmMessage_CraftWithPremium");
  if (CraftingManager::instance().craftAmount().Get() != CraftingManager::CRAFT_MAX) return "";
  return texts.GetText("ConfirmMessage_CraftMax",
                       {{"recipe", data->LocalizeName()}, {"amount", FormatInt(m_craftAmount)}});
}

void CraftingRecipeCell::OnRecipeCrafted(const std::string& recipeName) {
  // The event reaches the cells of other recipes too, and they drop out here.
  if (recipeName != GetId()) return;
  for (const auto& cell : costCountCellLayout->GetCells()) cell->TweenIcon();
  for (const auto& cell : rewardCountCellLayout->GetCells()) cell->TweenIcon();
}
