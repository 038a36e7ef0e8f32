/*
 * Feeds pointer and key events to Input and checks which scene objects hear of them, and in which
 * order. Tile and Drawer write what they hear into g_heard, and Heard hands the list out and
 * empties it, so that each check sees what is new since the last one. Input keeps its state
 * between calls, and between tests too: BeginFrame starts a frame and clears what holds for one
 * frame only, such as WentDown and WasReleased. The fixture therefore resets it before each test.
 */
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/scene/World.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Input.h"
#include "stage/Expect.h"

using testing::ElementsAre;

namespace {

std::vector<std::string> g_heard;

std::vector<std::string> Heard() {
  return std::exchange(g_heard, {});
}

struct Tile : Component {
  // Lets a test change the scene from within the event.
  std::function<void()> onRelease;

  void Note(const std::string& what) { g_heard.push_back(what + ' ' + Owner().name); }
  void OnPress(const PointerEvent&) override { Note("press"); }
  void OnRelease(const PointerEvent&) override {
    // Noted before the hook runs, as the hook may destroy this tile and its owner.
    Note("release");
    if (onRelease) onRelease();
  }
  void OnTap(const PointerEvent&) override { Note("click"); }
  // Tells a pointer that is held down ("enter") from a mouse that merely passes over ("pass").
  void OnHoverEnter(const PointerEvent&) override { Note(Input::IsHeld() ? "enter" : "pass"); }
  void OnHoverExit(const PointerEvent&) override { Note("exit"); }

  BOOST_DESCRIBE_CLASS(Tile, (Component), (), (), ())
};

struct Drawer : Component {
  Vector2 moved;

  void Note(const std::string& what) { g_heard.push_back(what + ' ' + Owner().name); }
  void OnDragBegin(const PointerEvent&) override { Note("begin drag"); }
  // Adds up the movement instead of noting it, so the number of drag events does not matter.
  void OnDrag(const PointerEvent& event) override { moved += event.delta; }
  void OnDragEnd(const PointerEvent&) override { Note("end drag"); }

  BOOST_DESCRIBE_CLASS(Drawer, (Component), (), (), ())
};

/// Tiles a, b, c and d stand in a row, 100 pixels wide each; the first one's middle is at (50, 50).
struct InputTest : testing::Test {
  InputTest() {
    // The place follows from the number of roots so far: "a" stands at 0, "b" at 100 and "d" at
    // 300. Object and On count on this order.
    for (const char* name : {"a", "b", "c", "d"}) AddTile(name, 100.f * float(World::Roots().size()));
    // An earlier test may have left a pointer down. Cancelling it may send events, so the list is
    // emptied last.
    Input::CancelPointers();
    Input::BeginFrame();
    Heard();
  }

  static SceneObject& AddTile(const char* name, float x, SceneObject* parent = nullptr) {
    SceneObject& tile = SceneObject::Create(name, parent);
    // With anchors and pivot at zero, x is the tile's left edge, measured from the corner of its
    // parent.
    tile.placement.SetAnchors({0, 0}, {0, 0});
    tile.placement.SetPivot({0, 0});
    tile.placement.SetAnchoredPosition({x, 0});
    tile.AddComponent<Image>();
    tile.AddComponent<Tile>();
    return tile;
  }
  static SceneObject& Object(int index) { return *World::Roots()[size_t(index)]; }
  static Vector2 On(int index) { return {100.f * float(index) + 50, 50}; }
};

}  // namespace

REGISTER_TYPE(Tile)
REGISTER_TYPE(Drawer)

TEST_F(InputTest, ASwipeWithinOneFrameEntersEachTileInTurn) {
  Input::PointerDown(0, On(0));
  // The next move jumps over "c", which hears nothing: the positions reported count, not the line
  // between them.
  Input::PointerMove(0, On(1));
  Input::PointerMove(0, On(3));
  Input::PointerUp(0, On(3));
  // The release goes to the tile that was pressed, wherever the finger is by then, and there is no
  // click, as it was lifted over another tile.
  EXPECT_THAT(Heard(), ElementsAre("enter a", "press a", "exit a", "enter b", "exit b", "enter d",
                                   "release a", "exit d"));
  // Both are true although nothing is held any more, so a touch shorter than a frame is not
  // missed.
  EXPECT_TRUE(Input::WentDown());
  EXPECT_TRUE(Input::WasReleased());
  EXPECT_FALSE(Input::IsHeld());

  Input::BeginFrame();
  EXPECT_FALSE(Input::WentDown());
  EXPECT_FALSE(Input::WasReleased());
}

TEST_F(InputTest, AClickIsPressedAndReleasedOnTheSameObject) {
  struct Case {
    int pressed, passed, released;
    bool clicks;
  };
  // Leaving the tile and coming back still clicks, as {0, 1, 0} shows; what counts is where the
  // finger goes down and up.
  for (const Case& c : {Case{0, 0, 0, true}, {0, 1, 0, true}, {0, 0, 1, false}, {0, 1, 2, false}}) {
    SCOPED_TRACE(testing::Message() << c.pressed << c.passed << c.released);
    Input::PointerDown(0, On(c.pressed));
    Input::PointerMove(0, On(c.passed));
    Input::PointerUp(0, On(c.released));
    const auto heard = Heard();
    EXPECT_EQ(std::count(heard.begin(), heard.end(), "release a"), 1);
    EXPECT_EQ(std::count(heard.begin(), heard.end(), "click a"), c.clicks);
    EXPECT_THAT(heard, testing::Not(testing::Contains("click b")));
  }
}

TEST_F(InputTest, EventsGoToTheNearestObjectThatListens) {
  // The icon has a picture but listens to nothing, so what hits it goes to its parent "a". The
  // badge's tile is switched off and passes events on in the same way.
  SceneObject& icon = SceneObject::Create("icon", &Object(0));
  icon.AddComponent<Image>();
  SceneObject& badge = AddTile("badge", 0, &Object(0));
  badge.GetComponent<Tile>()->SetEnabled(false);

  Input::PointerDown(0, On(0));
  Input::PointerUp(0, On(0));
  EXPECT_THAT(Heard(), ElementsAre("enter a", "press a", "release a", "click a", "exit a"));

  badge.GetComponent<Tile>()->SetEnabled(true);
  Input::PointerDown(0, On(0));
  Input::PointerUp(0, On(0));
  // Press, release and click stop at the nearest listener, while entering and leaving reach its
  // parent as well.
  EXPECT_THAT(Heard(), ElementsAre("enter badge", "enter a", "press badge", "release badge", "click badge",
                                   "exit badge", "exit a"));
}

TEST_F(InputTest, ADragEndsThePressWithoutAClick) {
  SceneObject& drawer = SceneObject::Create("drawer");
  auto& drag = drawer.AddComponent<Drawer>();
  // The tile becomes a child of the drawer and is no longer a root, so it is reached through the
  // drawer from here on.
  Object(0).SetParent(&drawer, true);
  const Vector2 start = drawer.Child(0).placement.ToWorld({50, 50});
  const float threshold = Input::DragThreshold(0);

  Input::PointerDown(0, start);
  // One pixel short of the threshold, the movement is still part of a tap.
  Input::PointerMove(0, start + Vector2{threshold - 1, 0});
  Input::PointerUp(0, start);
  EXPECT_THAT(Heard(), ElementsAre("enter a", "press a", "release a", "click a", "exit a"));

  Input::PointerDown(0, start);
  Input::PointerMove(0, start + Vector2{0, threshold});
  Input::PointerMove(0, start + Vector2{0, threshold + 5});
  Input::PointerUp(0, start);
  // The tile does not listen to drags, so the drawer takes this one over. The tile is released
  // first, and no click follows when the finger is lifted.
  EXPECT_THAT(Heard(), ElementsAre("enter a", "press a", "release a", "begin drag drawer", "end drag drawer",
                                   "exit a"));
  EXPECT_EQ(drag.moved, Vector2());
}

TEST_F(InputTest, AFingerRollsAsFarAsTheScreenIsFineAndStillTaps) {
  SceneObject& drawer = SceneObject::Create("drawer");
  drawer.AddComponent<Drawer>();
  Object(0).SetParent(&drawer, true);
  const struct {
    const char* what;
    int pointer;
    Vector2 screen;
    float rolled;
  } cases[] = {{"a phone", 0, {1080, 1920}, 23},     {"a tall one", 0, {1080, 2400}, 23},
               {"turned", 0, {2400, 1080}, 23},      {"a tablet", 0, {1620, 2160}, 26},
               {"an old phone", 0, {540, 960}, 11},  {"a small window", 0, {200, 300}, 9},
               {"with a mouse", -1, {1080, 1920}, 9}};
  // `rolled` is the longest way that still taps, and one pixel more drags: 23 and 24 on the phone.
  // Turning the screen or making it longer changes nothing there, and the mouse keeps 9 pixels
  // even on a large screen.
  for (const auto& [what, pointer, screen, rolled] : cases) {
    SCOPED_TRACE(what);
    World::SetScreenSize(screen);
    Input::BeginFrame();
    // Roots are now "b", "c", "d" and the drawer, so Object(3) is the drawer and its child the
    // tile "a". The position is asked for anew, as the screen has changed.
    const Vector2 start = Object(3).Child(0).placement.ToWorld({50, 50});
    for (const auto& [distance, result] : {std::pair{rolled, "click a"}, {rolled + 1, "begin drag drawer"}}) {
      Heard();
      Input::PointerDown(pointer, start);
      // No move is reported in between, so the way has to be measured when the finger is lifted,
      // too.
      Input::PointerUp(pointer, start + Vector2{0, distance});
      EXPECT_THAT(Heard(), testing::Contains(result));
    }
  }
  // The size belongs to World and would otherwise remain for later tests.
  World::SetScreenSize({1080, 1920});
}

TEST_F(InputTest, ObjectsThatGoUnderTheFingerLetItGo) {
  struct Case {
    const char* what;
    std::function<void(SceneObject&)> go;
    std::vector<std::string> atOnce, later;
  };
  // A hidden tile is left and released at once. A moved one is left, but stays pressed until the
  // finger is lifted. A destroyed one hears nothing more.
  const Case cases[] = {
      {"hidden", [](SceneObject& o) { o.SetActive(false); }, {"exit a", "release a"}, {}},
      {"moved",
       [](SceneObject& o) {
         o.placement.SetAnchoredPosition({500, 500});
       },
       {"exit a"},
       {"release a"}},
      {"destroyed", [](SceneObject& o) { o.DestroyNow(); }, {}, {}},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.what);
    // Stands clear of the row, which ends at 400, so no other tile lies under the finger.
    SceneObject& tile = AddTile("a", 700);
    Input::BeginFrame();
    Input::PointerDown(0, {750, 50});
    // Drops the enter and the press, which are not in question here.
    Heard();
    c.go(tile);
    // Input notices at the start of a frame what has become of the objects under its pointers.
    Input::BeginFrame();
    EXPECT_EQ(Heard(), c.atOnce);
    Input::PointerUp(0, {750, 50});
    EXPECT_EQ(Heard(), c.later);
  }
}

TEST_F(InputTest, AHookMayDestroyWhatItHears) {
  // The tile goes in the middle of its own release, so neither the click nor the exit that would
  // follow may reach it.
  Object(0).GetComponent<Tile>()->onRelease = [] { Object(0).DestroyNow(); };
  Input::PointerDown(0, On(0));
  Input::PointerUp(0, On(0));
  Input::BeginFrame();
  EXPECT_THAT(Heard(), ElementsAre("enter a", "press a", "release a"));
}

TEST_F(InputTest, LosingTheFocusReleasesEveryFinger) {
  Input::PointerDown(4, On(0));
  Input::PointerDown(7, On(1));
  Heard();
  // Begins a new frame, so that WasReleased below speaks of the cancelling.
  Input::BeginFrame();
  Input::CancelPointers();
  // Both fingers are still on their tiles, yet there is no click: cancelling is no tap.
  EXPECT_THAT(Heard(), ElementsAre("release a", "exit a", "release b", "exit b"));
  EXPECT_TRUE(Input::WasReleased());
  EXPECT_TRUE(Input::Pointers().front().wasCancelled);

  // These pointers are no longer down, so what is reported of them has to be ignored.
  Input::PointerMove(4, On(2));  // the system may still report them
  Input::PointerUp(4, On(2));
  EXPECT_THAT(Heard(), ElementsAre());
}

TEST_F(InputTest, TheFirstFingerIsThePrimaryPointer) {
  Input::PointerDown(3, On(0));
  Input::PointerDown(1, On(1));
  Input::PointerMove(1, On(2));
  // The finger that came first leads, not the one with the lower number: pointer 1 moves, and the
  // position stays that of pointer 3.
  EXPECT_EQ(Input::Position(), On(0));
  Input::PointerUp(3, On(0));
  EXPECT_TRUE(Input::WasReleased());
  // Finger 1 is still down, but it does not take the lead when the first one goes.
  EXPECT_FALSE(Input::IsHeld());

  auto pointers = Input::Pointers();  // the lifted finger is still seen in this frame
  ASSERT_EQ(pointers.size(), 2u);
  EXPECT_TRUE(pointers[0].wasReleased);
  EXPECT_EQ(pointers[1].pressPosition, On(1));
  EXPECT_EQ(pointers[1].position, On(2));
  Input::BeginFrame();
  EXPECT_EQ(Input::Pointers().size(), 1u);
}

TEST_F(InputTest, TheMouseCountsOnlyWithoutTouches) {
  Input::PointerMove(-1, On(0));
  EXPECT_THAT(Heard(), ElementsAre("pass a"));
  Input::PointerDown(-2, On(0));  // another button
  EXPECT_FALSE(Input::WentDown());

  Input::PointerDown(-1, On(0));
  Input::PointerDown(0, On(1));
  // The touch takes over from the mouse: "a" is released and left without a click before "b" is
  // entered. While the finger is down, the mouse's events below have no effect.
  EXPECT_THAT(Heard(), ElementsAre("press a", "release a", "exit a", "enter b", "press b"));
  Input::PointerMove(-1, On(2));
  Input::PointerDown(-1, On(2));
  Input::PointerUp(-1, On(2));
  EXPECT_THAT(Heard(), ElementsAre());
  EXPECT_TRUE(Input::IsHeld());
}

TEST_F(InputTest, KeysGoDownOnceAndTypeWhileTheyRepeat) {
  Input::KeyDown(Key::Backspace);
  Input::TypeText("é");
  // A second KeyDown without a KeyUp is a repeat. It counts as a keystroke, which makes three with
  // the typed text, but not as going down again, as the next frame shows.
  Input::KeyDown(Key::Backspace);
  EXPECT_TRUE(Input::WentDown(Key::Backspace));
  EXPECT_EQ(Input::Keystrokes().size(), 3u);
  EXPECT_EQ(Input::TypedText(), "é");

  Input::BeginFrame();
  Input::KeyDown(Key::Backspace);
  EXPECT_FALSE(Input::WentDown(Key::Backspace));
  EXPECT_TRUE(Input::IsHeld(Key::Backspace));
  Input::KeyUp(Key::Backspace);
  EXPECT_TRUE(Input::WasReleased(Key::Backspace));
  EXPECT_FALSE(Input::IsHeld(Key::Backspace));
}

TEST_F(InputTest, TheRightButtonOnlyClicksAndControlsIgnoreIt) {
  auto& button = World::Roots()[0]->AddComponent<Button>();
  button.onClick.Add([] { g_heard.push_back("button"); });
  // The tile hears the click without any enter, press or release, and the button on the same
  // object stays silent.
  Input::ClickWith(PointerButton::Right, {50, 50});
  EXPECT_THAT(Heard(), ElementsAre("click a"));
  EXPECT_FALSE(Input::WasReleased());
}
