/*
 * Plays 25 levels and holds the waits to 75 seconds in all, 3 on average, with each below 8.
 */
#include <numeric>

#include "game/Evening.h"
#include "stage/Expect.h"

TEST(FirstEvening, GoesFromLevelToLevelWithoutMuchWaiting) {
  Stage stage;
  stage.Start();
  const std::vector<double> waits = PlayTheFirstEvening(stage, 25);
  EXPECT_LE(std::accumulate(waits.begin(), waits.end(), 0.0), 75) << testing::PrintToString(waits);
  EXPECT_THAT(waits, testing::Each(testing::Lt(8)));
}
