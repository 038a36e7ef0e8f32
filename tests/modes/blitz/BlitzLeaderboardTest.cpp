/*
 * Checks how finished blitz runs reach the leaderboards and how an ended period is rewarded,
 * against a test server whose answers can be refused, delayed or stalled. Runs are recorded
 * directly instead of being played; the tests then compare what was posted, which settlement was
 * stored for the period and how many letters lie in the inbox. Time is moved by hand: six hours
 * lead from the Monday period into the Thursday one, and four more days into the next Monday.
 * Several tests kill or quit the game and start it again, to see what survives in the save.
 */
#include "engine/core/Clock.h"
#include "engine/text/Label.h"
#include "modes/ModeFixture.h"
#include "modes/blitz/Blitz.h"
#include "modes/blitz/BlitzFeatureMenuCell.h"
#include "modes/blitz/BlitzManager.h"
#include "modes/blitz/BlitzRunEnd.h"
#include "modes/blitz/leaderboard/BlitzLeaderboardDialog.h"
#include "modes/blitz/leaderboard/BlitzLeaderboardFeatureButton.h"
#include "modes/blitz/leaderboard/BlitzLeaderboardManager.h"
#include "rewards/inbox/InboxManager.h"
#include "save/user/UserModel.h"
#include "ui/dialogs/BaseDialogFrame.h"
#include "ui/narrator/NarratorConfirmDialog.h"
#include "ui/root/ViewManager.h"
#include "ui/widgets/ToasterWindow.h"

namespace {

/// The stage begins five hours before the end of a Monday's period.
struct BlitzLeaderboards : ModeFixture {
  // High enough to take first place on the test boards. A posted value is the level times
  // 10,000,000 plus the period's total score, so one run at this level with 100 points posts
  // 1,500,000,100.
  static constexpr int UNBEATEN = 150;  // a level
  static constexpr int64_t HOUR = 3600, DAY = 24 * HOUR;

  static BlitzLeaderboardManager& Boards() { return BlitzLeaderboardManager::instance(); }
  // Empty as long as the period is not settled. Otherwise it holds tier and place, as in
  // "Tier:2,Position:2", with tier 0 for a place that earns nothing.
  static std::string Settlement(int64_t period) {
    return BlitzManager::instance().GetLeaderboardRewardGranted(period);
  }
  static size_t Letters() {
    return InboxManager::instance().GetUnclaimedInboxItemsWithTag("PeriodicBlitzReward").size();
  }
  static void SetNumbers(const std::string& json) {
    Server().Store().SetTitleData(PeriodicLeaderboards::TITLE_DATA_KEY, json);
  }

  /// As for a phone that has just woken up, but for its saves: these would restart the game.
  static void LoseBoards() {
    // These refusals stay in force until the test calls Recover, and cover the board numbers as
    // well as reading and posting scores.
    Server().On<GetTitleDataRequest>().Refuse(Code::ConnectionError);
    Server().On<GetLeaderboardRequest>().Refuse(Code::ConnectionError);
    Server().On<GetLeaderboardAroundPlayerRequest>().Refuse(Code::ConnectionError);
    Server().On<UpdatePlayerStatisticsRequest>().Refuse(Code::ConnectionError);
  }

  // Records a run without playing it and lets the requests settle. The period it returns is the
  // key under which the tests look up the board's name and its settlement.
  int64_t Finish(int level, int score = 100) {
    BlitzRunEnd{Blitz::Period(), level, score}.Record();
    Settle();
    return Blitz::Period();
  }

  // Waits on the stage after the jump, so that the game notices a change of period and can act on
  // it. Tests that need the jump alone call SkipSeconds.
  void Skip(int64_t seconds) {
    SkipSeconds(seconds);
    stage.Wait(1.5f);
  }

  // Needs a recorded run at level 3 or above: before that, the same button opens a
  // NarratorConfirmDialog instead.
  BlitzLeaderboardDialog& OpenDialog() {
    auto& dialog = stage.Tap(*Blitz::OpenCard(stage).leaderboardButton).WaitFor<BlitzLeaderboardDialog>();
    stage.Wait(0.5f);
    return dialog;
  }
};

}  // namespace

TEST_F(BlitzLeaderboards, TheRunThatUnlocksThemIsPostedWithThePeriodsTotal) {
  Start();
  const std::string board = Boards().GetCurrentLeaderboardName();
  EXPECT_THAT(board, testing::StartsWith("Blitz_Monday_"));

  // Level 2 is below the level that unlocks the boards, so nothing is sent, but its 67 points
  // still count toward the period's total.
  Finish(2, 67);
  EXPECT_EQ(Server().CountSent<UpdatePlayerStatisticsRequest>(), 0);
  Finish(3, 4500);
  // Level 3 gives 30,000,000, and the scores of both runs add 67 + 4500 = 4567, although the first
  // run was never posted by itself.
  EXPECT_EQ(Posted(board), 30'004'567);
  EXPECT_EQ(Posted("Blitz_AllTime"), 30'004'567);

  Finish(UNBEATEN);
  stage.Wait(1.5f);
  EXPECT_EQ(Boards().GetPeriodicCurrentUserLeaderboardEntry()->position, 1);
}

TEST_F(BlitzLeaderboards, AScoreThatIsPostedWhileItsBoardIsReadHasItReadAgain) {
  Start();
  Finish(3);
  stage.Wait(1.5f);
  // This copy of the board is taken before the better run. Served once as the answer to the next
  // read, it plays the part of a reading that was overtaken by the post.
  const LeaderboardResult before{Server().Store().Board(Boards().GetCurrentLeaderboardName())};
  Server().On<UpdatePlayerStatisticsRequest>().Delay(0.5f);
  Server().On<GetLeaderboardAroundPlayerRequest>().AnswerWith(before).Times(1);

  BlitzRunEnd{Blitz::Period(), UNBEATEN, 100}.Record();
  stage.Wait(0.1f);
  // The post takes half a second and only a tenth has passed, so this read starts while the score
  // is still on its way. First place can show only if the board is read again after the post has
  // arrived.
  Boards().RefreshPeriodicLeaderboardPosition(0);
  stage.Wait(4);
  EXPECT_EQ(Boards().GetPeriodicCurrentUserLeaderboardEntry()->position, 1);
}

TEST_F(BlitzLeaderboards, ACheaterPostsNothing) {
  Start();
  const auto marked = std::make_shared<UserReadOnlyModel>();
  marked->isCheater = true;
  User().SetUserReadOnly(marked);
  // Finish runs first, as the argument, so the name is looked up after the run was recorded. For a
  // marked player it stays empty, and no statistics are sent.
  EXPECT_EQ(BlitzManager::instance().GetLeaderboardName(Finish(UNBEATEN)), "");
  EXPECT_EQ(Server().CountSent<UpdatePlayerStatisticsRequest>(), 0);
}

TEST_F(BlitzLeaderboards, AnEndedPeriodIsRewardedOnceWhateverRestartsFollow) {
  Start();
  const int gems = Gems();
  const int64_t period = Finish(UNBEATEN);
  Skip(6 * HOUR);
  EXPECT_EQ(stage.WaitFor<ToasterWindow>().titleText->GetText(), "BLITZ: PLACE 1");
  EXPECT_EQ(Settlement(period), "Tier:1,Position:1");
  EXPECT_EQ(Letters(), 1u);
  // The reward waits in the inbox as a letter, so the gems must not change when the period is
  // settled.
  EXPECT_EQ(Gems(), gems);
  EXPECT_EQ(Events("player_granted_periodic_blitz_rewards").at(0).body["Tier"], Value(1));

  for (int life = 0; life < 2; ++life) {  // the first dies before its save, the second after
    Kill();
    Start();
    stage.Wait(3);
    EXPECT_EQ(Letters(), 1u);
  }
  // Another period goes by without a run in it, so there is nothing further to reward and the
  // single letter stays the only one.
  Skip(4 * DAY);
  EXPECT_EQ(Letters(), 1u);
  EXPECT_EQ(Statistic("AllModes_LeaderboardsGranted"), 1);
}

TEST_F(BlitzLeaderboards, PeriodsThatWereMissedAreSettledAtTheNextStart) {
  // The two tiers overlap at place 1 on purpose: the first that fits must win. Place 1 gets tier
  // 1, place 2 gets tier 2, and place 3 fits neither.
  stage.Amend("data/config/BlitzLeaderboardConfig.json", R"({ "periodicTiers": [
    { "minPosition": 1, "maxPosition": 1, "reward": { "$type": "ItemReward", "name": "Hint" } },
    { "minPosition": 1, "maxPosition": 2, "reward": { "$type": "ItemReward", "name": "Hint" } } ] })");
  Start();
  const int64_t past = Blitz::Period() - 10 * DAY;
  // Each pass makes one past board on which as many others stand before the player as the counter
  // says: they hold 1,900,000,000 against the player's 1,800,000,000. Adding the counter to the
  // start time gives the four periods different keys. On the last board the player has no score.
  for (int ahead = 0; ahead <= 3; ++ahead) {
    const std::string board = "Blitz_Past_" + std::to_string(ahead);
    BlitzManager::instance().SetLeaderboardName(past + ahead, board);
    for (int other = 0; other < ahead; ++other)
      Server().Store().KeepHighest(
          board, Server().Store().AddPlayer(Credential::Guest(board + char('a' + other))), 1'900'000'000);
    if (ahead < 3) Server().Store().KeepHighest(board, Client().playFabId, 1'800'000'000);
  }
  stage.Quit();

  Start();
  stage.Wait(1);
  EXPECT_EQ(Settlement(past), "Tier:1,Position:1");
  EXPECT_EQ(Settlement(past + 1), "Tier:2,Position:2");
  // Third place is settled as tier 0 without a letter, so three settlements bring only two
  // letters.
  EXPECT_EQ(Settlement(past + 2), "Tier:0,Position:3");
  EXPECT_EQ(Settlement(past + 3), "");  // its post never arrived
  EXPECT_EQ(Letters(), 2u);
}

TEST_F(BlitzLeaderboards, AFailedReadLeavesTheRewardForLater) {
  Start();
  const int64_t period = Finish(UNBEATEN);
  stage.Wait(2);
  Server().On<GetLeaderboardAroundPlayerRequest>().Refuse(Code::ServiceUnavailable);
  Skip(6 * HOUR);
  // A failed read must leave the settlement empty. Had it been stored as a place without reward,
  // the period would count as settled and the letter would be lost.
  EXPECT_EQ(Settlement(period), "");

  Server().Recover();
  // The board is read again only after this timeout, so the clock has to pass it before the letter
  // can come.
  Clock::Advance(PeriodicLeaderboards::READ_TIMEOUT);
  stage.Wait(1);
  EXPECT_EQ(Letters(), 1u);
}

TEST_F(BlitzLeaderboards, AScoreWhosePostHasFailedIsPostedByWhoeverReadsItsBoard) {
  Start();
  const std::string board = Boards().GetCurrentLeaderboardName();
  // Refuses the post and then kills the game, so the score remains in the save but not on the
  // server.
  const auto finishUnposted = [&](int level) {
    Server().On<UpdatePlayerStatisticsRequest>().Refuse(Code::ServiceUnavailable);
    Finish(level);
    Kill();
  };
  finishUnposted(5);
  Start();
  EXPECT_EQ(Posted(board), 50'000'100);
  EXPECT_EQ(Posted("Blitz_AllTime"), 50'000'100);

  finishUnposted(UNBEATEN);
  SkipSeconds(6 * HOUR);
  Start();
  stage.Wait(1);
  // The first run's 100 points are in the same period's total, so level 150 gives 1,500,000,000 +
  // 200.
  EXPECT_EQ(Posted(board), 1'500'000'200);
  EXPECT_EQ(Posted("Blitz_AllTime"), 1'500'000'200);
  EXPECT_EQ(Letters(), 0u) << "by the old score it is no first place";
  // The first read after the start still saw the old score of level 5. Once the timeout has
  // passed, the board is read with the new score, and first place is rewarded.
  Clock::Advance(PeriodicLeaderboards::READ_TIMEOUT);
  stage.Wait(1);
  EXPECT_EQ(Letters(), 1u);
}

TEST_F(BlitzLeaderboards, ARunThatOutlastsItsPeriodTouchesNeitherPeriodicBoard) {
  Start();
  const int64_t period = Finish(5);
  const std::string oldBoard = Boards().GetCurrentLeaderboardName();
  Skip(6 * HOUR);
  Finish(3);

  // This run carries the key of the period that has already ended, as if it had begun before the
  // change and finished after it.
  BlitzRunEnd{period, 9, 100}.Record();
  Settle();
  EXPECT_EQ(BlitzManager::instance().GetLeaderboardName(period), oldBoard);
  EXPECT_EQ(Posted(oldBoard), 50'000'100);
  EXPECT_EQ(Posted(Boards().GetCurrentLeaderboardName()), 30'000'100);
  // The all-time board takes the best single period: level 9 with the old period's 100 + 100
  // points. The 100 points of the new period are not added.
  EXPECT_EQ(Posted("Blitz_AllTime"), 90'000'200);
}

TEST_F(BlitzLeaderboards, ANewPeriodTakesFreshNumbersAndThenKeepsItsName) {
  SetNumbers(R"({ "Monday": 12, "Thursday": 5 })");
  Start();
  EXPECT_EQ(Boards().GetCurrentLeaderboardName(), "Blitz_Monday_12");

  SetNumbers(R"({ "Thursday": 13 })");
  Skip(6 * HOUR);
  EXPECT_EQ(Boards().GetCurrentLeaderboardName(), "Blitz_Thursday_13");

  SetNumbers(R"({ "Thursday": 14 })");
  // Fetches the higher number in the middle of the period. The name must stay at 13, because a
  // board that changed its name would leave the player's score behind.
  Session().StartRoutine(Session().RefreshTitleData(/*sendRequest=*/true));
  Settle();
  EXPECT_EQ(Boards().GetCurrentLeaderboardName(), "Blitz_Thursday_13");

  Finish(4);
  stage.Quit();
  Start();
  EXPECT_EQ(Boards().GetCurrentLeaderboardName(), "Blitz_Thursday_13") << "there the player's score is";

  // Leads into a Monday for which the current numbers have no entry. The periodic post is then
  // dropped with a log line, while the all-time board still holds level 4 with 100 points.
  Skip(4 * DAY);
  Finish(4);
  EXPECT_TRUE(HasLogged("leaderboardNumberByDayOfWeek does not contain Monday."));
  EXPECT_TRUE(HasLogged("Cannot update periodic leaderboard; leaderboardName is null or empty."));
  EXPECT_EQ(Posted("Blitz_AllTime"), 40'000'100);
}

TEST_F(BlitzLeaderboards, ARunWaitsForTheNumberOfItsBoard) {
  SetNumbers(R"({ "Monday": 12, "Thursday": 5 })");
  Start();
  Finish(3);
  // The first pass recovers within the running game, the second only after a kill and a new start,
  // so the waiting run must also survive in the save.
  for (const bool isRestarted : {false, true}) {
    const std::string board = isRestarted ? "Blitz_Monday_13" : "Blitz_Thursday_6";
    // One level more in the second pass makes the all-time value rise from 1,500,000,100 to
    // 1,510,000,100, which proves that the second run was posted too.
    const int level = isRestarted ? UNBEATEN + 1 : UNBEATEN;
    SetNumbers(R"({ "Monday": 13, "Thursday": 6 })");
    // The new numbers are on the server already, but the game cannot read them. Until it can, the
    // name must stay empty rather than be built from the old number.
    LoseBoards();
    Skip(isRestarted ? 4 * DAY : 6 * HOUR);
    EXPECT_EQ(Boards().GetCurrentLeaderboardName(), "");
    const int64_t period = Finish(level);

    if (isRestarted) Kill();
    Server().Recover();
    if (isRestarted) Start();
    stage.Wait(15);
    EXPECT_EQ(BlitzManager::instance().GetLeaderboardName(period), board);
    for (const std::string& name : {board, std::string("Blitz_AllTime")})
      EXPECT_EQ(Posted(name), level * 10'000'000 + 100) << name;
  }
  // The number known before the change was 5. A score on that board would mean the run had not
  // waited for the new one.
  EXPECT_EQ(Posted("Blitz_Thursday_5"), 0);
}

TEST_F(BlitzLeaderboards, ABoardWhoseNumberComesLateIsSettledEvenIfNothingElseArrivesInItsPeriod) {
  Start();
  LoseBoards();
  Skip(6 * HOUR);
  const int64_t period = Finish(UNBEATEN);
  Server().Recover();
  // Now the number can arrive and the score can be posted, but the player's place still cannot be
  // read while the period lasts.
  Server().On<GetLeaderboardAroundPlayerRequest>().Refuse(Code::ServiceUnavailable);
  stage.Wait(6);

  Server().Recover();
  Skip(4 * DAY);
  Clock::Advance(PeriodicLeaderboards::READ_TIMEOUT);
  stage.Wait(1);
  EXPECT_EQ(Settlement(period), "Tier:1,Position:1");
}

TEST_F(BlitzLeaderboards, APeriodThatChangesDuringASoftRestartGetsItsBoard) {
  Start();
  Finish(UNBEATEN);
  GameManager::instance().StartRoutine(GameManager::instance().SoftRestart());
  // The jump comes while the soft restart is under way, so the period changes when the game is not
  // in its normal running state.
  SkipSeconds(6 * HOUR);
  Settle();

  EXPECT_THAT(BlitzManager::instance().GetLeaderboardName(Finish(3)), testing::StartsWith("Blitz_Thursday_"));
  stage.Wait(0.5f);
  EXPECT_EQ(Letters(), 1u);
}

TEST_F(BlitzLeaderboards, WhatARestartCutsOffIsReadAgainAtOnce) {
  Start();
  Finish(UNBEATEN);
  stage.Wait(1.5f);
  const auto restart = [&] {
    Session().RestartSession(/*forceHardRestart=*/false, /*forceDLCUpdate=*/false);
    Server().Recover();
    Settle();
    stage.Wait(1);
  };
  // A stalled request gets neither an answer nor an error. The restart has to drop it and read
  // again, without waiting for READ_TIMEOUT as after a failed read.
  Server().On<GetLeaderboardAroundPlayerRequest>().Stall();
  Skip(6 * HOUR);
  restart();
  EXPECT_EQ(Letters(), 1u);

  Finish(5);
  Server().On<GetLeaderboardAroundPlayerRequest>().Stall();
  // The same for the current standing instead of an ended period: the read is cut off on its way,
  // and the entry must be there after the restart.
  Boards().RefreshPeriodicLeaderboardPosition(0);
  stage.Wait(0.1f);
  restart();
  EXPECT_TRUE(Boards().GetPeriodicCurrentUserLeaderboardEntry());
}

TEST_F(BlitzLeaderboards, TheDialogOpensOnceTheyAreUnlockedAndHasATabForEach) {
  Start();
  auto& alert = stage.Tap(*Blitz::OpenCard(stage).leaderboardButton).WaitFor<NarratorConfirmDialog>();
  EXPECT_THAT(alert.options.messageText, testing::HasSubstr("level 3"));
  alert.Close(/*skipTween=*/true);

  Finish(UNBEATEN, 4567);
  BlitzLeaderboardDialog& dialog = OpenDialog();
  EXPECT_EQ(dialog.positionText->GetText(), "Your place: 1");
  EXPECT_EQ(dialog.GetCell(0)->levelText->GetText(), "Level 150");
  EXPECT_EQ(dialog.GetCell(0)->scoreText->GetText(), "4,567");
  EXPECT_EQ(dialog.tierCellLayout->GetCell(0)->label->GetText(), "Top 3");
  EXPECT_EQ(dialog.tierCellLayout->GetCell(1)->label->GetText(), "4–10");
  // The button of the tab that is showing cannot be pressed, which is how the tests tell the two
  // tabs apart.
  EXPECT_FALSE(dialog.periodicButton->IsInteractable());

  stage.Tap(*dialog.allTimeButton).Wait(0.5f);
  EXPECT_EQ(dialog.leaderboardName(), "Blitz_AllTime");
  EXPECT_FALSE(dialog.playerPanel->IsActive());
  EXPECT_FALSE(dialog.allTimeButton->IsInteractable());
  EXPECT_FALSE(
      stage.Tap(*dialog.periodicButton).Find<BlitzLeaderboardDialog>("BlitzLeaderboardDialog").isAllTime());

  // The dialog stays open across the change of period and must move to the new board by itself,
  // where the player has no score yet.
  Skip(6 * HOUR);
  stage.Wait(1);
  EXPECT_THAT(dialog.leaderboardName(), testing::StartsWith("Blitz_Thursday_"));
  EXPECT_EQ(dialog.positionText->GetText(), "Your place: N/A");
}

TEST_F(BlitzLeaderboards, AnOpenDialogWaitsForTheNewBoardsNumber) {
  Start();
  Finish(3);
  LoseBoards();
  BlitzLeaderboardDialog& dialog = OpenDialog();
  // A refused read of a known board keeps the dialog refreshing. After the change the board has no
  // name, so there is nothing to read: the dialog shows its notice and stops the spinner.
  EXPECT_TRUE(dialog.IsRefreshing());
  Skip(6 * HOUR);
  stage.Wait(1);
  EXPECT_EQ(dialog.leaderboardName(), "");
  EXPECT_TRUE(dialog.emptyNotice->IsActive());
  EXPECT_FALSE(dialog.IsRefreshing() || dialog.frame->spinner->IsActive());
  EXPECT_TRUE(dialog.allTimeButton->IsInteractable());
  EXPECT_FALSE(dialog.refreshButton->IsInteractable());

  Server().Recover();
  Finish(UNBEATEN);
  // Long enough for the number to arrive, the run to be posted and the open dialog to fill itself
  // without a tap.
  stage.Wait(15);
  EXPECT_THAT(dialog.leaderboardName(), testing::StartsWith("Blitz_Thursday_"));
  EXPECT_FALSE(dialog.IsRefreshing());
  EXPECT_EQ(dialog.positionText->GetText(), "Your place: 1");
}

TEST_F(BlitzLeaderboards, ABoardThatNeverAnswersLeavesTheDialogClosable) {
  Start();
  // Only the list of rows hangs; posting still works, so the boards are unlocked and the dialog
  // can be opened.
  Server().On<GetLeaderboardRequest>().Stall();
  Finish(4);
  BlitzLeaderboardDialog& dialog = OpenDialog();
  EXPECT_TRUE(dialog.IsRefreshing());
  stage.Tap(Vector2{10, 10}).Wait(0.5f);  // beside it
  EXPECT_FALSE(ViewManager::instance().activeDialog());
}
