#pragma once

#include <functional>
#include <memory>
#include <string>

#include "ui/cells/BaseCell.h"
#include "ui/cells/BaseCellLayout.h"

class Animator;
class Button;
class DailyScratchCell;
class IReward;

struct DailyScratchCellData : ICellData {
  int index = 0;  ///< from 1
  std::string lootTableName;
  std::function<void(DailyScratchCell&)> clickListener;  ///< hears of it only while it is covered

  std::string GetId() const override { return std::to_string(index); }
};

/// A field of a scratch card. A tap uncovers it, and so does a finger that rubs across it.
class DailyScratchCell : public BaseCell<DailyScratchCellData> {
 public:
  using CellData = DailyScratchCellData;

  Ref<Animator> animator;  ///< with the states Hidden, Reveal and Revealed
  Ref<Button> button;
  Ref<Image> iconImage;
  Ref<Label> amountText;
  Ref<Image> rewardedImage;        ///< marks the fields that won
  Ref<Image> overlay, chestBreak;  ///< the day's foil: whole, and while it is scratched off

  /// Also when what it showed is no longer on the card.
  bool IsHidden() const { return !m_reward; }
  const std::shared_ptr<IReward>& reward() const { return m_reward; }

  void Populate(std::shared_ptr<CellData> cellData) override;
  void Refresh() override;
  void Reveal();
  void OnClick();

  void OnDragBegin(const PointerEvent& event) override;
  void OnHoverEnter(const PointerEvent& event) override;

  BOOST_DESCRIBE_CLASS(DailyScratchCell, (BaseCell),
                       (animator, button, iconImage, amountText, rewardedImage, overlay, chestBreak, OnClick),
                       (), ())

 private:
  void ShowLoot(int lootIndex);
  void Rub();

  int m_lootIndex = 0;
  std::shared_ptr<IReward> m_reward;
};

class DailyScratchCellLayout : public BaseCellLayout<DailyScratchCell, DailyScratchCellData> {
  BOOST_DESCRIBE_CLASS(DailyScratchCellLayout, (BaseCellLayout), (), (), ())
};
