#pragma once

#include "plate/plate/SpellCell.h"
#include "ui/cells/BaseAssetPoolCellLayout.h"

class SpellCellLayout : public BaseAssetPoolCellLayout<SpellCell, SpellCell::CellData> {
  BOOST_DESCRIBE_CLASS(SpellCellLayout, (BaseAssetPoolCellLayout), (), (), ())
};

/// The word being spelled, above the plate: a cell for each selected tile.
class SpellPanel : public SpellCellLayout {
 public:
  void AddLetter(PlateTile& tile);
  void RemoveLetter(const PlateTile& tile);
  void RemoveAllLetters();

  BOOST_DESCRIBE_CLASS(SpellPanel, (SpellCellLayout), (), (), (m_pill))

 private:
  void ShowPill(bool shown);

  Ref<SceneObject> m_pill;  ///< what the letters stand on: shown only while there are any
};
