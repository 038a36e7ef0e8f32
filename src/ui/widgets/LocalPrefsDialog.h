/*
 * Declares a settings dialog in which Populate sets up the whole view and Refresh only its icons.
 * Parts and handlers alike stand in the Boost.Describe list, which makes them reachable by name.
 */
#pragma once

#include <memory>
#include <string>

#include "ui/dialogs/BaseDialog.h"

/// The switches that belong to this device, and the player's id.
class LocalPrefsDialog : public BaseDialog {
 public:
  // May be null: Populate then leaves the id out.
  Ref<Label> infoText;
  // Shared by the low power and the swipe row, whereas music and effects have a pair each.
  std::shared_ptr<Sprite> checkedSprite, uncheckedSprite;
  Ref<Image> bgmIcon;
  std::shared_ptr<Sprite> bgmOn, bgmOff;
  Ref<Image> sfxIcon;
  std::shared_ptr<Sprite> sfxOn, sfxOff;
  Ref<SceneObject> lowPowerModeContainer, swipeTabsContainer;  ///< which low-end devices go without
  Ref<Image> lowPowerModeIcon, swipeTabsIcon;

  void Populate();
  void Refresh();

  void OnMuteBGMToggle();
  void OnMuteSFXToggle();
  void OnLowPowerModeToggle();
  void OnSwipeTabsToggle();
  void OnLowPowerModeInfo();

  // A new part or handler has to be added here too, or a lookup by name will not find it.
  BOOST_DESCRIBE_CLASS(LocalPrefsDialog, (BaseDialog),
                       (infoText, checkedSprite, uncheckedSprite, bgmIcon, bgmOn, bgmOff, sfxIcon, sfxOn,
                        sfxOff, lowPowerModeContainer, swipeTabsContainer, lowPowerModeIcon, swipeTabsIcon,
                        OnMuteBGMToggle, OnMuteSFXToggle, OnLowPowerModeToggle, OnSwipeTabsToggle,
                        OnLowPowerModeInfo),
                       (), ())

 private:
  std::string GetPlayerIdText() const;
};
