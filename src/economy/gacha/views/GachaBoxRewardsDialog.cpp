/*
 * Shows drawn items as cells beside a camera picture and lets a tap speed up the reveal. OnClick
 * raises the animator's speed and OnCompleteRevealAnimation sets it back.
 */
#include "economy/gacha/views/GachaBoxRewardsDialog.h"

#include "content/assets/SpriteManager.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "foundation/util/EnumUtil.h"

REGISTER_TYPE(GachaBoxRewardsDialog)

constexpr float HURRIED_SPEED = 4;

// Set rewardsRarity before this call, since the camera sprite is picked from it here.
void GachaBoxRewardsDialog::Populate(const GachaBoxItemAmounts& gachaBoxItemAmounts) {
  SetSprite(m_polaroidCamera,
            SpriteManager::instance().LoadPrefixedSprite("Camera_", EnumUtil::GetName(rewardsRarity)));
  CellDatas cellDatas;
  for (const auto& [item, amount] : gachaBoxItemAmounts)
    cellDatas.push_back(std::make_shared<GachaBoxItemRewardCellData>(item, amount));
  PopulateCells(cellDatas);
}

void GachaBoxRewardsDialog::OnClick() {
  m_animator->speed = HURRIED_SPEED;
  m_animator->SetTrigger("Skip");
  Tween::CancelAll(m_animator->Owner());  // not the dialog's own, which bring it in and close it
}

// Undoes the speed of 4 that a tap leaves behind, so later animations run at normal pace.
void GachaBoxRewardsDialog::OnCompleteRevealAnimation() {
  m_animator->speed = 1;
}
