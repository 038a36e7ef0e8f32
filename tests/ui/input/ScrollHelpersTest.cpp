/*
 * Tries the helpers that sit beside a scroll view: snapping to cells, telling when a move begins
 * and ends, and hiding an idle scroll bar. The row tests build the same five-cell row with
 * different helpers pasted into its JSON, move it by code or by finger, and let stage time pass
 * before they look. Positions are normalised, from 0 at the first cell to 1 at the last.
 */
#include "engine/drawing/Graphic.h"
#include "engine/motion/Animator.h"
#include "engine/widgets/ScrollView.h"
#include "stage/Expect.h"
#include "stage/Stage.h"
#include "ui/input/ScrollRectDragHandler.h"
#include "ui/input/ScrollRectMoveHandler.h"
#include "ui/input/UIScrollRectSnap.h"

namespace {

struct ScrollHelpers : testing::Test {
  /// Five cells, 100 wide and 10 apart, in a view of one.
  ScrollView& ShowRow(const std::string& helpers, const std::string& wiring = "") {
    // Each cell is this object with its opening brace cut off, so that a name can be put in front.
    // The helpers and wiring are pasted in raw, and wiring must bring its own leading comma.
    const std::string cell = R"({ "components": { "Animator": { "controller": "Breathing" } } })";
    return *stage
                .Show(R"({ "name": "Row", "components": { "Image": {}, )" + helpers + R"(,
        "ScrollView": { "content": "Cells", "horizontal": true, "vertical": false )" +
                      wiring + R"( } },
      "children": [ { "name": "Cells", "size": [540, 100],
        "components": { "GridGroup": { "rows": 1, "spacing": [10, 0] } },
        "children": [ )" +
                      fmt::format(R"({{ "name": "A", {0}, {{ "name": "B", {0}, {{ "name": "C", {0},
                                          {{ "name": "D", {0}, {{ "name": "E", {0})",
                                  cell.substr(1)) +
                      " ] } ] }")
                .GetComponent<ScrollView>();
  }

  Stage stage;
};

TEST_F(ScrollHelpers, ALockedRowHeadsForItsIndex) {
  ScrollView& row = ShowRow(R"("UIScrollRectSnap": { "gridLayoutGroup": "Cells", "lockByIndex": true })");
  auto& snap = *row.GetComponent<UIScrollRectSnap>();
  stage.Wait(0.1f);
  // Five cells and four gaps make 540, less the view's 100. That is also four steps of 110, so
  // each cell is a quarter of the way.
  EXPECT_EQ(snap.TotalDelta().x, 440);
  // Index 1 rests at 110 / 440 = 0.25. An index outside the row ends at its nearer end: 7 at the
  // last cell, -2 at the first.
  for (const auto& [index, position] : {std::pair{1, 0.25}, {7, 1}, {-2, 0}}) {
    snap.Index(index);
    stage.Wait(2);
    EXPECT_NEAR(row.NormalisedPosition().x, position, 0.001);
  }
}

TEST_F(ScrollHelpers, AFreeRowComesToRestOnTheNearestCell) {
  ScrollView& row =
      ShowRow(R"("UIScrollRectSnap": { "gridLayoutGroup": "Cells" })", R"(, "onScroll": "OnValueChanged")");
  stage.Wait(0.1f);
  stage.Press(row).Enter(Vector2{520, 960}).Enter(Vector2{340, 960}).Wait(1);
  const float held = row.NormalisedPosition().x;
  // While the finger is down the row must not snap, even after a second. In this range it lies
  // between 1.5 and 2 cells along, so on release the nearest is cell 2, at 0.5.
  EXPECT_THAT(held, testing::AllOf(testing::Gt(0.38f), testing::Lt(0.48f))) << "the finger comes first";
  stage.Release().Wait(2);
  EXPECT_NEAR(row.NormalisedPosition().x, 0.5, 0.001);
  EXPECT_EQ(row.GetComponent<UIScrollRectSnap>()->index(), 2);
}

TEST_F(ScrollHelpers, WatchersHoldTheAnimatorsWhileTheViewMoves) {
  ScrollView& row = ShowRow(
      R"("ScrollRectDragHandler": {}, "ScrollRectMoveHandler": { "disableAnimatorsDuringMove": false })");
  auto& fine = *row.GetComponent<ScrollRectDragHandler>();
  std::string told;
  fine.onBeginDragCallbacks.Add([&] { told += "drag "; });
  fine.onBeginMoveCallbacks.Add([&] { told += "begin "; });
  fine.onEndMoveCallbacks.Add([&] { told += "end "; });
  row.GetComponent<ScrollRectMoveHandler>()->onBeginMoveCallbacks.Add([&] { told += "coarse "; });
  Animator &running = stage.Find<Animator>("Cells/A"), &off = stage.Find<Animator>("Cells/B");
  // Switched off beforehand, to show that the end of a move revives just the animators that the
  // move had stopped.
  off.SetEnabled(false);
  row.SetNormalisedPosition(Axis::Horizontal, 0.5f);
  stage.Wait(0.3f);

  // The steps lie below both thresholds, between them and above both: the smallest is told to
  // nobody, the middle one to the fine watcher alone, the largest to both.
  for (const auto& [step, heard] :
       {std::pair{0.0004f, ""}, {0.001f, "begin end "}, {0.006f, "begin coarse end "}}) {
    told.clear();
    row.SetNormalisedPosition(Axis::Horizontal, row.NormalisedPosition().x + step);
    stage.Wait(0.4f);
    EXPECT_EQ(told, heard);
  }
  told.clear();
  stage.Drag(row, {-100, 0});
  // A drag is told before the move it causes. Further calls may follow, so just the start of the
  // text is compared.
  EXPECT_THAT(told, testing::StartsWith("drag begin"));
  EXPECT_FALSE(running.IsEnabled());
  stage.WaitUntil([&] { return !fine.isMoving(); }, "the row to rest");
  EXPECT_TRUE(running.IsEnabled());
  EXPECT_FALSE(off.IsEnabled());
}

TEST_F(ScrollHelpers, AScrollBarShowsWhileItMovesButNotForAJump) {
  SceneObject& object =
      stage.Show(R"({ "components": { "Group": {}, "ScrollBar": {}, "HideScrollbarWhenInactive": {} } })");
  const auto alphaAfter = [&](float value, float seconds) {
    object.GetComponent<ScrollBar>()->SetValue(value, 0.5f);
    stage.Wait(seconds);
    return object.GetComponent<Group>()->alpha;
  };
  // Going to 1 and then back to 0 are jumps, which must leave the bar invisible.
  EXPECT_EQ(alphaAfter(1, 0.1f), 0);
  EXPECT_EQ(alphaAfter(0, 0.1f), 0);
  EXPECT_EQ(alphaAfter(0.02f, 0.7f), 1);
  // Setting the same value again is no movement, so the fade goes on: full at 0.7 seconds, about
  // half at 1, gone by 1.4.
  EXPECT_NEAR(alphaAfter(0.02f, 0.3f), 0.5, 0.1);
  EXPECT_EQ(alphaAfter(0.02f, 0.4f), 0);
}

}  // namespace
