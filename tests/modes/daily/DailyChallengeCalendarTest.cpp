/*
 * Covers the daily challenge outside its levels: the records of each day, the card on the home
 * screen, the badge, the replay and the leaderboard. The manager holds the records, and the card
 * and the badge pick up changes with a delay, which is why tests wait before they read them. Days
 * follow the studio's date rather than UTC, so the tests that depend on a date set the clock
 * before the game starts.
 */
#include "engine/core/Clock.h"
#include "engine/text/Label.h"
#include "modes/ModeFixture.h"
#include "modes/daily/Daily.h"
#include "modes/daily/DailyChallengeLeaderboardManager.h"
#include "modes/daily/DailyChallengeManager.h"
#include "modes/daily/calendar/DailyChallengeFunnelHelper.h"
#include "modes/daily/calendar/DailyChallengeMonthModel.h"
#include "modes/daily/home/DailyChallengeDatePanel.h"
#include "modes/daily/home/DailyChallengeFeatureMenuCell.h"
#include "save/user/UserModel.h"

using testing::ElementsAre;
using testing::IsEmpty;

// Levels count from 1, so the score for level 0 is ignored, and setting level 4 first fills 1 to 3
// with zeros. Progress 3 totals 10 + 0 + 0 = 10 and progress 4 adds the 40. Progress past the end
// of the list adds nothing more.
TEST(DailyChallengeDay, PadsItsScoresAndTotalsOnlyThoseUpToItsProgress) {
  DailyChallengeDayModel day;
  day.SetScore(4, 40);
  day.SetScore(1, 10);
  day.SetScore(0, 99);
  EXPECT_THAT(day.scores, ElementsAre(10, 0, 0, 40));
  EXPECT_EQ(day.GetScore(5), 0);
  for (const auto& [progress, total] : {std::pair{-1, 0}, {3, 10}, {4, 50}, {9, 50}}) {
    day.progress = progress;
    EXPECT_EQ(day.GetTotalScore(), total);
  }
}

TEST(DailyChallengeFunnel, TheLatestMomentCounts) {
  using DailyChallengeFunnelHelper::GetStep;
  EXPECT_EQ(GetStep({.level = 3}), 0);
  EXPECT_EQ(GetStep({.level = 3, .playerPressedPlayButton = true}), 1);
  // The press of the button isn't set here, and still the first word decides: later moments don't
  // need the earlier ones.
  EXPECT_EQ(GetStep({.level = 3, .levelLoaded = true, .firstWordSpelled = true}), 13);
}

TEST(DailyChallengeLeaderboardScore, IsCappedSoThatItFits) {
  EXPECT_EQ(DailyChallengeLeaderboardManager::EncryptScore(3, 1250).encryptedValue, 30'001'250);
  // 213 * 10,000,000 + 9,999,999 fits into 32 bits; with 214 it would pass 2,147,483,647.
  EXPECT_EQ(DailyChallengeLeaderboardManager::EncryptScore(214, 12'000'000).encryptedValue, 2'139'999'999);
  EXPECT_TRUE(HasLogged("Progress value exceeded max value; using max value 213."));
}

class DailyChallengeCalendar : public ModeFixture {
 protected:
  static DailyChallengeManager& Calendar() { return DailyChallengeManager::instance(); }

  DailyChallengeFeatureMenuCell& OpenCell() {
    Daily::Unlock(stage.Start());
    return Daily::OpenCell(stage);
  }
  static void WinLevels(DateTime date, int levels) {
    // Ten points per level, so a day's total is ten times its wins.
    for (int level = 1; level <= levels; ++level) Calendar().SetScoreForLevel(date, level, 10);
    Calendar().SetProgressForDay(date, levels);
  }
  /// "x" for a level that is won, ">" for the next one.
  static std::string Levels(const DailyChallengeFeatureMenuCell& cell) {
    std::string levels;
    // The completed panel is asked first, so a level that shows both panels counts as won.
    for (const auto& level : cell.datePanel->GetCells())
      levels += level->completedPanel->IsActive() ? 'x' : level->selectedPanel->IsActive() ? '>' : '.';
    return levels;
  }
  int Badge(const DailyChallengeFeatureMenuCell& cell) {
    stage.Wait(0.2f);
    return cell.GetBadgeCount();
  }
};

TEST_F(DailyChallengeCalendar, KeepsThreeMonthsOverARestartAndReadingCreatesNothing) {
  Clock::SetUtcNow({2027, 3, 18, 12});
  Start();
  // Seen from March, the three months to keep are January to March, so December has to go, and its
  // year with it. The empty April added below must not survive the restart either.
  for (const DateTime date : {DateTime(2026, 12, 31), {2027, 1, 1}, {2027, 2, 14}, {2027, 3, 18}})
    WinLevels(date, 2);
  (*Calendar().GetYears())[2027][4] = nullptr;
  KillAndRelaunch();

  EXPECT_EQ(Calendar().GetProgressForDay({2026, 12, 31}), 0);
  // The hour is ignored: 23:00 finds the same day and its 2 * 10 points.
  EXPECT_EQ(Calendar().GetTotalScoreForDay({2027, 1, 1, 23}), 20);
  EXPECT_EQ(Calendar().GetMaxProgressForDay({2027, 3, 18}), 2);
  EXPECT_EQ(Calendar().GetScoreForLevel({2027, 4, 1}, 1), 0);
  // The reads above asked for 2026 and for April; neither may have been created by asking.
  EXPECT_EQ(Calendar().GetYears()->size(), 1u);
  EXPECT_EQ(Calendar().GetYears()->at(2027).size(), 3u);
  EXPECT_FALSE(Calendar().TryPrune());
}

TEST_F(DailyChallengeCalendar, WithoutItsDocumentTheRecordsStay) {
  Start();
  WinLevels(Daily::Today(), 2);
  // Only the levels come from this document. The records are in the save, so they have to outlast
  // a start without it.
  stage.Provide("data/config/DailyChallengesConfig.json", "");
  ExpectError("unable to load config");
  AllowError("DailyChallengesConfig");
  KillAndRelaunch();
  EXPECT_EQ(Calendar().GetProgressForDay(Daily::Today()), 2);
  EXPECT_EQ(Calendar().GetLevelConfig(1), nullptr);
}

TEST_F(DailyChallengeCalendar, TheCardFollowsTodayAndTurnsAtTheStudiosMidnight) {
  // The studio is five hours behind UTC here, so 4:59 on 1 January is still 23:59 on 31 December.
  Clock::SetUtcNow({2027, 1, 1, 4, 59});
  auto& cell = OpenCell();
  EXPECT_EQ(cell.datePanel->dateText->GetText(), "31 December");
  WinLevels(Daily::Today(), 2);
  // Yesterday's five wins must not show on today's card.
  WinLevels(Daily::Today().AddDays(-1), 5);
  EXPECT_EQ(Levels(cell), "xx>..");
  // The badge counts what is left to win: 5 - 2 = 3.
  EXPECT_EQ(Badge(cell), 3);
  WinLevels(Daily::Today(), 5);
  EXPECT_FALSE(cell.playButton->IsActive());
  EXPECT_EQ(Badge(cell), 0);

  SkipSeconds(60);
  // Nothing tells the card that the day has changed, so it gets a few seconds to notice.
  stage.Wait(5.1f);
  EXPECT_EQ(cell.datePanel->dateText->GetText(), "1 January");
  EXPECT_EQ(Levels(cell), ">....");
  EXPECT_TRUE(cell.playButton->IsActive());
  EXPECT_FALSE(cell.replayButton->IsActive());
  EXPECT_EQ(Badge(cell), 5);
}

TEST_F(DailyChallengeCalendar, ItsLevelsCountOnceItsLockIsOpen) {
  Daily::Unlock(stage.Start());
  // Takes back what Unlock has just done: the lock may now be opened but hasn't been, and until
  // the tap the badge stays at 0.
  FeatureLockHelper::SetFeatureLockState(
      FeatureLockHelper::GetFeatureLockConfigByName(DailyChallengeManager::FEATURE),
      FeatureLockHelper::LockState::ReadyToUnlock);
  Daily::OpenCell(stage);
  const auto& levelsLeft = stage.WaitFor<DailyChallengeFeatureBadge>();
  stage.Wait(0.2f);
  EXPECT_EQ(levelsLeft.badgeCount(), 0);
  stage.Tap("DailyChallengeFeatureMenuCell/Lock").Wait(5.1f);
  EXPECT_EQ(levelsLeft.badgeCount(), 5);
}

TEST_F(DailyChallengeCalendar, TheCardHidesWhileTheModeIsOffAndComesBack) {
  // The mode now needs 100 Premium, so the test can switch it off and on by changing the amount.
  // Without a replay cost the finished day offers no replay button.
  stage.Amend("data/config/DailyChallengesConfig.json", R"({ "replayCost": null,
      "prereqs": [{ "$type": "ResourceAmountPrerequisite", "resourceName": "Premium", "amount": 100 }] })");
  auto& cell = OpenCell();
  SetAmount("Premium", 0);
  stage.Wait(1.1f);
  EXPECT_FALSE(cell.IsActive());

  WinLevels(Daily::Today(), 5);
  SetAmount("Premium", 100);
  stage.Wait(1.1f);
  EXPECT_TRUE(cell.completeText->IsActive());
  EXPECT_FALSE(cell.replayButton->IsActive());
}

TEST_F(DailyChallengeCalendar, AReplayIsPaidOnlyWhenItCanBePlayed) {
  auto& cell = OpenCell();
  // Returns the gems that were paid. The time skipped between the two taps stands for a player who
  // leaves the question open.
  const auto replay = [&](int gems, int secondsOfThought) {
    WinLevels(Daily::Today(), 5);
    SetAmount("Premium", gems);
    stage.Tap("ReplayButton").Wait(1);
    SkipSeconds(secondsOfThought);
    stage.Tap("AcceptButton").Wait(1.1f);
    return gems - Gems();
  };
  // A replay costs ten, so with nine nothing is paid, the wins stay and the shop opens.
  EXPECT_EQ(replay(9, 0), 0);
  EXPECT_EQ(Levels(cell), "xxxxx");
  EXPECT_EQ(Rows("nav_actions", "origin", "DailyChallenge_ReplayDay").size(), 1u)
      << "Quill points to the shop";
  stage.Key(Key::Escape).Wait(1);
  // After a day's wait the question is about a day that is over, so accepting it must cost
  // nothing.
  EXPECT_EQ(replay(30, 24 * 3600), 0);

  EXPECT_EQ(replay(30, 0), 10);
  EXPECT_EQ(Levels(cell), ">....");
  EXPECT_EQ(cell.datePanel->totalScoreText->GetText(), "0");
  // A replay clears the levels and the total but keeps the best progress; ResetDay below clears
  // that as well.
  EXPECT_EQ(Calendar().GetMaxProgressForDay(Daily::Today()), 5);
  // Just one of the three attempts was paid, so there is one transaction.
  EXPECT_EQ(Transactions("DailyChallengeReplayDay").size(), 1u);

  Calendar().ResetDay(Daily::Today());
  EXPECT_EQ(Calendar().GetMaxProgressForDay(Daily::Today()), 0);
}

TEST_F(DailyChallengeCalendar, ACheaterPostsNothing) {
  Start();
  User().SetUserReadOnly(UserReadOnlyModel::UnPack({{"isCheater", "true"}}));
  // Compared with the count before, because the start may have sent statistics of its own.
  const int posts = Server().CountSent<UpdatePlayerStatisticsRequest>();
  DailyChallengeLeaderboardManager::instance().UpdateDailyLeaderboard(Daily::Today(), 1, 10);
  // Gives a request that was sent by mistake the time to arrive before the count is read.
  Settle();
  EXPECT_EQ(Server().CountSent<UpdatePlayerStatisticsRequest>(), posts);
}
