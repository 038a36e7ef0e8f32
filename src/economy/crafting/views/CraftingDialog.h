#pragma once

#include <string>
#include <vector>

#include "economy/crafting/views/CraftingRecipeCell.h"
#include "foundation/time/Pace.h"
#include "ui/cells/BaseCellLayoutDialog.h"

class ResourceCellLayout;

/// Lists the recipes, and lets the player choose how many to craft at once.
class CraftingDialog
    : public BaseCellLayoutDialog<CraftingRecipeCellLayout, CraftingRecipeCell, CraftingRecipeConfig> {
 public:
  static constexpr float UPDATE_INTERVAL = 1;  ///< seconds between two refreshes

  Ref<Label> craftAmountLabel;
  Ref<ResourceCellLayout> resourceCellLayout;

  virtual void Populate(const std::string& origin);
  void ForceRefreshOnNextUpdate() { m_pace.ForceNext(); }
  virtual std::string GetNavActionElementContent() const;

  void OnStart() override;
  void OnFrame() override;
  void OnChangeCraftAmountClick();

  BOOST_DESCRIBE_CLASS(CraftingDialog, (BaseCellLayoutDialog),
                       (craftAmountLabel, resourceCellLayout, OnChangeCraftAmountClick), (), ())

 protected:
  virtual void LoadResourcesToPopulate() {}  ///< fills m_resourcesToPopulate
  virtual CellDatas GetRecipeConfigsToPopulate() const;

  std::vector<std::string> m_resourcesToPopulate;  ///< whose balances stand above the recipes

 private:
  void RefreshHeader();

  Pace m_pace{UPDATE_INTERVAL};
};
