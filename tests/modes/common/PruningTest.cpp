/*
 * Checks the cutoff for pruning, which is the given date or the third newest time, whichever is
 * earlier: 35 becomes 30.
 */
#include <gtest/gtest.h>

#include "modes/common/Pruning.h"

TEST(Pruning, SparesTheNewestThreeWhateverTheDate) {
  const std::vector<int64_t> times{50, 10, 40, 20, 30};
  const struct {
    int64_t oldBefore, cutoff;
  } cases[] = {{5, 5}, {25, 25}, {30, 30}, {35, 30}, {1'000'000, 30}};
  for (const auto& [oldBefore, cutoff] : cases)
    EXPECT_EQ(GetPruningCutoff(times, oldBefore), cutoff) << oldBefore;
  // Of three records none may go, so the cutoff lies below the oldest.
  EXPECT_LT(GetPruningCutoff({10, 20, 30}, 1'000'000), 10);
}
