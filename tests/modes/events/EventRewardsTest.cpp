/*
 * Checks that the end of an event turns a place on its board into one inbox reward, whatever the
 * network, the phone's clock or a restart does in between. The tests put the player on the test
 * server's board, either directly with Place or by changing the run and letting the game post it,
 * then move past the end and read the applied tier and the inbox. Further tests cover how scores
 * are packed into one number, the board's dialog, and the event's card and buttons on the home
 * screen.
 */
#include "economy/gacha/GachaBoxManager.h"
#include "engine/drawing/Image.h"
#include "engine/drawing/Sprite.h"
#include "engine/text/Label.h"
#include "foundation/time/TimeManager.h"
#include "modes/events/EventFixture.h"
#include "modes/events/UserEventRewardsManager.h"
#include "modes/events/home/UserEventFeatureButtons.h"
#include "modes/events/home/UserEventFeatureMenuCell.h"
#include "modes/events/leaderboard/EventLeaderboardDialog.h"
#include "modes/events/leaderboard/EventLeaderboardManager.h"
#include "modes/events/leaderboard/EventProgressionLeaderboardScore.h"
#include "rewards/inbox/InboxItemModel.h"
#include "rewards/inbox/InboxManager.h"
#include "ui/home/FeatureMenuHomeScreenPanel.h"
#include "ui/home/Home.h"
#include "ui/root/ViewManager.h"
#include "ui/tutorials/GameHelpDialog.h"

using testing::ElementsAre, testing::UnorderedElementsAre;

namespace {

struct EventBoards : EventFixture {
  EventBoards() {
    Schedule(During("First", 2, 3) + During("Second", 5, 6) + During("Third", 8, 9));
    // Places 11 to 20 have a tier without a reward, and places beyond 20 have no tier, so the
    // tests can tell these two cases apart.
    stage.Amend("data/config/EventLeaderboardConfig.json", R"({ "tiers": [
      { "minPosition": 1, "maxPosition": 1, "reward": { "$type": "ResourceReward", "resourceName": "Premium", "amount": 70 } },
      { "minPosition": 2, "maxPosition": 10, "reward": { "$type": "ResourceReward", "resourceName": "Premium", "amount": 30 } },
      { "minPosition": 11, "maxPosition": 20 } ] })");
  }

  void Begin() {
    Start();
    Events::GoTo(stage, "2026-01-02 12:00:00");
  }
  /// Just ahead of whoever is there now.
  static void Place(const std::string& board, int position) {
    // Beats the row now at that position by one point: for place 7 the player gets the seventh
    // row's score plus 1 and pushes that row down to eighth. It goes straight into the server's
    // store, past the game's own posting.
    Server().Store().KeepHighest(board, Client().playFabId,
                                 Server().Store().Board(board).at(position - 1).StatValue + 1);
  }
  EventLeaderboardDialog& OpenBoard() {
    stage.Tap(*Events::ShowCard(stage).leaderboardButton->featureButton).Wait(1);
    return stage.WaitFor<EventLeaderboardDialog>();
  }

  // 0 means that the event is not settled yet, -1 that it is settled without a tier. From 1 on it
  // is the position of the tier in the config.
  static int TierOf(const std::string& event) {
    return UserEventRewardsManager::instance().GetAppliedRewardsTier(event);
  }
  // Joins amount and tags, as in "70 EventReward First", so that one comparison checks both the
  // reward and the event it came from.
  static std::vector<std::string> Inbox() {
    std::vector<std::string> items;
    for (const auto& item : InboxManager::instance().unclaimedInboxItems())
      items.push_back(fmt::format("{} {}", item->reward->LocalizeAmount(1), fmt::join(item->tags, " ")));
    return items;
  }
};

struct Finish {
  int position, tier;  // 0: not on the board
  std::vector<std::string> inbox;
};
class EventPlaces : public EventBoards, public testing::WithParamInterface<Finish> {};

TEST_P(EventPlaces, AreRewardedOnceByTheirTier) {
  const auto& [position, tier, inbox] = GetParam();
  Begin();
  if (position) Place("Event_2", position);
  // One minute before the end nothing may be settled yet.
  GoToDay(3, "23:59:00");
  EXPECT_EQ(TierOf("First"), 0);
  GoToDay(4);
  EXPECT_EQ(TierOf("First"), tier);

  // First place, taken after the settlement, must change nothing, neither on a return to the game
  // nor at a new start.
  Place("Event_2", 1);
  stage.Pause().Resume();
  Relaunch();
  EXPECT_EQ(TierOf("First"), tier);
  EXPECT_EQ(Inbox(), inbox);
  // One logged event goes with each inbox item, so place 15, whose tier has no reward, logs none.
  EXPECT_EQ(SessionFixture::Events("player_granted_expired_event_rewards").size(), inbox.size());
}

INSTANTIATE_TEST_SUITE_P(AtTheEnd, EventPlaces,
                         testing::Values(Finish{1, 1, {"70 EventReward First"}},
                                         Finish{7, 2, {"30 EventReward First"}}, Finish{15, 3, {}},
                                         Finish{40, -1, {}}, Finish{0, -1, {}}),
                         [](const auto& info) { return "Place" + std::to_string(info.param.position); });

TEST_F(EventBoards, AllEventsThatEndedWhileAwayAreSettledAtTheNextStart) {
  Begin();
  Place("Event_2", 1);
  stage.Quit();
  // From noon on 2 January to noon on 22 January, when all three events are over. The player has
  // no row on the boards of Second and Third, hence their -1.
  SkipSeconds(20 * 86400);
  Start();
  stage.Wait(1);
  EXPECT_THAT(std::vector({TierOf("First"), TierOf("Second"), TierOf("Third")}), ElementsAre(1, -1, -1));
  EXPECT_THAT(Inbox(), ElementsAre("70 EventReward First"));
}

TEST_F(EventBoards, AFailedReadLeavesTheRewardForTheNextReturnAndAFailedPostForSecondsMore) {
  Begin();
  Run().totalLevelCompleted = 149;
  Run().maxLevelReached = 150;  // which nobody has posted
  // Only the read of the player's place fails here; the event has ended, but its tier cannot be
  // known.
  Server().On<GetLeaderboardAroundPlayerRequest>().Refuse(BackendErrorCode::InvalidRequest);
  AllowError("");
  GoToDay(4);
  Server().Recover();
  stage.Pause().Resume().Wait(1);
  Settle();
  // The read works again, but level 150 was not on the board, so the event stays open for the
  // seconds that posting the score takes.
  EXPECT_EQ(TierOf("First"), 0);
  stage.Wait(12);
  EXPECT_THAT(Inbox(), ElementsAre("70 EventReward First"));
}

TEST_F(EventBoards, ABoardThatRefusesAScoreIsAskedOnceMoreAndThenAtTheNextReturn) {
  Begin();
  Run().totalLevelCompleted = 149;
  Run().maxLevelReached = 150;
  Server().On<UpdatePlayerStatisticsRequest>().Refuse(BackendErrorCode::InvalidRequest);
  AllowError("");
  GoToDay(4);
  // Counted once the end of the event has been dealt with. A whole minute may then add a single
  // read, which rules out a loop of retries against a board that keeps refusing.
  const int reads = Server().CountSent<GetLeaderboardAroundPlayerRequest>();
  stage.Wait(60);
  EXPECT_EQ(Server().CountSent<GetLeaderboardAroundPlayerRequest>(), reads + 1);

  Server().Recover();
  // The return starts a new attempt, and 12 seconds leave time for the post and the read after it.
  stage.Pause().Resume().Wait(12);
  EXPECT_THAT(Inbox(), ElementsAre("70 EventReward First"));
}

TEST_F(EventBoards, APrizeDoesNotWaitForTheCellsOfALevelThatWasNeverWon) {
  Begin();
  Run().totalLevelCompleted = 149;
  Run().maxLevelReached = 150;
  // Level 150 is kept and posted first. The three cells added below then make the run differ from
  // its row on the board, though its level is the same.
  EventLeaderboardManager::instance().KeepScore(Calendar().activatedSchedule());
  EventLeaderboardManager::instance().UpdateEventLeaderboardFromModel();
  Settle();
  Run().mechanicsCount += 3;
  stage.Quit();
  SkipSeconds(2 * 86400);
  Start();
  // One second has to do, where the tests with an unposted level wait 12.
  stage.Wait(1);
  EXPECT_THAT(Inbox(), ElementsAre("70 EventReward First"));
}

TEST_F(EventBoards, AScoreWhosePostHasFailedIsPostedAtTheNextStart) {
  Begin();
  // Gives the player a low row to begin with, so the start has to raise a score and not just add
  // one.
  Place("Event_2", 40);
  Run().totalLevelCompleted = 149;
  Run().maxLevelReached = 150;
  StatisticManager::instance().ModifyStatistic(EventLeaderboardManager::MECHANIC_USED_STATISTIC, 250);
  Relaunch();
  // A score is the level times 10,000,000 plus a count. Level 150 with no mechanics gives
  // 1,500,000,000; the all-time board adds the statistic's 250 in place of the run's own count.
  EXPECT_EQ(Posted("Event_2"), 1'500'000'000);
  EXPECT_EQ(Posted("Event_AllTime"), 1'500'000'250);

  Run().mechanicsCount = 7;  // from levels that were won again after a loss
  EventLeaderboardManager::instance().KeepScore(Calendar().activatedSchedule());
  Relaunch();
  EXPECT_EQ(Posted("Event_2"), 1'500'000'007);
}

TEST_F(EventBoards, ARunThatWasLostWithoutANetworkIsPostedWithTheNextStart) {
  Begin();
  Run().totalLevelCompleted = 149;
  Run().maxLevelReached = 150;
  // Has to come before the reset, which takes the run back to level 1. The next start posts level
  // 150 from what was kept here.
  EventLeaderboardManager::instance().KeepScore(Calendar().activatedSchedule());
  UserEventRageModeHelper::ResetModelToLevel("First", nullptr, 1, /*resetMeter=*/true);
  Relaunch();
  EXPECT_EQ(Posted("Event_2"), 1'500'000'000);
}

TEST_F(EventBoards, APhoneWhoseDateWasWrongCostsNoLaterPrizeAndEarnsNoneTwice) {
  Begin();
  Place("Event_2", 1);
  // Second is over by this date as well and is settled with -1, although the player never had the
  // chance to play it.
  GoToDay(20);
  EXPECT_THAT(std::vector({TierOf("First"), TierOf("Second")}), ElementsAre(1, -1));

  GoToDay(3);
  // With the date put right, Second is played after all. Its earlier -1 must not stand in the way
  // of the reward for place 2, while First, which was paid on the wrong date, must not be paid
  // again.
  Place("Event_5", 2);
  GoToDay(7);
  EXPECT_THAT(Inbox(), UnorderedElementsAre("70 EventReward First", "30 EventReward Second"));
}

TEST_F(EventBoards, WhoBeganOnAPhoneWhoseDateWasAheadIsRewardedAllTheSame) {
  Begin();
  // The player now seems to have begun 300 days after today, and so after the end of First.
  TimeManager::instance().SetGlobalCreatedAtTime(ServerTime() + 300 * 86400);
  Relaunch();
  Place("Event_2", 1);
  GoToDay(4);
  EXPECT_THAT(Inbox(), ElementsAre("70 EventReward First"));
}

TEST_F(EventBoards, WhoHasPlayedIsRewardedWhateverTheDateOfTheFirstStart) {
  Begin();
  // One completed level shows that the player took part. Unlike in the test before, there is no
  // relaunch between the wrong date and the end of the event.
  Run().totalLevelCompleted = 1;
  Place("Event_2", 1);
  TimeManager::instance().SetGlobalCreatedAtTime(ServerTime() + 300 * 86400);
  GoToDay(4);
  EXPECT_THAT(Inbox(), ElementsAre("70 EventReward First"));
}

TEST_F(EventBoards, AnEventWithoutDatesIsNeverSettled) {
  // Replaces the calendar from the constructor, which works because the game has not started yet.
  // Always puts its event on board 99.
  Schedule(Always("Standing"));
  Begin();
  Place("Event_99", 1);
  Relaunch();
  EXPECT_EQ(TierOf("Standing"), 0);
  const auto& board = OpenBoard();
  EXPECT_FALSE(board.timeLeftText->IsActive());
  EXPECT_FALSE(board.tierCellLayout->IsActive()) << "nobody is paid for a place";
}

TEST_F(EventBoards, PostsFollowTheActivatedEventAlsoAfterASoftRestart) {
  Begin();
  // Writes level 12 and 37 mechanics into the run of whichever event is activated, posts them, and
  // looks for the player's row with 12 * 10,000,000 + 37 = 120,000,037 on the given board.
  const auto postedTo = [&](const char* board) {
    Run().maxLevelReached = 12;
    Run().mechanicsCount = 37;
    EventLeaderboardManager::instance().UpdateEventLeaderboardFromModel();
    Settle();
    return std::ranges::any_of(Server().Store().Board(board), [](const LeaderboardRow& row) {
      return row.PlayFabId == Client().playFabId && row.StatValue == 120'000'037;
    });
  };
  GameManager::instance().StartRoutine(GameManager::instance().SoftRestart());
  Settle();
  EXPECT_TRUE(postedTo("Event_2"));
  GoToDay(4);
  // On day 4 Second is activated as the next event but has not begun, so its board must not take a
  // score yet.
  EXPECT_FALSE(postedTo("Event_5"));
  GoToDay(5);
  EXPECT_TRUE(postedTo("Event_5"));
}

TEST_F(EventBoards, TheDialogShowsPlaceTimeAndTiersAndSurvivesASilentBackend) {
  Begin();
  Place("Event_2", 4);
  auto& dialog = OpenBoard();
  EXPECT_EQ(dialog.positionText->GetText(), "Your place: 4");
  // From noon on 2 January to the last second of 3 January it is 1 day, 11 hours and 59 minutes;
  // the minutes are left out.
  EXPECT_EQ(dialog.timeLeftText->GetText(), "1d 11h left");
  EXPECT_EQ(dialog.tierCellLayout->GetCellCount(), 3);
  const auto top = EventLeaderboardManager::DecryptScore(Server().Store().Board("Event_2")[0].StatValue);
  EXPECT_EQ(dialog.GetCell(0)->levelText->GetText(), fmt::format("Level {}", top.GetDecryptedLevelValue()));
  EXPECT_EQ(dialog.GetCell(0)->mechanicIcon->GetSprite()->name, "KiteCoral");

  // From here on no request gets an answer, yet the dialog must still change its tab and close.
  Server().OnAny().Stall();
  stage.Tap("AllTimeButton").Wait(2);
  stage.Tap("CloseButton").Wait(1);
  EXPECT_FALSE(ViewManager::instance().activeDialog());
}

TEST_F(EventBoards, TheRaceScorePutsTheEarlierAhead) {
  Begin();
  EventProgressionLeaderboardScore score;
  score.scheduleConfig = Calendar().activatedSchedule();
  score.decryptedValues = {3};
  score.Encrypt();
  // Kept apart because the second Encrypt overwrites the field.
  const int early = score.encryptedValue;
  score.Decrypt();
  // Encrypt has added the seconds since the start of the event, here about 12 hours, to the 3 that
  // was given.
  EXPECT_THAT(score.decryptedValues,
              ElementsAre(3, ServerTime() - score.scheduleConfig->GetStartTimestamp()));
  SkipSeconds(40 * 86400);
  score.Encrypt();
  EXPECT_GT(early, score.encryptedValue);
  // After 40 days the share for time has shrunk to nothing and 3 * 10,000,000 is left. It does not
  // go below zero, so a late score can't fall under its own level.
  EXPECT_EQ(score.encryptedValue, 30'000'000);
}

TEST_F(EventBoards, AnEventsInboxRewardIsMarkedWithTheRunningEvent) {
  Begin();
  ReadReward(
      R"(UserEventInboxReward "reward": { "$type": "ResourceReward", "resourceName": "Premium", "amount": 5 })")
      ->Apply(1, false, nullptr);
  EXPECT_THAT(Inbox(), ElementsAre("5 EventReward First"));
}

// With the game's own calendar.
class LateComer : public EventFixture {};

TEST_F(LateComer, AsksForNoneOfAHundredEventsBeforeTheirTime) {
  // Set before the start, so that the player's first start falls after a hundred events are over.
  // None of them may cost a request.
  Clock::SetUtcNow(DateTime(2028, 11, 3, 12));
  Start();
  stage.Wait(2);
  ASSERT_EQ(Calendar().GetExpiredScheduleConfigs().size(), 100u);
  EXPECT_EQ(Server().CountSent<GetLeaderboardAroundPlayerRequest>(), 0);

  Events::GoTo(stage, "2028-11-03 12:00:00");
  stage.Tap(*Events::ShowCard(stage).leaderboardButton->featureButton).Wait(0.2f);
  EXPECT_GT(stage.WaitFor<EventLeaderboardDialog>().GetCellCount(), 0);
}

// --- the card

class EventCard : public EventBoards {};

TEST_F(EventCard, CountsDownOpensAndMovesOnToTheNextEvent) {
  Start();
  // The half minute past 22:29 leaves 1 hour, 30 minutes and 30 seconds, so the short waits below
  // don't change the minutes shown.
  Events::GoTo(stage, "2026-01-01 22:29:30");
  // Milestones lie at 5, 10 and 20, so level 10 ticks two of them.
  Run().milestoneLevel = 10;
  Run().maxLevelReached = 1234;
  auto& card = Events::ShowCard(stage);
  EXPECT_EQ(card.highLevelLabel->GetText(), "So far: level 1234");
  const auto reached = [&] {
    return std::ranges::count_if(card.milestonePanel->GetCells(),
                                 [](const auto& cell) { return cell->completedIcon->IsActive(); });
  };
  bool isBoardOpen = false;
  const auto state = [&] {
    stage.Wait(1.1f);
    // The button and the panel for a closed event must be opposites in every state.
    EXPECT_NE(card.featureButton->IsInteractable(), card.inactivePanel->IsActive());
    isBoardOpen = !card.leaderboardButton->lockButton->IsActive();
    return fmt::format("{} {} {}", card.timerPanel->IsActive() ? card.timerText->GetText() : "-",
                       card.featureButton->IsInteractable() ? "open" : "closed", reached());
  };

  EXPECT_EQ(state(), "1h 30m closed 2");
  EXPECT_FALSE(isBoardOpen) << "nobody has played yet";
  GoToDay(2, "00:00:00");
  EXPECT_EQ(state(), "1d 23h open 2");
  EXPECT_TRUE(isBoardOpen);
  // First is over and the card counts down the 23 hours, 29 minutes and 30 seconds to Second,
  // whose own run has no milestones yet.
  GoToDay(4, "00:30:30");
  EXPECT_EQ(state(), "23h 29m closed 0");
  GoToDay(8);
  GoToDay(10);
  // After the last event there is nothing to count down to, so the timer is hidden.
  EXPECT_EQ(state(), "- closed 0");

  stage.Tap(stage.Find("UserEventFeatureMenuCell/InfoButton"));
  EXPECT_EQ(stage.WaitFor<GameHelpDialog>().page(), "RageEvent");
}

TEST_F(EventCard, IsHiddenWithoutAnEvent) {
  Schedule("");
  Start();
  Home::Open<FeatureMenuHomeScreenPanel>(Home::SkipOpening(stage));
  EXPECT_EQ(World::Find<UserEventFeatureMenuCell>(), nullptr);
}

TEST_F(EventCard, TheGachaButtonShowsFromItsSecondRefreshIfItsBoxExists) {
  Begin();
  StartByHand<GachaBoxManager>(stage);
  // Box 0 exists and box 99 does not. The first refresh must leave both buttons hidden, and the
  // later ones may show only the first.
  for (const int index : {0, 99}) {
    auto& button = *stage
                        .Show(fmt::format(R"({{ "template": "UserEventGachaBoxFeatureButton",
      "components": {{ "UserEventGachaBoxFeatureButton": {{ "gachaBoxIndex": {} }} }} }})",
                                          index))
                        .GetComponent<UserEventGachaBoxFeatureButton>();
    button.Refresh();
    EXPECT_FALSE(button.IsActive());
    for (int refreshes = 0; refreshes < 2; ++refreshes) {
      button.Refresh();
      EXPECT_EQ(button.IsActive(), index == 0);
    }
  }
}

}  // namespace
