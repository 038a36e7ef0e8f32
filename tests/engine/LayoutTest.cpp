/*
 * Checks that groups and fitters place and size children correctly, and do so no more often than
 * needed. Panels are built from JSON, then children, sizes and settings are changed and the
 * rectangles are read again, mostly without a frame in between, because reading a placement has to
 * give the current layout. A counting group adds up layouts in a global that tests set to 0 before
 * the part they measure. A graphic with simple arithmetic stands for text whose height depends on
 * its width.
 */
#include "engine/core/Describe.h"
#include "engine/drawing/Graphic.h"
#include "engine/layout/Layout.h"
#include "engine/layout/LayoutGroup.h"
#include "engine/scene/Template.h"
#include "engine/scene/World.h"
#include "stage/Expect.h"

using testing::ElementsAre;

namespace {

// The reference is to a copy in the scene; the template itself is used only to make it.
SceneObject& Make(const std::string& json) {
  return SceneObject::Copy(*Templates::Read(json, "test"));
}

/// A child's rectangle from its parent's upper left corner: left, top, width, height.
struct Box {
  float left, top, width, height;
  bool operator==(const Box&) const = default;
  friend void PrintTo(const Box& box, std::ostream* out) {
    *out << '[' << box.left << ' ' << box.top << ' ' << box.width << ' ' << box.height << ']';
  }
};
// The object needs a parent, since the box is measured from the parent's corner.
Box BoxOf(const SceneObject& object) {
  const Placement& placement = object.placement;
  const Rect outer = object.Parent()->placement.GetRect(), rect = placement.GetRect();
  const Vector2 at = placement.LocalPosition();
  // Rounded to thousandths, so that boxes can be compared exactly in spite of float errors.
  const auto rounded = [](float value) { return std::round(value * 1000) / 1000; };
  // Heights count upwards in placements and downwards in boxes, hence the subtraction from the
  // parent's upper edge. With that edge at 50, a child at 40 whose rectangle reaches 10 above its
  // pivot has its top at 50 - 40 - 10 = 0.
  return {rounded(at.x + rect.XMin() - outer.XMin()), rounded(outer.YMax() - at.y - rect.YMax()),
          rounded(rect.width), rounded(rect.height)};
}
// Children that are inactive or about to be destroyed take no room in a group, so they are left
// out here too.
std::vector<Box> BoxesIn(const SceneObject& object) {
  std::vector<Box> boxes;
  for (const auto& child : object.Children())
    if (child->IsActive() && !child->IsBeingDestroyed()) boxes.push_back(BoxOf(*child));
  return boxes;
}

}  // namespace

TEST(Layout, GroupsPlaceTheirChildren) {
  // The children are 50, 30 and 20 wide, 100 together in a panel of 200. Centred, they start at
  // 50; aligned to the right, at 100. Padding begins with the left side and ends with the top:
  // [10, 1, 2, 7] puts the first child at 10, 7.
  const struct {
    const char* group;
    // Expected boxes in the children's order, even where the group reverses them. With
    // `expandsHeight`, the heights 20, 40 and 10 leave 30, so each child's slot grows by 10 and
    // the tops are 0, 30 and 80. If the group also sets the heights, it starts from 20, 40 and 25,
    // where the minimum 40 beats the preferred 30; the 15 left over make 25, 45 and 30.
    std::vector<Box> boxes;
  } CASES[] = {
      // Children keep their sizes unless the group gives them theirs.
      {R"("HorizontalGroup": {})", {{0, 0, 50, 20}, {50, 0, 30, 40}, {80, 0, 20, 10}}},
      {R"("HorizontalGroup": { "spacing": [5, 9], "padding": [10, 1, 2, 7] })",
       {{10, 7, 50, 20}, {65, 7, 30, 40}, {100, 7, 20, 10}}},
      {R"("HorizontalGroup": { "alignment": [0.5, 0.5] })",
       {{50, 40, 50, 20}, {100, 30, 30, 40}, {130, 45, 20, 10}}},
      {R"("HorizontalGroup": { "alignment": [1, 0], "reversed": true })",
       {{150, 80, 50, 20}, {120, 60, 30, 40}, {100, 90, 20, 10}}},
      {R"("VerticalGroup": { "spacing": [9, 5] })", {{0, 0, 50, 20}, {0, 25, 30, 40}, {0, 70, 20, 10}}},
      {R"("VerticalGroup": { "alignment": [1, 0] })",
       {{150, 30, 50, 20}, {170, 50, 30, 40}, {180, 90, 20, 10}}},
      // What is left over is shared: as room around them, or as size.
      {R"("VerticalGroup": { "expandsHeight": true })", {{0, 0, 50, 20}, {0, 30, 30, 40}, {0, 80, 20, 10}}},
      {R"("VerticalGroup": { "expandsHeight": true, "sizesHeight": true })",
       {{0, 0, 50, 25}, {0, 25, 30, 45}, {0, 70, 20, 30}}},
      {R"("HorizontalGroup": { "sizesWidth": true, "sizesHeight": true, "expandsHeight": true })",
       {{0, 0, 40, 100}, {40, 0, 60, 100}, {100, 0, 40, 100}}},
      // Rows of a grid begin anew when they are full.
      {R"("GridGroup": { "cellSize": [60, 30], "spacing": [10, 5] })",
       {{0, 0, 60, 30}, {70, 0, 60, 30}, {140, 0, 60, 30}}},
      {R"("GridGroup": { "cellSize": [60, 30], "spacing": [11, 5] })",
       {{0, 0, 60, 30}, {71, 0, 60, 30}, {0, 35, 60, 30}}},
      {R"("GridGroup": { "cellSize": [60, 30], "columns": 2, "alignment": [0.5, 1] })",
       {{40, 0, 60, 30}, {100, 0, 60, 30}, {40, 30, 60, 30}}},
      {R"("GridGroup": { "cellSize": [60, 30], "columns": 2, "startAxis": "Vertical", "startCorner": "LowerRight" })",
       {{60, 30, 60, 30}, {60, 0, 60, 30}, {0, 30, 60, 30}}},
      {R"("GridGroup": { "cellSize": [200, 100], "rows": 1 })",
       {{0, 0, 200, 100}, {200, 0, 200, 100}, {400, 0, 200, 100}}},
      {R"("GridGroup": { "cellSize": [0, 30] })", {{0, 0, 0, 30}, {0, 0, 0, 30}, {0, 0, 0, 30}}},
      {R"("FreeGroup": {})", {{75, 40, 50, 20}, {85, 30, 30, 40}, {100, 40, 20, 10}}},
  };
  // In the grids, three cells of 60 with gaps of 10 fill the 200 exactly, while gaps of 11 need
  // 202 and send the third cell to the next row. A cell width of 0 must not lead to a division by
  // zero.
  for (const auto& [group, boxes] : CASES) {
    SCOPED_TRACE(group);
    // The third child has its pivot in a corner, so a group that placed pivots and not rectangles
    // would put it in the wrong place.
    const auto& panel =
        Make(R"({ "size": [200, 100], "components": {)" + std::string(group) + R"(}, "children": [
      { "size": [50, 20], "components": { "LayoutElement": { "preferred": [40, 20] } } },
      { "size": [30, 40], "components": { "LayoutElement": { "preferred": [60, 30], "minimum": [10, 40] } } },
      { "size": [20, 10], "pivot": [0, 0], "components": { "LayoutElement": { "preferred": [40, 25] } } } ] })");
    EXPECT_THAT(BoxesIn(panel), testing::ElementsAreArray(boxes));
  }
}

namespace {

int g_layouts = 0;

struct CountingGroup : GridGroup {
  void LayOut(Axis axis) const override {
    // A layout calls this once for each axis. Counting the vertical call alone makes one whole
    // layout count as 1.
    g_layouts += axis == Axis::Vertical;
    GridGroup::LayOut(axis);
  }
  BOOST_DESCRIBE_CLASS(CountingGroup, (GridGroup), (), (), ())
};

/// A text of words that are 30 wide, with gaps of 10 between them, in lines 20 high.
struct Words : Graphic {
  int count = 0;

  void SetCount(int value) {
    count = value;
    // Layouts cannot see that the count has changed, and the preferred size depends on it.
    Layout::MarkStale(Owner());
  }
  // A line of n words is 40n - 10 wide, so (width + 10) / 40 words fit, but at least one. Seven
  // words in a width of 200 give 210 / 40 = 5 a line and (7 + 5 - 1) / 5 = 2 lines, 40 high. A
  // width of 0 or less means no limit and gives a single line. The count has to be 1 or more.
  Vector2 PreferredSize(float width) const override {
    const int fitting = width > 0 ? std::clamp(int((width + 10) / 40), 1, count) : count;
    return {float(fitting * 40 - 10), float((count + fitting - 1) / fitting * 20)};
  }
  void BuildMesh(Mesh&) const override {}

  BOOST_DESCRIBE_CLASS(Words, (Graphic), (count), (), ())
};

}  // namespace

REGISTER_TYPE(Words)
REGISTER_TYPE(CountingGroup)

TEST(Layout, FillingManyTimesLaysOutOnce) {
  auto& grid = Make(R"({ "size": [400, 100], "components": { "CountingGroup": { "cellSize": [10, 10] } } })");
  auto& pool = SceneObject::Create("pool");
  pool.SetActive(false);
  for (int i = 0; i < 90; ++i) SceneObject::Create("cell", &pool);
  World::Step(0.1);

  g_layouts = 0;
  // All cells go into the grid five times and back out four times, so they end up in the grid.
  for (int attempt = 0; attempt < 5; ++attempt) {
    while (pool.ChildCount()) pool.Child(0).SetParent(&grid);
    if (attempt < 4)
      while (grid.ChildCount()) grid.Child(0).SetParent(&pool);
  }
  // Moving children only marks the grid. The first box that is read lays it out, and the frame
  // after it finds nothing left to do.
  EXPECT_EQ(g_layouts, 0);
  // 40 cells of 10 fit into 400, and 89 = 2 × 40 + 9, so the last cell is the tenth in the third
  // row.
  EXPECT_EQ(BoxOf(grid.Child(89)), (Box{90, 20, 10, 10}));
  EXPECT_EQ(BoxOf(grid.Child(41)), (Box{10, 10, 10, 10}));
  World::Step(0.1);
  EXPECT_EQ(g_layouts, 1);
}

TEST(Layout, FollowsEveryChange) {
  auto& panel = Make(R"({ "size": [100, 100], "components": { "VerticalGroup": {} }, "children": [
      { "name": "A", "size": [10, 10] }, { "name": "B", "size": [20, 20] }, { "name": "C", "size": [30, 30] } ] })");
  SceneObject &a = panel.Child(0), &b = panel.Child(1), &c = panel.Child(2);
  auto* group = panel.GetComponent<VerticalGroup>();
  // Measures again on each call, so every check sees the layout after the latest change.
  const auto tops = [&] { return std::vector{BoxOf(a).top, BoxOf(b).top, BoxOf(c).top}; };
  EXPECT_THAT(tops(), ElementsAre(0, 10, 30));

  a.SetActive(false);
  EXPECT_EQ(BoxOf(c).top, 20);
  a.SetActive(true);
  EXPECT_EQ(BoxOf(c).top, 30);
  a.placement.SetSizeDelta({10, 15});
  EXPECT_THAT(tops(), ElementsAre(0, 15, 35));
  a.SetSiblingIndex(2);
  EXPECT_THAT(tops(), ElementsAre(50, 0, 20));
  b.AddComponent<LayoutElement>().SetIgnored(true);
  // The ignored child keeps the place it had, while the others close up as if it were not there.
  EXPECT_THAT(tops(), ElementsAre(30, 0, 0));
  b.GetComponent<LayoutElement>()->DestroyNow();
  EXPECT_THAT(tops(), ElementsAre(50, 0, 20));
  b.placement.SetPivot({0, 0});
  // A new pivot alone must not move the rectangle.
  EXPECT_THAT(tops(), ElementsAre(50, 0, 20));
  group->SetSpacing({0, 5});
  EXPECT_THAT(tops(), ElementsAre(60, 0, 25));
  group->SetPadding({0, 0, 0, 7});
  group->SetSpacing({});
  EXPECT_THAT(tops(), ElementsAre(57, 7, 27));
  group->SetAlignment({0, 0});
  // At the bottom: heights of 20, 30 and 15 with 7 of padding make 72, so 28 stay free above and B
  // starts at 28 + 7 = 35.
  EXPECT_THAT(tops(), ElementsAre(85, 35, 55));
  panel.placement.SetHeight(200);
  EXPECT_THAT(tops(), ElementsAre(185, 135, 155));

  // The object lives on until the next frame, but the group stops counting it at once. The other
  // two keep their places because they are aligned to the bottom and B was above them.
  b.Destroy();
  EXPECT_EQ(BoxOf(c).top, 155);
  EXPECT_EQ(BoxOf(a).top, 185);

  group->SetEnabled(false);
  c.placement.SetSizeDelta({30, 40});
  // A group that is switched off ignores the change. Once it is on again it catches up: 200 - 15 -
  // 40 = 145.
  EXPECT_EQ(BoxOf(a).top, 185);
  group->SetEnabled(true);
  EXPECT_EQ(BoxOf(c).top, 145);
}

TEST(Layout, SizesComeFromTheInsideAndPlacesFromTheOutside) {
  // A dialog as high as its list, whose rows are as high as their highest part; its background stretches with
  // it.
  auto& dialog = Make(R"({ "size": [600, 50],
      "components": { "VerticalGroup": { "sizesWidth": true, "sizesHeight": true, "padding": [10, 10, 10, 10] },
                      "SizeFitter": { "vertical": "Preferred" } },
      "children": [
        { "name": "Back", "stretch": [0, 0, 0, 0], "components": { "LayoutElement": { "ignored": true } },
          "children": [ { "name": "Border", "stretch": [1, 1, 1, 1] } ] },
        { "name": "List", "components": { "VerticalGroup": { "sizesWidth": true, "sizesHeight": true, "expandsWidth": true } },
          "children": [
            { "name": "Row", "components": { "HorizontalGroup": { "expandsWidth": true } },
              "children": [ { "size": [100, 40] }, { "size": [50, 60] } ] },
            { "name": "Grid", "components": { "GridGroup": { "cellSize": [100, 30] } },
              "children": [ {}, {}, {}, {}, {}, {} ] } ] } ] })");
  const SceneObject &list = *dialog.Find("List"), &grid = list.Child(1),
                    &border = *dialog.Find("Back/Border");
  // The row is 60 high, its highest part. Five cells of 100 fit into 580, so six cells need two
  // rows of 30. With 20 of padding that makes 60 + 60 + 20 = 140.
  EXPECT_EQ(dialog.placement.Size(), (Vector2{600, 140}));
  EXPECT_EQ(border.placement.Size(), (Vector2{598, 138}));
  EXPECT_THAT(BoxesIn(list), ElementsAre(Box{0, 0, 580, 60}, Box{0, 60, 580, 60}));
  EXPECT_EQ(BoxOf(grid.Child(5)), (Box{0, 30, 100, 30}));

  // A change far inside reaches the dialog and its background.
  list.Child(0).Child(1).placement.SetSizeDelta({50, 100});
  EXPECT_EQ(border.placement.Size(), (Vector2{598, 178}));
  EXPECT_EQ(BoxOf(grid).top, 100);

  // A narrower dialog needs more rows for its grid.
  dialog.placement.SetWidth(320);
  // 320 less the padding leaves 300, three cells a row and two rows. At 220 only two cells fit
  // into 200, so there are three rows, 90 high.
  EXPECT_EQ(BoxOf(grid), (Box{0, 100, 300, 60}));
  dialog.placement.SetWidth(220);
  EXPECT_EQ(BoxOf(grid), (Box{0, 100, 200, 90}));
  EXPECT_EQ(dialog.placement.Size().y, 210);

  // What is laid out while it is inactive is right when it is shown.
  dialog.SetActive(false);
  list.Child(0).SetActive(false);
  dialog.SetActive(true);
  // Without the row, the grid's 90 and the padding's 20 remain.
  EXPECT_EQ(dialog.placement.Size().y, 110);
}

TEST(Layout, HeightsOfTextsDependOnTheirWidths) {
  auto& list = Make(R"({ "size": [200, 0],
      "components": { "VerticalGroup": { "sizesWidth": true, "sizesHeight": true }, "SizeFitter": { "vertical": "Preferred" } },
      "children": [
        { "name": "Long", "components": { "Words": { "count": 7 } } },
        { "name": "Row", "components": { "HorizontalGroup": { "sizesWidth": true, "sizesHeight": true } },
          "children": [ { "name": "Icon", "components": { "LayoutElement": { "preferred": [40, 40], "minimum": [40, 40] } } },
                        { "name": "Short", "components": { "Words": { "count": 4 } } } ] } ] })");
  const SceneObject &words = *list.Find("Long"), &row = *list.Find("Row");
  // The row takes only the 190 it needs: 40 for the icon and 4 × 40 - 10 = 150 for its words.
  EXPECT_THAT(BoxesIn(list), ElementsAre(Box{0, 0, 200, 40}, Box{0, 40, 190, 40}));
  EXPECT_EQ(BoxOf(*row.Find("Short")), (Box{40, 0, 150, 20}));

  list.placement.SetWidth(100);
  EXPECT_THAT(BoxesIn(list), ElementsAre(Box{0, 0, 100, 80}, Box{0, 80, 100, 80}));
  // 60 are left beside the icon, enough for one word a line, so four lines make 80. This works
  // only if widths are settled before heights are asked for.
  EXPECT_EQ(BoxOf(*row.Find("Short")), (Box{40, 0, 60, 80}));
  EXPECT_EQ(list.placement.Size().y, 160);

  words.GetComponent<Words>()->SetCount(1);
  EXPECT_EQ(list.placement.Size().y, 100);
}

TEST(Layout, MovesOnlyWhatHasToMove) {
  auto& panel =
      Make(R"({ "size": [100, 100], "components": { "VerticalGroup": { "sizesWidth": true } }, "children": [
      { "size": [10, 10], "components": { "CountingGroup": {} } },
      { "size": [20, 20], "components": { "CountingGroup": {}, "SizeFitter": { "horizontal": "Preferred" },
                                          "LayoutElement": { "preferred": [50, -1] } } }, {} ] })");
  World::Step(0.1);

  // The first layout was done in the frame above and is not counted.
  g_layouts = 0;
  // The panel has to lay out again, but both counting groups keep their sizes, so neither has a
  // reason to run.
  panel.Child(2).placement.SetSizeDelta({30, 30});
  panel.GetComponent<VerticalGroup>()->SetEnabled(false);
  panel.GetComponent<VerticalGroup>()->SetEnabled(true);
  World::Step(0.1);
  EXPECT_EQ(g_layouts, 0);

  panel.Child(0).placement.SetSizeDelta({10, 30});
  World::Step(0.1);
  EXPECT_EQ(g_layouts, 1) << "the second one moves down as it is";
}

TEST(Layout, EndsWhenItContradictsItself) {
  // Each wants to be as large as the other and a bit more.
  auto& outer = Make(
      R"({ "components": { "VerticalGroup": { "padding": [1, 1, 1, 1] }, "SizeFitter": { "vertical": "Preferred" } },
      "children": [ { "anchors": [0, 0, 1, 1], "size": [5, 5], "components": { "SizeFitter": { "vertical": "Preferred" } },
                      "children": [ { "stretch": [0, 0, 0, 0] } ] } ] })");
  // No particular size is expected. What counts is that the layout ends at all and that another
  // frame leaves its result alone.
  const Vector2 size = outer.placement.Size();
  World::Step(0.1);
  EXPECT_EQ(outer.placement.Size(), size);
}

TEST(Layout, AFittedRowCountsItsGaps) {
  auto& row = Make(
      R"({ "components": { "HorizontalGroup": { "spacing": [5, 0] }, "SizeFitter": { "horizontal": "Preferred" } },
      "children": [ { "size": [10, 10] }, { "size": [10, 10] } ] })");
  // Two children of 10 and the gap of 5 between them.
  EXPECT_EQ(row.placement.Size().x, 25);
}
