/*
 * Starts the built program as a process of its own and judges it from outside, by its log, its
 * exit status and the settings it leaves behind. Each test gives it a fresh data folder.
 */
#include "engine/system/Files.h"
#include "engine/system/LocalSettings.h"
#include "game/RealGame.h"
#include "stage/Expect.h"
#include "stage/TempFolder.h"

TEST(TheProgram, StartsIntoItsHomeScreenAndQuits) {
  const TempFolder data;
  RealGame game("270x480", data.path);
  EXPECT_TRUE(game.AwaitHomeScreen()) << game.GetLog();
  EXPECT_EQ(game.Quit(), 0) << game.GetLog();
  EXPECT_THAT(game.GetLog(),
              testing::Not(testing::AnyOf(testing::HasSubstr("error: "), testing::HasSubstr("exception: "))));
}

TEST(TheProgram, SpeaksTheFirstOfThePlayersLanguagesThatItKnows) {
  setenv("LANG", "fr_CH.UTF-8", true);
  // The list is tried in order: there is no French, so the Swiss German entry decides before the
  // English one.
  setenv("LANGUAGE", "fr_CH:de_CH:en", true);
  const TempFolder data;
  {
    // The inner scope ends the program, whose destructor quits it, before its settings are read.
    RealGame game("270x480", data.path);
    EXPECT_TRUE(game.AwaitHomeScreen()) << game.GetLog();
  }
  Files::SetDataFolder(data.path);
  EXPECT_EQ(LocalSettings::GetText("Language"), "German");
}

TEST(TheProgram, DoesNotPlayWhereNobodySeesIt) {
  // The program inherits this process's environment, so the variables have to go before it starts.
  for (const char* display : {"SDL_VIDEODRIVER", "DISPLAY", "WAYLAND_DISPLAY", "XDG_RUNTIME_DIR"})
    unsetenv(display);
  const TempFolder data;
  RealGame game("270x480", data.path);
  EXPECT_FALSE(game.AwaitHomeScreen());
  EXPECT_THAT(game.GetLog(), testing::HasSubstr("There is no display"));
}
