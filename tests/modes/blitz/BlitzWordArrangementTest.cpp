/*
 * Checks how the words of a blitz plate are laid out in columns and scaled down to the room they
 * get.
 */
#include "modes/blitz/words/BlitzWordArrangement.h"
#include "stage/Expect.h"

TEST(BlitzWordArrangement, TakesColumnsAsLongAsTheyMakeTheWordsLarger) {
  const BlitzWordArrangement::Measures measures{.slotSize = {40, 40}, .spacing = 4};  // columns are 48 apart
  const std::vector<int> ten{3, 3, 4, 4, 4, 5, 5, 6, 7, 7};
  // Widths follow from 40 a slot and 4 between slots: 172 for four letters, 304 for seven. In "too
  // narrow" one column of ten rows would give 200 / 400, so two are taken, at 400 / 524.
  const struct {
    const char* why;
    std::vector<int> lengths;
    Vector2 room;
    float scale;
    Vector2 lastPosition;
  } cases[] = {
      {"a third column gains nothing", ten, {1000, 200}, 1, {172 + 48, -160}},
      {"too narrow", ten, {400, 200}, 400.f / (172 + 48 + 304), {172 + 48, -160}},
      {"never enlarged", ten, {4000, 4000}, 1, {0, -360}},
      {"an empty column gains nothing", {3, 4}, {4000, 20}, 0.5f, {128 + 48, 0}},
      {"five columns at most", std::vector(6, 3), {4000, 40}, 0.5f, {2 * (128 + 48), -40}},
      {"a length that no plate has", {2, 3}, {4000, 40}, 1, {48, 0}},
      {"no room", {3}, {0, 100}, 0, {0, 0}},
  };
  for (const auto& c : cases) {
    const auto arrangement = BlitzWordArrangement::Fit(c.lengths, measures, c.room);
    EXPECT_FLOAT_EQ(arrangement.scale(), c.scale) << c.why;
    EXPECT_EQ(arrangement.GetPosition(int(c.lengths.size()) - 1), c.lastPosition) << c.why;
  }
}
