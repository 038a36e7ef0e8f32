/*
 * Declares a category's tab with its data, layout and badge. The data pairs a config with a
 * callback, the cell draws the one and calls the other, and the badge learns its category from the
 * cell above it.
 */
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "ui/cells/BaseCell.h"
#include "ui/cells/BaseCellLayout.h"
#include "ui/features/BaseFeatureBadge.h"

// A forward declaration is enough for the shared pointers here; code that reads the config needs
// the full definition.
struct TrophyCategoryConfig;

struct TrophyCategoryCellData : ICellData {
  using Category = std::shared_ptr<TrophyCategoryConfig>;

  Category trophyCategoryConfig;
  // Gets the config of the tapped tab; while it is empty, taps do nothing.
  std::function<void(Category)> onClick;

  std::string GetId() const override;
};

/// The tab of a category.
class TrophyCategoryCell : public BaseCell<TrophyCategoryCellData> {
 public:
  using CellData = TrophyCategoryCellData;

  Ref<Label> categoryText;
  Ref<Image> selectedImage, unselectedImage;
  Color selectedTextColor{1, 1, 1, 1}, unselectedTextColor{1, 1, 1, 1};

  void Populate(std::shared_ptr<CellData> cellData) override;
  void Refresh() override;
  // Changes the look of this tab alone, so the owner has to call it for the old and the new
  // selection.
  void SetAsSelected(bool value);
  void OnClick();

  BOOST_DESCRIBE_CLASS(TrophyCategoryCell, (BaseCell),
                       (categoryText, selectedImage, unselectedImage, selectedTextColor, unselectedTextColor,
                        OnClick),
                       (), ())
};

class TrophyCategoryCellLayout : public BaseCellLayout<TrophyCategoryCell, TrophyCategoryCellData> {
  BOOST_DESCRIBE_CLASS(TrophyCategoryCellLayout, (BaseCellLayout), (), (), ())
};

/// Counts the trophies that are ready under the tab below which it lies.
class TrophyCategoryFeatureBadge : public BaseFeatureBadge {
 public:
  void OnCreate() override;

  BOOST_DESCRIBE_CLASS(TrophyCategoryFeatureBadge, (BaseFeatureBadge), (), (), ())

 private:
  Routine RefreshBadgeCount() override;
};
