/*
 * Declares a cell that ties one CraftingRecipeConfig to its widgets, and the layout that lists
 * such cells. The state and the craft amount are private and are read from outside through const
 * accessors, so only the class itself can change them. Populate and Refresh override the base
 * cell's versions, while private handlers take the name of a recipe, a resource or a statistic.
 */
#pragma once

#include <memory>
#include <string>

#include "economy/crafting/CraftingRecipeConfig.h"
#include "ui/cells/BaseCell.h"
#include "ui/cells/BaseCellLayout.h"

class Badge;
class Button;
class CharacterCraftingRecipeCostCellLayout;
class ScaleTween;

/// A friend on the home screen, with the materials that it asks for. It crafts as often as they allow.
class CharacterCraftingRecipeCell : public BaseCell<CraftingRecipeConfig> {
 public:
  enum class State { None, NotEnabled, Locked, CannotCoverCost, Craftable };

  Ref<Image> portraitImage;
  Ref<ScaleTween> cheerTween;  ///< after a craft
  Ref<Label> nameText;
  Ref<CharacterCraftingRecipeCostCellLayout> costCellLayout;
  Ref<SceneObject> craftButtonPanel, lockedPanel, badgeCorner;
  Ref<Button> craftButton;
  Ref<Image> craftButtonIcon;
  Ref<Label> craftButtonText, rewardAmountText;

  State state() const { return m_state; }
  int craftAmount() const { return m_craftAmount; }
  int GetBadgeCount() const;

  void OnCreate() override;
  void Populate(std::shared_ptr<CraftingRecipeConfig> recipe) override;
  void Refresh() override;
  void OnCraftButtonClick();

  // Boost.Describe sees just the public widgets and the click method listed here. A new public
  // field stays invisible to reflection until it is added by name.
  BOOST_DESCRIBE_CLASS(CharacterCraftingRecipeCell, (BaseCell),
                       (portraitImage, cheerTween, badgeCorner, rewardAmountText, nameText, costCellLayout,
                        craftButtonPanel, lockedPanel, craftButton, craftButtonIcon, craftButtonText,
                        OnCraftButtonClick),
                       (), ())

 private:
  void RefreshState();
  void OnRecipeCrafted(const std::string& recipeName);
  void OnResourceAmountModified(const std::string& resourceName, int delta);
  void OnStatisticModified(const std::string& statisticName);

  // Until the cell first works out its state, the accessors return None and 0.
  State m_state = State::None;
  int m_craftAmount = 0;
  bool m_crafting = false;
  Ref<Badge> m_badge;
};

class CharacterCraftingRecipeCellLayout
    : public BaseCellLayout<CharacterCraftingRecipeCell, CraftingRecipeConfig> {
  BOOST_DESCRIBE_CLASS(CharacterCraftingRecipeCellLayout, (BaseCellLayout), (), (), ())
};
