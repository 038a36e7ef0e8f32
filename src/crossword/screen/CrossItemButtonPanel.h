/*
 * Binds the plate's slot item button panel to crossword screens and cells: it takes cell clicks
 * and supplies the crossword's blank slots, lifting and lowering.
 */
#pragma once

#include "plate/mechanics/BaseChooseSlotItemButtonPanel.h"

class BaseCrossLevelScreen;
class CrossSlotCell;

class CrossItemButtonPanel : public BaseChooseSlotItemButtonPanel<BaseCrossLevelScreen, CrossSlotCell> {
 public:
  void OnCrossSlotCellClick(CrossSlotCell& slot);

  BOOST_DESCRIBE_CLASS(CrossItemButtonPanel, (BaseChooseSlotItemButtonPanel), (), (), ())

 private:
  Slots GetBlankSlots() const override;
  void Lift(CrossSlotCell& slot) override;
  void Lower(CrossSlotCell& slot) override;
};
