// Whatever the player does, at whichever frame of a motion: one screen stays, no overlay is stuck, and
// nothing is done twice.

#include "engine/core/Describe.h"
#include "engine/drawing/Graphic.h"
#include "foundation/startup/GameManager.h"
#include "stage/Expect.h"
#include "stage/Stage.h"
#include "ui/home/Home.h"
#include "ui/root/TrialScreens.h"
#include "ui/root/ViewManager.h"

// LoadScreen is called below with nothing but the name of this class, so the declaration is
// enough.
class CoreCrossLevelScreen;

/// Guards nothing by itself, and its template has no Group.
class TollDialog : public BaseDialog {
 public:
  // Static, because they have to outlive the dialogs they count and be shared by all of them, the
  // receipt included. OpenToll sets them back to 0.
  inline static int answers = 0, closes = 0, receipts = 0;

  void OnPayClick() { Answer(); }
  // A tap beside the dialog counts as an answer just as the button does, so a double answer shows
  // in the same counter whichever way it came.
  void OnBackgroundPanelClick() override { Answer(); }
  void OnReceiptClick() {
    ++receipts;
    // The receipt is a second TollDialog, renamed so that a search for TollDialog finds the first
    // one. It is stacked directly and not through OpenToll, which would reset the counters halfway
    // through the test.
    ViewManager::instance().StackDialog<TollDialog>(/*hideCurrentDialog=*/true)->Owner().name = "Receipt";
  }
  void OnClosed() override {
    ++closes;
    BaseDialog::OnClosed();
  }

  BOOST_DESCRIBE_CLASS(TollDialog, (BaseDialog), (OnPayClick, OnReceiptClick), (), ())

 private:
  void Answer() {
    ++answers;
    Close(false);
  }
};
REGISTER_TYPE(TollDialog)

namespace {

enum class Mischief { SecondTap, TapBeside, TwoFingers, BackKey, Restart };

// Gives the tests readable names through PrintToStringParamName. The value of the enum is the
// index, so the names have to stand in the same order as the enumerators.
void PrintTo(Mischief mischief, std::ostream* output) {
  constexpr const char* NAMES[] = {"SecondTap", "TapBeside", "TwoFingers", "BackKey", "Restart"};
  *output << NAMES[int(mischief)];
}

// LEFT and RIGHT hit the two buttons of the lobby, and MIDDLE hits the pay button of an open
// dialog. A dialog of 800 by 900 centred on MIDDLE covers x from 140 to 940 and y from 510 to
// 1410, so the other three points lie outside it.
constexpr Vector2 LEFT{290, 260}, RIGHT{790, 260}, MIDDLE{540, 960}, BESIDE{20, 1900};
constexpr int DIALOG_FRAMES = 22;  // of a motion, and a few more

struct BadInput : testing::TestWithParam<Mischief> {
  BadInput() {
    stage.Provide("data/templates/TollDialog.json", R"({
      "size": [800, 900], "components": { "Image": {}, "TollDialog": { "tweenDisabled": false } },
      "children": [
        { "name": "Pay", "template": "CoralButton", "components": { "Button": { "onClick": "OnPayClick" } } },
        { "name": "Receipt", "template": "TealButton", "position": [0, 300],
          "components": { "Button": { "onClick": "OnReceiptClick" } } } ] })");
    StartInLobby(stage);
  }

  static ViewManager& Views() { return ViewManager::instance(); }
  // All fingers go down in one frame and up in the next, so two taps really compete within the
  // same frame. The index in the list serves as the number of the finger.
  static void Touch(std::vector<Vector2> points) {
    const auto all = [&](void (*act)(int, Vector2)) {
      for (int finger = 0; finger < std::ssize(points); ++finger) act(finger, points[finger]);
    };
    PlayFrame([&] { all(Input::PointerDown); });
    PlayFrame([&] { all(Input::PointerUp); });
  }
  static void PlayFrames(int count) {
    for (int frame = 0; frame < count; ++frame) PlayFrame();
  }
  // Does what the parameter of the test says. The caller chooses the points, as what is worth
  // hitting a second time differs from test to test.
  void Misbehave(Vector2 tapped, Vector2 other) {
    switch (GetParam()) {
      case Mischief::SecondTap:
        return Touch({tapped});
      case Mischief::TapBeside:
        return Touch({BESIDE});
      case Mischief::TwoFingers:
        return Touch({tapped, other});
      case Mischief::BackKey:
        stage.Key(Key::Escape);
        return;
      case Mischief::Restart:
        // A restart has to leave nothing of the interrupted change behind, neither a dialog nor
        // the screen that was being loaded.
        GameManager::instance().StartRoutine(GameManager::instance().SoftRestart());
        stage.WaitUntilReady();
        EXPECT_FALSE(Views().activeDialog());
        EXPECT_FALSE(World::Find<ArenaScreen>());
        return;
    }
  }
  /// Once the player has closed what is open.
  void ExpectOneScreenWithinReach() {
    WaitForScreen(stage);
    stage.Wait(0.7f);
    if (const BaseDialog* top = Views().activeDialog()) {
      // A dialog that is still on top has to be usable: it takes input and has come to rest at x =
      // 0, not halfway through its motion.
      EXPECT_TRUE(top->IsActive() && top->root().GetComponent<Group>()->interactable);
      EXPECT_EQ(top->root().placement.AnchoredPosition().x, 0);
      // Closed so that the screen beneath can be checked. The frame after it lets the containers
      // empty before their children are counted.
      Views().CloseAllDialogs(false);
      PlayFrame();
    }
    EXPECT_EQ(stage.Find("ScreenContainer").ChildCount(), 1);
    EXPECT_EQ(stage.Find("DialogContainer").ChildCount(), 0);
    // An overlay left behind would be hit first at this point, even if it cannot be seen.
    EXPECT_TRUE(Drawing::ItemAt(MIDDLE)->graphic->Owner().IsChildOf(Views().activeScreen()->Owner()));
  }
  void ReturnToLobby() {
    Views().LoadScreen<LobbyScreen>(nullptr, false, false);
    WaitForScreen(stage);
  }
  void OpenToll() {
    TollDialog::answers = TollDialog::closes = TollDialog::receipts = 0;
    Views().StackDialog<TollDialog>(false);
  }

  Stage stage;
};

TEST_P(BadInput, DuringAScreenChange) {
  int loads = 0;
  // Both buttons load the same screen, so with two fingers on them a second load shows in the
  // counter.
  LobbyScreen::onLeft = LobbyScreen::onRight = [&] {
    ++loads;
    Views().LoadScreen<ArenaScreen>(nullptr, true, true);
  };
  bool wasChanging = true;
  // Each round lets the change run one frame longer before the mischief. The loop ends after the
  // first round in which the change was already over, so each of its frames is tried however long
  // it lasts.
  for (int frame = 0; wasChanging && !HasFailure(); ++frame) {
    SCOPED_TRACE(frame);
    loads = 0;
    Touch(GetParam() == Mischief::TwoFingers ? std::vector{LEFT, RIGHT} : std::vector{LEFT});
    PlayFrames(frame);
    wasChanging = Views().loadingScreen();
    Misbehave(LEFT, RIGHT);
    ExpectOneScreenWithinReach();
    EXPECT_EQ(loads, 1);
    // The next round begins with a tap on the lobby's button, so the lobby has to be back.
    ReturnToLobby();
  }
}

// Shows the overlay, leaves one frame for the exchange of the level and hides the overlay again.
static Routine ChangeLevel() {
  co_await ViewManager::instance().ShowTransitionPanel(true);
  co_await NextFrame();
  co_await ViewManager::instance().HideTransitionPanel(true);
}

TEST_P(BadInput, WhileAScreenChangesItsLevelUnderTheOverlay) {
  // The buttons do nothing here, so a tap that gets through cannot start a change of its own.
  LobbyScreen::onLeft = LobbyScreen::onRight = [] {};
  bool wasChanging = true;
  for (int frame = 0; wasChanging && !HasFailure(); ++frame) {
    SCOPED_TRACE(frame);
    // The routine belongs to the screen. After a restart has taken that screen away, the wait
    // below relies on the handle no longer running.
    const RoutineHandle change = Views().activeScreen()->StartRoutine(ChangeLevel());
    PlayFrames(frame);
    wasChanging = change.IsRunning();
    Misbehave(LEFT, RIGHT);
    stage.WaitUntil([&] { return !change.IsRunning(); }, "the level");
    ExpectOneScreenWithinReach();
  }
}

TEST_P(BadInput, WhileADialogOpens) {
  int opened = 0;
  LobbyScreen::onLeft = LobbyScreen::onRight = [&] {
    ++opened;
    OpenToll();
  };
  // The opening is not asked whether it has ended, so a fixed number of frames that outlasts the
  // motion takes the place of wasChanging.
  for (int frame = 0; frame < DIALOG_FRAMES && !HasFailure(); ++frame) {
    SCOPED_TRACE(frame);
    opened = 0;
    Touch(GetParam() == Mischief::TwoFingers ? std::vector{LEFT, RIGHT} : std::vector{LEFT});
    PlayFrames(frame);
    Misbehave(LEFT, MIDDLE);
    ExpectOneScreenWithinReach();
    EXPECT_EQ(opened, 1);
    // The dialog may be answered by the mischief, or may still be open and be closed by
    // ExpectOneScreenWithinReach without an answer. Either way it closes exactly once.
    EXPECT_LE(TollDialog::answers, 1);
    EXPECT_EQ(TollDialog::closes, GetParam() == Mischief::Restart ? 0 : 1) << "a restart runs no hooks";
  }
}

TEST_P(BadInput, WhileADialogCloses) {
  for (int frame = 0; frame < DIALOG_FRAMES && !HasFailure(); ++frame) {
    SCOPED_TRACE(frame);
    OpenToll();
    // Lets the dialog finish opening, so that the frames after the tap count from the start of the
    // closing.
    PlayFrames(DIALOG_FRAMES);
    Touch({MIDDLE});
    PlayFrames(frame);
    // Noted before the mischief, because a restart cuts the closing short. If OnClosed has already
    // run, the count stays at 1, and otherwise it stays at 0.
    const bool hasClosed = TollDialog::closes > 0;
    Misbehave(MIDDLE, BESIDE);
    ExpectOneScreenWithinReach();
    EXPECT_EQ(TollDialog::answers, 1);
    EXPECT_EQ(TollDialog::closes, GetParam() == Mischief::Restart && !hasClosed ? 0 : 1);
  }
}

TEST_P(BadInput, WhileADialogMakesWayForAnother) {
  for (int frame = 0; frame < DIALOG_FRAMES && !HasFailure(); ++frame) {
    SCOPED_TRACE(frame);
    OpenToll();
    PlayFrames(DIALOG_FRAMES);
    // Found while the first dialog is on top, and kept because the second tap has to go to the
    // same place once the receipt covers it.
    const Ref<SceneObject> button = stage.Find("TollDialog/Receipt");
    stage.Tap(*button);
    // The active dialog is now the receipt, which has the same button in the same place. With that
    // hidden, a second receipt could only come from the dialog beneath, which must no longer take
    // taps.
    Views().activeDialog()->Owner().Find("Receipt")->SetActive(false);
    PlayFrames(frame);
    Misbehave(button->placement.Position(), MIDDLE);
    ExpectOneScreenWithinReach();
    EXPECT_EQ(TollDialog::receipts, 1);
    EXPECT_LE(TollDialog::answers, 1);
  }
}

INSTANTIATE_TEST_SUITE_P(Interface, BadInput,
                         testing::Values(Mischief::SecondTap, Mischief::TapBeside, Mischief::TwoFingers,
                                         Mischief::BackKey, Mischief::Restart),
                         testing::PrintToStringParamName());

/// The real screens, too, bear being switched off half made or half emptied.
TEST(RestartMidChange, OnTheWayIntoALevelLeadsHome) {
  Stage stage;
  Home::Start(stage);
  auto& views = ViewManager::instance();
  bool wasChanging = true;
  // The same sweep over the frames as above, but with the game's own screens. Each round ends with
  // a restart that leads home, where the next one begins.
  for (int frame = 0; wasChanging && !HasFailure(); ++frame) {
    SCOPED_TRACE(frame);
    views.LoadScreen<CoreCrossLevelScreen>(nullptr, false, false);
    for (int played = 0; played < frame; ++played) PlayFrame();
    wasChanging = views.loadingScreen();

    GameManager::instance().StartRoutine(GameManager::instance().SoftRestart());
    stage.WaitUntilReady();
    EXPECT_TRUE(HomeScreen::GetActive());
    EXPECT_EQ(stage.Find("ScreenContainer").ChildCount(), 1);
  }
  // Checked once at the end, so it covers the warnings of all rounds.
  EXPECT_THAT(LoggedWarnings(), testing::IsEmpty());
}

}  // namespace
