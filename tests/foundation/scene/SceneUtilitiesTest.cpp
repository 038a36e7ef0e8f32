/*
 * Checks the helpers that attach, find, switch and destroy objects and components in a scene tree,
 * and those that place or scroll rectangles. The first group shares a fixture with one small tree,
 * built anew for each test, so a test may tear it apart. The scrolling tests build a list of rows
 * instead and read back how far its content has moved. Helpers that fail do so by logging a
 * warning, so many checks compare the logged lines as well as the result.
 */
#include "engine/drawing/Image.h"
#include "engine/scene/Template.h"
#include "engine/text/Label.h"
#include "engine/widgets/ScrollView.h"
#include "foundation/scene/SceneObjectUtil.h"
#include "foundation/scene/UIUtil.h"
#include "stage/Expect.h"
#include "stage/Stage.h"

using namespace ComponentUtil;
using namespace SceneObjectUtil;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct SceneUtilities : testing::Test {
  Stage stage;
  // The tree sets cases apart: A has no Image but its child does, B has an Image but is inactive,
  // and C has neither. The stage is declared first because this initializer already uses it.
  SceneObject& panel = stage.Show(R"({ "name": "Panel", "position": [200, 300], "components": { "Image": {} },
    "children": [ { "name": "A", "children": [ { "name": "Icon", "components": { "Image": {} } } ] },
                  { "name": "B", "active": false, "components": { "Image": {} } },
                  { "name": "C" } ] })");

  // Lists the names in the order of the walk, so one comparison covers both which children are
  // visited and when.
  std::vector<std::string> Below(bool recursive = false) {
    std::vector<std::string> names;
    IterateChildren(
        panel, [&](SceneObject& child) { names.push_back(child.name); }, recursive);
    return names;
  }
};

/// A view 400 high over rows of 100, whose pivots lie at their upper edges.
struct ListOfRows {
  Stage stage;
  // The scale of 2 shows whether scrolling is worked out in the content's own units: row 3 must
  // give 300, not 600. The content hangs from the top edge, so its anchored y grows as the list
  // scrolls down, and the fitter makes it as high as its rows, 1000 for ten.
  ScrollView& view = *stage
                          .Show(R"({ "size": [400, 400], "scale": 2,
    "components": { "ScrollView": { "content": "Content" } },
    "children": [ { "name": "Content", "anchors": [0, 1, 1, 1], "pivot": [0.5, 1], "size": [0, 0],
      "components": { "VerticalGroup": {}, "SizeFitter": { "vertical": "Preferred" } } } ] })")
                          .GetComponent<ScrollView>();

  explicit ListOfRows(int rows) {
    for (int i = 0; i < rows; ++i) SceneObject::Create("Row", view.Content()).placement.SetPivot({0.5f, 1});
  }
  SceneObject& Row(int index) { return view.Content()->Child(index); }
  Vector2 Scrolled() { return view.Content()->placement.AnchoredPosition(); }
};

}  // namespace

TEST_F(SceneUtilities, AddsACopyUprightAtPositionZero) {
  // Position and rotation differ from zero so that resetting them shows, while the scale of 2 has
  // to survive the copying.
  const Template<Image> badge = Templates::Read(
      R"({ "position": [5, 5], "rotation": 30, "scale": 2, "components": { "Image": {} } })", "Badge");
  const Image* copy = AddChildComponent(panel, badge.get());
  EXPECT_EQ(copy->Owner().Parent(), &panel);
  EXPECT_EQ(copy->Place().LocalPosition(), Vector2());
  EXPECT_EQ(copy->Place().Rotation(), 0);
  EXPECT_EQ(copy->Place().Scale(), (Vector2{2, 2}));
  // With true as third argument it is Position(), not LocalPosition(), that comes out as zero,
  // although the panel stands at (200, 300).
  EXPECT_EQ(AddChild(panel, badge.Object(), true)->placement.Position(), Vector2());

  // A stretched template keeps its margins: zeroing the position here would lose the lower offset
  // of 10.
  const auto page = Templates::Read(R"({ "stretch": [0, 10, 0, 30] })", "Page");
  EXPECT_EQ(AddChild(panel, page)->placement.OffsetMin(), (Vector2{0, 10}));

  // A missing parent costs only the attachment: the copy is still made and returned, with one
  // warning.
  EXPECT_EQ(AddChild(nullptr, page)->Parent(), nullptr);
  EXPECT_THAT(LoggedLines(), ElementsAre("warning: Cannot attach child; parent is null."));
}

TEST_F(SceneUtilities, WalksAndFinds) {
  // A parent comes before its own children, and the inactive B is visited too.
  EXPECT_THAT(Below(true), ElementsAre("A", "Icon", "B", "C"));
  SceneObject* icon = FindChild(panel, "A/Icon");
  EXPECT_EQ(FindAncestor(icon, "Panel"), &panel);
  EXPECT_EQ(GetComponentInAncestors<Image>(icon), panel.GetComponent<Image>());

  // Only a path reaches deeper levels, so the bare name of a grandchild finds nothing. The
  // ancestor searches start above the given object: Icon doesn't find itself, and the panel's own
  // Image doesn't count.
  EXPECT_FALSE(FindChild(panel, "Icon"));
  EXPECT_FALSE(FindAncestor(icon, "Icon"));
  EXPECT_FALSE(GetComponent<Label>(icon));
  EXPECT_FALSE(GetComponentInAncestors<Image>(panel));
  EXPECT_THAT(LoggedLines(), ElementsAre("warning: Could not find child Icon of Panel",
                                         "warning: Could not find ancestor Icon of Icon.",
                                         "warning: Icon does not have a Label component.",
                                         "warning: Could not get component Image in ancestors of Panel."));
}

TEST_F(SceneUtilities, DestroysChildrenNowOrAtTheEndOfTheFrame) {
  // True destroys at once, so B is gone by the next line. A stays because its Image sits on its
  // child, not on A itself.
  DestroyChildrenWithComponent<Image>(panel, true);
  EXPECT_THAT(Below(), ElementsAre("A", "C"));
  DestroyChildren(panel);
  // Without the flag both children still count until the frame ends, so code that runs straight
  // after the call must expect to see them.
  EXPECT_EQ(panel.ChildCount(), 2);
  stage.Wait(0.1f);
  EXPECT_THAT(Below(), IsEmpty());
}

TEST_F(SceneUtilities, GoesByTheChildrensOwnFlags) {
  // Switching off the panel leaves the flags of A and C on, and those are what is asked.
  // SetChildrenActive likewise reaches direct children only, so Icon keeps its own flag.
  panel.SetActive(false);
  EXPECT_TRUE(HasActiveChildren(panel));
  SetChildrenActive(panel, false);
  EXPECT_FALSE(HasActiveChildren(panel));
  EXPECT_TRUE(panel.Find("A/Icon")->IsActiveSelf());
}

TEST_F(SceneUtilities, AddsAndDestroysComponents) {
  // Asking for the base type is satisfied by the Image already there, so no second graphic is
  // added.
  EXPECT_EQ(GetOrCreateComponent<Graphic>(panel), panel.GetComponent<Image>());
  const Ref<Label> label = GetOrCreateComponent<Label>(panel);
  EXPECT_EQ(GetOrCreateComponent<Label>(panel), label.get());
  DestroyComponent<Label>(panel, true);
  EXPECT_FALSE(label);
  DestroyComponentsInChildren<Image>(panel, true);
  EXPECT_THAT(panel.GetComponentsInChildren<Image>(true), IsEmpty());
}

TEST_F(SceneUtilities, WarnsOfWhatIsMissingUnlessToldNotTo) {
  // Messages are compared whole, including whether they end in a full stop. A null passed to
  // DestroyComponent is reported in the words of getting a component.
  const std::pair<std::function<void(bool)>, std::string> cases[] = {
      {[&](bool quiet) { AddChild(panel, nullptr, false, quiet); }, "add child; childTemplate is null."},
      {[&](bool quiet) { AddChildComponent<Image>(panel, nullptr, false, quiet); },
       "add child component Image; childComponent is null."},
      {[&](bool quiet) { AttachChild(panel, nullptr, false, quiet); }, "attach child; child is null."},
      {[](bool quiet) { DestroyChildren(nullptr, true, quiet); }, "destroy children; go is null."},
      {[](bool quiet) { DestroyChildrenWithComponent<Image>(nullptr, true, quiet); },
       "destroy children with component Image; go is null."},
      {[](bool quiet) { FindChild(nullptr, "A", quiet); }, "find child; go is null."},
      {[](bool quiet) { HasActiveChildren(nullptr, quiet); }, "check has active children; go is null."},
      {[](bool quiet) { DestroyComponent<Image>(nullptr, true, quiet); }, "get component Image; go is null"},
      {[](bool quiet) { GetOrCreateComponent<Image>(nullptr, quiet); },
       "get or create component Image; go is null"},
      {[](bool quiet) { DestroyComponentsInChildren<Image>(nullptr, true, quiet); },
       "destroy components Image in children; go is null"}};
  for (const auto& [call, warning] : cases) {
    ForgetLogged();
    // The quiet call goes first and the log is read only after both, so the single warning proves
    // that the quiet one logged nothing.
    call(true);
    call(false);
    EXPECT_THAT(LoggedLines(), ElementsAre("warning: Cannot " + warning));
  }
}

TEST_F(SceneUtilities, ClampsAChildToItsParentsWidth) {
  SceneObject& tooltip = *panel.Find("C");
  panel.placement.SetSize({400, 100});
  // The child is 100 wide in a panel of 400, which leaves (400 - 100) / 2 = 150 to either side.
  // 170 and -900 are pulled back to that limit, 20 is within it, and y stays at 7.
  for (const auto& [x, clamped] : {std::pair{170.f, 150.f}, {-900.f, -150.f}, {20.f, 20.f}}) {
    tooltip.placement.SetAnchoredPosition({x, 7});
    UIUtil::ClampToParentX(panel, tooltip);
    EXPECT_EQ(tooltip.placement.AnchoredPosition(), (Vector2{clamped, 7}));
  }
}

TEST_F(SceneUtilities, PutsOneRectangleWhereAnotherIsWhateverTheirPivots) {
  // Anchors, pivots, parents and scales all differ between the two, so a plain copy of the
  // anchored position would miss. The result is an anchored position for the second rectangle,
  // valid under its own parent.
  const auto& counter = stage.Show(R"({ "anchor": [1, 1], "pivot": [0.9, 0.2], "position": [-40, -80] })");
  SceneObject& coin = *panel.Find("A/Icon");
  panel.placement.SetScale(0.5f);
  coin.placement.SetPivot({0, 1});
  coin.placement.SetAnchoredPosition({12, 34});
  coin.placement.SetAnchoredPosition(UIUtil::GetPositionRelative(counter, coin));
  EXPECT_LT((coin.placement.Position() - counter.placement.Position()).Length(), 0.01f);
}

TEST(UIUtil, ScrollsToAChildAlongTheAxesThatScroll) {
  ListOfRows list(10);
  UIUtil::ScrollToChild(list.view, list.Row(3), true);
  EXPECT_EQ(list.Scrolled(), (Vector2{0, 300}));

  // No axis is left to scroll along, so the content stays at the 300 of the previous call and a
  // warning is logged.
  list.view.vertical = false;
  UIUtil::ScrollToChild(list.view, list.Row(5));
  EXPECT_EQ(list.Scrolled(), (Vector2{0, 300}));
  EXPECT_TRUE(HasLogged("Cannot scroll to child; Horizontal or Vertical must be selected on scroll rect."));
}

TEST(UIUtil, SnapsToAChildAsFarAsTheContentReaches) {
  ListOfRows list(10);
  // Ten rows in a view of 400 can scroll from 0 to 600. Centring brings the row's pivot, its upper
  // edge, to the middle: row 5 gives 500 - 200 = 300. Row 9 would need 900 and is held at 600, and
  // row 1 centred would need -100 and is held at 0.
  const struct {
    int row;
    bool centered;
    float scrolled;
  } cases[] = {{3, false, 300}, {5, true, 300}, {9, false, 600}, {1, true, 0}};
  for (const auto& [row, centered, scrolled] : cases) {
    UIUtil::SnapToChildVertical(list.view, list.Row(row), true, centered);
    EXPECT_NEAR(list.Scrolled().y, scrolled, 0.01f) << row;
  }
}

TEST(UIUtil, LeavesAListThatFitsAtItsTop) {
  // Four rows are exactly as high as the view, so the range is zero and even row 3, at 300, must
  // not move the content.
  ListOfRows list(4);
  UIUtil::SnapToChildVertical(list.view, list.Row(0));
  UIUtil::SnapToChildVertical(list.view, list.Row(3));
  EXPECT_EQ(list.Scrolled().y, 0);
}
