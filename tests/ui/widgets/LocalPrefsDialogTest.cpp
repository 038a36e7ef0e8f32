/*
 * Works the device settings dialog by taps and checks that the stored preferences, icons and texts
 * follow. The fixture starts in the lobby, opens the dialog by name and waits until it is there. A
 * test that needs another device profile sets it before opening.
 */
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "foundation/device/LocalPrefsManager.h"
#include "save/backend/PlayFabManager.h"
#include "stage/Expect.h"
#include "stage/Script.h"
#include "ui/dialogs/ConfirmDialog.h"
#include "ui/root/TrialScreens.h"
#include "ui/widgets/LocalPrefsDialog.h"

using testing::EndsWith;

namespace {

struct DeviceSettings : testing::Test {
  LocalPrefsDialog& Open() {
    StartInLobby(stage);
    StageView::Open("LocalPrefsDialog", stage);
    stage.Wait(0.5f);
    return stage.WaitFor<LocalPrefsDialog>();
  }

  Stage stage;
};

TEST_F(DeviceSettings, EachSwitchChangesItsSettingAndShowsIt) {
  const LocalPrefsDialog& dialog = Open();
  const struct {
    const char* button;
    bool (LocalPrefsManager::*setting)() const;
    Ref<Image> icon;
    // Three of the flags mean that something is off, so while they are set the icon is the off or
    // unchecked one; only the low power flag shows the check mark while set.
    std::shared_ptr<Sprite> whileSet, whileNotSet;
  } switches[] = {
      {"Sound/Music", &LocalPrefsManager::muteMusic, dialog.bgmIcon, dialog.bgmOff, dialog.bgmOn},
      {"Sound/Effects", &LocalPrefsManager::muteEffects, dialog.sfxIcon, dialog.sfxOff, dialog.sfxOn},
      {"LowPower", &LocalPrefsManager::lowPowerMode, dialog.lowPowerModeIcon, dialog.checkedSprite,
       dialog.uncheckedSprite},
      {"Swipe", &LocalPrefsManager::disableSwipe, dialog.swipeTabsIcon, dialog.uncheckedSprite,
       dialog.checkedSprite}};
  for (const auto& entry : switches) {
    // The first tap must set the flag and the second clear it, so every setting has to start out
    // unset.
    for (const bool isSet : {true, false}) {
      stage.Tap(entry.button);
      EXPECT_EQ((LocalPrefsManager::instance().*entry.setting)(), isSet) << entry.button;
      EXPECT_EQ(entry.icon->GetSprite(), isSet ? entry.whileSet : entry.whileNotSet) << entry.button;
    }
  }
}

TEST_F(DeviceSettings, ExplainsTheLowPowerModeInAnAlertThatMustBeAnswered) {
  Open();
  stage.Tap("LowPower/InfoButton").Wait(0.5f);
  // This tap near the corner must leave the alert open, for the next line still expects to find
  // it.
  stage.Tap(Vector2{20, 20}).Wait(0.5f);
  EXPECT_THAT(stage.WaitFor<ConfirmDialog>(0).messageText->GetText(), testing::HasSubstr("battery"));
  // The info button lies within the switch, yet tapping it must not flip the setting.
  EXPECT_FALSE(LocalPrefsManager::instance().lowPowerMode());
}

TEST_F(DeviceSettings, NameThePlayerOrSayWhyNot) {
  LocalPrefsDialog& dialog = Open();
  auto& client = PlayFabManager::instance();
  EXPECT_THAT(dialog.infoText->GetText(), EndsWith(": " + client.playFabId));
  client.playFabId.clear();
  // The id is read again here, so the open dialog can change its text without being reopened.
  dialog.Populate();
  EXPECT_THAT(dialog.infoText->GetText(), EndsWith("none yet"));
}

TEST_F(DeviceSettings, OnALowEndDeviceAreOnlyThoseOfSound) {
  stage.Use({.memory = 256});
  const LocalPrefsDialog& dialog = Open();
  EXPECT_FALSE(dialog.lowPowerModeContainer->IsActive() || dialog.swipeTabsContainer->IsActive());
}

}  // namespace
