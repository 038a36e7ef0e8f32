/*
 * Plays the game for days on end through one player and checks what that player meets, gains and
 * keeps. The fixture holds one stage, one player and that player's diary. The tests alternate
 * between PlayUntilOpen, a visit to what has just opened, and Sleep, which carries everything into
 * the next day. Progress adds up within a test, so its steps depend on their order.
 */
#include "content/texts/Localization.h"
#include "crossword/level/CrossLevelManager.h"
#include "crossword/level/Progress.h"
#include "economy/Economy.h"
#include "engine/core/Clock.h"
#include "game/Player.h"
#include "services/experiments/Experiments.h"
#include "stage/Expect.h"
#include "stage/Setting.h"
#include "ui/home/Home.h"
#include "ui/tutorials/TutorialManager.h"

namespace {

using enum Player::Feature;
using testing::IsEmpty;

class Playthrough : public testing::Test {
 protected:
  // The members are built before this body runs, so the stage and the player exist already when
  // the clock is set. Arrive comes after it and sees this date.
  Playthrough() { Clock::SetUtcNow(DateTime(2027, 1, 4, 18)); }  // a Monday

  // These checks hold for each test here. They come before the diary is printed, so that a failure
  // among them prints it too.
  void TearDown() override {
    EXPECT_THAT(player.finger().flawsSeen(), IsEmpty());
    EXPECT_THAT(LoggedWarnings(), IsEmpty());
    EXPECT_EQ(diary.timesStuck, 0);
    if (HasFailure()) std::cout << diary.Print();
  }

  // Plays one level at a time and so stops right after the one that opens the feature. The feature
  // must still be closed at the call, which ties the order of calls in a test to the order of
  // unlocking.
  void PlayUntilOpen(Player::Feature feature) {
    EXPECT_FALSE(Player::IsOpen(feature)) << "one new thing at a time";
    while (!Player::IsOpen(feature)) player.PlayStory(1);
  }

  static int LevelsPlayed() { return CrossLevelManager::instance().GetCoreLevelsCompleted(); }

  /// Quits, comes back, and finds all as it was.
  void Sleep() {
    const int levels = LevelsPlayed(), worth = Diary::InHand().Worth();
    player.LeaveForTheDay();
    player.Arrive();
    EXPECT_EQ(LevelsPlayed(), levels);
    // More than before is fine, since coming back may bring something; less means that a save lost
    // it.
    EXPECT_GE(Diary::InHand().Worth(), worth);

    player.ScratchCard();
    player.CollectGifts();
    player.EmptyInbox();
  }

  void ExpectGainsFrom(std::initializer_list<const char*> sources) {
    for (const char* source : sources) EXPECT_TRUE(diary.gains.contains(source)) << source;
  }
  static void ExpectTutorials(std::initializer_list<const char*> names) {
    for (const char* name : names) EXPECT_TRUE(TutorialManager::instance().IsTutorialFinished(name)) << name;
  }

  Stage stage;
  Player player{stage, Setting("RINGSPELL_SEED", 1)};
  // Refers into the player, so it has to be declared after it: members are initialised in the
  // order of their declaration.
  const Diary& diary = player.diary();
};

TEST_F(Playthrough, ANewPlayerMeetsEveryFeatureInTheFirstWeek) {
  player.Arrive();
  PlayUntilOpen(Trophies);
  player.CollectTrophies();
  PlayUntilOpen(Cards);
  player.ScratchCard();
  PlayUntilOpen(DailyChallenge);
  player.PlayDailyChallenge();
  EXPECT_GT(diary.dailyLevelsWon, 0);

  Sleep();
  PlayUntilOpen(Blitz);
  player.PlayBlitz();
  EXPECT_GE(Median(diary.blitzLevels), 3);
  player.Buy("Hints");
  player.Buy("GemHandful");

  Sleep();
  PlayUntilOpen(Friends);
  player.ChooseLanguage("German");
  player.CollectTrophies();
  player.WatchVideo();

  // The third night after the Monday on which the clock was set.
  Sleep();  // into Thursday, when the blitz is settled and an event begins
  EXPECT_EQ(Localization::language(), "German");
  PlayUntilOpen(Events);
  player.PlayEvent(/*levels=*/3);
  EXPECT_EQ(diary.places.size(), 2u);
  player.CollectTrophies();
  player.PlayTimedRuns();
  EXPECT_THAT(diary.timedRunGems, testing::Contains(testing::Gt(0)));

  ExpectGainsFrom({"chests", "extra words", "trophies", "gifts", "inbox", "daily challenge", "blitz",
                   "events", "timed runs", "videos"});
  ExpectTutorials({"CrossSwipe", "CrossHints", "CrossExtraWords", "CrossChallengeWords", "CrossLockAndKey",
                   "Trophies", "DailyScratch", "DailyChallenge", "Blitz", "Characters", "TimedCross",
                   "RageEvent"});
}

TEST_F(Playthrough, TheLastStageLeadsIntoTheLeague) {
  player.Arrive();
  Progress::GoToLevel(1000);
  SetAmount("Premium", 400);
  // The level and the gems were changed behind the home page's back, so it is loaded anew.
  Home::Load(stage);

  PlayUntilOpen(League);
  player.PlayStory(2);
  Sleep();
  player.PlayStory(1);
  // Two levels before the night and one after it; the count survives the restart.
  EXPECT_EQ(diary.leagueLevels, 3);
  EXPECT_GT(AmountOf("LeaguePoint"), 0);
  ExpectTutorials({"LeagueEnabled", "LeagueGameplay"});
}

TEST_F(Playthrough, TheOtherStyleLeadsToTheDailyChallengeToo) {
  // Assigned before the player arrives, so that the first start already has this style.
  AssignVariant("PlayStyle", "Collect");
  player.Arrive();
  PlayUntilOpen(Trophies);
  EXPECT_THAT(LevelsPlayed(), testing::AllOf(testing::Ge(5), testing::Le(7)));
  Sleep();
  player.CollectTrophies();
  PlayUntilOpen(DailyChallenge);
  // Counted from the very first level, not from the trophies: with those open after 5 to 7 levels,
  // this takes 2 to 5 more.
  EXPECT_THAT(LevelsPlayed(), testing::AllOf(testing::Ge(9), testing::Le(10)));
  player.PlayDailyChallenge();
  ExpectGainsFrom({"chests", "trophies", "daily challenge"});
}

}  // namespace
