/*
 * Tests how dialogs lie on one another: which one is active, who is hidden, covered or brought
 * back, and in which order hooks and events are told. The two dialog types write their hooks into
 * one shared list, which the fixture clears before each test. Tests define templates, start the
 * stage, open dialogs through the view manager and let their motion pass. Many then close one by
 * tap, key or call and check the references, the list of what was told and the state of those that
 * remain.
 */
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Graphic.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"
#include "services/ads/BannerAdsManager.h"
#include "stage/Expect.h"
#include "stage/Stage.h"
#include "ui/dialogs/BaseDialogFrame.h"
#include "ui/dialogs/DialogPanel.h"
#include "ui/dialogs/IBlockForceEscapableDialog.h"
#include "ui/root/BaseScreen.h"
#include "ui/root/CanvasPanel.h"
#include "ui/root/ViewManager.h"

using testing::ElementsAre;

/// What the dialogs' hooks and the manager's events have told, in order.
static std::vector<std::string> g_told;

// Records the hooks it overrides under the name of its object, so the derived dialog is told apart
// without overriding them again.
class NoteDialog : public BaseDialog {
 public:
  void OnOpened() override { Tell("opened"); }
  void OnUnstacked() override { Tell("back"); }
  void BannerAdDisplayed() override { Tell("banner"); }

  BOOST_DESCRIBE_CLASS(NoteDialog, (BaseDialog), (), (), ())

 private:
  void Tell(const std::string& what) const { g_told.push_back(Owner().name + ' ' + what); }
};
REGISTER_TYPE(NoteDialog)

class PrizeDialog : public NoteDialog, public IBlockForceEscapableDialog {
  BOOST_DESCRIBE_CLASS(PrizeDialog, (NoteDialog), (), (), ())
};
REGISTER_TYPE(PrizeDialog)

namespace {

// Lies outside the 800 by 600 dialogs, so a tap here is one beside them.
constexpr Vector2 BESIDE{20, 20};
constexpr float MOTION = BaseDialog::TWEEN_TIME + 0.1f;

class DialogStack : public testing::Test {
 protected:
  DialogStack() { g_told.clear(); }
  // Name and component type are separate, so that a test can provide a template whose component
  // does not fit its name. The settings are a piece of JSON placed inside the component's braces,
  // so they come without braces of their own.
  void Define(const std::string& name, const std::string& type, const std::string& settings) {
    stage.Provide("data/templates/" + name + ".json",
                  R"({ "size": [800, 600], "components": { "Image": {}, "Group": {}, ")" + type + R"(": {)" +
                      settings + R"(} },
                       "children": [ { "name": "Ok", "template": "SmallCoralButton" },
                                     { "name": "List", "components": { "ScrollView": { "sensitivity": 9 } } } ] })");
  }
  // Provides both templates before the stage starts. A test that needs other conditions calls Use
  // or Define before this.
  void Start(const std::string& settings = R"("tweenDisabled": false)") {
    Define("NoteDialog", "NoteDialog", settings);
    Define("PrizeDialog", "PrizeDialog", settings);
    stage.Start();
  }
  template <class T = NoteDialog>
  Ref<T> Open(bool hideCurrentDialog = false) {
    Ref<T> dialog = Views().StackDialog<T>(hideCurrentDialog);
    stage.Wait(MOTION);
    return dialog;
  }
  static ViewManager& Views() { return ViewManager::instance(); }
  // The layer that holds the dialogs should be on only while there is a dialog to show.
  bool IsLayerOn() const { return stage.Find("DialogPanel").IsActive(); }

  // Checks position, scale and opacity as well as activity, since an interrupted motion could
  // leave an active dialog shifted or faded.
  static void ExpectInFullView(const BaseDialog& dialog) {
    EXPECT_TRUE(dialog.IsActive());
    EXPECT_EQ(dialog.root().placement.AnchoredPosition(), Vector2());
    EXPECT_EQ(dialog.root().placement.Scale(), (Vector2{1, 1}));
    EXPECT_EQ(dialog.root().GetComponent<Group>()->alpha, 1);
  }

  Stage stage;
  // Owns the listeners that tests add to static events. Those events outlive a test, and without
  // an owner a later test would call lambdas whose captured variables are gone.
  Object ears;  // what it hears ends with the test
};

TEST_F(DialogStack, ClosingTheTopBringsTheHiddenOneBack) {
  Start();
  const auto note = Open();
  const auto prize = Open<PrizeDialog>(true);
  EXPECT_FALSE(note->IsActive());
  EXPECT_TRUE(Views().IsActiveDialog<PrizeDialog>());
  EXPECT_FALSE(Views().IsActiveDialog<NoteDialog>()) << "a subclass does not count";

  ViewManager::dialogClosedEvent.Add(ears, [] { g_told.push_back("event"); });
  BaseDialog::OnDialogClosed.Add(ears,
                                 [](BaseDialog& dialog) { g_told.push_back(ClassName(dialog) + " closed"); });
  stage.Tap(BESIDE);
  // The dialog remains the active one while it moves out, and the hidden one comes back later.
  EXPECT_TRUE(Views().IsActiveDialog(*prize)) << "until its motion has ended";
  stage.Wait(2 * MOTION);

  EXPECT_FALSE(prize);
  ExpectInFullView(*note);
  // The manager's event comes first, then the dialog's own, and only then is the lower one told
  // that it is back.
  EXPECT_THAT(g_told, ElementsAre("NoteDialog opened", "PrizeDialog opened", "event", "PrizeDialog closed",
                                  "NoteDialog back"));
  stage.Tap(BESIDE).Wait(MOTION);
  EXPECT_FALSE(IsLayerOn());
}

TEST_F(DialogStack, ClosingOneInTheMiddleShowsNothingAnew) {
  Start();
  const auto lowest = Open(), middle = Open(true), top = Open(true);
  g_told.clear();
  // Closes without motion. The top is still there, so the lowest stays hidden and no hook may be
  // called.
  middle->Close(true);
  stage.Wait(MOTION);

  EXPECT_FALSE(middle);
  EXPECT_FALSE(lowest->IsActive());
  EXPECT_TRUE(Views().IsActiveDialog(*top));
  EXPECT_THAT(g_told, ElementsAre());
}

TEST_F(DialogStack, OneThatComesBackWhileItIsStillLeavingStays) {
  Start();
  const auto note = Open();
  auto* prize = Views().StackDialog<PrizeDialog>(true);
  // Shorter than the motion, so the note is still leaving when the prize closes. The rest of that
  // motion must not hide the note after it has been brought back.
  stage.Wait(0.1f);
  prize->Close(true);
  stage.Wait(2 * MOTION);
  ExpectInFullView(*note);
}

TEST_F(DialogStack, OneThatIsCoveredAsItOpensIsNotSeenToLeave) {
  Start();
  const Ref<BaseDialog> below = Views().StackDialog<NoteDialog>(/*hideCurrentDialog=*/false);
  Views().StackDialog<PrizeDialog>(/*hideCurrentDialog=*/true);
  // Looks at single frames, since even one frame of the lower dialog would be seen as a flicker.
  for (int frame = 0; frame < 3; ++frame) {
    stage.Frame();
    EXPECT_EQ(below->root().GetComponent<Group>()->alpha, 0);
  }
}

TEST_F(DialogStack, ClosesOnceHoweverOftenItIsTold) {
  Start();
  int closes = 0;
  BaseDialog::OnDialogClosed.Add(ears, [&](BaseDialog&) { ++closes; });
  const auto note = Open();
  // The second tap falls into the closing motion. Together with the two calls below, the dialog is
  // told to close four times and may report it once.
  stage.Tap(BESIDE).Tap(BESIDE);
  EXPECT_FALSE(stage.Find<Button>("NoteDialog/Ok").IsInteractable());

  Views().CloseAllDialogs(false);
  EXPECT_EQ(Views().activeDialog(), nullptr);
  note->Close(true);
  stage.Wait(MOTION);
  EXPECT_EQ(closes, 1);
}

TEST_F(DialogStack, ADoubleTapOpensOneAndDoesNotCloseIt) {
  Start();
  Views().StackDialog<NoteDialog>(/*hideCurrentDialog=*/false);
  // Still within the opening motion, where a tap beside the dialog must be ignored.
  stage.Wait(0.1f);
  stage.Tap(BESIDE).Wait(MOTION);
  EXPECT_TRUE(Views().IsActiveDialog<NoteDialog>());
}

TEST_F(DialogStack, OneThatClosesLetsTheLightThroughAtOnceButNoSecondTap) {
  Start();
  const auto below = Open();
  const auto top = Open<PrizeDialog>();
  const Group& group = *below->root().GetComponent<Group>();
  // Asks what is drawn on top at the lower dialog's place, and so whether a tap there would reach
  // it. Nothing at all counts as out of reach.
  const auto isBelowInReach = [&] {
    const auto* item = Drawing::ItemAt(below->Place().Position());
    return item && item->graphic->Owner().IsChildOf(below->Owner());
  };
  // A covered dialog is darkened. As soon as the one above begins to close, the tint clears, but
  // taps stay blocked until that one is gone, so that a double tap does not press a button below.
  EXPECT_LT(group.tint.r, 0.5f);
  top->Close(/*skipTween=*/false);
  stage.Wait(0.1f);
  EXPECT_GT(group.tint.r, 0.9f);
  // The next check has a meaning only while the closing dialog still exists.
  ASSERT_TRUE(top);
  EXPECT_FALSE(isBelowInReach());
  stage.Wait(MOTION);
  EXPECT_TRUE(isBelowInReach());
}

TEST_F(DialogStack, AHiddenOneCanBeBroughtToTheTop) {
  Start();
  const auto prize = Open<PrizeDialog>();
  const auto note = Open(true);
  DialogPanel& panel = *Views().canvasPanel()->dialogPanel;
  ASSERT_EQ(panel.GetDialogInDisplayList(TypeOf<PrizeDialog>()), prize.get());

  // Changes the order alone. The prize was hidden when the note opened, so it also has to be
  // shown.
  panel.BringToTop(*prize);
  prize->Show(false);
  stage.Wait(MOTION);
  ExpectInFullView(*prize);
  stage.Tap("PrizeDialog/Ok").Tap(BESIDE).Wait(2 * MOTION);
  // With the prize closed, the note is the top again, although it was opened later and then passed
  // over.
  EXPECT_TRUE(Views().IsActiveDialog(*note));
  stage.Tap("NoteDialog/Ok");
}

TEST_F(DialogStack, WhatAScreenOrADialogLiftsStaysBelowTheNextDialog) {
  Start();
  // Gives the parent an image with a layer of its own. As the first sibling it would normally be
  // drawn below the others, so seeing it on top proves that the layer lifts it.
  const auto lift = [this](SceneObject& parent) -> SceneObject& {
    SceneObject& lifted = stage.Show(R"({ "components": { "Image": {}, "Layer": { "layer": "UI" } } })");
    lifted.SetParent(&parent);
    lifted.SetSiblingIndex(0);
    return lifted;
  };
  const auto onTop = [] { return &Drawing::ItemAt({540, 960})->graphic->Owner(); };

  SceneObject& ofScreen = lift(Views().activeScreen()->Owner());
  EXPECT_EQ(onTop(), &ofScreen);
  const auto note = Open();
  EXPECT_TRUE(onTop()->IsChildOf(note->Owner()));
  SceneObject& ofNote = lift(note->Owner());
  EXPECT_EQ(onTop(), &ofNote);

  const auto prize = Open<PrizeDialog>();
  // Even when the lower dialog is told that it is no longer covered, what it lifts must not rise
  // above the dialog on top.
  note->SetCovered(false);
  EXPECT_TRUE(onTop()->IsChildOf(prize->Owner()));
}

TEST_F(DialogStack, TheLayerGoesWithADialogThatIsSimplyDestroyed) {
  Start();
  // Destroys the object without closing the dialog, so the panel has to notice by itself that
  // nothing is left.
  Open()->Owner().Destroy();
  stage.Wait(0.1f);
  EXPECT_FALSE(IsLayerOn());
}

TEST_F(DialogStack, MovesWhileTheGameIsPaused) {
  Start();
  // Opening and closing must both run on real time, since game time stands still here.
  Clock::SetTimeScale(0);
  const auto note = Open();
  ExpectInFullView(*note);
  stage.Tap(BESIDE).Wait(MOTION);
  EXPECT_FALSE(note);
}

TEST_F(DialogStack, TheBackKeyStopsAtABlockingDialog) {
  Start();
  const auto lowest = Open();
  const auto prize = Open<PrizeDialog>(true);
  // Two notes now lie above the blocking prize. The first press closes both and stops there, and
  // the second finds the prize on top and does nothing. Two dialogs and one closing event for the
  // whole give 3.
  Open(true);
  Open(false);
  int events = 0;
  ViewManager::dialogClosedEvent.Add(ears, [&] { ++events; });

  stage.Key(Key::Escape).Key(Key::Escape).Wait(MOTION);
  EXPECT_TRUE(Views().IsActiveDialog(*prize));
  ExpectInFullView(*prize);
  EXPECT_EQ(events, 3) << "one for each dialog, and one for all";

  // Called directly with false, this closes the blocking dialog too, and the one below it.
  Views().CloseAllDialogs(false);
  EXPECT_EQ(Views().activeDialog(), nullptr);
  EXPECT_FALSE(IsLayerOn());
}

TEST_F(DialogStack, OneThatStayedInSightIsLeftAloneWhenItIsTheTopAgain) {
  Start();
  const auto note = Open();
  const auto prize = Open<PrizeDialog>();
  g_told.clear();
  prize->Close(true);
  // Told at once, since the prize closes without motion.
  EXPECT_THAT(g_told, ElementsAre("NoteDialog back"));
  // The note was never hidden, so it must not play its opening again. A replay would show in one
  // of these frames.
  for (int frame = 0; frame < 10; ++frame) {
    ExpectInFullView(*note);
    stage.Frame();
  }
}

TEST_F(DialogStack, TheBackKeyClosesOnlyWhatWasOpenWhenItWasPressed) {
  Start();
  const auto lowest = Open(), top = Open(true);
  Ref<BaseDialog> next;
  // Opens a new dialog as soon as the first one reports its closing, in the middle of the round
  // that closes them all. The test on next keeps it to one.
  BaseDialog::OnDialogClosed.Add(ears, [&](BaseDialog&) {
    if (!next) next = Views().StackDialog<PrizeDialog>(true);
  });
  stage.Key(Key::Escape).Wait(MOTION);
  // Both that were open at the press are gone, but the one opened meanwhile must survive that same
  // press.
  EXPECT_FALSE(lowest || top);
  ASSERT_TRUE(next);
  ExpectInFullView(*next);
}

TEST_F(DialogStack, ALowEndDeviceOpensAtOnceButClosesWithMotion) {
  // Has to come before the start, so that the device counts as a weak one from the beginning.
  stage.Use({.memory = 256});
  Start();
  const Ref<NoteDialog> note = Views().StackDialog<NoteDialog>(false);
  // Checked without any wait: the hook has already run, so there was no opening motion.
  EXPECT_THAT(g_told, ElementsAre("NoteDialog opened"));
  note->Close(false);
  // Closing does move, so right after the call the dialog is still the active one.
  EXPECT_TRUE(Views().IsActiveDialog("NoteDialog"));
}

TEST_F(DialogStack, ADialogThatCannotBeMadeOnlyWarns) {
  // The prize's template holds the wrong component and the note has no template at all, which
  // gives two different failures.
  Define("PrizeDialog", "NoteDialog", "");
  stage.Start();
  int events = 0;
  ViewManager::dialogOpenedEvent.Add(ears, [&] { ++events; });

  EXPECT_FALSE(Open<NoteDialog>());
  EXPECT_FALSE(Open<PrizeDialog>());
  EXPECT_TRUE(HasLogged("Unable to load dialog template: NoteDialog"));
  EXPECT_TRUE(HasLogged("Dialog does not have a PrizeDialog component."));
  // The opened event is raised for each attempt, even though no dialog came of it. Listeners can't
  // take it as proof that one exists.
  EXPECT_EQ(events, 2);
  EXPECT_FALSE(IsLayerOn());
}

TEST_F(DialogStack, ADialogThatCannotBeMadeHidesNoOther) {
  Define("NoteDialog", "NoteDialog", "");
  stage.Start();
  const auto note = Open();
  // Asks to hide the current dialog, but that may happen only once the new one has been made.
  // Otherwise the player would be left with nothing.
  EXPECT_FALSE(Open<PrizeDialog>(true));
  ExpectInFullView(*note);
}

TEST_F(DialogStack, TheWebTakesTheLandscapeVariantAndItsOwnScrollSensitivity) {
  // Wider than high, so the landscape variant is due. It alone sets forceClose, which shows below
  // that it was chosen over the portrait and the plain one.
  stage.Use({.platform = "WebGLPlayer", .screenSize = {1280, 720}});
  Define("NoteDialog@Portrait", "NoteDialog", R"("muteSound": true)");
  Define("NoteDialog@Landscape", "NoteDialog", R"("forceClose": true)");
  Start();
  const auto note = Open();
  EXPECT_TRUE(note->forceClose);
  // The template asks for 9, and on this platform the value is replaced.
  EXPECT_EQ(stage.Find<ScrollView>("NoteDialog/List").sensitivity, 1);

  EXPECT_TRUE(Open<PrizeDialog>());
  // The prize has no variants and must fall back to its plain template without a message about the
  // missing ones.
  EXPECT_FALSE(HasLogged("PrizeDialog@"));
}

TEST_F(DialogStack, AFrameLendsItsTitleAndCloseButtonAndGoesWithTheDialog) {
  // The width limit is below the template's 800 and takes effect. The height limit of 5000 is
  // beyond the canvas and must not stretch anything.
  Start(R"("frameTemplate": "DialogFrame", "forceClose": true, "maxWidth": 700, "maxHeight": 5000)");
  const auto note = Open();
  const Ref<BaseDialogFrame> frame = note->frame;
  note->SetTitleText("Für dich");
  // Titles are put in capitals, and that has to work for letters outside ASCII too.
  EXPECT_EQ(frame->titleText->GetText(), "FÜR DICH");
  EXPECT_EQ(frame->Place().Size().x, 700);
  EXPECT_LT(frame->Place().Size().y, 1000) << "a limit that the canvas is within changes nothing";

  // With forceClose a tap beside changes nothing, while the frame's close button still closes the
  // dialog. The frame must go along with it.
  stage.Tap(BESIDE).Wait(MOTION);
  ASSERT_TRUE(note);
  stage.Tap(*frame->closeButton).Wait(MOTION);
  EXPECT_FALSE(note);
  EXPECT_FALSE(frame);
}

TEST_F(DialogStack, AWaitingViewGivesBackOnlyWhatItTook) {
  Start();
  const auto note = Open();
  auto& ok = stage.Find<Button>("NoteDialog/Ok");
  auto& list = stage.Find<ScrollView>("NoteDialog/List");

  note->DisableSelectableComponents();
  note->DisableScrollableComponents();
  // A second call while the first is in force is refused with a message, so one call to enable is
  // enough to undo it.
  note->DisableSelectableComponents({ok});
  EXPECT_TRUE(HasLogged("Selectable components are already disabled."));
  EXPECT_FALSE(ok.IsInteractable() || list.vertical);
  note->ReenableSelectableComponents();
  note->ReenableScrollableComponents();
  EXPECT_TRUE(ok.IsInteractable() && list.vertical);

  // Both were off before the dialog disabled them, so enabling again must leave them off.
  ok.SetInteractable(false);
  list.vertical = false;
  note->DisableSelectableComponents();
  note->DisableScrollableComponents();
  note->ReenableSelectableComponents();
  note->ReenableScrollableComponents();
  EXPECT_FALSE(ok.IsInteractable() || list.vertical);

  // There is nothing left to give back, so this warns. The two earlier pairs were in balance,
  // which keeps the count at 1.
  note->ReenableSelectableComponents();
  EXPECT_EQ(CountLogged("Selectable components were not disabled."), 1);
}

TEST_F(DialogStack, HiddenDialogsHearOfTheBannerAndClosedOnesDoNot) {
  Start();
  Open();
  // Closed without motion, so it must not hear the event below. The note opened next hides the
  // first one, which still has to hear it; that makes two entries.
  Open<PrizeDialog>(true)->Close(true);
  Open(true);
  g_told.clear();
  BannerAdsManager::bannerAdDisplayEvent();
  EXPECT_THAT(g_told, ElementsAre("NoteDialog banner", "NoteDialog banner"));
}

}  // namespace
