/*
 * Builds the buttons of the level menu and answers their clicks. Populate creates one data object
 * per name, with a callback that leads back to this panel. The click handler then goes by the name
 * alone: it quits the level, raises the debug event or flips a mute preference, and reports the
 * click for analytics. Populate has to come before a button is used, because both the list of
 * names and the way out depend on the level screen.
 */
#include "plate/level/LevelSettingsPanel.h"

#include "engine/core/Describe.h"
#include "engine/widgets/Button.h"
#include "foundation/config/EnvironmentManager.h"
#include "foundation/device/LocalPrefsManager.h"
#include "plate/level/ILevelScreen.h"
#include "save/analytics/AnalyticsHelper.h"

REGISTER_TYPE(LevelSettingButtonCellLayout)
REGISTER_TYPE(LevelSettingsPanel)

static bool IsDebugButton(const std::string& buttonName) {
  return buttonName == LevelSettingsPanel::BUTTON_NAME_DEBUG_ONE ||
         buttonName == LevelSettingsPanel::BUTTON_NAME_DEBUG_TWO ||
         buttonName == LevelSettingsPanel::BUTTON_NAME_DEBUG_THREE;
}

static void ToggleMute(LevelSettingButtonCell& cell) {
  LevelSettingButtonCell::CellData& button = *cell.data;
  // Inactive means muted, so the flipped flag can go to the preferences as it is. Music that was
  // on has inactive = false; a click makes it true and mutes it.
  button.inactive = !button.inactive;
  LocalPrefsManager& prefs = LocalPrefsManager::instance();
  if (button.buttonName == LevelSettingsPanel::BUTTON_NAME_SFX) prefs.SetMuteEffects(button.inactive);
  if (button.buttonName == LevelSettingsPanel::BUTTON_NAME_MUSIC) prefs.SetMuteMusic(button.inactive);
  // The icon depends on the flag just changed, so it has to be picked again.
  cell.Refresh();
}

void LevelSettingsPanel::Populate(ILevelScreen& levelScreen) {
  // Must be set before GetButtonNames, which may ask the screen whether it has debug buttons.
  m_levelScreen = levelScreen;
  CellDatas buttons;
  for (const std::string& buttonName : GetButtonNames()) {
    auto button = std::make_shared<LevelSettingButtonCell::CellData>();
    button->buttonName = buttonName;
    button->inactive = IsLevelSettingButtonInactive(buttonName);
    button->clickCallback =
        Bound(*this, [this](LevelSettingButtonCell& cell) { OnLevelSettingButtonCellClick(cell); });
    buttons.push_back(std::move(button));
  }
  PopulateCells(buttons);
  // A newly populated menu starts folded, even if it was open before.
  SetButtonsActive(false);
}

std::vector<std::string> LevelSettingsPanel::GetButtonNames() const {
  std::vector<std::string> names{BUTTON_NAME_MUSIC, BUTTON_NAME_SFX, BUTTON_NAME_MENU};
  if (EnvironmentManager::instance().developmentMode() && m_levelScreen->HasDebugButtons())
    names.insert(names.end(), {BUTTON_NAME_DEBUG_ONE, BUTTON_NAME_DEBUG_TWO, BUTTON_NAME_DEBUG_THREE});
  return names;
}

bool LevelSettingsPanel::IsLevelSettingButtonInactive(const std::string& buttonName) {
  if (buttonName == BUTTON_NAME_SFX) return LocalPrefsManager::instance().muteEffects();
  if (buttonName == BUTTON_NAME_MUSIC) return LocalPrefsManager::instance().muteMusic();
  return false;
}

const Template<LevelSettingButtonCell>& LevelSettingsPanel::GetCellTemplate(
    const LevelSettingButtonCell::CellData& cellData) const {
  // Without a template of their own, debug buttons use the common one.
  return IsDebugButton(cellData.buttonName) && debugButtonCellTemplate ? debugButtonCellTemplate
                                                                       : cellTemplate;
}

void LevelSettingsPanel::SetButtonsActive(bool active) {
  m_buttonsActive = active;
  SetActive(layoutGroup, active);
}

void LevelSettingsPanel::OnLevelSettingsClick() {
  SetButtonsActive(!m_buttonsActive);
  // Reads the flag after the flip, so it reports the new state: opening a folded menu sends
  // "open".
  TrackClick(m_buttonsActive ? "open" : "closed");
}

void LevelSettingsPanel::OnLevelSettingButtonCellClick(LevelSettingButtonCell& cell) {
  const std::string buttonName = cell.GetId();
  if (buttonName == BUTTON_NAME_MENU)
    m_levelScreen->QuitLevel();
  else if (IsDebugButton(buttonName))
    onDebugButtonPress(cell);
  else
    ToggleMute(cell);
  TrackClick(buttonName);
}

void LevelSettingsPanel::TrackClick(const std::string& content) const {
  // The origin stays empty when there is no level screen to name.
  const std::string origin = m_levelScreen ? ClassName(*m_levelScreen) : "";
  Quorvane::AnalyticsHelper::TrackNavActionEvent(origin, ClassName(*this), "LevelSettingsButton", "clicked",
                                                 content);
}
