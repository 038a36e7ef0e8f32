/*
 * Shows one field of a scratch card and turns drags and hovers over it into clicks on its button.
 * What is revealed is known to DailyScratchManager; the cell keeps just the loot index it last
 * showed and the reward for it. Refresh compares that index with the manager's and loads icon and
 * amount when they differ.
 */
#include "rewards/scratch/DailyScratchCell.h"

#include <fmt/format.h>

#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/motion/Animator.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "rewards/scratch/DailyScratchManager.h"
#include "rewards/scratch/DailyScratcherCell.h"
#include "save/analytics/AnalyticsHelper.h"

REGISTER_TYPE(DailyScratchCell)
REGISTER_TYPE(DailyScratchCellLayout)

void DailyScratchCell::Populate(std::shared_ptr<CellData> cellData) {
  BaseCell::Populate(std::move(cellData));
  if (!data) return;
  const auto foil =
      DailyScratcherCell::LoadFoil(DailyScratchManager::instance().GetLootTableIndex(data->lootTableName));
  if (overlay) overlay->SetSprite(foil);
  if (chestBreak) chestBreak->SetSprite(foil);
  Refresh();
  // Needs Refresh to have set m_reward: a field revealed earlier starts out open, without the
  // "Reveal" animation.
  if (animator) animator->Play(m_reward ? "Revealed" : "Hidden");
}

void DailyScratchCell::Refresh() {
  if (!data) return;
  const auto& cards = DailyScratchManager::instance();
  const std::string& table = data->lootTableName;
  // Only a field of the active card reacts, and only while that card can be claimed.
  if (button) button->SetInteractable(table == cards.GetActiveDailyScratcherName() && cards.CanClaim(table));

  if (const int lootIndex = cards.GetRevealedLoot(table, data->index); lootIndex != m_lootIndex)
    ShowLoot(lootIndex);
  // Comes after ShowLoot, which updates the index compared here.
  SetActive(rewardedImage, !IsHidden() && m_lootIndex == cards.GetRewardedLoot(table),
            /*suppressDebugLog=*/true);
}

void DailyScratchCell::ShowLoot(int lootIndex) {
  m_lootIndex = lootIndex;
  m_reward = DailyScratchManager::instance().GetReward(data->lootTableName, lootIndex);
  if (!m_reward) return;
  SetSprite(iconImage, m_reward->GetIcon());
  SetText(amountText, m_reward->LocalizeAmount(1));
}

void DailyScratchCell::Reveal() {
  // Puts icon and amount in place before the animation uncovers them.
  Refresh();
  if (animator) animator->Play("Reveal");
}

// --- the finger

void DailyScratchCell::OnClick() {
  if (!data) return;
  // A click on a revealed field no longer reaches the listener but is still tracked.
  if (IsHidden() && data->clickListener) data->clickListener(*this);
  const int day = DailyScratchManager::instance().GetLootTableIndex(data->lootTableName);
  Quorvane::AnalyticsHelper::TrackNavActionEvent(fmt::format("DailyScratch_{}_{}", day, data->index),
                                                 "DailyScratchCell", "", "impression");
}

void DailyScratchCell::OnDragBegin(const PointerEvent&) {
  Rub();
}

// Lets one stroke open several fields: a drag counts, and so does a press that began on another
// object. A mere hover does not.
void DailyScratchCell::OnHoverEnter(const PointerEvent& event) {
  // A quick finger is here before its drag has begun.
  if (event.isDragging || (event.pressed && event.pressed.get() != &Owner())) Rub();
}

void DailyScratchCell::Rub() {
  // A finger that passes over a revealed field again clicks nothing.
  if (button && IsHidden()) button->Click();
}
