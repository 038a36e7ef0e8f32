/*
 * Opens the world map from its button and checks what the player sees there: the marker's place,
 * lit and locked stages, zoom and scrolling. Progress has a reached position and a map position,
 * and the dialog walks the marker from the second to the first, storing each step. Tests set both,
 * open the map, let the walk end or disturb it with taps and fingers, and then compare the marker
 * with the stored position. Areas and markers are reached through the open dialog, so it has to be
 * opened first.
 */
#include <latch>

#include "crossword/level/Progress.h"
#include "crossword/map/Map.h"
#include "crossword/map/MapArea.h"
#include "crossword/map/MapCellLayout.h"
#include "crossword/map/MapDialog.h"
#include "crossword/map/MapFeatureButton.h"
#include "crossword/map/MapMarker.h"
#include "engine/core/Background.h"
#include "engine/drawing/Image.h"
#include "engine/drawing/Texture.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"
#include "stage/Expect.h"
#include "stage/Stage.h"
#include "ui/input/InputManager.h"
#include "ui/root/ViewManager.h"

namespace {

using Position = ProgressionPosition;

// Holds the game, a map button and the dialog that was opened last. Opening the map again replaces
// that dialog, so references into the old one should not be kept.
class WorldMap : public testing::Test {
 protected:
  WorldMap() {
    stage.Start();
    button = Template<MapFeatureButton>("MapFeatureButton").Copy(&stage.Find("ScreenPanel"));
    button->Refresh();
  }

  // The map position is set after the progress, so that the gap between the two is the walk the
  // dialog will show. Equal positions give no walk.
  void Open(Position shown, Position reached) {
    Progress::GoTo(reached);
    Progression().SetMapPosition(shown, false);
    Open();
  }
  void Open() {
    stage.Tap(*button);
    dialog = stage.WaitFor<MapDialog>();
  }
  // The extra second lets the scrolling and the colours settle after the last step.
  void WaitForTheWalk() {
    stage.WaitUntil([this] { return !dialog->cellLayout->IsAnimatingProgress(); }, "the walk to end");
    stage.Wait(1);
  }

  static ProgressionManager& Progression() { return ProgressionManager::instance(); }
  MapArea& Area(int world, int scene) { return *dialog->cellLayout->GetMap(world)->GetArea(scene); }
  Vector2 Player() { return dialog->cellLayout->GetLocationMarker()->Place().Position(); }
  float DistanceTo(Position at) {
    return (Area(at.world, at.scene).GetMarker(at.stage)->Place().Position() - Player()).Length();
  }
  // The cast throws if the marker is of another kind, such as the lock of a scene that is not
  // reached, so this may only be asked of stages whose area shows stage markers.
  bool IsLit(Position at) {
    const auto& marker = dynamic_cast<StageMapMarker&>(*Area(at.world, at.scene).GetMarker(at.stage));
    return marker.iconImage->GetColor() == marker.unlockedIconColor;
  }

  // Declared first and therefore destroyed last, after the references to the button and the
  // dialog.
  Stage stage;
  Ref<MapFeatureButton> button;
  Ref<MapDialog> dialog;
};

TEST_F(WorldMap, OpensOnceAndNotBeforeItsPicturesAreThere) {
  // The picture must be painted on another thread. On this one the job would wait for the latch,
  // and the line that opens it would not be reached.
  Background::GoWithoutWorkers(false);
  static std::latch painted(1);  // nobody waits for who holds it
  const Atlas::Ticket slow = Atlas::Add(600, 600, [] {
    painted.wait();
    return Bitmap{600, 600, std::vector<uint32_t>(600 * 600)};
  });
  // The second tap comes while the first is still waiting for the picture, and must not ask for a
  // second map.
  stage.Tap(*button).Tap(*button).Wait(1);
  EXPECT_FALSE(ViewManager::instance().activeDialog());

  painted.count_down();
  Background::GoWithoutWorkers();
  const Ref<MapDialog> map = stage.WaitFor<MapDialog>();
  stage.Wait(1);
  // Closing a single dialog leaves none, so the two taps have opened one map between them.
  map->Close(/*skipTween=*/true);
  EXPECT_FALSE(ViewManager::instance().activeDialog());
}

TEST_F(WorldMap, ShowsWhatIsReachedAndWhatTheRestAsks) {
  Open({2, 1, 3}, {2, 1, 3});
  WaitForTheWalk();

  EXPECT_LT(DistanceTo({2, 1, 3}), 1);
  EXPECT_NEAR(Player().y, 960, 1) << "in the middle of the screen";
  EXPECT_TRUE(IsLit({1, 4, 4}) && IsLit({2, 1, 3}));
  EXPECT_FALSE(IsLit({2, 1, 4}) || IsLit({3, 1, 2}));
  EXPECT_EQ(Area(2, 1).image->GetColor(), Color(1, 1, 1, 1));
  EXPECT_LT(Area(2, 2).image->GetColor().r, 0.5f);

  // The player has just arrived at stage 3, so the lock of the next scene asks for the whole of
  // stages 3 and 4.
  const int missing = Progression().GetMarksRequired(2, 1, 3) + Progression().GetMarksRequired(2, 1, 4);
  EXPECT_EQ(dynamic_cast<LockMapMarker&>(*Area(2, 2).GetMarker(1)).lockText->GetText(),
            std::to_string(missing));
}

TEST_F(WorldMap, WalksStageByStageIntoTheNextWorld) {
  Open({1, 4, 3}, {2, 1, 2});
  std::vector<Position> way;
  // Runs at the end of each step, when the stored position must already have moved on and the
  // marker must be there. This is what lets a walk be broken off between steps.
  dialog->cellLayout->stepEndedEvent.Add([&] {
    way.push_back(Progression().GetMapPosition());
    EXPECT_LT(DistanceTo(way.back()), 1);
  });
  // Taken before the walk, because reaching the scene puts another marker in the place of its
  // lock. Afterwards the old one is hidden and the new one is not.
  const Ref<MapMarker> lock = Area(2, 1).GetMarker(1);
  WaitForTheWalk();

  EXPECT_THAT(way, testing::ElementsAre(Position{1, 4, 4}, Position{2, 1, 1}, Position{2, 1, 2}));
  EXPECT_TRUE(
      dialog->cellLayout->GetLocationMarker()->Owner().IsChildOf(dialog->cellLayout->GetMap(2)->Owner()));
  EXPECT_TRUE(lock->IsHidden());
  EXPECT_FALSE(Area(2, 1).GetMarker(1)->IsHidden());
  EXPECT_EQ(Area(2, 1).image->GetColor(), Color(1, 1, 1, 1));
  EXPECT_TRUE(IsLit({2, 1, 2}));
}

TEST_F(WorldMap, AWalkThatIsCutShortGoesOnTheNextTime) {
  // The badge is worked out during an update, so it has to be asked to refresh and then given time
  // to do it.
  const auto badgeCount = [this] {
    button->featureBadge()->ForceRefreshOnNextUpdate();
    stage.Wait(0.5f);
    return button->GetBadgeCount();
  };
  Open({1, 1, 1}, {1, 2, 2});
  stage.Wait(1.3f);
  stage.Tap("MapDialog/CloseButton");
  // The walk has come as far as {1, 1, 3}; the rest is still to be shown, which the badge tells.
  EXPECT_EQ(badgeCount(), 1);
  EXPECT_EQ(Progression().GetMapPosition(), (Position{1, 1, 3}));

  // Opened without positions, since setting them would overwrite the place where the walk broke
  // off.
  Open();
  WaitForTheWalk();
  EXPECT_LT(DistanceTo({1, 2, 2}), 1);
  EXPECT_EQ(badgeCount(), 0);
}

TEST_F(WorldMap, ATapTakesThePlayerAllTheWay) {
  // A tap on the bare map and one on the player's own button must do the same. The dialog is
  // looked up when the tap is made, because each round opens a new one.
  const std::function<void()> taps[] = {
      [&] { stage.Tap(Vector2(540, 300)); },
      [&] { stage.Tap(*dialog->cellLayout->GetLocationMarker()->GetComponentInChildren<Button>()); },
  };
  for (const auto& tap : taps) {
    Open({1, 4, 3}, {3, 2, 2});
    stage.Wait(2.5f);  // by now it crosses from one world to the next
    tap();
    // The walk and the stored position finish at once, while the picture gets another second to
    // follow.
    stage.Wait(0.1f);
    EXPECT_FALSE(dialog->cellLayout->IsAnimatingProgress());
    EXPECT_EQ(Progression().GetMapPosition(), (Position{3, 2, 2}));

    stage.Wait(1);
    EXPECT_LT(DistanceTo({3, 2, 2}), 1);
    EXPECT_NEAR(Player().y, 960, 1) << "the map has followed";
    EXPECT_TRUE(IsLit({2, 4, 4}) && IsLit({3, 2, 2}) && !IsLit({3, 2, 3}));
    EXPECT_EQ(Area(3, 1).image->GetColor(), Color(1, 1, 1, 1));
    stage.Tap("MapDialog/CloseButton").Wait(1);
  }
  EXPECT_THAT(LoggedWarnings(), testing::IsEmpty());
}

TEST_F(WorldMap, AFingerThatRestsWhileTheOtherZoomsIsNoTap) {
  Open({1, 1, 1}, {3, 2, 2});
  stage.Wait(1);
  // Each event has a frame of its own. The fingers go from 100 to 300 apart, which zooms, and the
  // one that rested is lifted where it came down. That must not pass for a tap, which would end
  // the walk.
  stage.Frame([] { Input::PointerDown(0, {540, 900}); });
  stage.Frame([] { Input::PointerDown(1, {540, 1000}); });
  stage.Frame([] { Input::PointerMove(1, {540, 1200}); });
  stage.Frame([] { Input::PointerUp(1, {540, 1200}); });
  stage.Frame([] { Input::PointerUp(0, {540, 900}); });
  stage.Wait(0.5f);
  EXPECT_GT(dialog->GetZoom(), 1);
  EXPECT_TRUE(dialog->cellLayout->IsAnimatingProgress());
}

TEST_F(WorldMap, WhoDragsTheMapLooksAtItWhileTheWalkGoesOn) {
  Open({1, 1, 1}, {1, 2, 2});
  // A drag of 100 during the walk takes the view away from the player, and the remaining steps
  // must not pull it back.
  stage.Press(Vector2(540, 900)).Enter(Vector2(540, 1000)).Wait(0.1f);
  stage.Release();
  WaitForTheWalk();
  EXPECT_LT(DistanceTo({1, 2, 2}), 1);
  EXPECT_GT(dialog->scrollRect->NormalisedPosition().y, 0.2f) << "the player is near the bottom";
}

TEST_F(WorldMap, ZoomsAboutTheFingersWithinItsLimits) {
  Open({2, 2, 1}, {2, 2, 1});
  WaitForTheWalk();
  const Vector2 pivot = Player();
  // The fingers lie at equal distances above and below the player, so the point between them stays
  // put and the player must not move on the screen.
  const auto spread = [&](float distance) {
    InputManager::instance().onInput({{.fingerId = 0, .currentPosition = pivot - Vector2(0, distance)},
                                      {.fingerId = 1, .currentPosition = pivot + Vector2(0, distance)}});
    EXPECT_LT((Player() - pivot).Length(), 1);
    return dialog->GetZoom();
  };
  // The first pair sets the measure: 100 is zoom 1 and 200 is 2. At 800 it would be 8 but stops at
  // 3, and the way back to 100 gives 1 again.
  for (const auto& [distance, zoom] : {std::pair{100, 1}, {200, 2}, {800, 3}, {100, 1}})
    EXPECT_FLOAT_EQ(spread(distance), zoom);

  // Scrolling is switched off during the pinch, so that the two do not both move the map, and must
  // come back when the fingers leave.
  EXPECT_FALSE(dialog->scrollRect->IsEnabled());
  InputManager::instance().onRelease({});
  EXPECT_TRUE(dialog->scrollRect->IsEnabled());
}

TEST_F(WorldMap, EachFingerDoesItsPartWhateverTheOtherDoes) {
  Open({2, 2, 1}, {2, 2, 1});
  WaitForTheWalk();
  // Sends one event in a frame of its own and returns the player's height on the screen
  // afterwards. Finger 0 is at x 300 and finger 1 at x 700.
  const auto touch = [&](auto input, int finger, float y) {
    stage.Frame([&] { input(finger, Vector2{300.f + 400 * finger, y}); });
    return Player().y;
  };
  // A thumb rests while the other finger scrolls.
  touch(Input::PointerDown, 0, 500);
  // The thumb has lain still for a second before the other finger comes, and what follows scrolls.
  // Further down the fingers land in successive frames and both move, which pinches.
  stage.Wait(1);
  touch(Input::PointerDown, 1, 900);
  // The first move only gives the height to compare with; the next one must shift the map by
  // exactly its own 50.
  float before = touch(Input::PointerMove, 1, 950);
  EXPECT_FLOAT_EQ(touch(Input::PointerMove, 1, 1000), before + 50);
  EXPECT_EQ(dialog->GetZoom(), 1);
  touch(Input::PointerUp, 1, 1000);
  touch(Input::PointerUp, 0, 500);

  // Both pinch, and one goes on.
  touch(Input::PointerDown, 0, 900);
  touch(Input::PointerDown, 1, 1000);
  touch(Input::PointerMove, 0, 800);
  touch(Input::PointerMove, 1, 1100);
  EXPECT_GT(dialog->GetZoom(), 1.1f);
  touch(Input::PointerUp, 1, 1100);
  // With one finger lifted, the pinch becomes a drag by the other, again without a jump.
  before = touch(Input::PointerMove, 0, 850);
  EXPECT_FLOAT_EQ(touch(Input::PointerMove, 0, 900), before + 50);
  touch(Input::PointerUp, 0, 900);
}

TEST_F(WorldMap, TheWheelZoomsAndZoomingOutShowsNothingBeyondTheEdge) {
  Open({1, 1, 1}, {1, 1, 1});
  WaitForTheWalk();
  // The wheel is handled even though the list of fingers is empty.
  const auto turnWheel = [&](Vector2 at, float notches) {
    Input::PointerWheel(at, {0, notches});
    InputManager::instance().onInput({});
    stage.Wait(0.1f);
  };
  turnWheel({50, 50}, 20);
  EXPECT_EQ(dialog->GetZoom(), MapDialog::MAP_MAX_SCALE);

  // Zooming out happens about another corner than zooming in, which would push the map off the
  // screen if it were not held at its edges. At zoom 1 its first corner must be back at the
  // origin.
  turnWheel({1000, 1800}, -20);
  EXPECT_EQ(dialog->GetZoom(), 1);
  EXPECT_LT(dialog->cellLayout->Place().WorldCorners().corner[0].Length(), 1);
}

TEST_F(WorldMap, EveryStageHasAPlaceOfItsOwn) {
  Open({1, 1, 1}, {1, 1, 1});
  for (int world = 1; world <= Progression().GetWorldCount(); ++world)
    for (int scene = 1; scene <= Progression().GetSceneCount(world); ++scene)
      EXPECT_EQ(std::ssize(Area(world, scene).stageMarkerLocations) + 1,
                Progression().GetStageCount(world, scene));
}

}  // namespace
