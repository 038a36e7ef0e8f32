#pragma once

#include <string>

#include "ui/cells/BaseCellLayout.h"

struct CampaignLevelEditorSlotCellData : ICellData {
  int index = 0;
  std::string mechanic;  ///< empty for a plain slot

  std::string GetId() const override { return ""; }
};

/// A slot of the edited level. A click chooses its mechanic; a right click puts that aside, or back.
class CampaignLevelEditorSlotCell : public BaseCell<CampaignLevelEditorSlotCellData> {
 public:
  using CellData = CampaignLevelEditorSlotCellData;

  Ref<Image> mechanicIcon;
  Ref<Label> mechanicInfo;

  void Populate(std::shared_ptr<CellData> cellData) override;
  void Refresh() override;
  void SetMechanic(const std::string& mechanicName);
  void OnTap(const PointerEvent& event) override;

  BOOST_DESCRIBE_CLASS(CampaignLevelEditorSlotCell, (BaseCell), (mechanicIcon, mechanicInfo), (), ())

 private:
  std::string m_cachedMechanic;
};

class CampaignLevelEditorSlotCellLayout
    : public BaseCellLayout<CampaignLevelEditorSlotCell, CampaignLevelEditorSlotCell::CellData> {
  BOOST_DESCRIBE_CLASS(CampaignLevelEditorSlotCellLayout, (BaseCellLayout), (), (), ())
};
