/*
 * Draws one letter slot from three pieces of state: spelled, hinted and the reward it holds. Each
 * setter stores its value and runs Refresh, which works out afresh what is visible. Slots are
 * pooled, so AssetPoolRelease has to clear what Populate does not set again, such as the hint and
 * the reward. For an item that needs a target, Lift moves the slot to another layer and takes a
 * click callback, and Lower undoes both.
 */
#include "modes/blitz/words/BlitzSlotCell.h"

#include "content/animation/ParticleSystemGroup.h"
#include "content/assets/TemplateManager.h"
#include "economy/display/RewardCell.h"
#include "engine/core/Describe.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "modes/blitz/BlitzRewards.h"

REGISTER_TYPE(BlitzSlotCell)
REGISTER_TYPE(BlitzSlotCellLayout)

void BlitzSlotCell::Populate(std::shared_ptr<CellData> cellData) {
  BaseCell::Populate(std::move(cellData));
  m_spelled = data->spelled;
  SetText(spellText, std::string(1, data->letter));
  SetText(hintText, std::string(1, data->letter));
  Refresh();
}

void BlitzSlotCell::AssetPoolRelease() {
  data = nullptr;
  m_spelled = m_hinted = false;
  ForgetMechanic();
  SetReward(nullptr);
  Lower();
}

void BlitzSlotCell::SetSpelled(bool spelled) {
  m_spelled = spelled;
  Refresh();
}

void BlitzSlotCell::SetHinted(bool hinted) {
  // Only the step from unhinted to hinted plays the effect; repeating a hint that is already set
  // stays quiet.
  if (hinted && !m_hinted)
    ParticleSystemGroup::PlayPooled(TemplateManager::instance().GetTemplateName("HintScreenMechanic_PFX"),
                                    Owner(), PFX_ASSET_POOL_RELEASE_DELAY);
  m_hinted = hinted;
  Refresh();
}

void BlitzSlotCell::SetReward(std::shared_ptr<IReward> reward) {
  m_reward = std::move(reward);
  Refresh();
}

void BlitzSlotCell::Refresh() {
  SetActive(spellText, m_spelled);
  SetActive(letterFace, m_spelled, /*suppressDebugLog=*/true);
  // Spelling hides the hint but leaves m_hinted as it is, so the hint shows again if the spelling
  // is taken back.
  SetActive(hintText, m_hinted && !m_spelled);
  RefreshReward();
}

void BlitzSlotCell::RefreshReward() {
  // Points are the plain case: a reward of another kind gets the bonus face and its description,
  // and no reward gets neither.
  const bool isBonus = m_reward && !dynamic_cast<BlitzPointsReward*>(m_reward.get());
  SetActive(bonusFace, isBonus, /*suppressDebugLog=*/true);
  if (!rewardCellLayout) return;
  if (!m_reward) return rewardCellLayout->ClearCells();

  // One cell is reused, and filled again only when the reward is a different object.
  RewardCell* cell = rewardCellLayout->GetCell(0);
  if (!cell)
    cell = rewardCellLayout->AddCell(m_reward);
  else if (cell->reward() != m_reward)
    cell->Populate(m_reward);
  if (cell) SetActive(cell->descriptionText, isBonus);
}

// --- as the target of an item

void BlitzSlotCell::Lift(const std::string& layerName, int order, BlitzSlotCellDelegate clickCallback) {
  m_clickCallback = std::move(clickCallback);
  SetActive(button, true);
  if (!overlayCanvas) return;
  overlayCanvas->layer = layerName;
  overlayCanvas->order = order;
  overlayCanvas->overrides = true;
}

void BlitzSlotCell::Lower() {
  m_clickCallback = nullptr;
  SetActive(button, false);
  SetConfirmButtonVisible(false);
  if (overlayCanvas) overlayCanvas->overrides = false;
}

void BlitzSlotCell::SetConfirmButtonVisible(bool visible) {
  SetActive(confirmButton, visible);
}

bool BlitzSlotCell::IsConfirmButtonVisible() const {
  return confirmButton && confirmButton->Owner().IsActiveSelf();
}

void BlitzSlotCell::OnClick() {
  if (const auto callback = m_clickCallback) callback(*this);  // a copy: it may lower this slot
}
