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

TEST(TheProgram, DoesNotPlayWhereNobodySeesIt) {
  for (const char* display : {"SDL_VIDEODRIVER", "DISPLAY", "WAYLAND_DISPLAY", "XDG_RUNTIME_DIR"})
    unsetenv(display);
  const TempFolder data;
  RealGame game("270x480", data.path);
  EXPECT_FALSE(game.AwaitHomeScreen());
  EXPECT_THAT(game.GetLog(), testing::HasSubstr("There is no display"));
}
