#pragma once

#include <string>

#include "ui/cells/BaseCell.h"

class BaseFeatureBadge;
class FeatureLockPanel;

/// Which mode's cell to show; a menu has one of each at most.
struct FeatureMenuCellData : ICellData {
  explicit FeatureMenuCellData(std::string type) : cellType(std::move(type)) {}
  std::string GetId() const override { return cellType; }

  std::string cellType;  ///< the name of the cell's class
};

/// A mode's card in the menu of modes. Its Refresh, once a second, also decides whether it shows.
class BaseFeatureMenuCell : public BaseCell<FeatureMenuCellData> {
 public:
  using CellData = FeatureMenuCellData;

  Ref<Label> titleText;
  Ref<Image> backgroundImage;
  Ref<FeatureLockPanel> featureLockPanel;

  void Populate(std::shared_ptr<CellData> cellData) override;
  int GetBadgeCount() const;
  /// The first one on or below its object, from its first frame on.
  const Ref<BaseFeatureBadge>& featureBadge() const { return m_featureBadge; }

  void OnStart() override;

  BOOST_DESCRIBE_CLASS(BaseFeatureMenuCell, (BaseCell), (titleText, backgroundImage, featureLockPanel), (),
                       ())

 private:
  Ref<BaseFeatureBadge> m_featureBadge;
};
