/*
 * Taps a letter tile in three states and checks its colour and the touches it reports.
 */
#include "engine/scene/Template.h"
#include "stage/Expect.h"
#include "stage/Picture.h"
#include "stage/Stage.h"
#include "tools/gallery/LetterTile.h"

TEST(LetterTile, ShowsItsStateAndTellsOfTouchesUnlessDisabled) {
  // Disabled comes between two live states, so the last case shows that touches are reported again
  // afterwards.
  const struct {
    LetterTile::State state;
    const char* face;
    int presses;
  } cases[] = {{LetterTile::State::Selected, "#f87855", 1},
               {LetterTile::State::Disabled, "#d0d8e5", 0},
               {LetterTile::State::Idle, "#faeed8", 1}};

  Stage stage({.screenSize = {200, 200}});
  LetterTile& tile = Template<LetterTile>("LetterTile").Copy();
  int presses = 0;
  tile.pressedEvent.Add([&](LetterTile&) { ++presses; });

  for (const auto& expected : cases) {
    tile.SetState(expected.state);
    stage.Tap(tile).Wait(0.5f);
    EXPECT_THAT(Picture().At(35, 100), Looks(expected.face));
    // Reads the count and sets it back to 0 for the next state.
    EXPECT_EQ(std::exchange(presses, 0), expected.presses);
  }
}
