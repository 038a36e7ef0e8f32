/*
 * Plays blitz runs on the stage and checks the clock, the score, hints, offers, milestones and
 * what is recorded at the end. Most tests use one known plate with the words NET, TON and STONE,
 * worth 3, 3 and 5 points, so scores can be worked out by hand: 11 for a finished plate. They act
 * through the helpers in the Blitz namespace and then read the open screen, the manager and the
 * reported events. A slow-player simulation at the end checks the difficulty of the real
 * configuration.
 */
#include "economy/items/ItemManager.h"
#include "economy/rewards/RewardHelper.h"
#include "engine/core/Clock.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "foundation/device/LocalPrefsManager.h"
#include "modes/ModeFixture.h"
#include "modes/blitz/Blitz.h"
#include "modes/blitz/BlitzFeatureMenuCell.h"
#include "modes/blitz/BlitzManager.h"
#include "modes/blitz/BlitzRewards.h"
#include "modes/blitz/BlitzRunEnd.h"
#include "modes/blitz/screen/BlitzItemButtonPanel.h"
#include "modes/blitz/screen/BlitzLevelCompleteDialog.h"
#include "modes/blitz/screen/BlitzLevelScreen.h"
#include "modes/blitz/screen/BlitzPauseDialog.h"
#include "modes/blitz/screen/BuyTimeDialog.h"
#include "modes/blitz/words/BlitzWordPanel.h"
#include "plate/mechanics/MechanicManager.h"
#include "plate/plate/AlphaPlateManager.h"
#include "plate/plate/Spelling.h"
#include "services/ads/Ads.h"
#include "stage/Services.h"
#include "ui/home/Home.h"
#include "ui/narrator/NarratorConfirmDialog.h"
#include "ui/root/ViewManager.h"
#include "ui/tutorials/GameHelpDialog.h"

using testing::ElementsAre;

namespace {

struct BlitzRun : ModeFixture {
  /// Every level deals the same plate, without a bonus word.
  BlitzLevelScreen& PlayKnownPlate() {
    // ON is in the list but shorter than the minimum of three letters set below, so three words
    // remain on the plate.
    stage.Provide("data/config/plates/5_letter_plates_1.json",
                  R"([ { "l": "ENOST", "w": ["ON", "TON", "STONE", "NET"] } ])");
    // Each curve has the same value at levels 1 and 2, so finishing a plate changes neither its
    // size nor its number of words.
    stage.Amend("data/config/BlitzConfig.json", R"({ "screenMechanicNames": null,
      "plateSizeInterpolation": { "points": [[1, 5], [2, 5]] }, "minWordLengthInterpolation": { "points": [[1, 3], [2, 3]] },
      "minWordCountInterpolation": { "points": [[1, 3], [2, 3]] }, "maxWordCountInterpolation": { "points": [[1, 3], [2, 3]] },
      "maxAverageWordDifficultyInterpolation": { "points": [[1, 1], [2, 1]] } })");
    Start();
    return Blitz::Play(stage);
  }

  /// Found letters are large, hinted ones small.
  static std::string Picture() {
    // One group for each word, in the order of the panel: NET, TON, STONE. For example "n__ t__
    // STONE" means one hinted letter in each short word and the long one found. A slot that is
    // both hinted and spelled counts as found.
    std::string picture;
    for (const auto& word : Blitz::Screen().wordPanel->GetCells()) {
      if (!picture.empty()) picture += ' ';
      for (const auto& slot : word->GetCells())
        picture += slot->spelled()  ? slot->data->letter
                   : slot->hinted() ? char(std::tolower(slot->data->letter))
                                    : '_';
    }
    return picture;
  }

  // Positions count from zero, so Slot("STONE", 1) is the T.
  static BlitzSlotCell& Slot(const std::string& word, int position) {
    return *Blitz::Screen().wordPanel->GetCell(word)->GetCell(position);
  }
  static BlitzManager& Manager() { return BlitzManager::instance(); }
  static BaseDialog* TopDialog() { return ViewManager::instance().activeDialog(); }

  void WaitForWords() { Blitz::WaitForWords(stage); }
  // The extra wait lets the offer come to rest before its buttons are tapped.
  BuyTimeDialog& WaitForOffer() {
    auto& offer = stage.WaitFor<BuyTimeDialog>();
    stage.Wait(0.4f);
    return offer;
  }
  static SceneObject& BuyButton(BuyTimeDialog& offer, int index) {
    return *offer.GetCell(index)->Owner().Find("BuyButton");
  }
};

}  // namespace

TEST_F(BlitzRun, FromTheCardThroughARunAndBack) {
  Start();
  SceneObject& playButton = *Blitz::OpenCard(stage).Owner().Find("PlayButton");
  // The flag is cleared after the card has opened and before the tap, so that this run begins with
  // the tutorial's two lines.
  User().SetFlag("Tutorial_Blitz", false);
  stage.Tap(playButton).WaitFor<BlitzLevelScreen>();
  stage.Wait(2);
  EXPECT_EQ(Home::HearQuillOut(stage).size(), 2u);
  BlitzLevelScreen& screen = Blitz::WaitUntilPlaying(stage);
  EXPECT_GT(screen.remainingTime(), 59);  // neither Quill nor the countdown has cost time

  Blitz::FinishPlates(stage, 3);
  // Three finished plates lead to level 4. On the way the run passes the milestone at level 3,
  // which pays the 5 gems expected below.
  EXPECT_EQ(screen.levelNameText->GetText(), "Level 4");
  const int score = screen.score(), gems = Gems();
  auto& dialog = Blitz::EndRun(stage);
  EXPECT_EQ(dialog.scoreLabel->GetText(), std::to_string(score));
  EXPECT_FALSE(dialog.nextRewardPanel->IsActive());
  EXPECT_EQ(Gems(), gems + 5);
  EXPECT_EQ(Statistic("Resource_BlitzPoint_BlitzMode_Earned"), score);
  EXPECT_EQ(Statistic("BlitzLevelsCount"), 3);

  stage.Tap(*dialog.nextLevelButton).WaitFor("TimedCountdownDialog");
  EXPECT_NE(screen.state(), LevelScreenState::Won) << "which would keep the plate out of sight";
  Blitz::WaitUntilPlaying(stage);
  // The next run reuses the same screen object, so its score has to start again from zero.
  EXPECT_EQ(screen.score(), 0);
  Blitz::FinishPlates(stage, 2);
  const int totalScore = score + screen.score();
  auto& second = Blitz::EndRun(stage);
  // Two plates reach only level 3, so the best level stays 4 and the next gift is still the one at
  // 5.
  EXPECT_EQ(second.highLevelLabel->GetText(), "Best: 4");
  EXPECT_EQ(second.nextRewardText->GetText(), "A gift waits at level 5");

  auto& card = stage.Tap(*second.homeButton).WaitFor<BlitzFeatureMenuCell>();
  EXPECT_EQ(card.highLevelLabel->GetText(), "Best level: 4");
  EXPECT_EQ(card.totalScoreLabel->GetText(), std::to_string(totalScore));
  EXPECT_TRUE(card.milestonePanel->GetCell("3")->data->milestoneCompleted);
  EXPECT_FALSE(card.milestonePanel->GetCell("5")->data->milestoneCompleted);
  EXPECT_THAT(LoggedWarnings(), testing::IsEmpty());
}

TEST_F(BlitzRun, TheVideoDoublesTheMilestoneAndLeadsHome) {
  PlayKnownPlate();
  // Starting from zero gems makes the final amount the reward alone: 5 for the milestone, doubled
  // by the video.
  SetAmount("Premium", 0);
  Ads::OfferVideo("BlitzLevelCompleteBonus");
  Blitz::FinishPlates(stage, 2);
  Blitz::EndRun(stage);
  Ads::WatchVideo(stage.Tap("WatchAdButton"));
  stage.WaitFor<BlitzFeatureMenuCell>();
  EXPECT_EQ(Gems(), 2 * 5);
}

TEST_F(BlitzRun, ReportsTheGemsOfItsMilestone) {
  PlayKnownPlate();
  // With 10 gems beforehand, the reported change of 5 cannot be mistaken for the balance of 15.
  SetAmount("Premium", 10);
  Blitz::FinishPlates(stage, 2);
  Blitz::EndRun(stage);
  ASSERT_EQ(Transactions("BlitzLevelComplete").size(), 1u);
  EXPECT_EQ(Transactions("BlitzLevelComplete")[0]["hard_currency_change"].ToText(), "5");
}

TEST_F(BlitzRun, BesideTheVideoThereIsAWayHome) {
  PlayKnownPlate();
  Ads::OfferVideo("BlitzLevelCompleteBonus");
  Blitz::FinishPlates(stage, 2);
  Blitz::EndRun(stage);
  stage.Tap("AdButtons/HomeButton").WaitFor<BlitzFeatureMenuCell>();
}

TEST_F(BlitzRun, MilestonesArePaidOnceAPeriod) {
  Start();
  BlitzConfig rules;
  // The two amounts differ by a factor of ten, so the sum shows which milestones were paid: 1 for
  // level 5, 10 for level 10, 11 for both.
  rules.milestoneRewards = {{5, {ReadReward(R"(ResourceReward "resourceName": "Premium", "amount": 1)")}},
                            {10, {ReadReward(R"(ResourceReward "resourceName": "Premium", "amount": 10)")}}};
  // Best level before the run, level reached, gems expected and the next milestone, where 0 means
  // none is left. From 4 to 12 both are passed, which pays 11. In the last case, 7 to 2, the best
  // level must stay 7, so 10 is still next.
  const struct {
    int highLevel, level, gems, next;
  } cases[] = {{4, 7, 1, 10},  {4, 3, 0, 5},   {4, 5, 1, 10}, {5, 9, 0, 10},
               {4, 12, 11, 0}, {10, 12, 0, 0}, {7, 2, 0, 10}};
  for (const auto& c : cases) {
    Manager().SetHighLevel(Blitz::Period(), c.highLevel);
    SetAmount("Premium", 0);
    const BlitzRunEnd run{Blitz::Period(), c.level, 10};
    // Granting comes before recording, because what is paid depends on the best level stored
    // before this run.
    run.GrantMilestones(rules);
    run.Record();
    EXPECT_EQ(Gems(), c.gems) << c.highLevel << " to " << c.level;
    EXPECT_EQ(rules.GetNextMilestone(Manager().GetHighLevel(Blitz::Period())), c.next)
        << c.highLevel << " to " << c.level;
  }
  // Seven cases with 10 points each: a run adds to the total even if it does not beat the best
  // level.
  EXPECT_EQ(Manager().GetTotalScore(Blitz::Period()), 70);
}

TEST_F(BlitzRun, SlotsPayFromLeftToRightAndTheWordLast) {
  BlitzLevelScreen& screen = PlayKnownPlate();
  EXPECT_EQ(Picture(), "___ ___ _____");
  screen.wordPanel->GetCell("STONE")->ApplyMechanic(
      MechanicManager::instance().GetBlitzWordMechanic("Reward_Time10"));
  EXPECT_TRUE(Slot("STONE", 0).bonusFace->IsActive());
  // The bonus takes STONE out of the free words, which leaves NET and TON.
  EXPECT_EQ(screen.CountFreeWords(), 2);

  // A short wait on purpose, to look at the word halfway through paying. All its letters show at
  // once, slot 1 has given up its reward, slot 3 still has it, and the score waits for the end.
  Spell(stage, "STONE").Wait(0.15f);
  EXPECT_EQ(Picture(), "___ ___ STONE");
  EXPECT_FALSE(Slot("STONE", 1).reward());
  EXPECT_TRUE(Slot("STONE", 3).reward());
  EXPECT_EQ(screen.score(), 0);
  EXPECT_LT(screen.remainingTime(), 60);

  WaitForWords();
  EXPECT_EQ(screen.score(), 5);
  // More than the roughly 60 seconds the run began with, so the word's bonus time has been paid.
  EXPECT_GT(screen.remainingTime(), 67);

  // Three kinds of refusal: a word already found, one below the minimum length and one that is not
  // on the plate. None of them may change the score.
  for (const auto& [word, answer] :
       {std::pair{"STONE", "already found"}, {"ON", "3 letters"}, {"TSN", "TSN"}}) {
    Blitz::Find(stage, word);
    EXPECT_THAT(screen.feedbackText->GetText(), testing::HasSubstr(answer));
  }
  EXPECT_EQ(screen.score(), 5);
}

TEST_F(BlitzRun, WordsThatOverlapCountOnceAndBringOnePlate) {
  BlitzLevelScreen& screen = PlayKnownPlate();
  Blitz::Find(stage, "NET");
  const float before = screen.remainingTime();

  // Spelled without waiting in between, so their payments overlap. The second TON comes while the
  // first may still be paying and must not count again.
  for (const char* word : {"STONE", "TON", "TON"}) Spell(stage, word);  // the long one pays the longest
  EXPECT_FALSE(screen.CanUseHint());
  WaitForWords();
  // Index 2 shows that the plate was changed once, although several words ended close together.
  // The score is 3 + 5 + 3 = 11.
  EXPECT_EQ(screen.plateEntry().index(), 2);
  EXPECT_EQ(screen.score(), 11);
  EXPECT_EQ(Statistic("SpellWordCount"), 3);
  // One finished plate adds 10 seconds. A second plate change would show here as well.
  EXPECT_NEAR(screen.remainingTime(), before + 10, 2);
  EXPECT_EQ(Picture(), "___ ___ _____");
}

TEST_F(BlitzRun, AClockThatRunsOutWhileAWordPaysWaitsForIt) {
  BlitzLevelScreen& screen = PlayKnownPlate();
  Spell(stage, "STONE");
  Spell(stage, "TSN");
  // The clock reaches zero while STONE is still paying, so the offer may come only after its 5
  // points have arrived.
  Blitz::EmptyClock(stage);
  EXPECT_FALSE(TopDialog());
  BuyTimeDialog& offer = WaitForOffer();
  EXPECT_EQ(screen.score(), 5);

  // The last word of a plate saves the run.
  stage.Tap(BuyButton(offer, 0)).Wait(0.5f);
  // With STONE found before, NET and TON complete the plate. The clock is emptied while TON pays,
  // and the 10 seconds for the plate arrive before the run is judged lost.
  Blitz::Find(stage, "NET");
  Spell(stage, "TON");
  Blitz::EmptyClock(stage);
  WaitForWords();
  EXPECT_FALSE(TopDialog());
  EXPECT_NEAR(screen.remainingTime(), 10, 1);
}

TEST_F(BlitzRun, BoughtTimeIsPaidOnceAndTheBackKeyDeclines) {
  BlitzLevelScreen& screen = PlayKnownPlate();
  SetAmount("Premium", 55);
  Blitz::Find(stage, "STONE");
  screen.ForceLose(/*forceResolve=*/true);
  BuyTimeDialog& offer = WaitForOffer();
  // The position is taken before the first tap, so that the second tap hits the same spot even if
  // the dialog is already on its way out.
  const Vector2 button = BuyButton(offer, 0).placement.Position();
  stage.Tap(button).Tap(button).Wait(1);
  // The first offer costs 20: two quick taps take 55 gems down to 35, not to 15.
  EXPECT_EQ(Gems(), 35);
  EXPECT_NEAR(screen.remainingTime(), 14, 0.5f);
  Blitz::Find(stage, "NET");

  screen.OnPauseButtonClick();  // no dialog stops the clock
  Blitz::EmptyClock(stage);
  const Ref<BuyTimeDialog> second = WaitForOffer();
  stage.Tap(BuyButton(*second, 2)).Wait(1);  // too dear
  EXPECT_EQ(Gems(), 35);
  // Escape closes the shop first. Only the next Escape reaches the offer beneath it and declines,
  // which ends the run.
  stage.Key(Key::Escape).Wait(1);  // no to the shop is no answer to the offer
  EXPECT_TRUE(second);
  EXPECT_EQ(screen.state(), LevelScreenState::Playing);

  stage.Key(Key::Escape).WaitFor<BlitzLevelCompleteDialog>();
  EXPECT_EQ(Manager().GetTotalScore(Blitz::Period()), 5 + 3);
  ASSERT_EQ(Transactions("BlitzLevelComplete").size(), 1u) << "one run is one row";
  // The row gives the run's score of 5 + 3 = 8 and a total of 0, which is the total before this
  // run was added.
  EXPECT_THAT(WriteJson(Transactions("BlitzLevelComplete")[0]),
              testing::ContainsRegex(R"(currentScore\\?":8.*totalScore\\?":0)"));
}

TEST_F(BlitzRun, OneThatIsGivenUpAfterBoughtTimeIsReportedAsItCounts) {
  BlitzLevelScreen& screen = PlayKnownPlate();
  SetAmount("Premium", 55);
  Blitz::Find(stage, "STONE");
  Blitz::EmptyClock(stage);
  stage.Tap(BuyButton(WaitForOffer(), 0)).Wait(1);
  Blitz::Find(stage, "NET");
  // Raises the level after the purchase, so the row can show whether it reports the level at the
  // purchase or the one at the end.
  screen.plateEntry().IncrementIndex();
  screen.OnPauseButtonClick();
  stage.Wait(1);
  stage.Tap("BlitzPauseDialog/HomeButton").WaitFor<BlitzFeatureMenuCell>();
  // Giving up keeps what the run had when its clock first ran out: the 5 points for STONE count,
  // the 3 for NET do not. The reported row has to agree with that, at level 1.
  EXPECT_EQ(Manager().GetTotalScore(Blitz::Period()), 5);
  ASSERT_EQ(Transactions("BlitzLevelComplete").size(), 1u);
  EXPECT_THAT(WriteJson(Transactions("BlitzLevelComplete")[0]),
              testing::ContainsRegex(R"(currentLevel\\?":1,.*currentScore\\?":5,)"));
}

TEST_F(BlitzRun, WithoutOffersItEndsAtOnce) {
  BlitzLevelScreen& screen = PlayKnownPlate();
  // With no prices left there is nothing to offer, so an empty clock ends the run without a
  // dialog. Time added after that is refused.
  screen.levelConfig()->extendAmountCosts.clear();
  Blitz::EmptyClock(stage);
  EXPECT_EQ(screen.state(), LevelScreenState::Won);
  EXPECT_FALSE(screen.AddTime(5, nullptr));
  EXPECT_EQ(Manager().GetHighLevel(Blitz::Period()), 1);
}

TEST_F(BlitzRun, RewardsPayOnlyIntoARunAndNeverAboveTheClocksLimit) {
  BlitzLevelScreen& screen = PlayKnownPlate();
  const auto time = ReadReward(R"(BlitzTimeReward "time": 5)");
  const float before = screen.remainingTime();
  // The factor multiplies the reward: 3 times 5 seconds is summed up as "+15".
  EXPECT_EQ(RewardHelper::SummarizeRewards(time->Apply(3, false, nullptr), false), "+15");
  EXPECT_FLOAT_EQ(screen.remainingTime(), before + 15);
  time->Apply(100, false, nullptr);
  // 100 times 5 seconds would be 500, but the clock stops at 120.
  EXPECT_FLOAT_EQ(screen.remainingTime(), 120);
  EXPECT_TRUE(ReadReward("BlitzTimeReward \"time\": 0")->Apply(1, false, nullptr).empty());

  Rewards mixed{std::make_shared<BlitzPointsReward>(5), std::make_shared<BlitzPointsReward>(10)};
  // Sorting puts the larger points reward first. The time is added afterwards, and combining joins
  // the two points rewards to 15 but keeps the time apart.
  RewardHelper::SortRewards(mixed);
  mixed.push_back(time);
  EXPECT_EQ(RewardHelper::SummarizeRewards(mixed, /*combine=*/false), "+10, +5, +5");
  EXPECT_EQ(RewardHelper::SummarizeRewards(mixed, /*combine=*/true), "+15, +5");

  Home::Load(stage);
  // At home there is no run to receive the time, so applying the reward gives back nothing.
  EXPECT_TRUE(time->Apply(1, false, nullptr).empty());
}

TEST_F(BlitzRun, HintsCompleteAWordOnceAndThenLeaveItAlone) {
  BlitzLevelScreen& screen = PlayKnownPlate();
  Blitz::UseItem(stage, "HintChooseSlot");
  // The first tap only selects a slot, and the second moves the selection to another word. No
  // letter shows until the same slot is tapped again.
  stage.Tap(Slot("NET", 0)).Tap(Slot("STONE", 1));
  EXPECT_FALSE(Slot("NET", 0).IsConfirmButtonVisible());
  EXPECT_EQ(Picture(), "___ ___ _____");
  stage.Tap(Slot("STONE", 1)).Wait(0.4f);
  EXPECT_EQ(Picture(), "___ ___ _t___");
  EXPECT_THAT(Slot("STONE", 1).data->wordCell->GetHintedCells(), ElementsAre(&Slot("STONE", 1)));
  EXPECT_FALSE(Slot("NET", 0).overlayCanvas->overrides);
  EXPECT_EQ(ItemManager::instance().GetItemCount("HintChooseSlot"), 0);

  std::vector<std::string> pictures;
  for (const char* item : {"Hint", "Hint", "HintAllWords", "Hint", "HintAllWords", "HintAllWords"}) {
    // The picture is taken before the words have paid, because the last item completes the plate
    // and a blank one follows.
    Blitz::UseItem(stage, item);
    pictures.push_back(Picture());
    WaitForWords();
  }
  // Hint fills the next open letter of STONE from the left, past the T that was chosen by hand.
  // HintAllWords gives one letter to each unfinished word. Once STONE is complete, later hints
  // leave it as it is.
  EXPECT_THAT(pictures, ElementsAre("___ ___ st___", "___ ___ sto__", "n__ t__ ston_", "n__ t__ STONE",
                                    "ne_ to_ STONE", "NET TON STONE"));
  EXPECT_EQ(screen.feedbackText->GetText(), "");
  EXPECT_EQ(screen.plateEntry().index(), 2);
  EXPECT_EQ(Picture(), "___ ___ _____");

  Blitz::EndRun(stage);
  Value row = Accounts().Events("play_ends").at(0);
  ExpectJson(row["words_hinted"], R"(["STONE", "TON", "NET"])");
  // One chosen slot and the six items of the loop make seven.
  EXPECT_EQ(row["hints_used"], Value(7));
  EXPECT_EQ(row["play_id"], Accounts().Events("play_starts").at(0)["play_id"]);
}

TEST_F(BlitzRun, AHintThatWaitsForItsSlotIsKeptWhenThePlateChanges) {
  BlitzLevelScreen& screen = PlayKnownPlate();
  Blitz::UseItem(stage, "HintChooseSlot");
  stage.Tap(Slot("NET", 0));
  // The plate is replaced while the item still waits for its second tap. The item must stay with
  // the player, and the new plate must accept words as usual.
  screen.StartRoutine(screen.TryRerollPlate());
  stage.Wait(0.5f);
  EXPECT_EQ(ItemManager::instance().GetItemCount("HintChooseSlot"), 1);
  Blitz::Find(stage, "NET");
  EXPECT_EQ(Picture(), "NET ___ _____");
}

TEST_F(BlitzRun, OneThatIsKilledOrGivenUpCountsForNothingAndAFinishedOneIsNeverLost) {
  PlayKnownPlate();
  Blitz::FinishPlates(stage, 2);
  Kill();
  Start();

  Blitz::Play(stage).QuitLevel();
  auto& question = stage.WaitFor<NarratorConfirmDialog>();
  stage.Wait(1);
  stage.Tap(*question.acceptButton);
  // The run was given up but the screen is still leaving. A clock that ends now must neither bring
  // an offer nor record the run.
  Blitz::EmptyClock(stage);  // during the transition
  stage.WaitFor<BlitzFeatureMenuCell>();
  stage.Wait(1);
  EXPECT_FALSE(TopDialog());
  EXPECT_TRUE(Manager().GetPeriods()->empty());

  SetAmount("Premium", 0);
  Blitz::Play(stage);
  Blitz::FinishPlates(stage, 2);
  Blitz::EndRun(stage);
  // Killed right after the end of the run, so the result must be in the save by the time the
  // dialog has its buttons. Two plates of 11 points make 22.
  Kill();
  Start();
  EXPECT_EQ(Manager().GetTotalScore(Blitz::Period()), 22);
  EXPECT_EQ(Gems(), 5);
}

TEST_F(BlitzRun, OneThatOutlastsItsPeriodCountsThereAndTheNextForTheNewOne) {
  PlayKnownPlate();
  // The jumps cover a run that ends in the following period, one a month late and one a year late.
  for (const int hours : {6, 31 * 24, 365 * 24}) {
    const int64_t begunIn = Blitz::Period();
    Blitz::Find(stage, "STONE");
    SkipSeconds(hours * 3600);
    stage.Wait(1.5f);

    stage.Tap(*Blitz::EndRun(stage).nextLevelButton);
    // The 5 points for STONE go to the period in which the run began. The run started from the
    // dialog belongs to the current period, whose total is still 0.
    EXPECT_EQ(Manager().GetTotalScore(begunIn), 5) << hours;
    EXPECT_EQ(Manager().GetTotalScore(Blitz::Period()), 0) << hours;
    Blitz::WaitUntilPlaying(stage);
  }
}

TEST_F(BlitzRun, ABannerTakesRoomFromTheWordsAndGivesItBack) {
  BlitzLevelScreen& screen = PlayKnownPlate();
  const Rect room = screen.wordPanel->Place().GetRect();
  screen.BannerAdDisplayed();
  // Reported twice on purpose: the room of 80 must be taken only once, and one call to hide the
  // banner must restore it fully.
  screen.BannerAdDisplayed();
  EXPECT_FLOAT_EQ(screen.wordPanel->Place().Size().y, room.Size().y - 80);
  screen.BannerAdHidden();
  EXPECT_EQ(screen.wordPanel->Place().Size(), room.Size());
}

TEST_F(BlitzRun, TimeInTheBackgroundIsNotCharged) {
  BlitzLevelScreen& screen = PlayKnownPlate();
  stage.Pause();
  Clock::Advance(45);
  stage.Resume().Wait(0.1f);
  // If the 45 seconds in the background were charged, about 15 would be left.
  EXPECT_GT(screen.remainingTime(), 55);
}

TEST_F(BlitzRun, ThePauseDialogSwitchesSoundAndLeadsToTheHelp) {
  PlayKnownPlate();
  auto& dialog = stage.Tap("PauseButton").WaitFor<BlitzPauseDialog>();
  stage.Wait(0.4f);
  stage.Tap("Sound/Effects");
  EXPECT_TRUE(LocalPrefsManager::instance().muteEffects());
  EXPECT_EQ(dialog.effectsText->GetText(), "Sounds off");
  EXPECT_EQ(dialog.musicText->GetText(), "Music on");
  EXPECT_EQ(stage.Tap("HelpButton").WaitFor<GameHelpDialog>().page(), "Blitz");
}

TEST_F(BlitzRun, TheCardFollowsItsConditionsAndThePeriod) {
  Start();
  BlitzRunEnd{Blitz::Period(), 5, 100}.Record();
  BlitzFeatureMenuCell& card = Blitz::OpenCard(stage);
  EXPECT_TRUE(card.milestonePanel->GetCell("5")->data->milestoneCompleted);

  Manager().GetConfig()->prereqs = {ReadCondition("DisabledPrerequisite")};
  // The card checks its conditions while it is in view, so a little over a second passes before it
  // has to be gone.
  stage.Wait(1.1f);
  EXPECT_FALSE(card.IsActive());

  Manager().GetConfig()->prereqs.clear();
  // Leads into the next period, where the recorded level 5 no longer counts: the best level and
  // the completed milestone must both be cleared on the open card.
  SkipSeconds(6 * 3600);
  stage.Wait(2.2f);
  EXPECT_TRUE(card.IsActive());
  EXPECT_EQ(card.highLevelLabel->GetText(), "No run yet");
  EXPECT_FALSE(card.milestonePanel->GetCell("5")->data->milestoneCompleted);
}

/// The level that is reached by somebody who needs a second and a half for each letter, and a second more for
/// each word on a large plate.
static int PlayAtAnAveragePace(Stage& stage) {
  BlitzLevelScreen& screen = Blitz::Play(stage.Start());
  const auto isOver = [] { return ViewManager::instance().activeDialog() != nullptr; };
  while (!isOver()) {
    const std::string word = screen.plateEntry().unusedWords().front();
    // A three-letter word on a plate of five letters costs 4.5 + 5 - 4 = 5.5 seconds; with six
    // letters on the plate it is 6.5.
    Clock::Advance(1.5 * double(word.size()) + double(screen.plateEntry().letters().size()) - 4);
    stage.Wait(0.05f);
    // The time just spent may have ended the run, so this is checked again before the word is
    // spelled.
    if (!isOver()) Blitz::Find(stage, word);
  }
  return screen.plateEntry().index();
}

// Plates differ from run to run, so the middle of three results is judged: after sorting, one
// unusually good or bad run does not decide the test.
TEST(BlitzLevels, AnAveragePlayerReachesFiveToTen) {
  Stage stage;
  std::array<int, 3> levels;
  for (int& level : levels) {
    level = PlayAtAnAveragePace(stage);
    stage.Quit();
  }
  std::ranges::sort(levels);
  EXPECT_THAT(levels[1], testing::AllOf(testing::Ge(5), testing::Le(10))) << testing::PrintToString(levels);
}
