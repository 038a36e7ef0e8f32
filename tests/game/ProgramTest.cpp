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
