/*
 * Runs the countdown as a routine on the home screen and checks its text against the stage's
 * clock. Other dialogs matter most here: one opened during the count halts it, and one already
 * open delays its start.
 */
#include "engine/text/Label.h"
#include "modes/common/TimedCountdownDialog.h"
#include "stage/Expect.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/home/Home.h"
#include "ui/root/ViewManager.h"

TEST(TimedCountdownDialog, SaysANumberEachSecondAndGoesOnAfterBeingHidden) {
  Stage stage;
  Home::Start(stage);
  const RoutineHandle wait = ViewManager::instance().StartRoutine(TimedCountdownDialog::CountFrom(3));
  auto& dialog = stage.WaitFor<TimedCountdownDialog>();
  stage.Wait(0.5f);
  EXPECT_EQ(dialog.counterText->GetText(), "3");
  stage.Wait(1);
  EXPECT_EQ(dialog.counterText->GetText(), "2");

  // Whether the other dialog hides the countdown or not, five seconds must pass without the number
  // moving on.
  for (const bool hidesIt : {true, false}) {
    ConfirmDialog* other = DialogHelper::DisplayConfirmDialog({.messageText = "Hello"}, hidesIt);
    stage.Wait(5);
    EXPECT_TRUE(wait.IsRunning());
    EXPECT_EQ(dialog.counterText->GetText(), "2");
    other->Close(/*skipTween=*/true);
  }

  stage.Wait(2.5f);
  EXPECT_EQ(dialog.counterText->GetText(), "Go!");
  // The routine lasts until "Go!" has had its time, so whoever waits for it doesn't start early.
  EXPECT_TRUE(wait.IsRunning());
  stage.Wait(1);
  EXPECT_FALSE(wait.IsRunning());
  EXPECT_FALSE(ViewManager::instance().activeDialog());
}

TEST(TimedCountdownDialog, BeginsOnceThePlayerHasAnsweredWhatIsOpen) {
  Stage stage;
  Home::Start(stage);
  ConfirmDialog* alert = DialogHelper::DisplayAlertDialog("Hello", "", nullptr);
  const RoutineHandle wait = ViewManager::instance().StartRoutine(TimedCountdownDialog::CountIn(""));
  stage.Wait(1);
  // The alert is still the active dialog after a second, so the countdown has not pushed it aside.
  EXPECT_TRUE(ViewManager::instance().IsActiveDialog(*alert));

  alert->Close(/*skipTween=*/false);
  stage.WaitFor<TimedCountdownDialog>();
  stage.Wait(5);
  EXPECT_FALSE(wait.IsRunning());
  EXPECT_FALSE(ViewManager::instance().activeDialog());
}
