/*
 * Tests the choice of a language from the list to the restarted game. The fixture starts a game
 * and opens the dialog; Choose taps a language and returns the question that follows, and
 * WaitForRestart waits until the old game is gone and the new one is ready. The tests cover the
 * list itself, cancelling, and progress that has to survive the restart.
 */
#include "content/LanguageSelectDialog.h"
#include "content/Localization.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "foundation/GameManager.h"
#include "foundation/LocalPrefsHelper.h"
#include "save/SessionManager.h"
#include "save/UserManager.h"
#include "stage/Expect.h"
#include "stage/Stage.h"
#include "ui/ConfirmDialog.h"
#include "ui/ViewManager.h"

namespace {

// A little longer than a dialog's tween, so that it has come to rest before the next tap.
constexpr float MOTION = BaseDialog::TWEEN_TIME + 0.1f;

class LanguageSelect : public testing::Test {
 protected:
  LanguageSelect() {
    stage.Start();
    Open();
  }
  void Open() {
    dialog = ViewManager::instance().StackDialog<LanguageSelectDialog>(true);
    dialog->Populate();
    stage.Wait(MOTION);
  }
  ConfirmDialog& Choose(const std::string& language) {
    stage.Tap(*dialog->GetCell(language)).Wait(MOTION);
    return stage.Find<ConfirmDialog>("ConfirmDialog");
  }
  void WaitForRestart() {
    // The reference turns null when the old manager is destroyed. Waiting for that first matters,
    // because the old game might still count as ready right after the tap.
    const Ref<GameManager> oldGame = GameManager::instance();
    stage.WaitUntil([&] { return !oldGame; }, "a hard restart");
    stage.WaitUntilReady();
  }

  Stage stage;
  Ref<LanguageSelectDialog> dialog;
};

TEST_F(LanguageSelect, ListsTheLanguagesAndMarksTheCurrentOneWhichCannotBeChosen) {
  ASSERT_EQ(dialog->GetCellCount(), 2);
  LanguageSelectCell &english = *dialog->GetCell(0), &german = *dialog->GetCell(1);
  EXPECT_EQ(german.languageText->GetText(), "German");
  EXPECT_EQ(german.languageIcon->GetSprite(), Assets::Load<Sprite>("LanguageIcon_German"));
  EXPECT_TRUE(english.selectedImage->IsActive());
  EXPECT_FALSE(german.selectedImage->IsActive());

  // A tap on the current language asks nothing: the list is still the active dialog, with no
  // question on top.
  stage.Tap(english).Wait(MOTION);
  EXPECT_TRUE(ViewManager::instance().IsActiveDialog(*dialog));
}

TEST_F(LanguageSelect, CancellingChangesNothing) {
  ConfirmDialog& question = Choose("German");
  EXPECT_THAT(question.messageText->GetText(), testing::HasSubstr("from English to German"));
  EXPECT_TRUE(dialog->IsActive());
  EXPECT_FALSE(dialog->GetComponent<Group>()->catchesTaps) << "the list waits for the answer";

  stage.Tap(*question.cancelButton).Wait(2 * MOTION);
  EXPECT_EQ(LocalPrefsHelper::GetString("Language"), "English");
  EXPECT_TRUE(GameManager::IsReady());
  // After cancelling, the list must take taps again and be able to ask once more.
  EXPECT_TRUE(Choose("German").IsActive());
}

TEST_F(LanguageSelect, TheGameRestartsInTheChosenLanguageWithFreshProgressKept) {
  ConfirmDialog& question = Choose("German");
  // The counter changes while the question is already open, so the restart itself has to see to it
  // that the value is saved.
  UserManager::instance().SetCounter("LevelsWon", 7);
  stage.Tap(*question.acceptButton);
  WaitForRestart();

  EXPECT_EQ(UserManager::instance().GetCounter("LevelsWon"), 7);
  EXPECT_EQ(ViewManager::instance().activeDialog(), nullptr);
  // The restart has closed the dialog, and this opens the one of the new game, whose title is now
  // German.
  Open();
  EXPECT_EQ(dialog->titleText->GetText(), "Sprache");
  EXPECT_TRUE(dialog->GetCell("German")->selected);

  // Quitting and starting again shows that the choice was stored and did not just last for the
  // restart.
  stage.Quit().Start();
  EXPECT_EQ(Localization::language(), "German");
}

TEST_F(LanguageSelect, ProgressMadeDuringAnotherSaveIsWrittenBeforeTheRestart) {
  ConfirmDialog& question = Choose("German");
  auto& session = SessionManager::instance();
  // The button is held down while a save begins and the counter changes after it, so the accepting
  // release falls into a save that was started without the 8.
  stage.Press(*question.acceptButton);
  session.SaveUserImmediately();
  UserManager::instance().SetCounter("LevelsWon", 8);
  stage.Release();
  // Makes sure that the save is still running, as the test would prove nothing about an overlap
  // otherwise.
  EXPECT_TRUE(session.IsSavingUser());
  WaitForRestart();

  EXPECT_EQ(UserManager::instance().GetCounter("LevelsWon"), 8);
}

}  // namespace
