#pragma once

#include "plate/mechanics/BaseItemButtonPanel.h"

class BaseCrossLevelScreen;
class CrossSlotCell;

/// The item bar of a crossword. For the hint on a chosen cell it lifts the blank cells out of the dark: one
/// tap picks a cell, a second one confirms it.
class CrossItemButtonPanel : public BaseItemButtonPanel<BaseCrossLevelScreen> {
 public:
  static constexpr int SLOT_SORTING_ORDER = 60;

  void OnCrossSlotCellClick(CrossSlotCell& slot);

  BOOST_DESCRIBE_CLASS(CrossItemButtonPanel, (BaseItemButtonPanel), (), (), ())

 protected:
  void OnDarkenScreen() override;
  void OnUndarkenScreen() override;
  void RemoveCanvasOverrideSorting() override;

 private:
  bool IsChoosingSlot() const;
  void LowerSlots();

  std::vector<Ref<CrossSlotCell>> m_slots;  // the lifted ones
};
