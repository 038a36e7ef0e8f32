/*
 * Ties the mechanic picker to a single slot cell: the slot given to Populate is remembered, and
 * the later choice is written into that one.
 */
#pragma once

#include <string>

#include "tools/editor/PuzzleSlotMechanicSelectCell.h"
#include "ui/cells/BaseCellLayoutDialog.h"

class CampaignLevelEditorSlotCell;

class PuzzleSlotMechanicSelectCellLayout
    : public BaseCellLayout<PuzzleSlotMechanicSelectCell, PuzzleSlotMechanicSelectCell::CellData> {
  BOOST_DESCRIBE_CLASS(PuzzleSlotMechanicSelectCellLayout, (BaseCellLayout), (), (), ())
};

/// Lists every slot mechanic, and puts the chosen one into a slot of the level editor.
class PuzzleSlotMechanicSelectDialog
    : public BaseCellLayoutDialog<PuzzleSlotMechanicSelectCellLayout, PuzzleSlotMechanicSelectCell,
                                  PuzzleSlotMechanicSelectCell::CellData> {
 public:
  // Must come before a choice, which goes to the slot given last.
  void Populate(Ref<CampaignLevelEditorSlotCell> selectedSlot);
  void OnMechanicSelected(const std::string& mechanicName);

  BOOST_DESCRIBE_CLASS(PuzzleSlotMechanicSelectDialog, (BaseCellLayoutDialog), (), (), ())

 private:
  // Empty until Populate sets it; while it is empty, a choice changes nothing and leaves the
  // dialog open.
  Ref<CampaignLevelEditorSlotCell> m_selectedSlot;
};
