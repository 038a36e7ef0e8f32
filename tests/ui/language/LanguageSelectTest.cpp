/*
 * Plays a change of language from the list, through the question, to the restarted game. The
 * fixture starts the game and opens the list, and the tests then choose a language and cancel or
 * accept. The accepting tests hold on to the old game and check that progress is stored and a late
 * reward video is paid before it gives way to the new one.
 */
#include "content/audio/AudioManager.h"
#include "content/texts/Localization.h"
#include "economy/Economy.h"
#include "engine/audio/Audio.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "foundation/device/LocalPrefsHelper.h"
#include "save/SessionFixture.h"
#include "services/ads/Ads.h"
#include "services/ads/RewardVideoManager.h"
#include "ui/language/LanguageSelectDialog.h"
#include "ui/root/ViewManager.h"

namespace {

// A little longer than a dialog's tween, so that after this wait the dialog is at rest and the
// next tap meets it in its final place.
constexpr float MOTION = BaseDialog::TWEEN_TIME + 0.1f;

class LanguageSelect : public SessionFixture {
 protected:
  LanguageSelect() {
    Start();
    Open();
  }
  void Open() {
    stage.Tap("MoreTab").Wait(1);
    dialog = stage.Tap("LanguageButton").WaitFor<LanguageSelectDialog>();
    stage.Wait(MOTION);
  }
  ConfirmDialog& Choose(const std::string& language) {
    stage.Tap(*dialog->GetCell(language)).Wait(MOTION);
    return stage.Find<ConfirmDialog>("ConfirmDialog");
  }
  /// The backend has to have the progress before the restart begins.
  void ExpectRestartWithLevelsWon(int levels) {
    // The Ref does not keep the old manager alive. It turns null once that object is destroyed,
    // which is how the test tells a real restart from a mere reload.
    const Ref<GameManager> oldGame = GameManager::instance();
    stage.WaitUntil([&] { return oldGame->restarting; }, "a restart");
    // Read as soon as the flag is up and before the new game is ready, so a save that only the new
    // game makes would come too late for this check.
    EXPECT_EQ(StoredCounter("LevelsWon"), levels);
    stage.WaitUntilReady();
    EXPECT_FALSE(oldGame) << "it is a hard one";
    EXPECT_EQ(User().GetCounter("LevelsWon"), levels);
  }

  Ref<LanguageSelectDialog> dialog;
};

TEST_F(LanguageSelect, ListsTheLanguagesAndMarksTheCurrentOneWhichCannotBeChosen) {
  ASSERT_EQ(dialog->GetCellCount(), 2);
  LanguageSelectCell &english = *dialog->GetCell(0), &german = *dialog->GetCell(1);
  EXPECT_EQ(german.languageText->GetText(), "Deutsch");
  EXPECT_EQ(german.languageIcon->GetSprite(), Assets::Load<Sprite>("LanguageIcon_German"));
  EXPECT_TRUE(english.selectedImage->IsActive());
  EXPECT_FALSE(german.selectedImage->IsActive());

  stage.Tap(english).Wait(MOTION);
  EXPECT_TRUE(ViewManager::instance().IsActiveDialog(*dialog));
}

TEST_F(LanguageSelect, CancellingChangesNothing) {
  ConfirmDialog& question = Choose("German");
  EXPECT_THAT(question.messageText->GetText(), testing::HasSubstr("Deutsch?"));
  EXPECT_TRUE(dialog->IsActive());
  EXPECT_FALSE(dialog->GetComponent<Group>()->catchesTaps) << "the list waits for the answer";

  stage.Tap(*question.cancelButton).Wait(2 * MOTION);
  EXPECT_EQ(LocalPrefsHelper::GetString("Language"), "English");
  EXPECT_TRUE(GameManager::IsReady());
  EXPECT_TRUE(Choose("German").IsActive());
}

TEST_F(LanguageSelect, TheGameRestartsInTheChosenLanguageWithFreshProgressKept) {
  ConfirmDialog& question = Choose("German");
  // Set while the question is already open, so the save has to come between here and the restart.
  User().SetCounter("LevelsWon", 7);
  stage.Tap(*question.acceptButton);
  ExpectRestartWithLevelsWon(7);

  EXPECT_EQ(ViewManager::instance().activeDialog(), nullptr);
  Open();
  EXPECT_EQ(dialog->titleText->GetText(), "Sprache");
  EXPECT_TRUE(dialog->GetCell("German")->selected);

  // A full quit and start shows that the choice was stored, and not just carried over in memory by
  // the restart.
  stage.Quit().Start();
  EXPECT_EQ(Localization::language(), "German");
}

TEST_F(LanguageSelect, ProgressMadeDuringAnotherSaveIsWrittenBeforeTheRestart) {
  ConfirmDialog& question = Choose("German");
  // With slow answers the save begun on the next line is still under way when the counter becomes
  // 8. One more save has to follow it, or the restart would bring back the older count.
  Server().OnAny().Delay(1);
  Session().SaveUserImmediately();
  User().SetCounter("LevelsWon", 8);
  stage.Tap(*question.acceptButton);

  EXPECT_TRUE(stage.Find("LoadingPanel").IsActive()) << "nobody plays on meanwhile";
  ExpectRestartWithLevelsWon(8);
}

TEST_F(LanguageSelect, AVideoThatBeginsAfterTheChoiceIsSilentAndPaysBeforeTheRestart) {
  constexpr char VIDEO[] = "ShopDialogClose";
  Ads::OfferVideo(VIDEO);
  // The video is asked for before the tap on accept but begins only after it, so it falls into the
  // time in which the game is about to restart.
  Ads::Service().mishap = LocalAdMediation::Mishap::AnswerLate;
  Ads::Service().lateness = 3;
  const int gems = AmountOf("Premium");
  const Ref<GameManager> oldGame = GameManager::instance();
  ConfirmDialog& question = Choose("German");
  ASSERT_TRUE(RewardVideoManager::instance().TryDisplayRewardVideo(VIDEO));
  stage.Tap(*question.acceptButton);

  stage.WaitFor("StandInVideo");
  Ads::Service().mishap = LocalAdMediation::Mishap::None;
  EXPECT_EQ(Mixer::Volume("MusicVolume"), AudioManager::VOLUME_MUTE);
  Ads::WatchVideo(stage);
  EXPECT_EQ(AmountOf("Premium"), gems + 10);
  stage.WaitUntil([&] { return !oldGame && GameManager::IsReady(); }, "the restart");
  EXPECT_EQ(Localization::language(), "German");
  // The reward is paid once: 10 gems more than at the start, both before the restart and after it.
  EXPECT_EQ(AmountOf("Premium"), gems + 10);
  EXPECT_NE(Mixer::Volume("MusicVolume"), AudioManager::VOLUME_MUTE);
}

}  // namespace
