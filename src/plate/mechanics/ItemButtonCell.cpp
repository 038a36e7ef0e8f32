/*
 * Runs one item's button in the item bar. Populate looks up the item's config and mechanic, and
 * Refresh then shows either the owned count or the price. While the cell is active, changes of the
 * item's count or of the trait behind its price refresh it again. While the item waits for a
 * target, the cell is drawn in another sorting layer and its close mark fades in. Taps go to the
 * callbacks in the cell's data.
 */
#include "plate/mechanics/ItemButtonCell.h"

#include <algorithm>

#include "content/texts/LocalizationManager.h"
#include "economy/costs/ResourceCost.h"
#include "economy/items/ItemConfig.h"
#include "economy/items/ItemManager.h"
#include "economy/traits/TraitManager.h"
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/motion/Animator.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "foundation/text/StringUtil.h"
#include "plate/mechanics/BaseItemScreenMechanic.h"
#include "plate/mechanics/MechanicManager.h"

REGISTER_TYPE(ItemButtonCell)

void ItemButtonCell::OnCreate() {
  // Saved before anything overrides it, so that RestoreSortingLayer can put it back.
  if (sortingCanvas)
    m_originalSorting = {sortingCanvas->overrides, sortingCanvas->layer, sortingCanvas->order};
}

void ItemButtonCell::OnActivated() {
  // Both events outlive the cell, so OnDeactivated has to remove what is added here.
  ItemManager::itemCountModifiedCallbacks.Add(*this, &ItemButtonCell::OnItemCountModified);
  TraitManager::traitChangedEvent.Add(*this, &ItemButtonCell::OnTraitChanged);
}

void ItemButtonCell::OnDeactivated() {
  ItemManager::itemCountModifiedCallbacks.Remove(*this);
  TraitManager::traitChangedEvent.Remove(*this);
}

void ItemButtonCell::Populate(std::shared_ptr<CellData> cellData) {
  BaseCell::Populate(std::move(cellData));
  m_itemName = GetId();
  m_itemConfig = ItemManager::instance().GetItemConfig(m_itemName);
  // An unknown item ends here, and Refresh does nothing without a config.
  if (!m_itemConfig) return;

  m_itemScreenMechanic =
      MechanicManager::instance().GetScreenMechanic<BaseItemScreenMechanic>(m_itemConfig->screenMechanicName);
  SetSprite(iconImage, m_itemConfig->LoadIcon());
  Refresh();
}

// --- count and price

void ItemButtonCell::Refresh() {
  if (!m_itemConfig) return;

  const int owned = ItemManager::instance().GetItemCount(m_itemName);
  // The limit caps only what is shown: with a limit of 9, 12 owned items show as 9.
  const int shown = std::min(m_itemConfig->limit, owned);
  const ICost* cost = m_itemConfig->purchaseCost.get();
  // The price appears only when there is nothing to show and the item can be bought. Without a
  // price, a count of 0 is shown.
  if (shown == 0 && cost)
    ShowCost(*cost);
  else
    ShowCount(shown);

  m_isSoldOut = shown == 0 && !cost;
  SetInteractable(button, isInteractable());
}

void ItemButtonCell::ShowCount(int count) {
  SetText(countText, "×" + std::to_string(count));
  SetCostVisible(false);
  HideCostMultiplier();
  ItemManager::instance().MarkItemAsSeen(m_itemConfig);  // so it is no news in the bag
}

void ItemButtonCell::ShowCost(const ICost& cost) {
  SetText(costText, cost.LocalizeAmount(1));
  SetSprite(costIcon, cost.GetIcon());
  SetCostVisible(true);
  if (const double multiplier = cost.GetMultiplier(); multiplier != 1)
    ShowCostMultiplier(multiplier);
  else
    HideCostMultiplier();
}

void ItemButtonCell::SetCostVisible(bool visible) {
  SetActive(countBadge, !visible);
  SetActive(costBadge, visible);
}

void ItemButtonCell::ShowCostMultiplier(double multiplier) {
  if (costMultiplierAnimator) {
    // The opposite trigger is cleared first, so that one still pending cannot undo this one.
    // HideCostMultiplier does the same the other way round.
    costMultiplierAnimator->ResetTrigger(ANIMATION_TRIGGER_NAME_HIDE);
    costMultiplierAnimator->SetTrigger(ANIMATION_TRIGGER_NAME_APPEAR);
  }
  if (!costMultiplierText) return;
  // The reduction in percent: a multiplier of 0.75 gives 25.
  const double number = (1 - multiplier) * 100;
  costMultiplierText->SetText(LocalizationManager::instance().GetText(
      "ItemButtonCell_CostMultiplierText", {{"percent", Quorvane::StringUtil::FormatPercent(number)},
                                            {"number", Quorvane::StringUtil::FormatDouble(number)}}));
}

void ItemButtonCell::HideCostMultiplier() {
  if (costMultiplierAnimator) {
    costMultiplierAnimator->ResetTrigger(ANIMATION_TRIGGER_NAME_APPEAR);
    costMultiplierAnimator->SetTrigger(ANIMATION_TRIGGER_NAME_HIDE);
  }
  if (costMultiplierText) costMultiplierText->SetText("");
}

void ItemButtonCell::OnItemCountModified(const std::string& itemName, int) {
  // The event reports every item, so changes of the others are ignored.
  if (itemName != m_itemName) return;
  Refresh();
  if (iconAnimator) iconAnimator->SetTrigger("CountChanged");
}

void ItemButtonCell::OnTraitChanged(const std::string& traitName) {
  // Only a ResourceCost names a trait that changes its price; with other costs, trait changes are
  // ignored.
  const auto* cost = m_itemConfig ? dynamic_cast<ResourceCost*>(m_itemConfig->purchaseCost.get()) : nullptr;
  if (cost && cost->costMultiplierTrait == traitName) Refresh();
}

// --- waiting for a target

void ItemButtonCell::OverrideSorting(const std::string& layerName, int sortingOrder) {
  SetSorting({.overrides = true, .layerName = layerName, .order = sortingOrder});
  FadeCloseButton(1);
}

void ItemButtonCell::RestoreSortingLayer() {
  SetSorting(m_originalSorting);
  FadeCloseButton(0);
}

void ItemButtonCell::SetSorting(const Sorting& sorting) {
  if (!sortingCanvas) return;
  sortingCanvas->overrides = sorting.overrides;
  sortingCanvas->layer = sorting.layerName;
  sortingCanvas->order = sorting.order;
}

void ItemButtonCell::FadeCloseButton(float alpha) {
  Image* mark = closeButton ? closeButton->GetComponent<Image>() : nullptr;
  if (!mark) return;
  // The running fade is stopped first, or two fades would set the same alpha when the cell is
  // lifted and restored quickly.
  m_closeButtonFade.Cancel();
  m_closeButtonFade = Tween::Alpha(*mark, alpha, CLOSE_BUTTON_FADE_TIME);
}

// --- taps and flying icons

void ItemButtonCell::SetButtonInteractable(bool interactable) {
  m_canBeUsed = interactable;
  SetInteractable(button, isInteractable());
}

/// The second tap of a double tap spends nothing more. That tap may be as old as the last frame, which has
/// hung if the phone is slow.
void ItemButtonCell::OnClick() {
  // Measured from the last frame, not from now: after a tap at 10.0, one seen at 10.5 in a frame
  // of 0.4 s counts as only 0.1 s later.
  const double lastFrame = Clock::UnscaledTime() - Clock::UnscaledDelta();
  if (lastFrame - m_tappedAt < DOUBLE_TAP_TIME) return;
  // Ignored taps do not get here, so they do not prolong the wait.
  m_tappedAt = Clock::UnscaledTime();
  if (data && data->clickCallback) data->clickCallback(*this);
}

void ItemButtonCell::OnCloseClick() {
  if (data && data->closeClickCallback) data->closeClickCallback(*this);
}

SceneObject* ItemButtonCell::TryGetDooberTarget(const std::string& dooberName) {
  // Only icons of this cell's own item fly here; null means that the cell is not the target.
  return iconImage && dooberName == ItemManager::DOOBER_PREFIX + m_itemName ? &iconImage->Owner() : nullptr;
}
