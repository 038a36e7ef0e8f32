/*
 * Declares the cell for one crafting recipe and the layout that holds such cells. Populate binds a
 * recipe and builds its cost and reward cells, Refresh recomputes the state and amount, and the
 * click method relies on both.
 */
#pragma once

#include <memory>
#include <string>

#include "economy/crafting/CraftingRecipeConfig.h"
#include "ui/cells/BaseCell.h"
#include "ui/cells/BaseCellLayout.h"

// These are named only inside Ref here, so code that calls into them has to include their own
// headers.
class Button;
class CostCountCellLayout;
class RewardCountCellLayout;

/// A recipe in the crafting dialog, with its costs and rewards for as many crafts as the player has chosen.
class CraftingRecipeCell : public BaseCell<CraftingRecipeConfig> {
 public:
  // None lasts until the first Refresh with a recipe. After that RefreshState picks one of the
  // others, testing prerequisites, then room for the rewards, then costs.
  enum class CraftingRecipeState { None, Craftable, PrereqsNotMet, CannotCoverCost, Maxed };

  Ref<SceneObject> nameTitleLayoutElement;
  Ref<Label> nameText;
  Ref<CostCountCellLayout> costCountCellLayout;
  Ref<RewardCountCellLayout> rewardCountCellLayout;
  Ref<Label> craftAmountText;
  Ref<Button> craftButton;

  CraftingRecipeState state() const { return m_state; }
  int craftAmount() const { return m_craftAmount; }

  void OnStart() override;
  void Populate(std::shared_ptr<CraftingRecipeConfig> recipe) override;
  void Refresh() override;
  void OnCraftButtonClick();

  BOOST_DESCRIBE_CLASS(CraftingRecipeCell, (BaseCell),
                       (nameTitleLayoutElement, nameText, costCountCellLayout, rewardCountCellLayout,
                        craftAmountText, craftButton, OnCraftButtonClick),
                       (), ())

 private:
  void PopulateCounts();
  void WidenSingleCost();
  void RefreshState();
  std::string LocalizeButton() const;
  std::string LocalizeQuestion() const;  ///< empty when the player need not be asked
  void OnRecipeCrafted(const std::string& recipeName);

  CraftingRecipeState m_state = CraftingRecipeState::None;
  // Stays 0 while the recipe is locked.
  int m_craftAmount = 0;
};

class CraftingRecipeCellLayout : public BaseCellLayout<CraftingRecipeCell, CraftingRecipeConfig> {
  BOOST_DESCRIBE_CLASS(CraftingRecipeCellLayout, (BaseCellLayout), (), (), ())
};
