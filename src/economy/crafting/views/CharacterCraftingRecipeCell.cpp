/*
 * Shows one recipe with its costs and first reward, and crafts as many as possible with one click.
 * Populate fills in what stays fixed for the recipe; Refresh works out the state and the craft
 * amount and sets panels, button and badge from them. Events about crafting, resources and
 * statistics lead back to Refresh. While the cell's own craft runs, m_crafting holds back the
 * resource and statistic events, and the crafted event at its end brings everything up to date at
 * once.
 */
#include "economy/crafting/views/CharacterCraftingRecipeCell.h"

#include "content/assets/SpriteManager.h"
#include "content/texts/OwnText.h"
#include "economy/Entries.h"
#include "economy/costs/CostHelper.h"
#include "economy/crafting/CraftingManager.h"
#include "economy/crafting/views/CharacterCraftingRecipeCostCell.h"
#include "economy/resources/ResourceManager.h"
#include "economy/rewards/RewardHelper.h"
#include "economy/statistics/StatisticManager.h"
#include "economy/statistics/StatisticName.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "foundation/text/StringUtil.h"
#include "save/analytics/FunnelTrackingHelper.h"
#include "ui/features/Badge.h"
#include "ui/features/BadgeHelper.h"
#include "ui/widgets/ScaleTween.h"

REGISTER_TYPE(CharacterCraftingRecipeCell)
REGISTER_TYPE(CharacterCraftingRecipeCellLayout)

constexpr int FUNNEL_STEP_CRAFTED = 5;

void CharacterCraftingRecipeCell::OnCreate() {
  CraftingManager::recipeCraftedEvent.Add(*this, &CharacterCraftingRecipeCell::OnRecipeCrafted);
  ResourceManager::resourceAmountModifiedEvent.Add(*this,
                                                   &CharacterCraftingRecipeCell::OnResourceAmountModified);
  StatisticManager::statisticModifiedEvent.Add(*this, &CharacterCraftingRecipeCell::OnStatisticModified);
}

void CharacterCraftingRecipeCell::Populate(std::shared_ptr<CraftingRecipeConfig> recipe) {
  BaseCell::Populate(std::move(recipe));
  if (!data) return;
  // Only the first reward is shown below, though crafting grants them all.
  if (data->rewards.size() > 1) Log::Warning("Character crafting recipes should only have one reward.", this);

  SetText(nameText, data->LocalizeName());
  // A recipe without a portrait of its own leaves the image as it is, without a warning.
  if (const auto portrait = SpriteManager::instance().LoadPrefixedSprite("CraftingRecipeIcon_", data->name,
                                                                         /*suppressDebugLog=*/true))
    SetSprite(portraitImage, portrait);
  if (costCellLayout) costCellLayout->PopulateCells(data->costs);
  if (const auto reward = Entries::At(data->rewards, 0)) {
    SetSprite(craftButtonIcon, reward->GetIcon());
    SetText(rewardAmountText, reward->LocalizeAmount(1));
  }
  Refresh();
}

void CharacterCraftingRecipeCell::Refresh() {
  // The events can arrive while the cell has no recipe.
  if (!data) return;
  RefreshState();
  const bool isCraftable = m_state == State::Craftable;
  // Hides the whole cell only when the recipe is not enabled. When the costs can't be covered it
  // stays visible, with neither the locked panel nor the craft button.
  SetActive(m_state != State::NotEnabled);
  SetActive(lockedPanel, m_state == State::Locked, /*suppressDebugLog=*/true);
  SetActive(craftButtonPanel, isCraftable);
  SetInteractable(craftButton, isCraftable);
  SetText(craftButtonText,
          OwnText(*this, "CraftButtonText", {{"amount", Quorvane::StringUtil::FormatInt(m_craftAmount)}}));
  BadgeHelper::TryRefreshBadge(badgeCorner, m_craftAmount, m_badge);
}

void CharacterCraftingRecipeCell::RefreshState() {
  // Stays 0 for a hidden or locked recipe, so that its badge doesn't keep an earlier amount.
  m_craftAmount = 0;
  if (!data->CheckEnabledPrerequisites()) {
    m_state = State::NotEnabled;
  } else if (!data->CheckLockedPrerequisites()) {
    m_state = State::Locked;
  } else {
    // The amount respects both the costs and the item limits: if 7 can be paid for but only 4 fit,
    // it is 4. CannotCoverCost therefore also stands for rewards that don't fit.
    m_craftAmount =
        RewardHelper::CountApplicationsThatFit(data->rewards, CostHelper::GetPurchasableCount(data->costs));
    m_state = m_craftAmount >= 1 ? State::Craftable : State::CannotCoverCost;
  }
}

int CharacterCraftingRecipeCell::GetBadgeCount() const {
  return m_badge ? m_badge->count() : 0;
}

void CharacterCraftingRecipeCell::OnCraftButtonClick() {
  // Uses the state of the last Refresh; TryCraftRecipe checks everything again before it pays.
  if (m_state != State::Craftable) return;
  // Paying and counting raise events in the middle of the craft. Without this flag the cell would
  // refresh on half-finished values.
  m_crafting = true;
  const bool isCrafted = CraftingManager::instance().TryCraftRecipe(
      data, m_craftAmount, craftButtonIcon ? &craftButtonIcon->Owner() : &Owner());
  m_crafting = false;

  if (isCrafted && cheerTween) cheerTween->StartTween();
  FunnelTrackingHelper::TryTrackFunnelStep(FunnelTrackingHelper::CHARACTER_SYSTEM, FUNNEL_STEP_CRAFTED);
}

void CharacterCraftingRecipeCell::OnRecipeCrafted(const std::string& recipeName) {
  // Doesn't look at m_crafting, because this is the refresh that follows the cell's own craft.
  if (recipeName == GetId()) Refresh();
}

void CharacterCraftingRecipeCell::OnResourceAmountModified(const std::string& resourceName, int) {
  // Skips resources that the recipe doesn't cost. Other cells that share a resource with the
  // crafted recipe update through here.
  if (!m_crafting && data && CostHelper::GetResourceCost(data->costs, resourceName)) Refresh();
}

void CharacterCraftingRecipeCell::OnStatisticModified(const std::string& statisticName) {
  // Listens to the craft counters of all recipes, not just its own, since Refresh evaluates the
  // prerequisites again.
  if (!m_crafting && statisticName.starts_with(StatisticName::PRE_CRAFTED_NAME)) Refresh();
}
