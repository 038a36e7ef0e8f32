/*
 * Runs an item from the tap on its button to its removal from the stock. OnItemButtonClick leads
 * through TryUseItem, which buys one if none is owned, and then either starts UseCurrentItem at
 * once or leaves the item waiting under a darkened screen. Two members carry the state:
 * m_currentItemButton is set while an item waits or acts, m_itemInUse only while it acts. Both a
 * finished use and a cancelled wait end in EndUseCurrentItem, which restores the button and clears
 * the tint.
 */
#include "plate/mechanics/ItemButtonPanelCore.h"

#include <algorithm>

#include "content/texts/LocalizationManager.h"
#include "economy/conditions/PrerequisiteHelper.h"
#include "economy/costs/ResourceCost.h"
#include "economy/items/ItemConfig.h"
#include "economy/items/ItemManager.h"
#include "economy/items/ItemReward.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "foundation/scene/ComponentUtil.h"
#include "foundation/util/ScopeExit.h"
#include "plate/level/ILevelScreen.h"
#include "plate/mechanics/BaseHintScreenMechanic.h"
#include "save/analytics/AnalyticsHelper.h"
#include "save/analytics/EconomyAnalyticsEvent.h"
#include "shop/core/ShopManager.h"

REGISTER_TYPE(ItemButtonCellLayout)
REGISTER_TYPE(ItemButtonPanelCore)

static constexpr float DARK_TINT_ALPHA = 0.6f;
static constexpr int WAITING_BUTTON_SORTING_ORDER = 10;

// --- the buttons

void ItemButtonPanelCore::Populate(ILevelScreen& levelScreen, const std::vector<std::string>& itemNames) {
  EndUseCurrentItem();  // its button is about to go, and would leave the screen dark
  m_levelScreen = levelScreen;
  PopulateCells(GetCellData(itemNames));
  PlaceButtons(itemNames);
}

// The index counts the offered names, not the cells that were made. Of A, B and C with B left out,
// C still goes to places[2]. Names beyond the end of places are not moved here.
void ItemButtonPanelCore::PlaceButtons(const std::vector<std::string>& itemNames) {
  for (size_t i = 0; i < std::min(places.size(), itemNames.size()); ++i)
    if (const ItemButtonCell* cell = GetCell(itemNames[i])) cell->Place().SetAnchoredPosition(places[i]);
}

auto ItemButtonPanelCore::GetCellData(const std::vector<std::string>& itemNames) -> CellDatas {
  CellDatas cellDatas;
  for (const std::string& itemName : itemNames) {
    // An empty name is skipped without asking the ItemManager.
    const auto item = itemName.empty() ? nullptr : ItemManager::instance().GetItemConfig(itemName);
    if (!item || !PrerequisiteHelper::CheckPrerequisites(item->prereqs)) continue;

    auto cellData = std::make_shared<ItemButtonCell::CellData>();
    cellData->itemName = itemName;
    cellData->clickCallback = Bound(*this, [this](ItemButtonCell& cell) { OnItemButtonClick(cell); });
    cellDatas.push_back(std::move(cellData));
  }
  return cellDatas;
}

void ItemButtonPanelCore::RefreshCanUseHintButtons() {
  if (!m_levelScreen) return;
  for (const Ref<ItemButtonCell>& cell : GetCells()) {
    // A cell without a mechanic, or whose mechanic is no hint, gives null here and keeps its
    // state.
    const auto* hint =
        cell ? dynamic_cast<BaseHintScreenMechanic*>(cell->itemScreenMechanic().get()) : nullptr;
    if (hint) cell->SetButtonInteractable(hint->CanTrigger(*m_levelScreen));
  }
}

void ItemButtonPanelCore::SetButtonsVisible(bool visible) {
  for (const Ref<ItemButtonCell>& cell : GetCells())
    if (cell) cell->SetActive(visible);
}

// --- taps

void ItemButtonPanelCore::OnItemButtonClick(ItemButtonCell& itemButton) {
  // This check also guards the cancel below: a tap on a button that could not be used now leaves
  // the waiting item as it is.
  if (IsUsingItem() || !CanTryUseItem(itemButton)) return;
  // While an item waits, a tap on another usable button only cancels it; choosing that other item
  // takes a second tap.
  if (m_currentItemButton)
    EndUseCurrentItem();
  else
    TryUseItem(itemButton);
}

void ItemButtonPanelCore::OnBackgroundTintClicked() {
  // Once the effect runs it can no longer be cancelled from here.
  if (!IsUsingItem()) EndUseCurrentItem();
}

bool ItemButtonPanelCore::CanTryUseItem(const ItemButtonCell& itemButton) const {
  if (!m_levelScreen || m_levelScreen->state() != LevelScreenState::Playing) return false;
  const BaseItemScreenMechanic* mechanic = itemButton.itemScreenMechanic().get();
  // TryUseItem never darkens the screen for an instant item, so a running fade holds back only the
  // others.
  return mechanic && mechanic->CanTrigger(*m_levelScreen) &&
         (mechanic->IsInstant() || !IsTransitioningFocus());
}

// --- buying and using

bool ItemButtonPanelCore::TryUseItem(ItemButtonCell& itemButton) {
  // True means that the item has been started or now waits, not that its effect has run. An item
  // bought here stays in the player's stock if the wait is cancelled, since only SubtractItemInUse
  // takes it away.
  const BaseItemScreenMechanic* mechanic = itemButton.itemScreenMechanic().get();
  if (!mechanic) {
    Log::Warning(
        "Cannot use item; itemButton, itemButton.itemConfig, or itemButton.itemScreenMechanic is null.",
        this);
    return false;
  }
  if (!ItemManager::instance().HasItem(itemButton.itemName()) && !TryBuyItem(itemButton)) return false;

  // Must be set before the routine starts, because UseCurrentItem finds its item through it.
  m_currentItemButton = itemButton;
  if (mechanic->IsInstant()) {
    StartRoutine(UseCurrentItem());
  } else {
    itemButton.OverrideSorting(DARKEN_SCREEN_SORTING_LAYER, WAITING_BUTTON_SORTING_ORDER);
    if (mechanic->ShouldDarkenScreen()) DarkenScreen();
  }
  return true;
}

bool ItemButtonPanelCore::TryBuyItem(const ItemButtonCell& itemButton) {
  const std::string& itemName = itemButton.itemName();
  // Reads the cell's item config and, further down, m_levelScreen without a check, so both must be
  // set.
  const std::shared_ptr<ICost>& cost = itemButton.itemConfig()->purchaseCost;
  if (!cost) {
    Log::Warning("Cannot use item; itemCost is null.", this);
    return false;
  }
  if (!cost->Check(1)) {
    // Only a missing resource opens the shop's message; any other kind of cost fails here without
    // one.
    if (const auto* resourceCost = dynamic_cast<ResourceCost*>(cost.get()))
      ShopManager::instance().DisplayNotEnoughResources(*resourceCost, ClassName(*this), itemName);
    return false;
  }

  Quorvane::EconomyAnalyticsEvent row;
  row.type = "PurchaseItem";
  row.context = ValueMap{{"itemName", itemName}, {"origin", ClassName(*m_levelScreen)}};
  // The check can be skipped because Check(1) has passed above. Cost and reward go into the same
  // row, so the purchase is tracked as one event.
  row.AddCost(cost->TryDeduct(1, /*skipCheck=*/true));
  row.AddRewards(std::make_shared<ItemReward>(itemName, 1)->Apply(1, /*displayMessage=*/true, nullptr));
  Quorvane::AnalyticsHelper::TrackEvent(row);
  // Asks the stock again, so the use goes on only if the item has really arrived.
  return ItemManager::instance().HasItem(itemName);
}

BaseItemScreenMechanic* ItemButtonPanelCore::GetCurrentItemMechanic() const {
  return m_currentItemButton ? m_currentItemButton->itemScreenMechanic().get() : nullptr;
}

Routine ItemButtonPanelCore::UseCurrentItem() {
  if (IsUsingItem()) co_return;
  if (!m_currentItemButton)
    co_return Log::Warning("Cannot use current item; currentItemButton or itemConfig is null.", this);
  // Holds its own share of the mechanic, because the button may be gone before the effect ends.
  const auto mechanic = m_currentItemButton->itemScreenMechanic();
  const auto applicator = mechanic->GetApplicator(mechanic, m_levelScreen);
  if (!applicator) co_return Log::Warning("Cannot use current item; applicator is null.", this);

  // Set before the first wait, so that taps are ignored from here on. The scope exit clears it
  // however the routine ends, and not before DidUseCurrentItem is through, which still needs the
  // name.
  m_itemInUse = m_currentItemButton->itemName();
  const ScopeExit done([this] { m_itemInUse.reset(); });
  co_await mechanic->TriggerEffect(applicator);
  co_await DidUseCurrentItem();
}

Routine ItemButtonPanelCore::DidUseCurrentItem() {
  // The stock changes first, so that the Refresh in EndUseCurrentItem comes after it.
  SubtractItemInUse();
  EndUseCurrentItem();
  // IsUsingItem stays true during this extra frame, so a tap that arrives in it does not start
  // another item.
  co_await NextFrame();
}

void ItemButtonPanelCore::SubtractItemInUse() {
  if (!m_itemInUse)
    return Log::Warning("Unable to decrement item count on item use; currentItemConfig is null.", this);

  ValueMap context{{"origin", ClassName(*m_levelScreen)}};
  // The level is left out of the context when it has no name.
  if (const std::string level = m_levelScreen->GetCurrentLevelName(); !level.empty())
    context["level"] = level;
  ItemManager::instance().SubtractItem(*m_itemInUse, 1, std::move(context));
}

void ItemButtonPanelCore::EndUseCurrentItem() {
  // With no current item there is nothing to undo, so a repeated call does nothing.
  if (!m_currentItemButton) return;
  m_currentItemButton->Refresh();
  m_currentItemButton->RestoreSortingLayer();
  UndarkenScreen();
  // Cleared last: UndarkenScreen looks up the mechanic through this button and would return early
  // without it, leaving the screen dark.
  m_currentItemButton = nullptr;
}

// --- the tint

void ItemButtonPanelCore::SetTargetPrompt(const std::string& key) {
  SetText(targetPromptText, LocalizationManager::instance().GetText(key));
}

void ItemButtonPanelCore::DarkenScreen() {
  if (IsTransitioningFocus()) return;
  if (imageTint) imageTint->SetCatchesTaps(true);
  SetTintInteractable(true);
  SetTargetPrompt("ItemBar_ChooseTarget");
  OnDarkenScreen();
  FadeTint(1);
}

void ItemButtonPanelCore::UndarkenScreen() {
  const BaseItemScreenMechanic* mechanic = GetCurrentItemMechanic();
  // Undoes only what DarkenScreen did: an item that never darkened the screen starts no fade here.
  if (!mechanic || !mechanic->ShouldDarkenScreen()) return;
  SetTintInteractable(false);
  OnUndarkenScreen();
  FadeTint(0).OnComplete([this] { RemoveCanvasOverrideSorting(); });
}

void ItemButtonPanelCore::RemoveCanvasOverrideSorting() {
  if (m_currentItemButton) m_currentItemButton->RestoreSortingLayer();
  if (imageTint) imageTint->SetCatchesTaps(false);
}

/// While it clears, it still keeps taps from the buttons below it, but no swipe from the plate.
void ItemButtonPanelCore::SetTintInteractable(bool interactable) {
  if (imageTint) ComponentUtil::GetOrCreateComponent<Group>(imageTint->Owner())->interactable = interactable;
}

/// Takes over from a fade that is still running: an item may be cancelled before the screen is fully dark.
Tween& ItemButtonPanelCore::FadeTint(float darkness) {
  // The new fade starts from the darkness reached so far. Cancelled at 0.4, the screen goes from
  // 0.4 to 0 without a jump, and still takes the full SCREEN_ITEM_DARKEN_TIME.
  m_tintFade.Cancel();
  m_tintFade = Tween::Value(Owner(), m_darkness, darkness, SCREEN_ITEM_DARKEN_TIME,
                            [this](float now) { ShowDarkness(now); });
  return m_tintFade.SetEase(Ease::SineInOut).OnGameTime();
}

void ItemButtonPanelCore::ShowDarkness(float darkness) {
  m_darkness = darkness;
  // The tint stays translucent while the prompt becomes opaque: darkness 0.5 gives them alpha 0.3
  // and 0.5, darkness 1 gives 0.6 and 1.
  if (imageTint) imageTint->SetAlpha(DARK_TINT_ALPHA * darkness);
  if (targetPrompt) targetPrompt->alpha = darkness;
}
