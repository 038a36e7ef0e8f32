/*
 * Sends fingers and wheel steps to a ScrollView on a test stage and checks how far its content
 * moves, which events it tells and where it comes to rest. The fixture fills a view 400 high with
 * rows of 100, so its ten rows leave 600 hidden. Show clears the world and fetches view and
 * content anew, so older pointers are dead after it. Scrolled grows as the content moves up, while
 * the normalised position is 1 at the top and 0 at the bottom. Events gather in heard, which Heard
 * empties at each call.
 */
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Graphic.h"
#include "engine/layout/LayoutGroup.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Input.h"
#include "engine/widgets/ScrollView.h"
#include "stage/Expect.h"
#include "stage/Stage.h"

using testing::ElementsAre;

namespace {

/// A view of 400 × 400 whose lower left corner is the screen's, with more members of it and parts beside its
/// content.
std::string List(const std::string& members = "", const std::string& parts = "") {
  // The members go inside the braces of the ScrollView and the parts behind the first child, so
  // either text must begin with a comma. Anchors and pivot hang the content from the top edge,
  // which makes its y 0 at the top of the list.
  return R"({ "name": "List", "anchor": [0, 0], "pivot": [0, 0], "size": [400, 400],
    "components": { "Image": {}, "ScrollView": { "content": "Content")" +
         members + R"( } },
    "children": [ { "name": "Content", "anchors": [0, 1, 1, 1], "pivot": [0.5, 1], "size": [0, 0],
      "components": { "VerticalGroup": { "sizesWidth": true, "expandsWidth": true },
                      "SizeFitter": { "vertical": "Preferred" } } })" +
         parts + "] }";
}
constexpr const char* ROW =
    R"({ "name": "Row", "size": [100, 100], "components": { "Image": {}, "Button": {} } })";

struct Scrolling : testing::Test {
  Stage stage{{.screenSize = {1000, 1000}}};
  ScrollView* view = nullptr;
  SceneObject* content = nullptr;
  std::vector<std::string> heard;

  Scrolling() {
    Clock::SetTimeScale(0);  // lists move on while the game stands still
    Show(List(), 10);
  }
  // The world is cleared while heard still exists, since the listeners write to it. The time scale
  // outlives the fixture and so has to go back to 1.
  ~Scrolling() override {
    World::Clear();  // which tells the listeners for the last time
    Clock::SetTimeScale(1);
  }

  /// A list of rows, 100 high each.
  void Show(const std::string& list, int rows) {
    World::Clear();
    view = stage.Show(list).GetComponent<ScrollView>();
    content = view->Content();
    for (int i = 0; i < rows; ++i) {
      auto& row = stage.Show(ROW);
      row.SetParent(content);
      auto* button = row.GetComponent<Button>();
      button->onClick.Add(*button, [=, this] { heard.push_back("click " + std::to_string(i)); });
    }
    view->onDragBegin.Add([this] { heard.push_back("begin"); });
    view->onDragEnd.Add([this] { heard.push_back("end"); });
    stage.Wait(0.1f);
  }
  std::vector<std::string> Heard() { return std::exchange(heard, {}); }

  void Press(Vector2 place) { stage.Press(place); }
  void Move(Vector2 place) { stage.Enter(place); }
  void Release() { stage.Release(); }

  /// How far a list goes on by itself after a finger has come 300 up in a tenth of a second, then rested and
  /// been lifted, on a phone that draws so many frames. The finger is there for a part of the first one.
  float Flick(int framesPerSecond, float part, float rest) {
    constexpr float TIME = 0.1f, STEP = 1.f / 120;
    // Thirty rows hide 2600, so 300 under the finger and about 930 of gliding stay clear of the
    // end.
    Show(List(), 30);
    const double frame = 1.0 / framesPerSecond;
    float seen = 0;
    // The gesture is played up to until in each frame. The first frame covers only a part of its
    // length, which shifts the gesture against the frames. The test for seen == 0 lets the loop
    // begin before the finger is down.
    for (double until = frame * part; Input::IsHeld() || seen == 0; until += frame) {
      World::Step(frame, [&] {
        Input::BeginFrame();
        if (seen == 0) Input::PointerDown(0, {50, 50});
        // Moves come 120 times a second at any frame rate, so a phone with 15 frames a second gets
        // about 8 of them in one frame. After TIME the finger stays at 350.
        for (; seen < until && seen < TIME + rest; seen += STEP)
          Input::PointerMove(0, {50, 50 + 300 * std::min(seen / TIME, 1.f)});
        if (seen >= TIME + rest) Input::PointerUp(0, {50, 350});
      });
    }
    const float lifted = Scrolled();
    while (view->Velocity() != Vector2()) World::Step(frame, Input::BeginFrame);
    return Scrolled() - lifted;
  }

  /// How far the content has been moved up.
  float Scrolled() const { return content->placement.AnchoredPosition().y; }
};

}  // namespace

TEST_F(Scrolling, DraggingMovesTheContentAndClicksNothing) {
  Press({50, 350});
  Move({50, 355});
  // A way of 5 is too short for a drag, so the touch remains a click on row 0, which lies between
  // 300 and 400.
  EXPECT_EQ(Scrolled(), 0);  // not yet a drag
  Release();
  EXPECT_THAT(Heard(), ElementsAre("click 0"));

  Press({50, 50});
  Move({50, 70});
  EXPECT_TRUE(view->IsDragging());
  const float begun = Scrolled();
  Move({70, 270});
  EXPECT_FLOAT_EQ(Scrolled(), begun + 200);
  EXPECT_EQ(content->placement.AnchoredPosition().x, 0);
  stage.Wait(1);  // the finger rests
  Release();
  stage.Wait(0.2f);
  EXPECT_FLOAT_EQ(Scrolled(), begun + 200);
  EXPECT_THAT(Heard(), ElementsAre("begin", "end"));
}

TEST_F(Scrolling, FollowsOneFingerAtATime) {
  const auto second = [&](auto input, Vector2 place) { stage.Frame([&] { input(1, place); }); };
  Press({50, 50});
  Move({50, 90});
  const float begun = Scrolled();
  second(Input::PointerDown, {300, 50});
  second(Input::PointerMove, {300, 100});
  second(Input::PointerMove, {300, 200});
  EXPECT_EQ(Scrolled(), begun);
  second(Input::PointerUp, {300, 200});
  Move({50, 100});
  EXPECT_FLOAT_EQ(Scrolled(), begun + 10);

  // Two thumbs take turns.
  second(Input::PointerDown, {300, 50});
  second(Input::PointerMove, {300, 100});
  Release();
  second(Input::PointerMove, {300, 120});
  // The other finger takes over from where it is: 10 came from the first one, then 120 - 100 = 20
  // from this one. The change of fingers tells neither an end nor a new begin.
  EXPECT_FLOAT_EQ(Scrolled(), begun + 30);
  second(Input::PointerUp, {300, 120});
  EXPECT_FALSE(view->IsDragging());
  EXPECT_THAT(Heard(), ElementsAre("begin", "end"));
}

TEST_F(Scrolling, GlidesOnAndComesToRest) {
  Press({50, 50});
  for (float y = 70; y <= 150; y += 10) Move({50, y});
  const float released = Scrolled();
  Release();
  EXPECT_GT(view->Velocity().y, 200);
  stage.Wait(0.1f);
  EXPECT_GT(Scrolled(), released + 20);

  // A finger holds it, whatever it touches, without clicking that.
  Heard();
  const float held = Scrolled();
  Press({50, 200});
  Release();
  stage.Wait(0.1f);
  EXPECT_EQ(Scrolled(), held);
  EXPECT_THAT(Heard(), ElementsAre());

  // Only the vertical part counts, as this view does not scroll sideways. A speed of 100 carries
  // the content about 50.
  view->SetVelocity({500, 100});
  stage.Wait(10);
  EXPECT_EQ(view->Velocity(), Vector2());
  EXPECT_NEAR(Scrolled(), held + 50, 2);
  EXPECT_EQ(content->placement.AnchoredPosition().x, 0);
}

TEST_F(Scrolling, TheSameFlickGoesAsFarOnASlowPhone) {
  for (const int framesPerSecond : {15, 30, 60, 120}) {
    // The result must not depend on where in a frame the touch falls, and a finger that rested for
    // a quarter of a second must leave no speed behind.
    for (const float part : {0.1f, 0.4f, 0.7f, 1.f}) {
      SCOPED_TRACE(testing::Message() << framesPerSecond << " frames a second, " << part);
      EXPECT_NEAR(Flick(framesPerSecond, part, 0), 930, 70);
      EXPECT_EQ(Flick(framesPerSecond, part, 0.25f), 0) << "after a rest";
    }
  }
}

TEST_F(Scrolling, EndsGiveWayAndSpringBack) {
  Press({50, 350});
  for (float y = 300; y >= -1000; y -= 100) Move({50, y});
  EXPECT_LT(Scrolled(), -100);
  EXPECT_GT(Scrolled(), -200);
  EXPECT_GT(view->NormalisedPosition().y, 1);
  const float farthest = Scrolled();
  // Going back and forth by 100 ends where it began: how far the content gives way depends on
  // where the finger is, not on the steps it took.
  Move({50, -900});
  Move({50, -1000});
  EXPECT_NEAR(Scrolled(), farthest, 0.1f);  // the content stays under the finger
  Release();
  stage.Wait(1);
  EXPECT_NEAR(Scrolled(), 0, 0.001f);

  view->SetVelocity({0, 20000});
  stage.Wait(0.1f);
  EXPECT_GT(Scrolled(), 600);
  stage.Wait(2);
  EXPECT_FLOAT_EQ(Scrolled(), 600);
}

TEST_F(Scrolling, HardEndsHold) {
  Show(List(R"(, "elastic": false)"), 5);
  view->SetVelocity({0, 20000});
  stage.Wait(0.01f);
  EXPECT_EQ(Scrolled(), 100);
  EXPECT_EQ(view->Velocity(), Vector2());
  Press({50, 50});
  Move({50, 80});
  EXPECT_EQ(Scrolled(), 100);
  // Five rows hide 100, and movement against the end is not saved up: the way from 80 down to 20
  // is 60, and 100 - 60 = 40.
  Move({50, 20});
  EXPECT_EQ(Scrolled(), 40);
}

TEST_F(Scrolling, PositionsAreFractionsOfWhatIsHidden) {
  const float NaN = std::nanf("");
  // A size of 800 × 1000 hides 400 × 600, so the position (0.5, 0.25) moves the content by -0.5 *
  // 400 = -200 and (1 - 0.25) * 600 = 450. A direction with nothing hidden reads 0 across and 1
  // upright, whatever was set, and NaN counts as 0.
  const struct {
    Vector2 size, position, expected, moved;
  } CASES[] = {
      {{800, 1000}, {0, 1}, {0, 1}, {0, 0}},
      {{800, 1000}, {0.5f, 0.25f}, {0.5f, 0.25f}, {-200, 450}},
      {{800, 1000}, {1, 0}, {1, 0}, {-400, 600}},
      {{800, 1000}, {0.5f, 1.5f}, {0.5f, 1.5f}, {-200, -300}},
      {{400, 400}, {0.7f, 0.3f}, {0, 1}, {0, 0}},
      {{100, 100}, {0.7f, 0.3f}, {0, 1}, {0, 0}},
      {{800, 100}, {0.25f, 0}, {0.25f, 1}, {-100, 0}},
      {{800, 1000}, {NaN, 0}, {0, 0}, {0, 600}},
  };
  // The layout would set the size back. With both anchors in one corner, the size delta is the
  // size itself.
  content->GetComponent<VerticalGroup>()->SetEnabled(false);
  content->GetComponent<SizeFitter>()->SetEnabled(false);
  content->placement.SetAnchors({0, 1}, {0, 1});
  content->placement.SetPivot({0, 1});
  for (const auto& [size, position, expected, moved] : CASES) {
    SCOPED_TRACE(testing::PrintToString(std::vector{size.x, size.y, position.x, position.y}));
    content->placement.SetSizeDelta(size);
    content->placement.SetAnchoredPosition({});
    view->SetNormalisedPosition(position);
    EXPECT_FLOAT_EQ(view->NormalisedPosition().x, expected.x);
    EXPECT_FLOAT_EQ(view->NormalisedPosition().y, expected.y);
    EXPECT_EQ(content->placement.AnchoredPosition(), moved);
  }
  // A list that got short does not stay out of sight.
  content->placement.SetSizeDelta({400, 1000});
  view->SetNormalisedPosition({0, 0});
  content->placement.SetSizeDelta({400, 100});
  stage.Wait(0.01f);
  EXPECT_EQ(Scrolled(), 0);
}

TEST_F(Scrolling, ScrollsToAChild) {
  // The middle of the row goes to the middle of the view, as far as the ends allow. Row 4 has its
  // middle at 450, so 450 - 200 = 250; row 9 would need 750 but stops at 600. The speed set before
  // must be gone, or the wait would carry the content on.
  for (const auto& [row, scrolled] : {std::pair{0, 0.f}, {4, 250.f}, {5, 350.f}, {9, 600.f}, {1, 0.f}}) {
    view->SetVelocity({0, 1000});
    view->ScrollTo(content->Child(row));
    stage.Wait(0.01f);
    EXPECT_FLOAT_EQ(Scrolled(), scrolled) << row;
  }
  content->placement.SetScale(2);  // zoomed in
  // At double scale the middle of row 5 lies at 1100, and 1100 - 200 = 900.
  view->ScrollTo(content->Child(5));
  EXPECT_FLOAT_EQ(Scrolled(), 900);
}

TEST_F(Scrolling, EndsADragWhenItIsStoppedOrSwitchedOff) {
  // The flag ends tells whether the drag is over at once. Disabling the view or its direction only
  // freezes the drag, which goes on when that is undone with the finger still down.
  const struct {
    const char* name;
    std::function<void()> off, on;
    bool ends;
  } CASES[] = {
      {"stopped", [&] { view->Stop(); }, [] {}, true},
      {"inactive", [&] { view->Owner().SetActive(false); }, [&] { view->Owner().SetActive(true); }, true},
      {"disabled", [&] { view->SetEnabled(false); }, [&] { view->SetEnabled(true); }, false},
      {"not vertical", [&] { view->vertical = false; }, [&] { view->vertical = true; }, false},
  };
  for (const auto& [name, off, on, ends] : CASES) {
    SCOPED_TRACE(name);
    view->SetNormalisedPosition({0, 1});
    Press({50, 50});
    Move({50, 70});
    Move({50, 100});
    off();
    const float before = Scrolled();
    EXPECT_EQ(view->IsDragging(), !ends);
    Move({50, 250});
    EXPECT_EQ(Scrolled(), before);
    on();
    stage.Wait(0.01f);
    EXPECT_EQ(Scrolled(), before);
    Move({50, 260});
    // A frozen drag goes on from 250 and not from 100, so the content does not jump. One that has
    // ended ignores the finger that is still down.
    EXPECT_FLOAT_EQ(Scrolled(), ends ? before : before + 10);
    off();
    // Here the finger is lifted while the view is off, and still the end must be told, and only
    // once.
    Release();
    on();
    stage.Wait(0.01f);
    EXPECT_FALSE(view->IsDragging());
    EXPECT_THAT(Heard(), ElementsAre("begin", "end"));
    view->Stop();
  }
}

TEST_F(Scrolling, AcrossAnInnerViewTheOuterOneMoves) {
  auto& inner = stage.Show(R"({ "size": [400, 100],
      "components": { "Image": {}, "ScrollView": { "content": "Strip", "horizontal": true, "vertical": false } },
      "children": [ { "name": "Strip", "anchor": [0, 0], "pivot": [0, 0], "size": [900, 100],
                      "components": { "Image": {} } } ] })");
  inner.SetParent(content);
  inner.SetSiblingIndex(0);
  auto* strip = inner.GetComponent<ScrollView>();
  stage.Wait(0.01f);
  Press({350, 350});
  // With 20 across against 5 up the strip takes the drag and counts from the press: 300 - 350 =
  // -50. The later rise to 380 moves nothing.
  Move({330, 355});
  Move({300, 380});
  EXPECT_EQ(strip->Content()->placement.AnchoredPosition().x, -50);
  EXPECT_EQ(Scrolled(), 0);
  Release();
  strip->Stop();
  EXPECT_THAT(Heard(), ElementsAre());
  const float stripAt = strip->Content()->placement.AnchoredPosition().x;

  Press({350, 350});
  Move({345, 370});
  Move({300, 390});
  EXPECT_EQ(strip->Content()->placement.AnchoredPosition().x, stripAt);
  EXPECT_EQ(Scrolled(), 40);
  Release();
  EXPECT_THAT(Heard(), ElementsAre("begin", "end"));

  view->Stop();
  view->SetNormalisedPosition({0, 1});
  // The strip under the pointer does not scroll upright, so the wheel step goes on to the outer
  // view.
  Input::PointerWheel({350, 380}, {0, -1});
  stage.Wait(0.01f);
  EXPECT_EQ(Scrolled(), 100);
}

TEST_F(Scrolling, ASecondFingerLeavesTheOuterViewToTheFirst) {
  // The inner view has no content to move, so the first finger drags the outer one through it. The
  // second finger touches the inner view too and must not disturb that drag.
  auto& inner = stage.Show(R"({ "size": [400, 400], "components": { "Image": {}, "ScrollView": {} } })");
  inner.SetParent(content);
  inner.SetSiblingIndex(0);
  stage.Wait(0.01f);
  Press({50, 50});
  Move({50, 90});
  const float begun = Scrolled();
  stage.Frame([] { Input::PointerDown(1, {300, 50}); });
  stage.Frame([] { Input::PointerMove(1, {300, 100}); });
  stage.Frame([] { Input::PointerUp(1, {300, 100}); });
  Move({50, 100});
  EXPECT_FLOAT_EQ(Scrolled(), begun + 10);
  Release();
  EXPECT_THAT(Heard(), ElementsAre("begin", "end"));
}

TEST_F(Scrolling, TheWheelStopsAtTheEnds) {
  std::vector<float> told;
  view->onScroll.Add([&](Vector2 position) { told.push_back(position.y); });
  view->sensitivity = 3;
  for (int i = 0; i < 3; ++i) {
    Input::PointerWheel({50, 50}, {0, -1});
    stage.Wait(0.01f);
  }
  // Each step moves 300 of the 600 hidden, from 1 to 0.5 to 0. The third one changes nothing and
  // so is not told.
  EXPECT_THAT(told, ElementsAre(0.5f, 0));
  Input::PointerWheel({50, 50}, {0, 1});
  stage.Wait(0.01f);
  EXPECT_EQ(Scrolled(), 300);
}

TEST_F(Scrolling, ABarShowsAndSetsThePosition) {
  Show(List(R"(, "bar": "Bar")",
            R"(, { "name": "Bar", "anchors": [1, 0, 1, 1], "pivot": [1, 0], "size": [20, 0],
      "components": { "ScrollBar": { "knob": "Knob" } }, "children": [
        { "name": "Knob", "stretch": [0, 0, 0, 0], "components": { "Image": {} } } ] })"),
       16);
  auto* bar = view->Owner().Find("Bar")->GetComponent<ScrollBar>();
  const Placement& knob = bar->Owner().Child(0).placement;
  EXPECT_EQ(bar->GetValue(), 1);
  // The view shows 400 of 1600, so the knob takes a quarter of the bar, and its middle starts at
  // 400 - 50 = 350.
  EXPECT_EQ(knob.Size().y, 100);
  EXPECT_EQ(knob.Position().y, 350);

  Press({390, 350});
  Move({390, 320});
  Move({390, 200});
  // The knob has 400 - 100 = 300 to travel, so 150 down is half the way and shows half of the 1200
  // hidden.
  EXPECT_FLOAT_EQ(Scrolled(), 600);
  EXPECT_FLOAT_EQ(knob.Position().y, 200);
  Move({390, -200});
  EXPECT_EQ(Scrolled(), 1200);
  EXPECT_EQ(bar->GetValue(), 0);
  EXPECT_THAT(Heard(), ElementsAre());
}
