#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/motion/Tween.h"
#include "ui/cells/BaseCell.h"
#include "ui/widgets/IDooberTarget.h"

class Animator;
class BaseItemScreenMechanic;
class Button;
class ICost;
class ItemButtonCell;
class ItemConfig;

struct ItemButtonCellData : ICellData {
  using ItemButtonCellDelegate = std::function<void(ItemButtonCell&)>;

  std::string itemName;
  ItemButtonCellDelegate clickCallback, closeClickCallback;

  std::string GetId() const override { return itemName; }
};

/// One item on the item bar: its icon, and how many the player owns or, with none, what one costs.
class ItemButtonCell : public BaseCell<ItemButtonCellData>, public IDooberTarget {
 public:
  using CellData = ItemButtonCellData;

  static constexpr float CLOSE_BUTTON_FADE_TIME = 0.2f;  ///< seconds
  static constexpr float DOUBLE_TAP_TIME = 0.3f;         ///< seconds between its two taps, at most
  static constexpr const char* ANIMATION_TRIGGER_NAME_APPEAR = "Appear";
  static constexpr const char* ANIMATION_TRIGGER_NAME_HIDE = "Hide";

  Ref<Button> button;
  Ref<Button> closeButton;   ///< shows while the item waits for its target
  Ref<Layer> sortingCanvas;  ///< lifts the cell above the darkened screen meanwhile
  Ref<Image> iconImage;
  Ref<Animator> iconAnimator;              ///< hears of each item that comes or goes
  Ref<SceneObject> countBadge, costBadge;  ///< what the count and the price stand on
  Ref<Label> countText;
  Ref<Image> costIcon;
  Ref<Label> costText;
  Ref<Animator> costMultiplierAnimator;  ///< the badge of a discount
  Ref<Label> costMultiplierText;

  void Populate(std::shared_ptr<CellData> cellData) override;
  void Refresh() override;

  const std::string& itemName() const { return m_itemName; }
  const std::shared_ptr<ItemConfig>& itemConfig() const { return m_itemConfig; }
  /// None when the item names no mechanic, or one that is not for items.
  const std::shared_ptr<BaseItemScreenMechanic>& itemScreenMechanic() const { return m_itemScreenMechanic; }

  bool isInteractable() const { return m_canBeUsed && !m_isSoldOut; }
  void SetButtonInteractable(bool interactable);

  void OverrideSorting(const std::string& layerName, int sortingOrder);
  void RestoreSortingLayer();

  void ShowCostMultiplier(double multiplier);
  void HideCostMultiplier();

  SceneObject* TryGetDooberTarget(const std::string& dooberName) override;

  void OnClick();
  void OnCloseClick();

  void OnCreate() override;
  void OnActivated() override;
  void OnDeactivated() override;

  BOOST_DESCRIBE_CLASS(ItemButtonCell, (BaseCell),
                       (button, closeButton, sortingCanvas, iconImage, iconAnimator, countBadge, costBadge,
                        countText, costIcon, costText, costMultiplierAnimator, costMultiplierText, OnClick,
                        OnCloseClick),
                       (), ())

 private:
  struct Sorting {
    bool overrides = false;
    std::string layerName;
    int order = 0;
  };

  void ShowCount(int count);
  void ShowCost(const ICost& cost);
  void SetCostVisible(bool visible);
  void SetSorting(const Sorting& sorting);
  void FadeCloseButton(float alpha);
  void OnItemCountModified(const std::string& itemName, int count);
  void OnTraitChanged(const std::string& traitName);

  std::string m_itemName;
  std::shared_ptr<ItemConfig> m_itemConfig;
  std::shared_ptr<BaseItemScreenMechanic> m_itemScreenMechanic;
  bool m_canBeUsed = true;   // as far as the level is concerned
  bool m_isSoldOut = false;  // none owned, and none to be bought
  double m_tappedAt = -DOUBLE_TAP_TIME;
  Sorting m_originalSorting;
  Tween m_closeButtonFade;
};
