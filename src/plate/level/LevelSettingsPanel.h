/*
 * Declares the layout of the menu's button cells and the panel that drives it. Populate binds the
 * panel to a level screen and builds the cells, folded at first; OnLevelSettingsClick then folds
 * and unfolds them. What a cell's click does is decided by its name, while the mute state is read
 * from the stored preferences.
 */
#pragma once

#include <string>

#include "engine/core/Event.h"
#include "plate/level/LevelSettingButtonCell.h"
#include "ui/cells/BaseCellLayout.h"

class ILevelScreen;

class LevelSettingButtonCellLayout
    : public BaseCellLayout<LevelSettingButtonCell, LevelSettingButtonCell::CellData> {
  BOOST_DESCRIBE_CLASS(LevelSettingButtonCellLayout, (BaseCellLayout), (), (), ())
};

/// The menu in a level: a button that unfolds the switches for music and sound, and the way home.
class LevelSettingsPanel : public LevelSettingButtonCellLayout {
 public:
  // Each name serves as the cell's id, as part of its icon's key and as what the click handler
  // compares, so renaming one also changes which sprite is asked for.
  static constexpr const char* BUTTON_NAME_MENU = "MainMenu";
  static constexpr const char* BUTTON_NAME_SFX = "SFX";
  static constexpr const char* BUTTON_NAME_MUSIC = "Music";
  static constexpr const char* BUTTON_NAME_DEBUG_ONE = "DebugOne";
  static constexpr const char* BUTTON_NAME_DEBUG_TWO = "DebugTwo";
  static constexpr const char* BUTTON_NAME_DEBUG_THREE = "DebugThree";

  Ref<Button> levelSettingsButton;
  Template<LevelSettingButtonCell> debugButtonCellTemplate;
  // Raised with the clicked cell, whose id tells which of the debug buttons it was.
  Event<LevelSettingButtonCell&> onDebugButtonPress;

  void Populate(ILevelScreen& levelScreen);

  bool buttonsActive() const { return m_buttonsActive; }  ///< whether it is unfolded
  void SetButtonsActive(bool active);
  static bool IsLevelSettingButtonInactive(const std::string& buttonName);

  void OnLevelSettingsClick();

  BOOST_DESCRIBE_CLASS(LevelSettingsPanel, (LevelSettingButtonCellLayout),
                       (levelSettingsButton, debugButtonCellTemplate, OnLevelSettingsClick), (), ())

 protected:
  const Template<LevelSettingButtonCell>& GetCellTemplate(
      const LevelSettingButtonCell::CellData& cellData) const override;

 private:
  std::vector<std::string> GetButtonNames() const;
  void OnLevelSettingButtonCellClick(LevelSettingButtonCell& cell);
  void TrackClick(const std::string& content) const;

  Ref<ILevelScreen> m_levelScreen;
  bool m_buttonsActive = false;
};
