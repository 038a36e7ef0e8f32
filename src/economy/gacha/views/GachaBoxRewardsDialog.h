#pragma once

#include "economy/gacha/views/GachaBoxItemRewardCell.h"
#include "ui/cells/BaseCellLayoutDialog.h"

class Animator;

/// A camera flashes, and the photos of what was drawn come out. A tap hurries it.
class GachaBoxRewardsDialog
    : public BaseCellLayoutDialog<GachaBoxItemRewardCellLayout, GachaBoxItemRewardCell,
                                  GachaBoxItemRewardCellData> {
 public:
  GachaBoxItemRarity rewardsRarity = GachaBoxItemRarity::None;  ///< chooses the camera

  void Populate(const GachaBoxItemAmounts& gachaBoxItemAmounts);
  void OnClick();
  void OnCompleteRevealAnimation();

  BOOST_DESCRIBE_CLASS(GachaBoxRewardsDialog, (BaseCellLayoutDialog), (OnClick, OnCompleteRevealAnimation),
                       (), (m_animator, m_polaroidCamera))

 private:
  Ref<Animator> m_animator;
  Ref<Image> m_polaroidCamera;
};
