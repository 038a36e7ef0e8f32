#pragma once

#include <memory>
#include <string>

#include "economy/costs/ICost.h"
#include "ui/cells/BaseCell.h"
#include "ui/cells/BaseCellLayout.h"

class ProgressBarBehaviour;
class ResourceCost;

/// How much the player has of a material, out of what a recipe asks for. Of other costs it shows nothing.
class CharacterCraftingRecipeCostCell : public BaseCell<ICost> {
 public:
  Ref<Image> iconImage;
  Ref<Label> nameText;
  Ref<ProgressBarBehaviour> progressBar;

  void OnCreate() override;
  void Populate(std::shared_ptr<ICost> cost) override;
  void Refresh() override;

  BOOST_DESCRIBE_CLASS(CharacterCraftingRecipeCostCell, (BaseCell), (iconImage, nameText, progressBar), (),
                       ())

 private:
  float GetOwnedAmount() const;
  void OnResourceAmountModified(const std::string& resourceName, int delta);

  std::shared_ptr<ResourceCost> m_resourceCost;
};

class CharacterCraftingRecipeCostCellLayout : public BaseCellLayout<CharacterCraftingRecipeCostCell, ICost> {
  BOOST_DESCRIBE_CLASS(CharacterCraftingRecipeCostCellLayout, (BaseCellLayout), (), (), ())
};
