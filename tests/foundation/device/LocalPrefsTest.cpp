/*
 * Checks how typed preferences are read and written, which of them outlive the loss of the store
 * in memory, and how the manager's switches act on them. Each test builds a Stage first. The
 * durability tests write values, drop the store through Crash and read them back, so that what
 * they find has come from the data folder.
 */
#include "engine/audio/Audio.h"
#include "engine/system/Files.h"
#include "foundation/device/LocalPrefsHelper.h"
#include "foundation/device/LocalPrefsManager.h"
#include "stage/Expect.h"
#include "stage/Stage.h"

using namespace LocalPrefsHelper;

/// The store lets go of one data folder, unsaved changes and all, when it is asked about another.
static void Crash() {
  const std::string own = Files::DataFolder();
  const TempFolder other;
  Files::SetDataFolder(other.path);
  // This read makes the store notice the changed folder. Without it both changes would pass unseen
  // and unsaved values would still be in memory.
  GetInt("");
  Files::SetDataFolder(own);
}

TEST(LocalPrefs, OnlyAStoredOneIsTrue) {
  Stage stage;
  EXPECT_TRUE(GetBool("MuteMusic", true));
  EXPECT_FALSE(LocalPrefsManager::instance().muteMusic());
  // A test for nonzero would read this 2 as true. The default of true does not help either,
  // because the key is now present.
  SetInt("MuteMusic", 2, false);
  EXPECT_FALSE(GetBool("MuteMusic", true));
  EXPECT_FALSE(LocalPrefsManager::instance().muteMusic());
}

TEST(LocalPrefs, WhatWasSavedSurvivesACrash) {
  Stage stage;
  SetString("Language", "German", true);
  SetFloat("Zoom", 1.5f, true);
  SetBool("Gone", true, true);
  DeleteKey("Gone", true);
  // Written without the save flag and after the saving calls, so none of them can carry it along;
  // the read after the crash gives the fallback of -1.
  SetInt("Unsaved", 7, false);
  Crash();
  EXPECT_EQ(GetString("Language"), "German");
  EXPECT_EQ(GetFloat("Zoom"), 1.5f);
  EXPECT_FALSE(GetBool("Gone"));
  EXPECT_EQ(GetInt("Unsaved", -1), -1);

  DeleteAll(true);
  Crash();
  EXPECT_EQ(GetString("Language", "none"), "none");
}

TEST(LocalPrefs, EachSwitchIsSavedAtOnceUnderItsKey) {
  using Prefs = LocalPrefsManager;
  const struct {
    const char* key;
    void (Prefs::*set)(bool);
    bool (Prefs::*get)() const;
  } switches[] = {{"MuteMusic", &Prefs::SetMuteMusic, &Prefs::muteMusic},
                  {"MuteEffects", &Prefs::SetMuteEffects, &Prefs::muteEffects},
                  {"LowPowerMode", &Prefs::SetLowPowerMode, &Prefs::lowPowerMode},
                  {"DisableSwipe", &Prefs::SetDisableSwipe, &Prefs::disableSwipe},
                  {"IntroDisplayed", &Prefs::SetIntroDisplayed, &Prefs::introDisplayed}};
  Stage stage;
  for (const auto& [key, set, get] : switches) {
    // The switch has to start off, or the true read after the crash would prove nothing about the
    // setter.
    EXPECT_FALSE((Prefs::instance().*get)()) << key;
    (Prefs::instance().*set)(true);
    Crash();
    EXPECT_EQ(GetInt(key), 1) << key;
    EXPECT_TRUE((Prefs::instance().*get)()) << key;
  }
}

TEST(LocalPrefs, ASwitchIsAppliedEvenWhenItStaysTheSame) {
  Stage stage;
  auto& prefs = LocalPrefsManager::instance();
  // The switch is already off, so a setter that skipped unchanged values would leave the volume at
  // -80.
  Mixer::SetVolume("MusicVolume", -80);
  prefs.SetMuteMusic(false);
  EXPECT_EQ(Mixer::Volume("MusicVolume"), 0);
  prefs.SetMuteEffects(true);
  EXPECT_EQ(Mixer::Volume("EffectsVolume"), -80);

  Device::SetTargetFrameRate(999);
  prefs.SetLowPowerMode(true);
  EXPECT_LE(Device::TargetFrameRate(), 30);
}
