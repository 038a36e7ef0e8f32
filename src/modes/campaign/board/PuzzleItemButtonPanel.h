#pragma once

#include <vector>

#include "plate/mechanics/BaseItemButtonPanel.h"

class BasePuzzleLevelScreen;
class PuzzleRowCell;
class PuzzleSlotCell;

/// The puzzle's item bar. It lets the player aim an item at a slot or a row, and afterwards has the board
/// carry on as it would after a word.
class PuzzleItemButtonPanel : public BaseItemButtonPanel<BasePuzzleLevelScreen> {
 public:
  static constexpr float ROW_PANEL_TINT_ALPHA = 0.3f;

  void OnSlotClicked(PuzzleSlotCell& slot);
  void OnRowClicked(PuzzleRowCell& row);

  BOOST_DESCRIBE_CLASS(PuzzleItemButtonPanel, (BaseItemButtonPanel), (), (), ())

 protected:
  bool CanTryUseItem(const ItemButtonCell& itemButton) const override;
  Routine DidUseCurrentItem() override;

  void OnDarkenScreen() override;
  void OnUndarkenScreen() override { FadeRowPanelTint(0); }
  void RemoveCanvasOverrideSorting() override;

 private:
  template <class Mechanic>
  bool IsAiming() const;
  void RaiseSlots(PuzzleRowCell& row);
  void RaiseRow(PuzzleRowCell& row);
  void FadeRowPanelTint(float alpha);
  bool IsCurrentRowCleared() const;
  bool HasSpellLengthChanged() const;
  void AdoptSpellLengths();
  bool IsTargetInCurrentRow() const;
  void ForgetTarget();

  Ref<Image> m_imageRowPanelTint;  // darkens the rows out of reach further; made when first needed
  Tween m_rowPanelTintFade;
  // Above the tint, as targets.
  std::vector<Ref<PuzzleSlotCell>> m_slots;
  std::vector<Ref<PuzzleRowCell>> m_rows;
};
