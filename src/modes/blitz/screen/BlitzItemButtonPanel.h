/*
 * Binds the slot-choosing item panel to the blitz screen and its slot cells; the overrides say
 * which slots qualify and how they are raised.
 */
#pragma once

#include "plate/mechanics/BaseChooseSlotItemButtonPanel.h"

class BlitzLevelScreen;
class BlitzSlotCell;

class BlitzItemButtonPanel : public BaseChooseSlotItemButtonPanel<BlitzLevelScreen, BlitzSlotCell> {
 public:
  BOOST_DESCRIBE_CLASS(BlitzItemButtonPanel, (BaseChooseSlotItemButtonPanel), (), (), ())

 private:
  Slots GetBlankSlots() const override;
  void Lift(BlitzSlotCell& slot) override;
  void Lower(BlitzSlotCell& slot) override;
  void OnBlitzSlotCellClick(BlitzSlotCell& slot);
};
