#pragma once

#include <functional>
#include <string>
#include <vector>

#include "ui/cells/BaseCellLayout.h"

class CampaignLevelEditorRowCell;
class CampaignLevelEditorSlotCellLayout;

struct CampaignLevelEditorRowCellData : ICellData {
  int rowIndex = 0;              ///< from the bottom up
  std::vector<std::string> row;  ///< as it was at first; the slots know what it is now
  std::function<void(CampaignLevelEditorRowCell&)> removeRowCallback, moveRowUpCallback, moveRowDownCallback;

  std::string GetId() const override { return std::to_string(rowIndex); }
};

/// A row of the edited level, with the controls for its slots or with those for its place in the level.
class CampaignLevelEditorRowCell : public BaseCell<CampaignLevelEditorRowCellData> {
 public:
  using CellData = CampaignLevelEditorRowCellData;

  Ref<Label> rowNumber;
  Ref<CampaignLevelEditorSlotCellLayout> slotCellLayout;
  Ref<SceneObject> defaultOptionsContainer, shiftOptionsContainer;

  void Populate(std::shared_ptr<CellData> cellData) override;
  void Refresh() override;
  int CompareTo(const CampaignLevelEditorRowCell& other) const {
    return data->rowIndex - other.data->rowIndex;
  }

  std::vector<std::string> GetRowMechanics() const;
  void SetRowIndex(int newIndex);
  void ToggleShiftOptions(bool enabled);

  void OnAddSlotClick();
  void OnRemoveSlotClick();
  void OnClearRowClick();
  void OnMoveRowUpClick();
  void OnMoveRowDownClick();
  void OnRemoveRowClick();

  BOOST_DESCRIBE_CLASS(CampaignLevelEditorRowCell, (BaseCell),
                       (rowNumber, slotCellLayout, defaultOptionsContainer, shiftOptionsContainer,
                        OnAddSlotClick, OnRemoveSlotClick, OnClearRowClick, OnMoveRowUpClick,
                        OnMoveRowDownClick, OnRemoveRowClick),
                       (), ())

 private:
  void AddSlot(const std::string& mechanic);

  bool m_useShiftOptions = false;
};

class CampaignLevelEditorRowCellLayout
    : public BaseCellLayout<CampaignLevelEditorRowCell, CampaignLevelEditorRowCell::CellData> {
 public:
  /// Sorts the rows and numbers them without gaps; each is then found under its new index.
  void Renumber();

  BOOST_DESCRIBE_CLASS(CampaignLevelEditorRowCellLayout, (BaseCellLayout), (), (), ())
};
