/*
 * Tests how one screen gives way to another under the transition overlay, and how full-screen
 * effects and sceneries come and go. The fixture starts a new stage in the trial lobby. A test
 * then starts a change or a routine through the ViewManager, lets game time pass, and reads the
 * overlay, the log and the screens' own record of events, the static list LobbyScreen::told.
 * Celebrations and Sceneries are aliases of the same fixture, so they begin in the same lobby.
 */
#include "content/audio/AudioManager.h"
#include "engine/core/Clock.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "engine/widgets/Control.h"
#include "stage/Expect.h"
#include "stage/Stage.h"
#include "ui/root/BaseScenery.h"
#include "ui/root/CanvasPanel.h"
#include "ui/root/FullScreenEffectHelper.h"
#include "ui/root/FullScreenEffectPanel.h"
#include "ui/root/TransitionPanel.h"
#include "ui/root/TransitionPanelElement.h"
#include "ui/root/TrialScreens.h"
#include "ui/root/ViewManager.h"

using testing::ElementsAre;

// Declared without a definition here: it stands for a screen type that has no template, and its
// name is what the expected log message ends with.
class UndrawnScreen;

namespace {

struct ScreenChange : testing::Test {
  ScreenChange() { StartInLobby(stage); }

  static ViewManager& Views() { return ViewManager::instance(); }
  static TransitionPanel& Overlay() { return *Views().canvasPanel()->transitionPanel; }
  /// How long it takes, in game time.
  double Play(Routine routine) {
    // The clock is read before the routine starts, so one that ends without waiting measures
    // exactly 0; the test of refusals compares with that.
    const double start = Clock::GameTime();
    const RoutineHandle handle = Views().StartRoutine(std::move(routine));
    stage.WaitUntil([&] { return !handle.IsRunning(); }, "the routine to end");
    return Clock::GameTime() - start;
  }

  Stage stage;
};

TEST_F(ScreenChange, EmptiesTheOldScreenAndFillsTheNewOneUnderTheOverlay) {
  const auto tell = [](std::string event) {
    return [event](BaseScreen& screen) {
      // An event that fires while the overlay is off or not fully opaque gets " in sight" added.
      // The plain names expected below therefore also prove that both events happened out of the
      // player's view.
      const bool isCovered = Overlay().IsActive() && Overlay().fadeImage->GetColor().a == 1;
      LobbyScreen::told.push_back(event + ClassName(screen) + (isCovered ? "" : " in sight"));
    };
  };
  ViewManager::screenUnloadedEvent.Add(tell("unloaded "));
  ViewManager::screenLoadedEvent.Add(tell("loaded "));

  Views().LoadScreen<ArenaScreen>(nullptr, true, true);
  // Asked for while the arena is still loading, this must be dropped, not queued: the list below
  // ends with the arena.
  Views().LoadScreen<LobbyScreen>(nullptr, false, false);
  EXPECT_TRUE(HasLogged("Cannot load screen; already loading a screen."));
  WaitForScreen(stage);

  EXPECT_THAT(LobbyScreen::told,
              ElementsAre("emptied LobbyScreen", "unloaded LobbyScreen", "filling ArenaScreen",
                          "filled ArenaScreen", "loaded ArenaScreen"));
  EXPECT_FALSE(Overlay().IsActive());
  stage.Wait(2);
  EXPECT_EQ(AudioManager::instance().activeMusicName, MusicName::LevelPlay);
}

TEST_F(ScreenChange, ToAScreenThatCannotBeMadeKeepsTheOldOne) {
  const Ref<BaseScreen> lobby = Views().activeScreen();
  Views().LoadScreen<UndrawnScreen>(nullptr, true, false);
  WaitForScreen(stage);
  EXPECT_TRUE(HasLogged("Cannot add screen; screenTemplate is null UndrawnScreen"));
  EXPECT_EQ(lobby, Views().activeScreen());
  EXPECT_FALSE(Overlay().IsActive());
}

TEST_F(ScreenChange, TakesDownTheOverlayThatTheOldScreenHasPutUp) {
  for (const bool playTransition : {false, true}) {
    // The old screen runs this routine itself and leaves the overlay up, so the change has to take
    // it down even when it plays no transition of its own. In the second round the arena replaces
    // another arena.
    Views().activeScreen()->StartRoutine(Views().ShowTransitionPanel(true));
    Views().LoadScreen<ArenaScreen>(nullptr, playTransition, false);
    WaitForScreen(stage);
    EXPECT_FALSE(Overlay().IsActive());
  }
}

TEST_F(ScreenChange, TheOverlayTakesAsLongAsItsFadeOrItsElementWhicheverIsLonger) {
  // Tolerance in seconds, since the measured time comes in whole frames; at 60 frames a second it
  // is between three and four of them.
  constexpr double FRAMES = 0.06;
  Overlay().fadeInTime = 0.1f;
  Overlay().fadeOutTime = 1;
  EXPECT_NEAR(Play(Views().ShowTransitionPanel(false)), 0.1, FRAMES);
  EXPECT_TRUE(Overlay().IsActive());
  EXPECT_NEAR(Play(Views().HideTransitionPanel(false)), 1, FRAMES);
  EXPECT_FALSE(Overlay().IsActive());

  // With the element, showing lasts as long as its appearance, which outlasts the 0.1 s fade.
  // Hiding still takes 1 s, because there the fade is the longer of the two.
  const double shown = Play(Views().ShowTransitionPanel(true));
  EXPECT_NEAR(shown, World::Find<TransitionPanelElement>()->GetAppearLength(), FRAMES);
  EXPECT_NEAR(Play(Views().HideTransitionPanel(true)), 1, FRAMES);
}

TEST_F(ScreenChange, TheOverlayRefusesWhileItMovesAndGoesOn) {
  const RoutineHandle showing = Views().StartRoutine(Views().ShowTransitionPanel(false));
  // Both calls come while the first showing is under way: they end at once, taking 0 s and logging
  // one message each, and leave that showing to finish.
  EXPECT_EQ(Play(Views().HideTransitionPanel(false)), 0);
  EXPECT_EQ(Play(Views().ShowTransitionPanel(false)), 0);
  EXPECT_EQ(CountLogged("transition; already transitioning"), 2);
  stage.Wait(1);
  EXPECT_FALSE(showing.IsRunning());

  Views().StartRoutine(Views().HideTransitionPanel(true));
  EXPECT_EQ(Overlay().canvasGroup->alpha, 0) << "an element that has never appeared is not seen leaving";
  stage.Wait(1);
  EXPECT_FALSE(Overlay().IsActive());
}

TEST_F(ScreenChange, TheLoadingTextCountsItsDotsForAMinute) {
  Views().StartRoutine(Views().ShowTransitionPanel(true));
  const Label& label = *World::Find<TransitionPanelElement>()->loadingText;
  const auto dotsAfter = [&](double seconds) {
    // One single frame of the given length, so a step of 0.21 s moves the count on by one: 2, 3,
    // then round to 1.
    PlayFrame({}, seconds);
    return std::ranges::count(label.GetText(), '.');
  };
  for (const int dots : {2, 3, 1}) EXPECT_EQ(dotsAfter(0.21), dots);

  // 300 steps of 0.21 s make 63 s, just over the minute. A count still running would change with
  // the next step, so two equal readings show that it has stopped.
  for (int step = 0; step < 300; ++step) dotsAfter(0.21);
  const auto last = dotsAfter(0.21);
  EXPECT_EQ(dotsAfter(0.21), last);
}

TEST_F(ScreenChange, AScreenPointIsFoundOnTheCanvas) {
  stage.Resize({540, 960});
  stage.Wait(0.1f);
  // The canvas is twice as large as the resized screen: 270 becomes 540 and 240 becomes 480.
  EXPECT_EQ(Views().ScreenToCanvasPosition({270, 240}), (Vector2{540, 480}));
}

using Celebrations = ScreenChange;

TEST_F(Celebrations, GrowWithTheWordAndReplaceEachOther) {
  // Words longer than seven letters share the effect for seven, as 9 shows; three letters, tried
  // below, get none.
  for (const auto& [letters, name] :
       {std::pair{4, "Score4Letter_pfx"}, {6, "Score6Letter_pfx"}, {9, "Score7Letter_pfx"}})
    EXPECT_EQ(FullScreenEffectHelper::TryShowScoreLetterEffect(letters)->Owner().name, name);

  const Ref<FullScreenEffect> first = FullScreenEffectHelper::TryShowScoreLetterEffect(5);
  const Ref<FullScreenEffect> second = FullScreenEffectHelper::TryShowScoreLetterEffect(5);
  EXPECT_FALSE(FullScreenEffectHelper::TryShowScoreLetterEffect(3));
  EXPECT_FALSE(Views().ShowFullScreenEffect("Unheard_pfx"));
  EXPECT_FALSE(first->IsActive());
  EXPECT_EQ(second, Views().activeFullScreenEffect());
  // Five effects have been shown by now, and the panel still holds just one.
  EXPECT_EQ(stage.Find("FullScreenEffectPanel").ChildCount(), 1);

  stage.Wait(second->playDuration + 0.1f);
  EXPECT_FALSE(Views().activeFullScreenEffect() || second->IsActive());
}

using Sceneries = ScreenChange;

TEST_F(Sceneries, RevealAStageWhileTheScreensControlsAreOff) {
  const Ref<BaseScenery> scenery = Views().DisplayScenery("ValleyScenery");
  stage.Wait(0.1f);
  int reveals = 0;
  scenery->TriggerStageReveal(2, [&] { ++reveals; });
  // Read before a frame has passed: the controls must go off in the call itself, or a tap could
  // slip in before the reveal.
  EXPECT_FALSE(stage.Find<Control>("Left").IsInteractable());
  stage.Wait(3);
  EXPECT_EQ(reveals, 1);
  EXPECT_TRUE(stage.Find<Control>("Left").IsInteractable());

  // This template exists but has no BaseScenery, so nothing is returned; the scenery shown before
  // is removed all the same.
  EXPECT_FALSE(Views().DisplayScenery("CoralButton"));
  EXPECT_TRUE(HasLogged("Scenery does not have a BaseScenery component."));
  stage.Wait(0.1f);
  EXPECT_FALSE(scenery);
}

}  // namespace
