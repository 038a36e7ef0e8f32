/*
 * Follows toasts from the queue in the view manager to the window that shows them one by one. Each
 * test sets a display time of 2 seconds and a cooldown of 1 through the fixture, queues toasts,
 * and lets time pass or changes screens while it watches the title. Together they pin down when a
 * toast is shown, when it waits and when it is dropped. The last test uses its own stage, once for
 * each phone model, to check where the card stands.
 */
#include "content/audio/AudioManager.h"
#include "economy/resources/ResourceManager.h"
#include "engine/audio/Audio.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "save/session/SessionManager.h"
#include "save/user/UserManager.h"
#include "stage/Expect.h"
#include "stage/Stage.h"
#include "ui/home/Home.h"
#include "ui/root/TrialScreens.h"
#include "ui/root/ViewManager.h"
#include "ui/widgets/ToasterWindow.h"

using enum ToasterWindow::ToasterState;

namespace {

struct Toasts : testing::Test {
  // The extra text goes in just before the closing brace, so it must start with a comma. The
  // config has to be provided before the lobby starts.
  void Start(const std::string& more = "") {
    stage.Provide(
        "data/config/ToasterConfig.json",
        R"({ "displayTime": 2, "cooldownTime": 1, "screenBlackList": ["ArenaScreen"] )" + more + "}");
    StartInLobby(stage);
  }
  static void Raise(std::string title) {
    ViewManager::instance().EnqueueToaster({.title = std::move(title)});
  }
  static ToasterWindow& Window() { return *World::Find<ToasterWindow>(); }
  /// The title, while any of the window is on the screen.
  static std::string Shown() {
    // The window is out of sight once its offset reaches its own height, and the title then counts
    // as empty even if the label still holds it.
    return Window().Place().AnchoredPosition().y < Window().Place().Size().y ? Window().titleText->GetText()
                                                                             : "";
  }
  static bool IsChimeHeard() {
    return std::ranges::any_of(
        AudioManager::instance().Owner().GetComponentsInChildren<AudioSource>(),
        [](const AudioSource* source) { return source->IsPlaying() && source->clip->name == "Sound_Toast"; });
  }
  template <class Screen>
  void GoTo(bool playTransition = false) {
    ViewManager::instance().LoadScreen<Screen>(nullptr, playTransition, false);
    WaitForScreen(stage);
  }

  Stage stage;
};

TEST_F(Toasts, ComeOneAfterTheOtherWithAPauseBetween) {
  Start();
  Raise("Für dich");
  Raise("Second");
  // The waits add up to samples at 0.6, 2.4, 3.2, 3.9, 4.7 and 8.7 seconds. The first toast is
  // still there at 2.4, the pause covers 3.2 and 3.9, and the second is up by 4.7. Titles appear
  // in capitals, the umlaut included.
  for (const auto& [seconds, title] : {std::pair{0.6f, "FÜR DICH"},
                                       {1.8f, "FÜR DICH"},
                                       {0.8f, ""},
                                       {0.7f, ""},
                                       {0.8f, "SECOND"},
                                       {4.f, ""}}) {
    stage.Wait(seconds);
    EXPECT_EQ(Shown(), title);
  }
  EXPECT_FALSE(Window().icon->IsActive() || Window().descriptionText->IsActive());
  EXPECT_EQ(Window().GetDisplayTime(), 2);
  EXPECT_EQ(Window().GetCooldownTime(), 1);
}

TEST_F(Toasts, ATapBringsTheNextOneAtOnce) {
  Start();
  Raise("First");
  Raise("Second");
  stage.Wait(1);
  // Only 1.5 seconds will have passed by the check, less than the display time alone, so the tap
  // must cut short both display and cooldown.
  stage.Tap("ToasterWindow/Card").Wait(0.5f);
  EXPECT_EQ(Shown(), "SECOND");
}

TEST_F(Toasts, AreDroppedWhenTheyAreNoLongerTrueAtTheirTurn) {
  Start();
  bool isTrue = true;
  Raise("First");
  ViewManager::instance().EnqueueToaster({.title = "Stale", .isStillTrue = [&] { return isTrue; }});
  Raise("Third");
  // The condition turns false only after queueing, so it has to be asked when the toast's turn
  // comes. The stale one must not cost a pause either, as the third is due half a second after the
  // tap.
  isTrue = false;
  stage.Wait(1);
  stage.Tap("ToasterWindow/Card").Wait(0.5f);
  EXPECT_EQ(Shown(), "THIRD");
}

TEST_F(Toasts, WaitForAScreenThatAllowsThemAndASecondMore) {
  Start();
  // This screen is on the blacklist of the config, so both toasts stay queued however long it is
  // open.
  GoTo<ArenaScreen>();
  Raise("First");
  Raise("Second");
  stage.Wait(5);
  EXPECT_EQ(Shown(), "");

  GoTo<LobbyScreen>();
  // Nothing shows 0.8 seconds after arrival, but the first toast does at 1.6: a delay follows the
  // change to an allowed screen.
  stage.Wait(0.8f);
  EXPECT_EQ(Shown(), "");
  stage.Wait(0.8f);
  EXPECT_EQ(Shown(), "FIRST");
  stage.Wait(4);
  EXPECT_EQ(Shown(), "SECOND");
}

TEST_F(Toasts, OneThatHasBegunCanBeReadWhereverThePlayerGoesAndTheRestWaitInOrder) {
  Start();
  for (const char* title : {"First", "Second", "Third"}) Raise(title);
  // The first toast has begun by now, so it keeps its display time on the blacklisted screen; the
  // others must stay queued there.
  stage.Wait(0.2f);
  GoTo<ArenaScreen>(/*playTransition=*/true);
  stage.Wait(1.3f);
  EXPECT_EQ(Shown(), "FIRST");
  stage.Wait(0.9f);
  EXPECT_EQ(Shown(), "");
  stage.Wait(4);
  EXPECT_EQ(Shown(), "");

  GoTo<LobbyScreen>();
  stage.Wait(1.6f);
  EXPECT_EQ(Shown(), "SECOND");
  stage.Tap("ToasterWindow/Card").Wait(0.5f);
  EXPECT_EQ(Shown(), "THIRD");
}

TEST_F(Toasts, AreHeardWhenTheyComeIntoSight) {
  Start();
  GoTo<ArenaScreen>();
  Raise("First");
  stage.Wait(0.1f);
  // Queueing alone makes no sound; the chime belongs to the moment the toast appears.
  EXPECT_FALSE(IsChimeHeard());
  GoTo<LobbyScreen>();
  stage.WaitUntil([] { return !Shown().empty(); }, "the toast");
  EXPECT_TRUE(IsChimeHeard());
}

TEST_F(Toasts, WaitForTheEndOfARestartBeforeTheyAreAsked) {
  Start();
  Raise("First");
  bool isAskedTooEarly = false;
  ViewManager::instance().EnqueueToaster({.title = "Second", .isStillTrue = [&] {
                                            // During a restart there may be no user, and a
                                            // condition that reads user data must not be asked
                                            // then.
                                            isAskedTooEarly |= !UserManager::instance().HasUser();
                                            return true;
                                          }});
  stage.Wait(0.1f);
  SessionManager::instance().RestartSession(/*forceHardRestart=*/false, /*forceDLCUpdate=*/false);
  // Hiding the first toast frees the window while the restart is under way, so the second could
  // come up too soon.
  Window().InstantHide();
  stage.WaitUntilReady().Wait(1.6f);
  EXPECT_EQ(Shown(), "SECOND");
  EXPECT_FALSE(isAskedTooEarly);
}

TEST_F(Toasts, DoNotTellOfTicketsThatAreUsedUp) {
  Start();
  GoTo<ArenaScreen>();
  auto& resources = ResourceManager::instance();
  resources.SetResourceAmount("TimedCrossToken", 0);
  // The token is gained and spent again before a toast may show, so by the time the lobby opens
  // there is nothing left to tell.
  resources.ModifyResourceAmount("TimedCrossToken", 1);
  resources.ModifyResourceAmount("TimedCrossToken", -1);
  GoTo<LobbyScreen>();
  stage.Wait(2);
  EXPECT_EQ(Shown(), "");
}

TEST_F(Toasts, AreDroppedWhileTheirConditionsFail) {
  Start(R"(, "prereqs": [{ "$type": "DisabledPrerequisite" }])");
  Raise("Unseen");
  stage.Wait(1);
  // A window that is ready again shows that the toast was dropped and is not being held back.
  EXPECT_EQ(Window().GetState(), Ready);
  EXPECT_EQ(Shown(), "");
}

TEST_F(Toasts, TellOfTicketsGainedAndStandBelowANotch) {
  stage.Use({.platform = "IPhonePlayer", .model = "iPhone11,2"});
  Start();
  // Only the last of these may raise a toast: the first is a loss and the second concerns another
  // resource. One queued ahead would be showing instead of the +3.
  ResourceManager::resourceAmountModifiedEvent("TimedCrossToken", -1);
  ResourceManager::resourceAmountModifiedEvent("Premium", 5);
  ResourceManager::resourceAmountModifiedEvent("TimedCrossToken", 3);
  stage.Wait(1);
  EXPECT_THAT(Window().descriptionText->GetText(), testing::HasSubstr("+3"));
  EXPECT_TRUE(Window().icon->IsActive());
  // On this model the window hangs 80 units below the top edge.
  EXPECT_EQ(Window().Place().AnchoredPosition().y, -80);
}

// Maps two opposite corners of a rectangle in the placement's own coordinates to the screen, which
// gives the right box as long as the placement is not rotated.
Rect OnScreen(const Placement& place, const Rect& own) {
  const Vector2 low = place.ToWorld({own.XMin(), own.YMin()}), high = place.ToWorld({own.XMax(), own.YMax()});
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

struct ToastsAtHome : testing::TestWithParam<const char*> {};

TEST_P(ToastsAtHome, LeaveThePillsAndTheTitleInView) {
  Stage stage({.platform = "IPhonePlayer", .model = GetParam()});
  Home::SkipOpening(stage.Start());
  ViewManager::instance().EnqueueToaster({.title = "Post"});
  stage.Wait(1);

  const auto rectOf = [&](const char* path) {
    const Placement& place = stage.Find(path).placement;
    return OnScreen(place, place.GetRect());
  };
  const Rect card = rectOf("ToasterWindow/Card");
  Label& title = *stage.Find("WorldName").GetComponent<Label>();
  // Called for its effect on the label, as the bounds of the text are read below; the result is
  // not needed.
  title.GetMesh();
  EXPECT_GT(card.XMin(), rectOf("HomeScreen/Progress").XMax());
  EXPECT_LT(card.XMax(), rectOf("HomeScreen/Gems").XMin());
  // The bounds of the drawn text count here, not the label's rectangle, which can be larger than
  // its letters.
  EXPECT_GT(card.YMin(), OnScreen(title.Place(), title.MeshBounds()).YMax());
  EXPECT_LT(card.YMax(), rectOf("ScreenContainer").YMax());
}

INSTANTIATE_TEST_SUITE_P(WithAndWithoutANotch, ToastsAtHome, testing::Values("iPhone11,2", "iPhone9,1"));

}  // namespace
