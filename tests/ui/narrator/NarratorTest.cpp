/*
 * Plays the dialogs in which a narrator speaks, and the cutscenes. The speech tests queue messages
 * and tap through them, watching the text, the figure, its side and the time scale. The rating
 * tests share a fixture that opens the talk at its Suggest step and read the outcome from the log
 * and the recorded navigation events. The cutscene test counts the calls of the callback for the
 * end.
 */
#include "engine/core/Clock.h"
#include "engine/motion/Animator.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "foundation/time/TimeScaleManager.h"
#include "platform/LocalPublisher.h"
#include "services/ratings/RateCell.h"
#include "services/ratings/RatingsConfig.h"
#include "services/ratings/RatingsManager.h"
#include "stage/Expect.h"
#include "stage/Override.h"
#include "stage/Stage.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/narrator/CutscenePanel.h"
#include "ui/narrator/NarratorDialog.h"
#include "ui/narrator/NarratorRatingsDialog.h"
#include "ui/root/CanvasPanel.h"
#include "ui/root/ViewManager.h"

namespace {

// Past both delays a tap moves the talk on, whereas an earlier tap on the first message does
// nothing.
constexpr float UNTIL_THE_PROMPT =
    NarratorDialog::DISPLAY_MESSAGE_DELAY + NarratorDialog::DISMISS_DELAY + 0.1f;

Ref<NarratorDialog> Say(NarratorDialog::Options options) {
  return DialogHelper::DisplayNarratorDialog(std::move(options), /*hideCurrentDialog=*/false);
}

TEST(NarratorSpeech, OnlyTheFirstMessageHasToBeWaitedForAndTheLastTapCountsOnce) {
  Stage stage;
  stage.Start();
  int closes = 0;
  const auto dialog = Say({.message = "One", .onCloseCallback = [&] { ++closes; }});
  dialog->Queue("Two", nullptr);
  stage.Wait(1);
  stage.Tap(*dialog);
  EXPECT_EQ(dialog->messageText->GetText(), "One");

  stage.Wait(0.4f);
  EXPECT_EQ(dialog->continueText->GetText(), "Tap to continue");
  stage.Tap(*dialog);
  EXPECT_EQ(dialog->messageText->GetText(), "Two");
  EXPECT_EQ(dialog->continueText->GetText(), "");
  EXPECT_EQ(closes, 0);

  // The second message is tapped away without a wait, since only the first has to be waited for.
  // The click that follows meets a dialog already closing and must not call the callback again.
  stage.Tap(*dialog);
  dialog->OnClick();  // a second finger
  stage.Wait(0.5f);
  EXPECT_EQ(closes, 1);
  EXPECT_FALSE(dialog);
}

TEST(NarratorSpeech, EachChangeOfSpeakerTurnsTheSideAndAMoodKeepsTheFigure) {
  Stage stage;
  // The twin looks like the default narrator but has another name, and it is the name that makes
  // it another speaker.
  stage.Provide("data/templates/Narrator_Twin.json",
                R"({ "name": "Narrator_Twin", "template": "Narrator_Default" })");
  stage.Start();
  const auto twin = [](const char* mood) {
    return std::make_shared<NarratorPanel::Options>(NarratorPanel::Options{"Twin", mood});
  };
  const auto dialog = Say({.narratorOptions = CommonNarrator::DEFAULT_SAD});
  dialog->Queue("", twin("Angry"));
  dialog->Queue("", twin("Happy"));
  dialog->Queue("", CommonNarrator::DEFAULT_NEUTRAL);

  // The bool says whether the side is mirrored. Default to Twin turns it, Angry to Happy is the
  // same Twin and leaves it, and Default again turns it back.
  const std::pair<const char*, bool> turns[] = {
      {"Sad", false}, {"Angry", true}, {"Happy", true}, {"Neutral", false}};
  std::vector<SceneObject*> figures;
  for (const auto& [mood, mirrored] : turns) {
    figures.push_back(dialog->narratorPanel->narrator());
    EXPECT_EQ(figures.back()->GetComponentInChildren<Animator>()->CurrentState(), mood);
    stage.Wait(UNTIL_THE_PROMPT);
    EXPECT_EQ(dialog->narratorPanel->Place().Scale().x < 0, mirrored) << mood;
    // The background turns with the speaker, but the container with the text keeps its scale of 1,
    // or the words would read backwards.
    EXPECT_EQ(dialog->messageBackground->placement.Scale().x, mirrored ? -1 : 1) << mood;
    EXPECT_EQ(dialog->messageContainer->placement.Scale().x, 1) << mood;
    dialog->OnClick();
  }
  EXPECT_EQ(figures[1], figures[2]);
  EXPECT_EQ(figures[0], figures[3]) << "comes back from the pool";
}

TEST(NarratorSpeech, APauseEndsWithTheDialogThatAskedForIt) {
  Stage stage;
  stage.Start();
  const auto pausing = Say({.pauseGame = true});
  // This second dialog did not ask for a pause, so its closing must leave the pause of the first
  // in place. The prompt and the closing of the first then have to work while the time scale is 0.
  Say({})->Close(/*skipTween=*/true);
  stage.Wait(UNTIL_THE_PROMPT);
  EXPECT_EQ(Clock::TimeScale(), 0);
  stage.Tap(*pausing).Wait(0.5f);
  EXPECT_EQ(Clock::TimeScale(), 1);
}

class RatingsTalk : public testing::Test {
 protected:
  RatingsTalk() {
    // The placeholder stands here twice to show that each occurrence is replaced by the bundle id.
    config->positiveUrlAndroid = "https://store.example/%%bundleId%%?of=%%bundleId%%";
    config->negativeUrlAndroid = "https://help.example/";
    config->minimumRatingToAutoTriggerRateUsFlow = 4;
    stage.Start();
    dialog = ViewManager::instance().StackDialog<NarratorRatingsDialog>(/*hideCurrentDialog=*/true);
    dialog->Populate(config, "RatingsManager", NarratorRatingsDialog::RatingsStep::Suggest);
    stage.Wait(0.5f);
  }

  // Stars count from 1 and cells from 0, so 4 stars are cell 3.
  void Rate(int stars) { stage.Tap(*dialog->rateCellLayout->GetCell(stars - 1)).Wait(0.1f); }
  void Answer(const std::string& button) { stage.Tap("NarratorRatingsDialog/" + button).Wait(1); }
  // Joins the element and its content for each event of this dialog, in the order recorded:
  // clicked_rating and 4 become "clicked_rating4".
  std::string Rows() const {
    std::string rows;
    for (const Value& row : LocalPublisher::instance().Events("nav_actions"))
      if (row["nav_element_name"].ToText() == "NarratorRatingsDialog")
        rows += row["sub_nav_element_name"].ToText() + row["nav_element_content"].ToText() + " ";
    return rows;
  }

  Stage stage;
  const std::shared_ptr<RatingsConfig> config = std::make_shared<RatingsConfig>();
  Ref<NarratorRatingsDialog> dialog;
};

TEST_F(RatingsTalk, EnoughStarsLeadStraightToTheStore) {
  Rate(4);
  EXPECT_EQ(CountLogged("Opening https://store.example/com.ringspell.game?of=com.ringspell.game"), 1);
  EXPECT_TRUE(RatingsManager::instance().GetHasRated());
  EXPECT_FALSE(dialog);
  EXPECT_EQ(Rows(), "ratings_dialog clicked_rating4 send_to_store ");
}

TEST_F(RatingsTalk, FewerStarsStandAndOfferToWrite) {
  EXPECT_FALSE(dialog->forumsButton->IsActive());
  Rate(3);
  // The first rating stands. Five stars after it reach the minimum of 4, but they neither open the
  // store nor appear as clicked_rating5.
  Rate(5);
  EXPECT_FALSE(HasLogged("Opening"));
  EXPECT_FALSE(dialog->acceptButton->IsActive());
  Answer("ForumButton");
  EXPECT_TRUE(HasLogged("Opening https://help.example/"));
  EXPECT_FALSE(RatingsManager::instance().GetHasRated());
  EXPECT_EQ(Rows(), "ratings_dialog clicked_rating3 clicked_rating3 send_to_support ");
}

TEST_F(RatingsTalk, TheButtonsLeadToASecondQuestion) {
  // Declining the suggestion leads to the Negative step, whose accept button opens the help page
  // and not the store.
  Answer("CancelButton");
  EXPECT_EQ(stage.WaitFor<NarratorRatingsDialog>().step(), NarratorRatingsDialog::RatingsStep::Negative);
  Answer("AcceptButton");
  EXPECT_EQ(CountLogged("Opening https://help.example/"), 1);
  EXPECT_FALSE(ViewManager::instance().activeDialog());
}

TEST(Cutscenes, CanBeSkippedOnlyWhileTheyHoldAndEndOnce) {
  Stage stage;
  stage.Start();
  int ends = 0;
  bool skippable = true;
  const auto play = [&](const std::string& name) {
    ViewManager::instance().ShowCutscene(
        name, 2, [&] { return skippable; }, [&] { ++ends; });
  };
  play("SettingOffCutscene");
  // This first tap comes right at the start, before the cutscene holds, and must not end it.
  stage.Tap("CutscenePanel").Wait(1.3f);
  skippable = false;
  stage.Tap("CutscenePanel");
  EXPECT_EQ(ends, 0);
  skippable = true;
  // The wait brings this run to 1.3 + 3 = 4.3 seconds, longer than the 3.4 in which the next run
  // ends by itself. A second end after the skip would thus be counted.
  stage.Tap("CutscenePanel").Wait(3);
  EXPECT_EQ(ends, 1);

  play("SettingOffCutscene");
  stage.Wait(3.4f);
  EXPECT_EQ(ends, 2);
  // An unknown cutscene ends at once and still calls back, so whoever waits for its end is not
  // left waiting.
  play("NoSuchCutscene");
  EXPECT_EQ(ends, 3);
  EXPECT_FALSE(stage.Find("CutscenePanel").IsActive());
}

}  // namespace
