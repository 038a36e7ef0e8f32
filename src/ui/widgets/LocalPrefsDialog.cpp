/*
 * Shows a few device preferences as icons and flips them on request. Populate fills in the
 * player's id and decides which rows appear. Each toggle handler writes the negated preference to
 * LocalPrefsManager and then calls Refresh, which reads the icons' state back from there, so the
 * dialog keeps no copy of the settings.
 */
#include "ui/widgets/LocalPrefsDialog.h"

#include "content/texts/LocalizationManager.h"
#include "content/texts/OwnText.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "foundation/device/LocalPrefsManager.h"
#include "foundation/performance/QualitySettingsHelper.h"
#include "save/backend/PlayFabManager.h"
#include "ui/dialogs/DialogHelper.h"

REGISTER_TYPE(LocalPrefsDialog)

static LocalPrefsManager& Prefs() {
  return LocalPrefsManager::instance();
}

void LocalPrefsDialog::Populate() {
  Refresh();
  if (infoText) infoText->SetText(OwnText(*this, "InfoText", {{"id", GetPlayerIdText()}}));
  // Only the rows are hidden; the preferences behind them keep their stored values.
  const bool hasExtras = !Quorvane::QualitySettingsHelper::IsLowEndDevice();
  SetActive(lowPowerModeContainer, hasExtras, /*suppressDebugLog=*/true);
  SetActive(swipeTabsContainer, hasExtras, /*suppressDebugLog=*/true);
}

// Gives the id only for a logged-in client that has one. Otherwise one of two texts tells an empty
// id from a missing login.
std::string LocalPrefsDialog::GetPlayerIdText() const {
  const auto& client = PlayFabManager::instance();
  if (client.IsClientLoggedIn() && !client.playFabId.empty()) return client.playFabId;
  return OwnText(*this, client.IsClientLoggedIn() ? "PlayFabId_IsEmpty" : "PlayFabId_NotLoggedIn");
}

// Redraws all four icons whichever setting changed, so the handlers need not know which icon is
// theirs.
void LocalPrefsDialog::Refresh() {
  SetSprite(bgmIcon, Prefs().muteMusic() ? bgmOff : bgmOn);
  SetSprite(sfxIcon, Prefs().muteEffects() ? sfxOff : sfxOn);
  SetSprite(lowPowerModeIcon, Prefs().lowPowerMode() ? checkedSprite : uncheckedSprite);
  // This preference is stored in the negative, so the sprites are swapped: disableSwipe true shows
  // the unchecked one.
  SetSprite(swipeTabsIcon, Prefs().disableSwipe() ? uncheckedSprite : checkedSprite);
}

void LocalPrefsDialog::OnMuteBGMToggle() {
  Prefs().SetMuteMusic(!Prefs().muteMusic());
  Refresh();
}

void LocalPrefsDialog::OnMuteSFXToggle() {
  Prefs().SetMuteEffects(!Prefs().muteEffects());
  Refresh();
}

void LocalPrefsDialog::OnLowPowerModeToggle() {
  Prefs().SetLowPowerMode(!Prefs().lowPowerMode());
  Refresh();
}

// Ticking the box therefore writes disableSwipe as false.
void LocalPrefsDialog::OnSwipeTabsToggle() {
  Prefs().SetDisableSwipe(!Prefs().disableSwipe());
  Refresh();
}

// Opens an alert named by this dialog's prefix plus "LowPowerMode"; the preference itself is not
// touched.
void LocalPrefsDialog::OnLowPowerModeInfo() {
  DialogHelper::DisplayAlertDialog(GetLocalizationPrefix() + "LowPowerMode",
                                   LocalizationManager::Replacements(), nullptr);
}
