/*
 * Drives a plate of tiles with simulated fingers and checks which words it asks to spell, what
 * trail, sounds and letters it shows, and how tiles are laid out, reused, shuffled and given a
 * mechanic. The fixture notes the selection at each tile request and stores the latest note when a
 * spelling is requested. Simple swipes go through Trace with one place a frame, several fingers
 * through Touch, and tests of a slow frame step the world themselves. As letters are dealt in
 * random order, tests name tiles by index and turn the indices into the expected word.
 */
#include "content/audio/AudioManager.h"
#include "content/pools/AssetPoolManager.h"
#include "engine/core/Clock.h"
#include "engine/drawing/Image.h"
#include "engine/drawing/Line.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "plate/level/LevelFixture.h"
#include "plate/mechanics/IPuzzleTileMechanic.h"
#include "plate/plate/PlateOnStage.h"
#include "plate/plate/PlateTilePanel.h"
#include "plate/plate/SpellPanel.h"
#include "plate/plate/Spelling.h"
#include "stage/Expect.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/root/ViewManager.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

struct PlateView : testing::Test {
  // The order of these members matters: the plate is built on the started stage, and the panel is
  // taken from the plate.
  Stage stage{{.screenSize = {540, 960}}};
  PlateOnStage plate{stage.Start()};
  PlateTilePanel& panel = plate.panel;
  std::vector<std::string> spelled;  ///< a word for each request

  PlateView() {
    // The screen has answered, and cleared the word, before these hear of a request.
    const auto note = [this](PlateTile&) { m_selected = plate.Selected(); };
    panel.trySelectTileEvent.Add(note);
    panel.tryDeselectTileEvent.Add(note);
    panel.trySpellSelectedTilesEvent.Add([this] { spelled.push_back(m_selected); });
  }

  /// The word that a finger spells which is seen at these places, one a frame.
  std::string Trace(const std::vector<Vector2>& points) {
    // Earlier requests are forgotten, so the result is from this swipe alone. An empty result
    // means that no spelling was requested.
    spelled.clear();
    stage.Press(points.front());
    for (const Vector2 point : points) stage.Enter(point);
    stage.Release();
    EXPECT_LE(spelled.size(), 1u);
    return spelled.empty() ? "" : spelled.front();
  }

  /// One finger of several does that, in a frame of its own.
  void Touch(void (*input)(int, Vector2), int finger, Vector2 point) {
    stage.Frame([&] { input(finger, point); });
  }

  Vector2 Middle() const { return panel.Place().Position(); }
  Line& Trail() const { return stage.Find<Line>("AlphaCurve/Line"); }

  std::string ShownWord() const {
    std::string word;
    for (const Label* letter : stage.Find("Word").GetComponentsInChildren<Label>()) word += letter->GetText();
    return word;
  }

  /// The sounds that begin meanwhile.
  std::vector<std::string> Listen(const std::function<void()>& act) {
    const auto sources = [] {
      return AudioManager::instance().Owner().GetComponentsInChildren<AudioSource>();
    };
    // Sounds still running from before are stopped, so that whatever plays after the act was begun
    // by it. The sources are looked up again afterwards, in case the act has added some.
    for (AudioSource* source : sources()) source->Stop();
    act();
    std::vector<std::string> sounds;
    for (const AudioSource* source : sources())
      if (source->IsPlaying()) sounds.push_back(source->clip->name);
    return sounds;
  }

 private:
  // The selection as of the last tile request; it survives the clearing of the word on release.
  std::string m_selected;
};

}  // namespace

// --- the swipe

TEST_F(PlateView, ATileLightsSoundsAndShowsInTheWordInTheFrameOfTheTouch) {
  panel.PopulateTiles(/*toggleShuffleButton=*/true);  // even while it pops up
  EXPECT_THAT(Listen([&] { stage.Press(plate.Tile(0)); }), ElementsAre("Sound_Letter_1"));
  EXPECT_EQ(plate.Tile(0).Owner().Find("Shaker/Body")->GetComponent<Image>()->GetSprite()->name, "TileCoral");
  EXPECT_EQ(ShownWord(), plate.Letters({0}));

  EXPECT_THAT(Listen([&] { stage.Enter(plate.Tile(2)); }), ElementsAre("Sound_Letter_2"));
  EXPECT_THAT(Listen([&] { stage.Enter(plate.Tile(4)); }), ElementsAre("Sound_Letter_3"));
  // The sound is numbered by the length of the word: going back from the third tile leaves two
  // letters, hence the second sound again.
  EXPECT_THAT(Listen([&] { stage.Enter(plate.Tile(2)); }), ElementsAre("Sound_Letter_2"));
}

TEST_F(PlateView, SwipingBackUnwindsTheWordAndAReleaseAsksOnceToSpellIt) {
  stage.Tap(panel.Place().ToWorld({0, -330}));
  // S is neither new nor the last letter but one, so returning to it changes nothing. Going to O
  // then takes N away, and going to T takes O away, which leaves ST.
  Swipe(stage, "STON").Enter(*panel.GetTilesOfWord("S")[0]);
  EXPECT_EQ(plate.Selected(), "STON");
  for (const auto& tile : panel.GetTilesOfWord("OT")) stage.Enter(*tile);
  EXPECT_EQ(ShownWord(), "ST");

  stage.Release().Wait(0.2f);
  EXPECT_THAT(spelled, ElementsAre("ST"));
  EXPECT_EQ(ShownWord(), "");
  EXPECT_FALSE(stage.Find("Word/Pill").IsActive());
}

TEST_F(PlateView, AStraightWayFromOneTileToAnotherTouchesNoThirdOnAnyPlate) {
  for (const std::string letters : {"OWL", "NEST", "STONE", "PLANET", "MAWKISH"}) {
    plate.Deal(letters);
    // Both points arrive in consecutive frames, so the way between them is a single straight jump,
    // tried from the first tile to each of the others.
    for (int to = 1; to < std::ssize(letters); ++to)
      EXPECT_EQ(Trace({plate.Point(0), plate.Point(to)}), plate.Letters({0, to})) << letters << to;
  }
}

TEST_F(PlateView, FastAndSloppySwipesSpellWhatWasMeant) {
  for (const std::string letters : {"STONE", "PLANET", "MAWKISH"}) {
    plate.Deal(letters);
    const auto at = [&](int index, float outwards = 0) { return plate.Point(index, outwards); };
    const int last = int(letters.size()) - 1;
    // A factor above 1 goes past the target, here by 55 percent of the distance, as a fast finger
    // does between two frames.
    const auto beyond = [&](int from, int over) { return Lerp(at(from), at(over), 1.55f); };
    /// Nearer to the first tile, but outside it.
    const auto between = [&](int from, int to) { return Lerp(at(from), at(to), 0.44f); };
    // Half a width is a tile's edge, so -0.45 lies just inside it on the side of the middle, -0.65
    // just outside it, and 0.55 just outside on the far side. A sharp turn at -0.65 still means
    // the tile. In the last case the finger moves straight away from the middle, and no word comes
    // of it.
    const struct {
      const char* what;
      std::vector<Vector2> way;
      std::vector<int> meant;
    } cases[] = {
        {"jumps across a tile", {at(0), beyond(0, 1)}, {0, 1}},
        {"jumps across a tile and back to the next", {at(0), beyond(0, 2), at(2, -1), at(4)}, {0, 2, 4}},
        {"jumps from outside across two tiles", {beyond(1, 0), beyond(0, 1)}, {0, 1}},
        {"cuts the corner at a letter", {at(0), at(1, -0.35f), at(2)}, {0, 1, 2}},
        {"turns on the edge of a tile", {at(0), at(2, -0.45f), at(4)}, {0, 2, 4}},
        {"is lifted on the edge of the last tile", {at(0), at(2), at(4, -0.45f)}, {0, 2, 4}},
        {"begins beside the first tile", {at(0, 0.55f), at(0, 0.7f)}, {0}},
        {"turns sharply short of a tile", {at(0), at(2, -0.65f), at(4)}, {0, 2, 4}},
        {"turns back in the middle of the plate", {at(0), Middle(), at(1)}, {0, 1}},
        {"begins beside a tile", {between(last, 0), at(2), at(0)}, {last, 2, 0}},
        {"begins beside a tile and leads away", {between(last, 0), between(last, 0) * 2 - Middle()}, {}},
    };
    for (const auto& [what, way, meant] : cases)
      EXPECT_EQ(Trace(way), plate.Letters(meant)) << letters << ": " << what;
  }
}

TEST_F(PlateView, AFingerMayLookAroundInTheMiddle) {
  for (const std::string letters : {"OWL", "NEST", "STONE", "PLANET", "MAWKISH"}) {
    plate.Deal(letters);
    for (int other = 0; other < std::ssize(letters); ++other) {
      // Less than half of the way to a tile is not yet a choice of it. The loop also looks towards
      // tiles 0 and 1, which must neither be taken early nor undone.
      const Vector2 towardsOther = Lerp(Middle(), plate.Point(other), 0.4f);
      EXPECT_EQ(Trace({plate.Point(0), Middle(), towardsOther, Middle(), plate.Point(1)}),
                plate.Letters({0, 1}))
          << letters << other;
    }
  }
}

TEST_F(PlateView, ASwipeMayComeFromOutsideThePlate) {
  plate.Deal("MAWKISH");
  const Vector2 outside = plate.Point(1, 2);
  // If something there took the press, the swipe would not test what it is meant to.
  ASSERT_FALSE(Drawing::InteractableItemAt(outside));
  EXPECT_EQ(Trace({outside, plate.Point(1), plate.Point(4, -0.45f)}), plate.Letters({1, 4}));
}

TEST_F(PlateView, AFingerMayGrazeANeighbourWhereTilesStandClose) {
  for (const std::string letters : {"PLANET", "MAWKISH"}) {
    plate.Deal(letters);
    // Tile 1 stands between 0 and 2, and a way that only brushes its inner edge does not mean it.
    // In the second trace tile 1 is the last letter but one, so a brush taken seriously would undo
    // tile 0.
    const Vector2 edge = plate.Point(1, -0.45f);
    EXPECT_EQ(Trace({plate.Point(0), edge, plate.Point(2)}), plate.Letters({0, 2}));
    EXPECT_EQ(Trace({plate.Point(1), plate.Point(0), edge, plate.Point(2)}), plate.Letters({1, 0, 2}));
  }
  // With five tiles there is more room, and the same way does mean the middle tile.
  plate.Deal("STONE");
  EXPECT_EQ(Trace({plate.Point(0), plate.Point(1, -0.45f), plate.Point(2)}), plate.Letters({0, 1, 2}));
}

TEST_F(PlateView, AFingerThatRestsOnATileMeansItTheSoonerTheNearerToItsMiddle) {
  plate.Deal("MAWKISH");
  // Near the edge the tile is taken within 0.13 seconds, closer to its middle within 0.07. It is
  // not selected at once, as the check before the wait shows.
  for (const auto& [outwards, rest] : {std::pair{-0.45f, 0.13f}, {-0.22f, 0.07f}}) {
    stage.Press(plate.Point(0)).Enter(plate.Point(2, outwards));
    EXPECT_EQ(plate.Selected(), plate.Letters({0}));
    stage.Wait(rest);
    EXPECT_EQ(plate.Selected(), plate.Letters({0, 2})) << outwards;
    stage.Release();
  }
}

TEST_F(PlateView, ASlowAndShakyFingerMayGrazeANeighbourToo) {
  plate.Deal("MAWKISH");
  std::vector<Vector2> way;
  for (int step = 0; step <= 80; ++step) {
    const float along = float(step) / 80;
    // The factor 4 * along * (1 - along) is 0 at both ends and 1 halfway, so step 40 lies on the
    // inner edge of tile 1 while the way still begins and ends at tiles 0 and 2. The remainders
    // add a shake of one unit.
    const Vector2 bulge =
        (plate.Point(1, -0.45f) - Lerp(plate.Point(0), plate.Point(2), 0.5f)) * 4 * along * (1 - along);
    way.push_back(Lerp(plate.Point(0), plate.Point(2), along) + bulge +
                  Vector2{float(step % 2), float(step % 3 - 1)});
  }
  EXPECT_EQ(Trace(way), plate.Letters({0, 2}));
}

TEST_F(PlateView, AFrameThatHangsIsNoRestOnTheWayPastATile) {
  plate.Deal("MAWKISH");
  const Vector2 past = plate.Point(1, -0.45f), on = plate.Point(2) - past;
  stage.Press(plate.Point(0)).Enter(past);
  // The frame lasts 0.2 seconds, longer than the rest that selects a tile at this place. As the
  // finger moves on in 99 small steps within it, that time must not count as a rest on tile 1.
  World::Step(0.2, [&] {
    Input::BeginFrame();
    for (float way = 0.01f; way < 1; way += 0.01f) Input::PointerMove(0, past + on * way);
  });
  stage.Enter(plate.Point(2)).Release();
  EXPECT_THAT(spelled, ElementsAre(plate.Letters({0, 2})));
}

TEST_F(PlateView, AWholeWordWithinOneSlowFrameIsSpelledOnce) {
  // The events must be followed one by one: looking only at the finger's last state would miss the
  // word. The release on the edge of tile 1 still adds that tile.
  World::Step(0.2, [&] {
    Input::PointerDown(0, plate.Point(0));
    Input::PointerMove(0, plate.Point(2, -0.45f));
    Input::PointerMove(0, plate.Point(4));
    Input::PointerUp(0, plate.Point(1, -0.45f));
  });
  stage.Wait(0.1f);
  EXPECT_THAT(spelled, ElementsAre(plate.Letters({0, 2, 4, 1})));
}

TEST_F(PlateView, TheNextSwipeMayBeginInTheFrameInWhichOneEnds) {
  stage.Press(plate.Tile(0)).Enter(plate.Tile(2));
  // The same finger number ends one word and begins another, so the first must be spelled before
  // the press is handled, or the two would run together.
  World::Step(0.2, [&] {
    Input::PointerUp(0, plate.Point(2));
    Input::PointerDown(0, plate.Point(4));
  });
  stage.Enter(plate.Tile(4)).Enter(plate.Tile(1)).Release();
  EXPECT_THAT(spelled, ElementsAre(plate.Letters({0, 2}), plate.Letters({4, 1})));
}

TEST_F(PlateView, AThumbMayRestWhereAWordIsDropped) {
  // The first finger is down before the second, yet it neither owns the word nor cancels it.
  Touch(Input::PointerDown, 0, panel.cancelSwipeTransform->placement.Position());
  Touch(Input::PointerDown, 1, plate.Point(0));
  stage.Frame();
  Touch(Input::PointerMove, 1, plate.Point(2));
  Touch(Input::PointerUp, 1, plate.Point(2));
  EXPECT_THAT(spelled, ElementsAre(plate.Letters({0, 2})));
}

TEST_F(PlateView, AThumbMayRestOnTheEdgeOfTheScreen) {
  // Four units from the left edge of a screen 540 wide, away from the tiles.
  constexpr Vector2 EDGE{4, 500};
  Touch(Input::PointerDown, 0, EDGE);
  Touch(Input::PointerDown, 1, plate.Point(0));
  Touch(Input::PointerMove, 1, plate.Point(2));
  // The trail has to follow the finger that spells, not the one that came first.
  EXPECT_TRUE((Trail().Place().ToWorld(Trail().Points().back()) - plate.Point(2)).Length() < 0.1f);
  Touch(Input::PointerUp, 0, EDGE);
  EXPECT_THAT(spelled, IsEmpty());
  // A finger that comes to rest in the middle of a word does not take it over either.
  Touch(Input::PointerDown, 2, EDGE);
  Touch(Input::PointerMove, 1, plate.Point(4));
  Touch(Input::PointerUp, 1, plate.Point(4));
  EXPECT_THAT(spelled, ElementsAre(plate.Letters({0, 2, 4})));
}

TEST_F(PlateView, OneThumbMayBeginItsWordBeforeTheOtherIsLifted) {
  Touch(Input::PointerDown, 0, plate.Point(0));
  Touch(Input::PointerMove, 0, plate.Point(2));
  Touch(Input::PointerDown, 1, plate.Point(1));
  // Finger 1 moves on while finger 0 still holds its word, and this way must not be lost: once 0
  // is lifted, the second word has to begin with tiles 1 and 4. The same happens again with finger
  // 0, which presses tile 3 before finger 1 has finished.
  Touch(Input::PointerMove, 1, plate.Point(4));
  Touch(Input::PointerUp, 0, plate.Point(2));
  Touch(Input::PointerDown, 0, plate.Point(3));
  Touch(Input::PointerMove, 1, plate.Point(3));
  Touch(Input::PointerUp, 1, plate.Point(3));
  Touch(Input::PointerMove, 0, plate.Point(0));
  Touch(Input::PointerUp, 0, plate.Point(0));
  EXPECT_THAT(spelled, ElementsAre(plate.Letters({0, 2}), plate.Letters({1, 4, 3}), plate.Letters({3, 0})));
}

TEST_F(PlateView, AFingerThatRestsMeansNothingWhileOthersComeAndGo) {
  constexpr Vector2 EDGE{4, 500};
  Touch(Input::PointerDown, 0, plate.Point(0));
  Touch(Input::PointerMove, 0, plate.Point(2));
  Touch(Input::PointerDown, 1, EDGE);
  // This finger comes and goes on a tile while the first one holds the word. Neither it nor the
  // finger on the edge may leave a selection behind once the first word is spelled.
  Touch(Input::PointerDown, 2, plate.Point(2));
  Touch(Input::PointerUp, 2, plate.Point(2));
  stage.Frame();
  Touch(Input::PointerUp, 0, plate.Point(2));
  EXPECT_THAT(spelled, ElementsAre(plate.Letters({0, 2})));
  EXPECT_EQ(plate.Selected(), "");
}

TEST_F(PlateView, OnlyTheFirstFingerSpells) {
  stage.Press(plate.Tile(0)).Enter(plate.Tile(2));
  Touch(Input::PointerDown, 1, plate.Point(4));
  Touch(Input::PointerUp, 1, plate.Point(3));
  EXPECT_THAT(spelled, IsEmpty());
  stage.Release();
  EXPECT_THAT(spelled, ElementsAre(plate.Letters({0, 2})));
}

TEST_F(PlateView, AWordWhoseFingerTheSystemTakesAwayIsDropped) {
  stage.Press(plate.Tile(0)).Enter(plate.Tile(2));
  stage.Frame(Input::CancelPointers);
  EXPECT_THAT(spelled, IsEmpty());
  EXPECT_EQ(plate.Selected(), "");
  // A cancelled finger must not block the next swipe.
  EXPECT_EQ(Trace({plate.Point(1), plate.Point(3)}), plate.Letters({1, 3}));

  stage.Press(plate.Tile(0)).Enter(plate.Tile(2));
  spelled.clear();
  // The release comes first but must not be answered at once, because the cancel later in the same
  // frame turns the word into one to drop.
  stage.Frame([&] {
    Input::PointerUp(0, plate.Point(2));  // as some systems put it
    Input::CancelPointers();
  });
  EXPECT_THAT(spelled, IsEmpty());
}

TEST_F(PlateView, AMouseSpellsOnlyWhileItsButtonIsHeld) {
  constexpr int MOUSE = -1;
  // A mouse moves without being pressed, so passing over tiles must select nothing.
  for (const int tile : {1, 3, 0}) World::Step(0.2, [&] { Input::PointerMove(MOUSE, plate.Point(tile)); });
  World::Step(0.02, [&] { Input::PointerDown(MOUSE, plate.Point(0)); });
  World::Step(0.02, [&] {
    Input::PointerUp(MOUSE, plate.Point(2));
    // This move comes after the release in the same frame, so tile 4 does not belong to the word.
    Input::PointerMove(MOUSE, plate.Point(4));
  });
  EXPECT_THAT(spelled, ElementsAre(plate.Letters({0, 2})));
}

TEST_F(PlateView, TheCancelAreaDropsTheWord) {
  Swipe(stage, "TON").Wait(0.3f);
  // The cancel area takes the place of the shuffle button during a swipe, and both change back
  // when it ends.
  EXPECT_FALSE(panel.shuffleButton->IsActive());
  stage.Enter(panel.Place().ToWorld({0, 0})).Enter("CancelSwipe").Release();
  EXPECT_THAT(spelled, IsEmpty());
  EXPECT_TRUE(panel.shuffleButton->IsActive() && !panel.cancelSwipeTransform->IsActive());
  EXPECT_THAT(LevelFixture::SentRows("nav_actions", "CancelSwipe"), ElementsAre(HasSubstr("swiped")));

  for (int i = 0; i < 5; ++i) {  // from wherever, and across whatever
    // Tile takes the index round the plate, so i + 2 may exceed the last tile: 4 leads to tile 1.
    stage.Press(plate.Tile(i)).Enter(plate.Tile(i + 2)).Wait(0.3f);
    stage.Enter("CancelSwipe").Release();
    EXPECT_THAT(spelled, IsEmpty()) << i;
  }
}

TEST_F(PlateView, AtTheLongestWordOnlyTheWayBackIsOpen) {
  plate.screen.plateEntry().maxSpellLength = 2;
  int requests = 0;
  stage.Press(plate.Tile(0)).Enter(plate.Tile(2));
  // The counter is added only now, so the first two tiles do not count. At the limit a further
  // tile is not even requested, rather than requested and refused.
  panel.trySelectTileEvent.Add([&](PlateTile&) { ++requests; });
  stage.Enter(plate.Tile(4)).Wait(0.2f);
  EXPECT_EQ(requests, 0);
  // Going back to the first tile frees one place, which tile 3 then fills.
  stage.Enter(plate.Tile(0)).Enter(plate.Tile(3));
  EXPECT_EQ(plate.Selected(), plate.Letters({0, 3}));
}

TEST_F(PlateView, ALockedHiddenOrCoveredPlateHearsNothing) {
  const auto trySwipe = [&] { return Trace({plate.Point(0), plate.Point(2), plate.Point(4, -0.45f)}); };
  panel.lockPlate = true;
  EXPECT_EQ(trySwipe(), "");
  panel.lockPlate = false;

  SceneObject& cover = Template<>("Dimmer").Copy(&plate.screen.Owner());
  EXPECT_EQ(trySwipe(), "");
  cover.DestroyNow();

  panel.HideAllTiles();
  // Enabling does not bring hidden tiles back; only populating the plate again does.
  panel.EnableAllTiles();
  EXPECT_EQ(trySwipe(), "");
  panel.PopulateTiles(/*toggleShuffleButton=*/true);
  EXPECT_EQ(trySwipe(), plate.Letters({0, 2, 4}));
}

TEST_F(PlateView, TheNextWordMayBeginWhileADialogCloses) {
  BaseDialog* dialog = DialogHelper::DisplayAlertDialog("Leaving already?", "The words will wait.", {});
  stage.Wait(0.5f);
  const std::vector<Vector2> way{plate.Point(0), plate.Point(2), plate.Point(4)};
  EXPECT_EQ(Trace(way), "");
  dialog->Close(/*skipTween=*/false);
  EXPECT_EQ(Trace(way), plate.Letters({0, 2, 4}));
  // The dialog still counts as active, which proves that the swipe took place during its closing
  // and not after it.
  EXPECT_TRUE(ViewManager::instance().IsActiveDialog(*dialog));
}

TEST_F(PlateView, AWordThatADialogCutsOffIsDropped) {
  Swipe(stage, "STO");
  // The finger is still down when the cover appears, so the later release must not be answered
  // with a spelling.
  Template<>("Dimmer").Copy(&plate.screen.Owner());
  stage.Wait(0.1f);
  stage.Release();
  EXPECT_THAT(spelled, IsEmpty());
  EXPECT_EQ(plate.Selected(), "");
}

TEST_F(PlateView, TheWordLosesTheRightOneOfTwoEqualLetters) {
  plate.Deal("TOT");
  Swipe(stage, "TOT");
  auto& word = stage.Find<SpellPanel>("Word");
  word.RemoveLetter(*panel.selectedTiles()[2]);
  // The tile is already gone from the shown word, so the second call must change nothing.
  // Searching by letter instead of by tile would remove the first T.
  word.RemoveLetter(*panel.selectedTiles()[2]);
  EXPECT_EQ(ShownWord(), "TO");
}

// --- the trail

TEST_F(PlateView, TheTrailRunsThroughTheTilesAndEndsUnderTheFingerInEveryFrame) {
  // The trail's points are local to the line and are converted before they are compared.
  const auto isNear = [&](size_t index, Vector2 point) {
    return (Trail().Place().ToWorld(Trail().Points().at(index)) - point).Length() < 0.1f;
  };
  stage.Press(plate.Tile(0)).Enter(plate.Tile(2));
  for (const float x : {-9.f, 0.f, 9.f}) {
    stage.Enter(Middle() + Vector2{x, 0});
    EXPECT_TRUE(isNear(0, plate.Point(0)) && isNear(1, plate.Point(2)) && isNear(2, Input::Position()));
    EXPECT_NEAR(stage.Find("Sparks").placement.Position().x, Input::Position().x, 0.1f);
  }

  // With a period the trail is redrawn only every 0.1 seconds, so right after the move its end is
  // still at the last place, and 0.12 seconds are enough to catch up.
  panel.curveDrawPeriod = 0.1f;
  stage.Enter(Middle());
  EXPECT_FALSE(isNear(2, Middle()));
  stage.Wait(0.12f);
  EXPECT_TRUE(isNear(2, Middle()));

  stage.Release();
  EXPECT_THAT(Trail().Points(), IsEmpty());
  EXPECT_FALSE(stage.Find("Sparks").IsActive());
}

TEST_F(PlateView, TheTrailStaysOnItsTilesWhenTheWindowIsResized) {
  stage.Press(plate.Tile(0)).Enter(plate.Tile(2));
  stage.Resize({960, 960});
  stage.Wait(0.1f);
  const Vector2 begin = Trail().Place().ToWorld(Trail().Points().at(0));
  // The tile's place is read after the resize, so this fails if the trail keeps the old position.
  EXPECT_LT((begin - plate.Point(0)).Length(), 0.1f);
}

// --- laying out

TEST_F(PlateView, TilesGoClockwiseWithTheLastAtTheTop) {
  plate.Deal("PLANET");
  for (int i = 0; i < 6; ++i) {
    const Placement& tile = plate.Tile(i).Place();
    EXPECT_EQ(plate.Tile(i).alphaEntry(), panel.plateEntry()->letters()[i]);
    // With x before y, atan2 measures clockwise from the top. Tile 0 belongs at 60 degrees and
    // tile 5 at 360, and the remainder makes 360 equal to 0.
    EXPECT_NEAR(
        std::remainder(std::atan2(tile.LocalPosition().x, tile.LocalPosition().y) * 180 / M_PI - 60 * (i + 1),
                       360),
        0, 0.01);
    EXPECT_LE(std::abs(tile.Rotation()), PlateTile::MAX_TILE_ROTATION);
  }
}

TEST_F(PlateView, ATileComesBackFromThePoolAsNew) {
  plate.Deal("MAWKISH");
  const Vector2 size = plate.Tile(0).Place().Size();
  // The tiles are put into as many states as possible first: selected, flashing and without
  // points. None of that may show on the tiles that are dealt next.
  Swipe(stage, "MAWKISH");
  panel.OnInvalidSpell();
  panel.SetPointsShown(false);
  stage.Wait(0.1f);
  EXPECT_GT(plate.Tile(0).flashImage->GetColor().a, 0.5f);

  stage.Release();
  panel.PopulateTiles(/*toggleShuffleButton=*/true);
  // The last word belonged to the tiles before, so nothing may flash on the new ones.
  panel.OnLastWordExtraSpell();
  stage.Wait(0.05f);
  EXPECT_EQ(AssetPoolManager::instance().GetPoolCount("PlateTile"), 0);
  for (const auto& tile : panel.allTiles()) {
    EXPECT_EQ(tile->Place().Size(), size);
    EXPECT_EQ(tile->flashImage->GetColor().a, 0);
    EXPECT_TRUE(tile->ArePointsShown() && !tile->isSelected());
  }

  // A reused tile whose handlers were added twice would report a touch twice. Entering the pressed
  // tile again makes no request, which leaves one each for tiles 0 and 3.
  int requests = 0;
  panel.trySelectTileEvent.Add([&](PlateTile&) { ++requests; });
  stage.Press(plate.Tile(0)).Enter(plate.Tile(0)).Enter(plate.Tile(3));
  EXPECT_EQ(requests, 2);

  plate.Deal("ABCDEFGH");  // a size without factors
  EXPECT_EQ(plate.Tile(0).Place().Size(), panel.tileTemplate->Place().SizeDelta());
}

TEST_F(PlateView, TheLastWordCanStillBeFlashedAfterItsRelease) {
  stage.Press(plate.Tile(0))
      .Enter(plate.Tile(2))
      .Enter(plate.Tile(4))
      .Enter(plate.Tile(2))
      .Release()
      .Wait(0.5f);
  // The way 0, 2, 4, 2 ends with tiles 0 and 2, and only these flash; tile 4 was taken back.
  panel.OnLastWordExtraSpell();
  stage.Wait(PlateTile::ANIMATION_TILE_FLASH_TIME);
  for (int i = 0; i < 5; ++i) EXPECT_EQ(plate.Tile(i).flashImage->GetColor().a > 0.5f, i == 0 || i == 2) << i;
  // The flash fades through its alpha, so the colours are compared without it.
  EXPECT_EQ(plate.Tile(0).flashImage->GetColor().WithAlpha(1), panel.tileTemplate->extraWordSpellFlashColor);
  stage.Wait(0.2f);
  EXPECT_EQ(plate.Tile(0).flashImage->GetColor().a, 0);
}

TEST_F(PlateView, AShuffleKeepsThePointsAsTheyWereAndLocksForAMomentOfRealTime) {
  const auto shuffles = [&] {
    return std::ranges::count(Listen([&] { stage.Tap("ShuffleButton"); }), "Sound_Shuffle") > 0;
  };
  // Game time stands still, so the lock can only end by real time.
  Clock::SetTimeScale(0);
  panel.SetPointsShown(false);
  EXPECT_TRUE(shuffles());
  EXPECT_FALSE(plate.Tile(0).ArePointsShown());
  // The lock of the first shuffle is still on, so this tap does nothing.
  EXPECT_FALSE(shuffles());

  stage.Wait(0.6f);
  panel.SetPointsShown(true);
  EXPECT_TRUE(shuffles());
  EXPECT_TRUE(plate.Tile(0).ArePointsShown());

  stage.Wait(0.6f);
  plate.screen.SetState(LevelScreenState::Won);
  EXPECT_FALSE(shuffles());
  // Four taps were made, but only the two that shuffled are recorded.
  EXPECT_EQ(LevelFixture::SentRows("nav_actions", "ShuffleButton").size(), 2u);
}

TEST_F(PlateView, BlitzTilesShowNoPoints) {
  auto& blitz = Template<PlateTilePanel>("BlitzPlateTilePanel").Copy(&plate.screen.Owner());
  blitz.Populate(&plate.screen, panel.plateEntry());
  EXPECT_TRUE(blitz.lockPlate);
  EXPECT_FALSE(blitz.allTiles().front()->ArePointsShown());
}

// --- mechanics

namespace {

// The least that a tile needs to hold a mechanic: it remembers whether it is applied and shares
// ownership of its mechanic, from which it takes the icon. It keeps no tile and answers null for
// it.
struct StarOnTile : IPuzzleTileMechanicApplicator {
  std::shared_ptr<IPuzzleTileMechanic> source;
  bool isApplied = false;

  bool applied() const override { return isApplied; }
  void Apply() override { isApplied = true; }
  void Remove() override { isApplied = false; }
  std::shared_ptr<IPuzzleTileMechanic> mechanic() const override { return source; }
  PlateTile* tile() const override { return nullptr; }
  std::shared_ptr<Sprite> GetIcon() const override { return source->GetIcon(); }
};

struct StarTileMechanic : IPuzzleTileMechanic {
  std::string GetName() const override { return "Star"; }
  std::shared_ptr<Sprite> GetIcon() const override { return Sprite::Load("StarGold"); }
  bool DoesApplyToSlotMechanic(const IPuzzleSlotMechanicApplicator&) const override { return false; }
  // The mechanic receives its own shared pointer as an argument, as it cannot make one from this,
  // and passes it on. So the tile can later return the very object it was given.
  std::shared_ptr<IPuzzleTileMechanicApplicator> GetApplicator(std::shared_ptr<IPuzzleTileMechanic> mechanic,
                                                               const Ref<PlateTile>&) override {
    auto applicator = std::make_shared<StarOnTile>();
    applicator->source = mechanic;
    return applicator;
  }
};

}  // namespace

TEST_F(PlateView, ATileHoldsOneMechanicAndShowsItsIconMeanwhile) {
  PlateTile& tile = plate.Tile(0);
  const auto star = std::make_shared<StarTileMechanic>();
  tile.ApplyMechanic(star);
  // The second mechanic is refused and the first stays, which the comparison of pointers shows.
  tile.ApplyMechanic(std::make_shared<StarTileMechanic>());
  EXPECT_TRUE(HasLogged("Cannot apply mechanic; a mechanic is already applied."));
  EXPECT_EQ(tile.GetAppliedMechanic(), star);
  EXPECT_TRUE(tile.mechanicImage->IsActive());

  // The applicator is kept before the removal, so that its state can be checked after the tile has
  // let go of it.
  const auto applicator = tile.mechanicApplicator();
  tile.RemoveMechanic();
  tile.RemoveMechanic();
  EXPECT_EQ(CountLogged("Cannot remove mechanic; a mechanic is not applied."), 1);
  EXPECT_FALSE(applicator->applied() || tile.GetAppliedMechanic() || tile.mechanicImage->IsActive());
}
