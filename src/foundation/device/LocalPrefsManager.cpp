/*
 * Keeps a few on/off choices in the device's store and tells the affected systems when one
 * changes. Getters read the store on each call, so there is no second copy to keep in step.
 * Setters for sound and power store first and then notify; the swipe and intro flags are only
 * stored.
 */
#include "foundation/device/LocalPrefsManager.h"

#include "content/audio/AudioManager.h"
#include "engine/core/Describe.h"
#include "foundation/device/LocalPrefsHelper.h"
#include "foundation/performance/PerformanceManager.h"

REGISTER_TYPE(LocalPrefsManager)

constexpr const char* MUTE_MUSIC = "MuteMusic";
// These strings are the stored keys: after a rename, the value saved under the old one is no
// longer found and the flag reads as false.
constexpr const char* MUTE_EFFECTS = "MuteEffects";
constexpr const char* LOW_POWER_MODE = "LowPowerMode";
constexpr const char* DISABLE_SWIPE = "DisableSwipe";
constexpr const char* INTRO_DISPLAYED = "IntroDisplayed";

void LocalPrefsManager::Store(const char* key, bool value) {
  // Saved at once, so a choice isn't lost in a crash soon after.
  LocalPrefsHelper::SetBool(key, value, true);
}

bool LocalPrefsManager::muteMusic() const {
  return LocalPrefsHelper::GetBool(MUTE_MUSIC);
}

void LocalPrefsManager::SetMuteMusic(bool value) {
  Store(MUTE_MUSIC, value);
  AudioManager::instance().MuteMusic(value);
}

bool LocalPrefsManager::muteEffects() const {
  return LocalPrefsHelper::GetBool(MUTE_EFFECTS);
}

void LocalPrefsManager::SetMuteEffects(bool value) {
  Store(MUTE_EFFECTS, value);
  AudioManager::instance().MuteEffects(value);
}

bool LocalPrefsManager::lowPowerMode() const {
  return LocalPrefsHelper::GetBool(LOW_POWER_MODE);
}

void LocalPrefsManager::SetLowPowerMode(bool value) {
  Store(LOW_POWER_MODE, value);
  // UpdateFPS receives no value, so the new one has to be in the store before this call.
  PerformanceManager::instance().UpdateFPS();
}

bool LocalPrefsManager::disableSwipe() const {
  return LocalPrefsHelper::GetBool(DISABLE_SWIPE);
}

void LocalPrefsManager::SetDisableSwipe(bool value) {
  Store(DISABLE_SWIPE, value);
}

bool LocalPrefsManager::introDisplayed() const {
  return LocalPrefsHelper::GetBool(INTRO_DISPLAYED);
}

void LocalPrefsManager::SetIntroDisplayed(bool value) {
  Store(INTRO_DISPLAYED, value);
}
