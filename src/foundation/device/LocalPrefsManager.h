#pragma once

#include "foundation/managers/BaseManager.h"

/// The player's switches on this device, all off at first. A setter saves at once and applies the switch to
/// the running game, also when the value stays the same.
class LocalPrefsManager : public BaseManager<LocalPrefsManager> {
 public:
  bool muteMusic() const;
  void SetMuteMusic(bool value);
  bool muteEffects() const;
  void SetMuteEffects(bool value);
  bool lowPowerMode() const;
  void SetLowPowerMode(bool value);
  bool disableSwipe() const;  ///< a swipe on the home screen no longer turns the page
  void SetDisableSwipe(bool value);
  bool introDisplayed() const;
  void SetIntroDisplayed(bool value);

  BOOST_DESCRIBE_CLASS(LocalPrefsManager, (BaseManager), (), (), ())

 private:
  void Store(const char* key, bool value);
};
