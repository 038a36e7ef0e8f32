#pragma once

#include "modes/blitz/words/BlitzWordCell.h"

class BlitzPlateEntry;

/// Arranges its words in columns, in the middle of its group's rectangle, and shrinks them until they fit.
class BlitzWordCellLayout : public BaseAssetPoolCellLayout<BlitzWordCell, BlitzWordCellData> {
 public:
  void PopulateCells(const CellDatas& cellDatas) override;
  void LayoutCells();

  void OnLateFrame() override;

  BOOST_DESCRIBE_CLASS(BlitzWordCellLayout, (BaseAssetPoolCellLayout), (), (), ())

 private:
  Vector2 m_room;  // that they were last arranged for
};

/// The target words of the plate. Found ones stay until the next plate comes.
class BlitzWordPanel : public BlitzWordCellLayout {
 public:
  void Populate(const BlitzPlateEntry& plateEntry);
  BlitzWordCell* SetWordSpelled(const std::string& word, bool spelled);  ///< null when it has no such word
  void RefreshHintedWords(const BlitzPlateEntry& plateEntry);

  std::vector<Ref<BlitzSlotCell>> GetBlankSlots() const;
  std::vector<Ref<BlitzWordCell>> GetFreeWords() const;  ///< not spelled, and without a mechanic

  BOOST_DESCRIBE_CLASS(BlitzWordPanel, (BlitzWordCellLayout), (), (), ())
};
