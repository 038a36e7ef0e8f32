#pragma once

#include <functional>
#include <string>
#include <vector>

#include "modes/campaign/rows/PuzzleRow.h"
#include "modes/campaign/rows/PuzzleSlotCell.h"
#include "ui/cells/BaseCellLayoutCell.h"

class Animator;

struct PuzzleRowCellData : ICellData {
  int index = 0;  ///< in the level, from the bottom up
  bool isRepeatedRow = false;
  std::vector<std::string> slotMechanicNames;

  std::string GetId() const override { return std::to_string(index); }
};

/// A row on the screen. It stays for the whole level: once it has dropped out, it comes in again at the top.
class PuzzleRowCell
    : public BaseCellLayoutCell<PuzzleRowCellData, PuzzleSlotCellLayout, PuzzleSlotCell, PuzzleSlotCellData>,
      public PuzzleRow {
 public:
  using CellData = PuzzleRowCellData;
  using PuzzleRowCellDelegate = std::function<void(PuzzleRowCell&)>;

  Ref<Layer> clickCanvas;
  Ref<Animator> rowAnimator;  ///< hears whether it is active, and whether it is the current one

  void Populate(std::shared_ptr<CellData> cellData) override;
  Slots GetSlots() const final { return {GetCells().begin(), GetCells().end()}; }
  int index() const { return m_index; }
  int CompareTo(const PuzzleRowCell& other) const { return other.m_index - m_index; }  ///< the highest first

  /// Low enough for its countdowns to run, and for items to reach it.
  bool isActive() const { return m_isActive; }
  void ToggleActive(bool active);
  void ShowAsCurrent(bool isCurrent);

  // --- as the target of an item
  bool CanBeTriggeredByItem() const;
  void SetSortingLayer(const std::string& layerName);
  void RestoreSortingLayer();
  void SetClickEvent(PuzzleRowCellDelegate onClick);  ///< it catches taps only while it has one
  void OnClick();

  void OnCreate() override;

  BOOST_DESCRIBE_CLASS(PuzzleRowCell, (BaseCellLayoutCell), (clickCanvas, rowAnimator, OnClick), (), ())

 private:
  std::shared_ptr<IPuzzleSlotMechanic> FindMechanicFor(int slotIndex) const;

  int m_index = 0;
  bool m_isActive = false;
  PuzzleRowCellDelegate m_onClickEvent;
};

class PuzzleRowCellLayout : public BaseCellLayout<PuzzleRowCell, PuzzleRowCellData> {
  BOOST_DESCRIBE_CLASS(PuzzleRowCellLayout, (BaseCellLayout), (), (), ())
};
