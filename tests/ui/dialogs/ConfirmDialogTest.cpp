/*
 * Tests the confirm dialog from the player's side: which buttons each form offers, what a tap
 * answers, and how texts, sprites and size follow from the options. The fixture starts the stage,
 * and most tests open a dialog through Ask, which records answers in one string and waits until
 * the opening motion is over. Tests then tap, wait for the closing motion and look at the answers
 * or at the reference, which is empty once the dialog is gone.
 */
#include "engine/core/Clock.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "stage/Expect.h"
#include "stage/Stage.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/root/ViewManager.h"

namespace {

// A point near the corner of the screen, outside the dialogs shown here.
constexpr Vector2 BESIDE{20, 20};
// Slightly longer than the dialog's motion, so that after this wait the motion has ended.
constexpr float MOTION = BaseDialog::TWEEN_TIME + 0.1f;

class Confirmation : public testing::Test {
 protected:
  Confirmation() { stage.Start(); }

  // Replaces the three button callbacks, so a test cannot pass its own through here. Answers are
  // appended, so one given twice would show up as acceptaccept.
  Ref<ConfirmDialog> Ask(ConfirmDialog::Options options = {}) {
    options.acceptButtonCallback = [this] { answers += "accept"; };
    options.cancelButtonCallback = [this] { answers += "cancel"; };
    options.closeButtonCallback = [this] { answers += "close"; };
    const Ref<ConfirmDialog> dialog = DialogHelper::DisplayConfirmDialog(std::move(options), false);
    stage.Wait(MOTION);
    return dialog;
  }

  Stage stage;
  std::string answers;
};

TEST_F(Confirmation, EachWayOutGivesItsOwnAnswerOnce) {
  const std::pair<Stage::Spot, std::string> ways[] = {{"ConfirmDialog/AcceptButton", "accept"},
                                                      {"ConfirmDialog/CancelButton", "cancel"},
                                                      {"ConfirmDialog/CloseButton", "close"},
                                                      {BESIDE, ""}};
  for (const auto& [spot, answer] : ways) {
    answers.clear();
    const auto dialog = Ask();
    stage.Tap(spot);
    // Comes while the dialog is still closing after the tap, and must not add a second answer.
    dialog->OnAcceptButtonClick();  // a second finger
    stage.Wait(MOTION);
    EXPECT_EQ(answers, answer);
    EXPECT_FALSE(dialog);
  }
}

TEST_F(Confirmation, AForcedOneHasToBeAnswered) {
  const auto dialog = Ask({.forceClose = true});
  // With forceClose set, a tap beside the dialog does not close it.
  stage.Tap(BESIDE).Wait(MOTION);
  EXPECT_TRUE(dialog);
}

TEST_F(Confirmation, ShowsWhatItIsGivenAndDefaultsForTheRest) {
  const auto icon = Assets::Load<Sprite>("VideoIcon"), gold = Assets::Load<Sprite>("GoldPill");
  const auto dialog = Ask(
      {.acceptButtonBackgroundSprite = gold, .acceptButtonIconSprite = icon, .acceptButtonText = "Watch"});

  EXPECT_EQ(dialog->titleText->GetText(), "One moment");
  EXPECT_EQ(dialog->messageText->GetText(), "Confirm message not defined");
  EXPECT_EQ(dialog->acceptButtonText->GetText(), "Watch");
  EXPECT_EQ(dialog->acceptButtonBackground->GetSprite(), gold);
  EXPECT_TRUE(dialog->acceptButtonIcon->IsActive());
  EXPECT_EQ(dialog->cancelButtonText->GetText(), "Cancel");
  EXPECT_FALSE(dialog->cancelButtonIcon->IsActive());
}

TEST_F(Confirmation, AButtonWithABackgroundOfItsOwnKeepsItsColourWhilePressed) {
  const auto dialog = Ask({.acceptButtonBackgroundSprite = Assets::Load<Sprite>("GoldPill"),
                           .cancelButtonBackgroundSprite = Assets::Load<Sprite>("MistPill")});

  stage.Press(*dialog->acceptButton);
  // The pressed sprite is found by name, the background's own name followed by Pressed.
  EXPECT_EQ(dialog->acceptButtonBackground->GetSprite()->name, "GoldPillPressed");
  // Moves off the button before letting go, so no click happens and the dialog stays open for the
  // second half.
  stage.Enter(BESIDE).Release();
  EXPECT_EQ(dialog->acceptButtonBackground->GetSprite()->name, "GoldPill");

  stage.Press(*dialog->cancelButton);
  EXPECT_EQ(dialog->cancelButtonBackground->GetSprite()->name, "MistPill") << "it has no pressed form";
}

TEST_F(Confirmation, TheFormDecidesOnTheButtons) {
  using namespace DialogHelper;
  // Lists the visible buttons in a fixed order, with a blank before the second and third.
  const auto buttons = [](const ConfirmDialog* dialog) {
    return std::string(dialog->acceptButton->IsActive() ? "accept" : "") +
           (dialog->cancelButton->IsActive() ? " cancel" : "") +
           (dialog->closeButton->IsActive() ? " close" : "");
  };
  EXPECT_EQ(buttons(DisplayAlertDialog("Title", "Message", {})), "accept");
  EXPECT_EQ(buttons(DisplayConfirmDialog({}, false)), "accept cancel close");
  EXPECT_EQ(buttons(DisplayNarratorAlertDialog("Message", nullptr, {}, false)), "accept");
  EXPECT_EQ(buttons(DisplayNarratorAcceptDialog({}, false)), "accept close");
  EXPECT_EQ(buttons(DisplayNarratorConfirmDialog({}, false)), "accept cancel close");

  // This form hides the cancel button even if the options ask for it, and warns that its callback
  // can't be reached. The forms above must not warn, so the count is 1.
  EXPECT_EQ(buttons(DisplayAcceptDialog({.cancelButtonVisible = true, .cancelButtonCallback = [] {}}, false)),
            "accept close");
  EXPECT_EQ(CountLogged("button is invisible, but has a callback registered!"), 1);
}

TEST_F(Confirmation, AnAlertByKeyCanBeAnsweredAboveTheLoadingOverlay) {
  // The overlay is up before the alert opens, so the tap below gets through only if the alert lies
  // above it.
  ViewManager::instance().ShowLoadingPanel();
  auto* alert = DialogHelper::DisplayAlertDialog("AppUpdate", {{"version", "2.4"}}, [&] { answers = "yes"; });
  EXPECT_EQ(alert->titleText->GetText(), "Time for an update");
  EXPECT_THAT(alert->messageText->GetText(), testing::HasSubstr("version 2.4"));

  stage.Wait(MOTION);
  stage.Tap(*alert->acceptButton);
  EXPECT_EQ(answers, "yes");
}

TEST_F(Confirmation, AnAnswerMayOpenTheNextDialog) {
  Ref<ConfirmDialog> next;
  // The next dialog is opened from within the answer, while the first is still on its way out.
  DialogHelper::DisplayAlertDialog("First", "", [&] { next = DialogHelper::DisplayAcceptDialog({}, true); });
  stage.Wait(MOTION);
  // Long enough for the first to leave and the next to arrive. The single child then proves that
  // the first was destroyed.
  stage.Tap("ConfirmDialog/AcceptButton").Wait(2 * MOTION);

  EXPECT_EQ(stage.Find("DialogContainer").ChildCount(), 1);
  stage.Tap(*next->acceptButton).Wait(MOTION);
  EXPECT_EQ(ViewManager::instance().activeDialog(), nullptr);
}

TEST_F(Confirmation, CountsDownInRealTimeUntilItIsClosed) {
  int updates = 0;
  // With game time stopped, both the dialog's motion and its updates must run on real time.
  Clock::SetTimeScale(0);
  Ask({.updateInterval = 1, .updateCallback = [&](ConfirmDialog&) { ++updates; }});
  // The first update comes as the dialog is shown. The two seconds that follow add one each, which
  // makes three.
  EXPECT_EQ(updates, 1);
  stage.Wait(2);
  EXPECT_EQ(updates, 3);

  // After the dialog has closed, three more seconds must not bring another update.
  stage.Tap(BESIDE).Wait(3);
  EXPECT_EQ(updates, 3);
}

TEST_F(Confirmation, GrowsWithItsTextButStaysOnTheScreen) {
  // Opens a dialog with that many sentences, measures it and closes it again, so that one
  // measurement does not affect the next.
  const auto heightFor = [&](int sentences) {
    std::string message;
    while (sentences-- > 0) message += "This is one more sentence. ";
    const auto dialog = Ask({.messageText = message});
    const float height = dialog->Place().Size().y;
    stage.Tap(*dialog->cancelButton).Wait(MOTION);
    return height;
  };
  EXPECT_GT(heightFor(6), heightFor(1) + 150);
  // At 27 characters a sentence this is 5,400 characters, far more than fit, so the height has to
  // stop at a limit.
  EXPECT_LT(heightFor(200), 1800);
}

TEST_F(Confirmation, WhoMayRegretItSeesTheWayBackFirst) {
  const auto dialog = Ask({.cancelButtonText = "Stay", .favoursCancel = true});
  // A lower sibling index means that cancel comes before accept.
  EXPECT_LT(dialog->cancelButton->Owner().SiblingIndex(), dialog->acceptButton->Owner().SiblingIndex());
  EXPECT_EQ(dialog->cancelButtonBackground->GetSprite()->name, "CoralPill");
  // Populating again must not swap the order or the backgrounds a second time.
  dialog->Populate(dialog->options);  // as a countdown does
  EXPECT_EQ(dialog->cancelButtonBackground->GetSprite()->name, "CoralPill");
  // The exchanged places and colours must leave the callbacks as they were.
  stage.Tap(*dialog->acceptButton).Wait(MOTION);
  EXPECT_EQ(answers, "accept");
}

TEST_F(Confirmation, ThePriceStandsBehindWhatItIsPaidFor) {
  const auto dialog = Ask({.acceptButtonPurpose = "Make camp", .acceptButtonText = "30"});
  EXPECT_EQ(dialog->acceptButtonPurpose->GetText(), "Make camp");
  EXPECT_EQ(dialog->acceptButtonText->GetText(), "30");
  // Options without a purpose have to hide the text that the earlier ones had shown.
  dialog->Populate({});
  EXPECT_FALSE(dialog->acceptButtonPurpose->IsActive());
}

TEST_F(Confirmation, TheDefaultNarratorSpeaksWhenNoOtherIsNamed) {
  // The null in place of a narrator asks for the default one.
  const auto* dialog = DialogHelper::DisplayNarratorAlertDialog("Hello", nullptr, {}, false);
  stage.Wait(MOTION);
  EXPECT_EQ(dialog->narratorPanel->options, CommonNarrator::DEFAULT_NEUTRAL);
  EXPECT_EQ(dialog->narratorPanel->narratorNameText->GetText(), "Quill");
  EXPECT_EQ(dialog->messageText->GetText(), "Hello");
  // By now the message container's own motion has to have brought it to full size.
  EXPECT_EQ(dialog->messageContainer->placement.Scale(), (Vector2{1, 1}));
}

}  // namespace
