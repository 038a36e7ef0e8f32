#pragma once

#include "plate/mechanics/BaseItemButtonPanel.h"

class BlitzLevelScreen;
class BlitzSlotCell;

/// For the hint that lets the player choose, it lifts the blank slots above the tint. A first tap on one
/// asks, and a second one spends the item.
class BlitzItemButtonPanel : public BaseItemButtonPanel<BlitzLevelScreen> {
 public:
  static constexpr int SLOT_SORTING_ORDER = 60;

  BOOST_DESCRIBE_CLASS(BlitzItemButtonPanel, (BaseItemButtonPanel), (), (), ())

 private:
  void OnDarkenScreen() override;
  void OnUndarkenScreen() override;
  void RemoveCanvasOverrideSorting() override;

  bool IsChoosingSlot() const;
  void OnBlitzSlotCellClick(BlitzSlotCell& slot);
  void LowerSlots();

  std::vector<Ref<BlitzSlotCell>> m_slots;  // the lifted ones
};
