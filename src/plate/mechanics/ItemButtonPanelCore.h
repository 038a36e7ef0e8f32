#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/motion/Tween.h"
#include "plate/mechanics/ItemButtonCell.h"
#include "ui/cells/BaseCellLayout.h"

class ILevelScreen;

class ItemButtonCellLayout : public BaseCellLayout<ItemButtonCell, ItemButtonCell::CellData> {
  BOOST_DESCRIBE_CLASS(ItemButtonCellLayout, (BaseCellLayout), (), (), ())
};

/// The item bar of a level screen. A tap uses an item, after buying it if need be. An instant one acts at
/// once; any other darkens the screen and waits until the mode's bar, to which the player has shown a target,
/// starts UseCurrentItem. The item is taken from the player's stock when its effect has run.
///
/// Modes derive from BaseItemButtonPanel.
class ItemButtonPanelCore : public ItemButtonCellLayout {
 public:
  static constexpr const char* DARKEN_SCREEN_SORTING_LAYER = "UI";
  static constexpr float SCREEN_ITEM_DARKEN_TIME = 0.2f;  ///< seconds

  Ref<Image> imageTint;     ///< covers the screen: clear when idle, and catches taps only while dark
  Ref<Group> targetPrompt;  ///< says what to do; fades with the tint
  Ref<Label> targetPromptText;
  /// Of the first item that the mode offers, the second and so on, also while some of them are left out: a
  /// helper that comes later must not move another one away from the finger.
  std::vector<Vector2> places;

  /// Leaves out the items that are unknown or whose conditions fail.
  virtual void Populate(ILevelScreen& levelScreen, const std::vector<std::string>& itemNames);

  ILevelScreen* levelScreen() const { return m_levelScreen.get(); }
  /// Whose item waits for its target or is in use; null when idle.
  ItemButtonCell* currentItemButton() const { return m_currentItemButton.get(); }
  BaseItemScreenMechanic* GetCurrentItemMechanic() const;
  /// From the start of an item's effect to the end of its bookkeeping. No tap counts meanwhile: a mode's bar
  /// asks before it takes one on a target.
  bool IsUsingItem() const { return m_itemInUse.has_value(); }

  void EndUseCurrentItem();  ///< also cancels one that waits
  void RefreshCanUseHintButtons();
  void SetButtonsVisible(bool visible);

  void OnItemButtonClick(ItemButtonCell& itemButton);
  void OnBackgroundTintClicked();

  BOOST_DESCRIBE_CLASS(ItemButtonPanelCore, (ItemButtonCellLayout),
                       (imageTint, targetPrompt, targetPromptText, places, OnBackgroundTintClicked), (), ())

 protected:
  virtual CellDatas GetCellData(const std::vector<std::string>& itemNames);

  virtual bool CanTryUseItem(const ItemButtonCell& itemButton) const;
  bool TryUseItem(ItemButtonCell& itemButton);
  Routine UseCurrentItem();
  virtual Routine DidUseCurrentItem();

  void SetTargetPrompt(const std::string& key);  ///< of the text
  virtual void DarkenScreen();
  virtual void OnDarkenScreen() {}  ///< the time to lift the targets above the tint
  virtual void UndarkenScreen();
  virtual void OnUndarkenScreen() {}
  virtual void RemoveCanvasOverrideSorting();  ///< the tint is clear again: the time to lower the targets
  bool IsTransitioningFocus() const { return m_tintFade.IsRunning(); }

 private:
  void PlaceButtons(const std::vector<std::string>& itemNames);
  bool TryBuyItem(const ItemButtonCell& itemButton);
  void SubtractItemInUse();
  void SetTintInteractable(bool interactable);
  Tween& FadeTint(float darkness);
  void ShowDarkness(float darkness);

  Ref<ILevelScreen> m_levelScreen;
  Ref<ItemButtonCell> m_currentItemButton;
  std::optional<std::string> m_itemInUse;  // by name: its button may be gone by the time it is paid for
  float m_darkness = 0;                    // 1 when the screen is fully darkened
  Tween m_tintFade;
};
