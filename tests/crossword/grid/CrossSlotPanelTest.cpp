/*
 * Measures the crossword's grid as it appears on the screen: how it is scaled into its area, how
 * it follows the window, and how its cells appear and are reused. The helpers turn parts of the
 * interface into rectangles in one common space, so that the grid, its area and the letter tiles
 * can be compared directly.
 */
#include "crossword/level/LevelRequest.h"
#include "crossword/screen/CrosswordFixture.h"
#include "engine/motion/Animator.h"
#include "plate/plate/PlateTilePanel.h"

class CrossSlotPanelView : public CrosswordFixture {
 protected:
  // Two opposite corners are enough as long as the part is not rotated.
  static Rect OnScreen(const Component& part) {
    const auto [lowerLeft, upperLeft, upperRight, lowerRight] = part.Place().WorldCorners().corner;
    return {lowerLeft.x, lowerLeft.y, upperRight.x - lowerLeft.x, upperRight.y - lowerLeft.y};
  }
  static Rect AroundCells(const CrossSlotPanel& panel) {
    // The bounds start inside out, so the first cell sets them all. The panel must have cells, or
    // the rectangle comes out with a negative size.
    Vector2 low{1e9, 1e9}, high{-1e9, -1e9};
    for (const auto& cell : panel.GetCells()) {
      const Rect rect = OnScreen(*cell);
      low = {std::min(low.x, rect.XMin()), std::min(low.y, rect.YMin())};
      high = {std::max(high.x, rect.XMax()), std::max(high.y, rect.YMax())};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
  }
  void ExpectFitted(const BaseCrossLevelScreen& screen) {
    // Gives the layout time to settle; the half unit allowed below absorbs rounding.
    stage.Wait(1);
    const Rect cells = AroundCells(*screen.slotPanel), area = OnScreen(*screen.slotPanel);
    EXPECT_LT((cells.Center() - area.Center()).Length(), 0.5f);
    EXPECT_LE(cells.width, area.width + 0.5f);
    EXPECT_LE(cells.height, area.height + 0.5f);
    EXPECT_FALSE(cells.Overlaps(OnScreen(*screen.tilePanel)));
  }
};

TEST_F(CrossSlotPanelView, TheSmallestGridIsEnlargedOnlySoFar) {
  stage.Resize({540, 960});
  auto& screen = Play("TEN/..E/..T");
  ExpectFitted(screen);
  EXPECT_EQ(screen.slotPanel->crossScale(), 1.5f);
}

TEST_F(CrossSlotPanelView, TheLargestGridsCanBeReadOnTheSmallestPhone) {
  constexpr float SMALLEST_CELL = 32;  // pixels of that phone
  stage.Resize({540, 960});
  auto& screen = Play(LADDER);
  std::shared_ptr<CrossLevelConfig> largest;
  // Starts above the 1.5 that even the smallest grid gets, so the first level is taken in any
  // case.
  float smallestScale = 9;
  for (int i = 0; i < 60; ++i) {
    const auto level = LevelRequest(CrossMode::Event, i % 2 ? 0.7f : 1).Supply(stage).level;
    screen.slotPanel->Populate(*level);
    // Has to come before the minimum is updated, or the comparison could not be true any more.
    if (screen.slotPanel->crossScale() < smallestScale) largest = level;
    smallestScale = std::min(smallestScale, screen.slotPanel->crossScale());
  }
  const auto& played = Crossword::Play(stage, largest);
  ExpectFitted(played);
  EXPECT_GE(OnScreen(*played.slotPanel->GetCell(0)).height, SMALLEST_CELL) << Crossword::Picture();
  Crossword::Solve(stage);
}

TEST_F(CrossSlotPanelView, ItFollowsTheShapeOfTheWindow) {
  auto& screen = Play(COMB);
  const float scale = screen.slotPanel->crossScale();
  // The panel is not populated again, so the new scale must come from the resizing itself.
  stage.Resize({1080, 2400});
  ExpectFitted(screen);
  EXPECT_GT(screen.slotPanel->crossScale(), scale);
}

TEST_F(CrossSlotPanelView, CellsAppearThreeAFrameAndComeOutOfTheirPoolAsNew) {
  Start();
  const auto level = Crossword::Draw(LADDER);
  Crossword::Lock(*level, "NEST", "NOES");
  CrossSlotPanel& panel = *Crossword::Play(stage, level).slotPanel;
  // Locks, a hint and a found word leave their marks on the cells before these are used for
  // another level.
  Crossword::UseItem(stage, "HintAllWords");
  Find({"STONE"});

  // The new level has 5 + 1 + 1 = 7 cells. At three a frame the counts are 3, 6, 7 and 7, and as
  // repeats are dropped, 3, 6, 7 remain.
  panel.Populate(*Crossword::Draw("STONE/E..../T...."));
  EXPECT_EQ(Crossword::Picture(), "_____/_..../_....");
  std::vector<int> appearing;
  for (int frame = 0; frame < 4; ++frame) {
    stage.Frame([&] {
      if (frame == 0) panel.AnimateAppear();
    });
    const int count = std::ranges::count_if(
        panel.GetCells(), [](const auto& cell) { return cell->animator->CurrentState() == "Appear"; });
    if (appearing.empty() || appearing.back() != count) appearing.push_back(count);
  }
  EXPECT_THAT(appearing, testing::ElementsAre(3, 6, 7));
  // Nothing of the earlier level may show: the paper is back and no mechanic hangs on a cell.
  for (const auto& cell : panel.GetCells()) {
    EXPECT_TRUE(cell->Owner().Find("Body/Paper")->IsActive());
    EXPECT_EQ(cell->mechanicContainer->ChildCount(), 0);
  }
}
