/*
 * Plays runs through the levels of an event, where wrong words fill a meter up to 100 and marked
 * cells drain it. A full meter brings an offer: buying room continues the level, while declining
 * or being killed ends the run and leads back to the checkpoint, or to level 1 without one. Begin
 * starts the game and sets the state of the run, then a level is opened, often on one fixed small
 * grid. Run() is the saved state shared by tests and game, so tests write to it to reach a
 * situation quickly and read it after a kill.
 */
#include <fmt/format.h>

#include "crossword/grid/CrossSlotPanel.h"
#include "crossword/screen/BaseCrossProgressPanel.h"
#include "crossword/screen/CrossItemButtonPanel.h"
#include "crossword/screen/Crossword.h"
#include "economy/costs/AmountCostConfig.h"
#include "economy/display/RewardSetRevealDialog.h"
#include "economy/items/ItemManager.h"
#include "engine/motion/Animator.h"
#include "engine/text/Label.h"
#include "modes/events/EventFixture.h"
#include "modes/events/dialogs/BuyEventMeterDialog.h"
#include "modes/events/dialogs/EventCheckpointConfirmDialog.h"
#include "modes/events/dialogs/EventLevelCompleteDialog.h"
#include "modes/events/home/UserEventFeatureMenuCell.h"
#include "modes/events/screen/EventCrossLevelScreen.h"
#include "modes/events/screen/EventCrossMeter.h"
#include "plate/plate/Spelling.h"
#include "services/ads/Ads.h"
#include "ui/cells/IconAndIntegerAmountBehaviour.h"
#include "ui/home/FeatureMenuHomeScreenPanel.h"
#include "ui/home/Home.h"
#include "ui/narrator/NarratorDialog.h"
#include "ui/narrator/NarratorRemark.h"
#include "ui/root/ViewManager.h"
#include "ui/tutorials/TutorialManager.h"
#include "ui/widgets/ProgressBarBehaviour.h"

namespace {

// Sets up two events with a gap between them, both in January. The schedule is given in the
// constructor because Begin starts the game.
struct RageRun : EventFixture {
  // Rows are divided by slashes, and a dot is a place without a cell. ONE takes its O from STONE
  // and its E from NET.
  static constexpr char GRID[] = "STONE/..N../.NET.";  // and ONE down

  RageRun() { Schedule(During("First", 2, 6) + During("Second", 9, 13)); }

  // The time is set before the run is written to, because the run belongs to the event of that
  // time. Levels above 1 also count as reached, as they would after real play.
  void Begin(int level = 1, float meter = 0) {
    Start();
    Events::GoTo(stage, "2026-01-03 12:00:00");
    SetAmount("Premium", 100);
    Run().currentLevel = level;
    Run().maxLevelReached = level > 1 ? level : 0;
    Run().accumulatedMeterValue = meter;
  }
  void PlayGrid() { Events::Play(stage, Crossword::Draw(GRID)); }
  // Returns when the next level can be played. Tests that look at the moment of the win call
  // Crossword::Solve instead.
  void WinLevel() {
    Crossword::Solve(stage);
    Crossword::WaitUntilPlayable(stage);
    stage.Wait(0.5f);
  }
  // The extra second lets the dialog finish opening, so that its buttons can be tapped.
  template <class Dialog>
  Dialog& Await() {
    Dialog& dialog = stage.WaitFor<Dialog>();
    stage.Wait(1);
    return dialog;
  }
  // A miss adds 10, so a meter at 90 is full after one. The loop stops at whatever dialog opens,
  // so it has to start with none on screen.
  void FillMeter() {
    while (!Views().activeDialog()) Events::Miss(stage);
    Await<BuyEventMeterDialog>();
  }
  // The wait before the kill lets pending work finish, unlike KillInThisFrame. The level is
  // reopened without a grid, so what appears comes from the save.
  void ComeBackAfterKill() {
    stage.Wait(6);
    Settle();
    Kill();
    Start();
    Events::Play(stage);
  }
  // Reaching home is not enough: no dialog may cover it, and the panel that holds the event's card
  // has to take a press.
  void AwaitModesPage() {
    Await<HomeScreen>();
    stage.Wait(1);
    EXPECT_FALSE(Views().activeDialog());
    stage
        .Press(
            *World::Find<UserEventFeatureMenuCell>()->GetComponentInAncestors<FeatureMenuHomeScreenPanel>())
        .Release();
  }

  static ViewManager& Views() { return ViewManager::instance(); }
  static EventCrossLevelScreen& Screen() { return *World::Find<EventCrossLevelScreen>(); }
  static int Meter() { return int(Run().accumulatedMeterValue); }
};

TEST_F(RageRun, IsEnteredFromHomeWonPostedLeftAndResumed) {
  Begin();
  stage.Tap(Events::ShowCard(stage).featureButton->Owner());
  Crossword::WaitUntilPlayable(stage);
  EXPECT_TRUE(Calendar().GetEventPlayedFlag());

  const int words = int(Screen().slotPanel->allCrossWords().size());
  WinLevel();
  EXPECT_EQ(Screen().levelNameText->GetText(), "Level 2");
  EXPECT_THAT(Run().mechanicsCount,
              testing::AllOf(testing::Ge(1), testing::Le(words)));  // words may share their last cell
  EXPECT_EQ(Screen().progressPanel()->scoreAmount->currentAmount(), Run().mechanicsCount);
  EXPECT_EQ(Screen().itemButtonPanel()->GetCellCount(), 1);
  // Winning level 1 leads to level 2, and the posted number is 20'000'000 plus the cells collected
  // so far.
  for (const char* board : {"Event_2", "Event_AllTime"})
    EXPECT_EQ(Posted(board), 20'000'000 + Run().mechanicsCount) << board;

  Crossword::Solve(stage, 1);
  Events::Miss(stage);
  // One snapshot of grid, level, cells and meter, compared after leaving and again after a kill.
  // The word and the miss before it make sure that there is something to lose.
  const auto state = [] {
    return std::tuple(Crossword::Picture(), Run().currentLevel, Run().mechanicsCount, Meter());
  };
  const auto before = state();
  Screen().QuitLevel();
  AwaitModesPage();
  Events::Play(stage);
  EXPECT_EQ(state(), before);
  ComeBackAfterKill();
  EXPECT_EQ(state(), before);
  EXPECT_EQ(Screen().eventCrossMeter()->progressBarBehavior->currentValue(), 10);
  EXPECT_THAT(LoggedWarnings(), testing::IsEmpty());
}

class RagePenalties : public RageRun, public testing::WithParamInterface<bool> {};

TEST_P(RagePenalties, FallOnWordsThatDoNotFillTheGrid) {
  const bool forgives = GetParam();
  Begin();
  // Changed after Begin, when the template has been loaded, and before the grid is opened.
  UserEventRageModeHelper::GetTemplateConfig("First")->noPenaltyForDuplicatedWords = forgives;
  PlayGrid();
  // The order matters, as the words found earlier decide what still fits. After NET the last cell
  // of ONE shows E, so TOE could stand there but TEN could not. The sum is 35, or 25 when repeats
  // are forgiven, so the meter stays below 100 and no offer interrupts.
  const struct {
    const char *word, *feedback;
    int penalty;
  } swipes[] = {{"NET", "", 0},
                {"T", "", 0},
                {"TS", "TS is too short", 0},
                {"NET", "You already found NET", forgives ? 0 : 5},
                {"TOE", "TOE would fit, but it’s another word", 0},  // in the place of ONE
                {"TEN", "TEN fits no gap here", 5},
                {"TEN", "You already found TEN", forgives ? 0 : 5},
                {"TSN", "TSN isn’t a word I know", 10},
                {"TSN", "TSN isn’t a word I know", 10}};
  for (const auto& [word, feedback, penalty] : swipes) {
    const int before = Meter();
    Crossword::Find(stage, word);
    EXPECT_EQ(Meter() - before, penalty) << word;
    EXPECT_EQ(Screen().feedbackText->GetText(), feedback);
  }
  EXPECT_EQ(Screen().play().streak(), 0);

  const int meter = Meter();
  ComeBackAfterKill();
  EXPECT_EQ(Meter(), meter);
  // Both words outlast the kill, whether they cost something or not. TSN is missing because it is
  // no word.
  EXPECT_THAT(Screen().play().extraWords(), testing::ElementsAre("TOE", "TEN"));
}

INSTANTIATE_TEST_SUITE_P(WithAndWithoutMercy, RagePenalties, testing::Bool());

TEST_F(RageRun, ACellDrainsTheMeterAndClearsTheSky) {
  Begin(1, 70);
  const auto level = Crossword::Draw(GRID);
  // The first visit serves to put marks on the drawn grid. The record of found words is then
  // dropped, so that the same grid opens again with its marks and no word filled in.
  Events::Play(stage).PlaceMechanics(*level, CrossGrid(*level));
  Run().spelledWords = nullptr;
  Events::Play(stage, level);
  // A dollar sign is a marked cell and an underscore an empty one. Each word is marked on its last
  // cell, and two of those marks lie within NET.
  EXPECT_EQ(Crossword::Picture(), "____$/.._../._$$.");
  const auto weather = [&] {
    stage.Wait(2);
    return stage.Find<Animator>("Weather").CurrentState();
  };
  EXPECT_EQ(weather(), "Dire");

  Crossword::Find(stage, "STONE");
  // One marked cell takes off 30.
  EXPECT_EQ(Meter(), 40);
  EXPECT_EQ(weather(), "Uneasy");
  Crossword::Find(stage, "NET");
  // NET uncovers two marks, which would take off 60, but the meter stops at zero.
  EXPECT_EQ(Meter(), 0);
  EXPECT_EQ(Statistic("EventCrossMode_MechanicUsed"), 3);
}

TEST_F(RageRun, ACellCountsOnceWhenTheGameIsKilledWhileItsWordAppears) {
  Begin(1, 70);
  const auto level = Crossword::Draw(GRID);
  level->objectiveWords[0]->mechanicName = "EventMeter";
  // Marks the first letter, which no other word crosses, so the cell can be uncovered by STONE
  // alone.
  level->objectiveWords[0]->mechanicSlotIds = {CrossGrid(*level).GetWord("STONE")->GetCells()[0].GetId()};
  Events::Play(stage, level);
  // Spell goes on without waiting for the letters to appear, so the kill falls in the middle of
  // that. Cell, meter and word must be saved by then.
  Spell(stage, "STONE");
  ASSERT_EQ(Run().mechanicsCount, 1);
  KillInThisFrame();

  Events::Play(stage);
  EXPECT_EQ(Crossword::Picture(), "STONE/.._../.___.");
  // 70 - 30. Draining once more for the restored word would leave 10.
  EXPECT_EQ(std::tuple(Run().mechanicsCount, Meter()), std::tuple(1, 40));
}

TEST_F(RageRun, GoesOnWhenRoomIsBought) {
  Begin(3, 90);
  PlayGrid();
  Crossword::Find(stage, "NET");
  Events::Miss(stage);
  Await<BuyEventMeterDialog>();
  EXPECT_TRUE(Screen().eventCrossMeter()->IsFilled());
  stage.Tap("BuyButton").Wait(1);

  EXPECT_FALSE(Views().activeDialog());
  // The purchase takes 30 off the full meter and 25 off the 100 gems, and the level goes on where
  // it was.
  EXPECT_EQ(std::tuple(Meter(), Gems(), Run().currentLevel), std::tuple(70, 75, 3));
  ASSERT_EQ(Transactions("PurchaseEventMeter").size(), 1u);
  EXPECT_EQ(Transactions("PurchaseEventMeter")[0]["resources_summary"], Value("+-30 meter reduction"));
  WinLevel();
  // A win doesn't empty the meter; it carries over into the next level.
  EXPECT_EQ(std::tuple(Meter(), Run().currentLevel), std::tuple(70, 4));
}

TEST_F(RageRun, AnOfferThatCannotBeTakenStaysOpen) {
  Begin(3, 90);
  const auto offer = UserEventRageModeHelper::GetTemplateConfig("First")->extendAmountCosts.at(0);
  PlayGrid();
  FillMeter();
  // A reference that can be tested for null, since the check below asks whether the dialog still
  // exists.
  const Ref<BuyEventMeterDialog> dialog = World::Find<BuyEventMeterDialog>();

  // A valid amount is negative because it lowers the meter. It is changed in place while the
  // dialog is open, then put back to show that 24 gems, one too few, don't close the dialog
  // either.
  offer->amount = 10;
  stage.Tap("BuyButton");
  EXPECT_TRUE(HasLogged("Cannot try purchase; 10 is an invalid amount"));
  offer->amount = -30;
  SetAmount("Premium", 24);
  stage.Tap("BuyButton").Wait(1);
  EXPECT_TRUE(dialog && !dialog->IsClosing());
  EXPECT_EQ(std::tuple(Meter(), Gems()), std::tuple(100, 24));
}

TEST_F(RageRun, WithoutACheckpointALossClearsEverything) {
  Begin(7, 90);
  Run().mechanicsCount = 21;
  Run().milestoneLevel = 5;
  PlayGrid();
  FillMeter();
  stage.Key(Key::Escape);

  auto& lost = Await<EventLevelCompleteDialog>();
  EXPECT_EQ(lost.levelLabel->GetText(), "Level 7");
  EXPECT_EQ(lost.scoreLabel->GetText(), "21");
  // The gift of level 5 was earned before, but the loss makes it the next one to earn again.
  EXPECT_THAT(lost.nextRewardText->GetText(), testing::HasSubstr("level 5"));
  stage.Tap("NextButton");
  Crossword::WaitUntilPlayable(stage);
  EXPECT_EQ(Screen().levelNameText->GetText(), "Level 1");
  // The sum is zero when all four are, as none of them goes below zero.
  EXPECT_EQ(Meter() + Run().maxLevelReached + Run().mechanicsCount + Run().milestoneLevel, 0);
  WinLevel();
  EXPECT_EQ(Run().currentLevel, 2);
}

TEST_F(RageRun, TheBestRunIsPostedAfterTheEndThoughItWasLostWithoutANetwork) {
  Begin(7);
  // Refused before the win, so the best result of this run can't be posted while it lasts.
  Server().On<UpdatePlayerStatisticsRequest>().Refuse(BackendErrorCode::InvalidRequest);
  AllowError("");
  PlayGrid();
  WinLevel();
  // Kept aside here because the loss clears the count.
  const int cells = Run().mechanicsCount;
  Run().accumulatedMeterValue = 90;
  FillMeter();
  stage.Key(Key::Escape);
  Await<EventLevelCompleteDialog>();
  stage.Quit();

  Server().Recover();
  // Four days on from 3 January the event is over. Starting the game then has to deliver what the
  // server refused.
  SkipSeconds(4 * 86400);
  Start();
  stage.Wait(1);
  // Winning level 7 led to level 8, which counts as the best result although the run was lost
  // there.
  EXPECT_EQ(Posted("Event_2"), 80'000'000 + cells);
}

TEST_F(RageRun, WhoGoesHomeAfterALossFindsTheSameCrosswordAsLevelOne) {
  Begin(3, 90);
  PlayGrid();
  // Taken before the misses, which add to the meter but uncover nothing.
  const std::string untouched = Crossword::Picture();
  FillMeter();
  stage.Key(Key::Escape);
  Await<EventLevelCompleteDialog>();
  stage.Tap("HomeButton");
  AwaitModesPage();

  Events::Play(stage);
  EXPECT_EQ(Crossword::Picture(), untouched);
  EXPECT_EQ(std::tuple(Run().currentLevel, Meter()), std::tuple(1, 0));

  stage.Wait(10);
  WinLevel();
  const Value end = Rows("play_ends").back();
  // The play that has just ended must have one start under its id, although the grid was first
  // opened before the loss.
  EXPECT_EQ(Rows("play_starts", "play_id", end["play_id"].ToText()).size(), 1u);
  EXPECT_LT(end["length"].ToInt64(), 60'000);
}

TEST_F(RageRun, AMilestoneIsFollowedByTheCheckpointWhichThenHolds) {
  Begin(4);
  PlayGrid();
  WinLevel();
  Await<RewardSetRevealDialog>();
  // Winning level 4 reaches the milestone at level 5, which adds 10 gems.
  EXPECT_EQ(Gems(), 110);
  stage.WaitFor("ContinueButton");
  stage.Wait(1);
  stage.Tap("ContinueButton");
  auto& offer = Await<EventCheckpointConfirmDialog>();
  const Vector2 button = Views().WorldToScreenPoint(offer.acceptButton->Place().Position());
  // The second tap falls on the same spot as the first and must not buy again: 110 - 40 leaves 70
  // gems, and one transaction.
  stage.Tap(button).Tap(button).Wait(1);
  EXPECT_EQ(std::tuple(Gems(), Run().checkpointLevel), std::tuple(70, 5));
  EXPECT_EQ(Transactions("PurchaseEventCheckpoint").size(), 1u);

  WinLevel();
  FillMeter();
  stage.Tap("DeclineButton");
  Await<EventLevelCompleteDialog>();
  stage.Tap("HomeButton");
  AwaitModesPage();
  Events::Play(stage);
  stage.Wait(1);
  EXPECT_FALSE(Views().activeDialog());
  // The run falls back to the checkpoint and keeps its highest level. Neither the gift nor the
  // offer of level 5 comes a second time.
  EXPECT_EQ(std::tuple(Run().currentLevel, Run().maxLevelReached, Meter(), Gems()), std::tuple(5, 6, 0, 70));
  EXPECT_THAT(LoggedWarnings(), testing::IsEmpty());
}

TEST_F(RageRun, AMilestoneIsPaidOnceAndACheckpointOfferedUntilTheLevelIsBegun) {
  Begin(10);
  PlayGrid();
  Await<RewardSetRevealDialog>();
  // Killed while the gift is on show. It was paid before that, so the return goes straight on to
  // the checkpoint.
  ComeBackAfterKill();
  Await<EventCheckpointConfirmDialog>();
  stage.Tap("CancelButton").Wait(1);
  // Finding a word counts as beginning the level, after which the checkpoint is no longer offered.
  Crossword::Find(stage, "NET");
  ComeBackAfterKill();
  stage.Wait(1);
  EXPECT_FALSE(Views().activeDialog());
  EXPECT_EQ(std::tuple(Gems(), Run().checkpointLevel), std::tuple(115, 1));
}

TEST_F(RageRun, AMilestoneIsPaidWithTheWinAndSeenOnReturning) {
  Begin(4);
  PlayGrid();
  Crossword::Solve(stage);
  EXPECT_EQ(Gems(), 110) << "the event may be over before the next level has come";
  Screen().QuitLevel();
  AwaitModesPage();
  // The gift is shown on the next visit because it was paid but not yet seen. The second kill
  // shows that having seen it is saved as well, without another payment.
  ComeBackAfterKill();
  EXPECT_EQ(Await<RewardSetRevealDialog>().options.appliedRewards.size(), 1u);
  ComeBackAfterKill();
  Await<EventCheckpointConfirmDialog>();
  EXPECT_EQ(Gems(), 110);
}

TEST_F(RageRun, NothingIsSoldForAnEventThatHasJustEnded) {
  Begin(5, 90);
  // Marks the gift of level 5 as received, so the checkpoint is offered without the reward dialog
  // in front.
  Run().milestoneLevel = 5;
  PlayGrid();
  auto& checkpoint = Await<EventCheckpointConfirmDialog>();
  Events::SetTime("2026-01-07 00:00:00");
  // The handler is called right after the clock is set, before a frame passes in which the end of
  // the event could close the dialog. The purchase has to check the time itself.
  checkpoint.OnAcceptButtonClick();
  EXPECT_EQ(std::tuple(Gems(), Run().checkpointLevel), std::tuple(100, 1));

  Events::SetTime("2026-01-03 12:00:00");
  stage.Tap("CancelButton").Wait(1);
  FillMeter();
  Events::SetTime("2026-01-07 00:00:00");
  auto& offer = *World::Find<BuyEventMeterDialog>();
  offer.GetCell(0)->OnClick();
  EXPECT_EQ(std::tuple(Gems(), Meter()), std::tuple(100, 100));
}

TEST_F(RageRun, AKillDuringTheOfferLeadsToTheCheckpoint) {
  Begin(14, 90);
  // With the milestone set as well, the fall back to level 10 brings no gift and no offer to cover
  // the screen.
  Run().checkpointLevel = Run().milestoneLevel = 10;
  PlayGrid();
  FillMeter();
  ComeBackAfterKill();
  stage.Wait(1);
  EXPECT_FALSE(Views().activeDialog());
  EXPECT_EQ(std::tuple(Run().currentLevel, Run().maxLevelReached, Meter()), std::tuple(10, 14, 0));
}

TEST_F(RageRun, WithoutACheckpointAKillDuringTheOfferBeginsARunThatEarnsItsGiftsAgain) {
  Begin(4);
  // Each pass wins level 4 for another 10 gems. The second is paid because the loss has set the
  // milestone back to zero.
  for (const int gems : {110, 120}) {
    PlayGrid();
    Crossword::Solve(stage);
    EXPECT_EQ(Gems(), gems);
    stage.WaitFor("ContinueButton");
    stage.Wait(1);
    stage.Tap("ContinueButton");
    Await<EventCheckpointConfirmDialog>();
    stage.Tap("CancelButton").Wait(1);
    FillMeter();
    // Two visits, because the first one settles the loss and the second must find nothing left to
    // settle.
    for (int visit = 0; visit < 2; ++visit) ComeBackAfterKill();
    Crossword::WaitUntilPlayable(stage);
    EXPECT_FALSE(Views().activeDialog());
    EXPECT_EQ(std::tuple(Run().currentLevel, Run().maxLevelReached, Run().milestoneLevel, Meter(), Gems()),
              std::tuple(1, 0, 0, 0, gems));
    // Puts the new run in front of the same milestone again.
    Run().currentLevel = 4;
  }
}

TEST_F(RageRun, AMeterOfAnotherSizeIsAsFullAsBefore) {
  const auto comeBackToMeterOf = [&](int size) {
    // The doubled braces are how the formatter writes single ones around the number.
    stage.Amend("data/config/user_events/Rules.json", fmt::format(R"({{ "meterValue": {} }})", size));
    Relaunch();
    Events::Play(stage);
  };
  Begin(7, 60);
  PlayGrid();
  comeBackToMeterOf(50);
  // 60 of 100 becomes 30 of 50: the share is kept, not the number.
  EXPECT_EQ(std::tuple(Run().currentLevel, Meter()), std::tuple(7, 30));

  FillMeter();
  stage.Key(Key::Escape);
  Await<EventLevelCompleteDialog>();
  stage.Tap("NextButton");
  Crossword::WaitUntilPlayable(stage);
  Run().accumulatedMeterValue = 40;
  comeBackToMeterOf(25);
  // 40 of 50 becomes 20 of 25. The new run has to know that its meter held 50, or the share would
  // come out wrong.
  EXPECT_EQ(std::tuple(Run().currentLevel, Meter()), std::tuple(1, 20)) << "also in a run that began anew";
}

TEST_F(RageRun, WordsFoundInTheCheckpointsLevelAfterALossAreStillFoundOnReturning) {
  Begin(6, 90);
  Run().checkpointLevel = Run().milestoneLevel = 5;
  PlayGrid();
  FillMeter();
  stage.Tap("DeclineButton");
  Await<EventLevelCompleteDialog>();
  stage.Tap("NextButton");
  Crossword::WaitUntilPlayable(stage);
  // Finds one word, so the picture differs from that of an untouched grid.
  Crossword::Solve(stage, 1);
  const std::string picture = Crossword::Picture();
  Screen().QuitLevel();
  AwaitModesPage();
  Events::Play(stage);
  EXPECT_EQ(Crossword::Picture(), picture);
}

TEST_F(RageRun, AMissWhileTheLastWordAppearsCostsNothing) {
  Begin(3, 90);
  PlayGrid();
  Crossword::Find(stage, "NET");
  Crossword::Find(stage, "ONE");
  // The level is decided by this word, but its letters are still appearing when the miss follows.
  // Ten more would have filled the meter and opened the offer.
  Spell(stage, "STONE");
  Events::Miss(stage);
  stage.Wait(1);
  EXPECT_EQ(std::tuple(Run().currentLevel, Meter()), std::tuple(4, 90));
}

TEST_F(RageRun, AHintThatDrainsTheFullMeterSavesTheRunBeforeTheOfferOpens) {
  Begin(3, 90);
  const auto level = Crossword::Draw(GRID);
  // The search compares the word field of the elements, so it works wherever NET stands in the
  // list.
  const auto net = std::ranges::find(level->objectiveWords, "NET", &CrossWordConfig::word);
  (*net)->mechanicName = "EventMeter";
  (*net)->mechanicSlotIds = {CrossGrid(*level).GetWord("NET")->GetCells().front().GetId()};
  Events::Play(stage, level);
  ItemManager::instance().SetItemCount("HintAllWords", 1);

  // While the letters of this word appear, the offer holds back, which leaves time for the hint
  // after the meter is full.
  Spell(stage, "STONE");
  Events::Miss(stage);
  ASSERT_EQ(Meter(), 100);
  stage.Tap(*Screen().itemButtonPanel()->GetCell("HintAllWords")).Wait(3);
  // The hint uncovers the marked first letter of NET and takes off 30, so the reason for the offer
  // is gone before it opens.
  EXPECT_EQ(Meter(), 70);
  EXPECT_FALSE(Views().activeDialog());
  WinLevel();
  EXPECT_EQ(Run().currentLevel, 4);
}

// The parameter tells whether the player buys room or declines.
class RageWinWithFullMeter : public RageRun, public testing::WithParamInterface<bool> {};

TEST_P(RageWinWithFullMeter, WaitsForTheAnswerToTheOffer) {
  const bool buys = GetParam();
  Begin(3, 90);
  const auto level = Crossword::Draw(GRID);
  level->objectiveWords[0]->mechanicName = "EventMeter";
  level->objectiveWords[0]->mechanicSlotIds = {CrossGrid(*level).GetWord("STONE")->GetCells().back().GetId()};
  // Lets the marked cell fill the meter instead of draining it, so that the last word wins the
  // level and fills the meter at the same time.
  UserEventRageModeHelper::GetTemplateConfig("First")->mechanic->amounts =
      UserEventRageModeHelper::GetTemplateConfig("First")->penalties;
  Events::Play(stage, level);
  Crossword::Find(stage, "NET");
  Crossword::Find(stage, "ONE");
  Spell(stage, "STONE").Wait(5);
  // The win is held back while the offer is open, so the level has not moved on yet.
  EXPECT_EQ(Run().currentLevel, 3);

  stage.Tap(buys ? "BuyButton" : "DeclineButton").Wait(5);
  EXPECT_EQ(Run().currentLevel, buys ? 4 : 1);
  EXPECT_EQ(Views().IsActiveDialog<EventLevelCompleteDialog>(), !buys);
}

INSTANTIATE_TEST_SUITE_P(BoughtOrDeclined, RageWinWithFullMeter, testing::Bool());

TEST_F(RageRun, TheEndOfTheEventSendsThePlayerHomeEvenFromTheOffer) {
  Begin(3, 90);
  PlayGrid();
  FillMeter();
  GoToDay(7);
  AcceptAlert();
  AwaitModesPage();
  // The first event is asked for by name, as it is no longer running. Level 3 shows that the open
  // offer was not taken as a loss.
  EXPECT_EQ(UserEventRageModeHelper::GetLevelModel("First", false)->currentLevel, 3);
}

TEST_F(RageRun, AnEventThatEndsDuringTheLoadLeavesNoDeadScreen) {
  Begin();
  // The time passes the end before the level is opened, so the screen finds the event over once it
  // has loaded.
  Events::SetTime("2026-01-07 00:00:01");
  Events::Play(stage);
  Await<ConfirmDialog>();
  stage.Key(Key::Escape);
  AwaitModesPage();
}

TEST_F(RageRun, AMissingTemplateCostsNoProgress) {
  stage.Provide("data/config/user_events/Rules.json", "");
  Begin(7, 40);
  Events::Play(stage);
  AcceptAlert();
  AwaitModesPage();
  // The level can't be opened without its rules, and being sent home must leave the run as it was.
  EXPECT_EQ(std::tuple(Run().currentLevel, Meter()), std::tuple(7, 40));
}

TEST_F(RageRun, PlayGoesOnAfterTheLastEventButIsNoLongerPosted) {
  // Replaces the schedule of the constructor, so that no second event follows.
  Schedule(During("First", 2, 6));
  Begin();
  PlayGrid();
  GoToDay(7);
  WinLevel();
  Settle();
  EXPECT_EQ(Run().currentLevel, 2);
  EXPECT_EQ(Server().Store().Board("Event_2").size() + 1, Server().Store().Board("Event_AllTime").size());
}

TEST_F(RageRun, QuillExplainsEachThingWhenItFirstComes) {
  Begin(4);
  auto& tutorials = TutorialManager::instance();
  // Cleared after the start so that each explanation is due again; the other tests here don't wait
  // for them.
  for (const char* name : {"RageEvent", "RageEvent_Checkpoint", "RageEventCrossExtraWords"})
    tutorials.SetTutorialFlag(*tutorials.GetTutorialConfig(name), false);
  const auto hear = [&] {
    stage.WaitFor<NarratorDialog>();
    return Home::HearQuillOut(stage).front();
  };
  PlayGrid();
  EXPECT_THAT(hear(), testing::HasSubstr("Trouble is brewing"));
  // No letter of the grid is known yet, so TEN fits in the place of NET. Once the three-letter
  // gaps are filled, TOE fits nowhere and brings the remark.
  Crossword::Find(stage, "TEN");
  stage.Wait(1);
  EXPECT_FALSE(World::Find<NarratorRemark>()) << "it could have been NET, and cost nothing";
  for (const char* word : {"NET", "ONE", "TOE"}) Crossword::Find(stage, word);
  const auto& remark = stage.WaitFor<NarratorRemark>();
  EXPECT_THAT(remark.messageText->GetText(), testing::HasSubstr("A real word"));
  stage.Wait(0.3f);
  stage.Tap(remark.Owner());
  stage.WaitFor("ExtraWords/Jar");

  WinLevel();
  stage.WaitFor("ContinueButton");
  stage.Wait(1);
  stage.Tap("ContinueButton");
  EXPECT_THAT(hear(), testing::HasSubstr("checkpoint"));
  stage.Wait(1);
  stage.Tap("AcceptButton");
  EXPECT_EQ(Run().checkpointLevel, 5);
}

TEST_F(RageRun, OutlastsTheEndOfADayAMonthAndAYear) {
  Schedule(
      R"({ "name": "NewYear", "templateFile": "Rules", "startEnd": { "start": "2026-01-01", "end": "2027-01-04" } })");
  Begin(2);
  PlayGrid();
  Crossword::Find(stage, "NET");
  // Two seconds before midnight, so the wait below crosses into the new year while the event still
  // has days to run.
  Events::SetTime("2026-12-31 23:59:58");
  stage.Wait(5);
  EXPECT_FALSE(Views().activeDialog());
  WinLevel();
  EXPECT_EQ(Run().currentLevel, 3);
}

TEST_F(RageRun, AVideoDoublesAMilestone) {
  Begin(10);
  Ads::OfferVideo("EventCrossMilestoneReachedBonus");
  PlayGrid();
  stage.WaitFor("WatchAdButton");
  stage.Wait(1);
  stage.Tap("WatchAdButton");
  Ads::WatchVideo(stage);
  // The milestone at level 10 gives 15 gems, and the video gives 15 more on top of the 100.
  EXPECT_EQ(Gems(), 130);
  EXPECT_EQ(Transactions("EventCrossMilestoneRewardAdBonus").size(), 2u);
}

TEST_F(RageRun, ABannerLiftsTheMeterOnce) {
  Begin();
  PlayGrid();
  const auto height = [] { return Screen().meterProgressBarContainer->placement.AnchoredPosition().y; };
  const float usual = height();
  // Reported twice without being hidden in between, yet the container may rise once. Hiding it
  // once has to bring back the usual height.
  Screen().BannerAdDisplayed();
  Screen().BannerAdDisplayed();
  EXPECT_EQ(height(), usual + 50);
  Screen().BannerAdHidden();
  EXPECT_EQ(height(), usual);
}

}  // namespace
