/*
 * Checks when blitz periods begin and end, how long their records are kept, and which plates a
 * blitz run deals. The period tests move the clock, by time travel in a running game or by setting
 * UTC between two sessions, and count the change events. The plate tests populate one entry for a
 * level and reroll it, while the used plates are remembered outside the entry, in
 * AlphaPlateManager.
 */
#include "economy/Economy.h"
#include "engine/core/Clock.h"
#include "foundation/interpolation/LinearInterpolation.h"
#include "foundation/time/TimeManager.h"
#include "modes/blitz/BlitzManager.h"
#include "modes/blitz/BlitzPlateEntry.h"
#include "plate/mechanics/IScreenMechanic.h"
#include "plate/plate/AlphaPlateManager.h"
#include "plate/plate/AlphaWordManager.h"
#include "save/SessionFixture.h"

namespace {

/// The stage begins on a Thursday at 07:00 studio time, five hours before a period ends.
struct BlitzPeriods : SessionFixture {
  // Studio time is five hours behind UTC, so Studio(1, 1, 12) is 17:00 UTC on that day.
  static int64_t Studio(int month, int day, int hour) {
    return DateTime(2026, month, day, hour).ToUnixTime() + 5 * 3600;
  }
  static BlitzManager& Manager() { return BlitzManager::instance(); }
  static void TravelTo(int64_t time) { TimeManager::instance().TimeTravel(time - ServerTime()); }

  BlitzPeriods() {
    BlitzManager::periodModifiedEvent.Add(ears, [this] { ++changes; });
  }

  int changes = 0;
  Object ears;  // what it hears ends with the test
};

struct BlitzPlates : SessionFixture {
  BlitzPlates() {
    Start();
    // Plates still loading would be missing from the eligible ones, and the counts in the tests
    // would depend on timing.
    stage.WaitUntil([] { return !AlphaPlateManager::instance().isLazyLoading(); }, "all plates");
    config = BlitzManager::instance().GetConfig();
  }

  std::shared_ptr<BlitzConfig> config;
  BlitzPlateEntry plate;
};

}  // namespace

TEST_F(BlitzPeriods, RunFromOneBoundaryToTheNext) {
  Start();
  EXPECT_EQ(changes, 0);
  EXPECT_EQ(Manager().currentPeriodStartDay(), DayOfWeek::Monday);

  const int64_t thursday = Studio(1, 1, 12), monday = Studio(1, 5, 0), lastMonday = monday - 7 * 86400;
  // On the boundary itself start and end are both that moment, which is one change; a second later
  // the new period has its full length, which is the next. Going back before the boundary is a
  // third.
  const struct {
    int64_t now, start, end;
    int changes;
  } steps[] = {
      {thursday - 1, lastMonday, thursday, 0},  {thursday, thursday, thursday, 1},
      {thursday + 1, thursday, monday, 2},      {monday - 1, thursday, monday, 2},
      {thursday - 60, lastMonday, thursday, 3},
  };
  for (const auto& step : steps) {
    TravelTo(step.now);
    EXPECT_EQ(Manager().currentPeriodStartTime(), step.start);
    EXPECT_EQ(Manager().currentPeriodEndTime(), step.end);
    EXPECT_EQ(changes, step.changes);
  }
}

TEST_F(BlitzPeriods, APlayerWhoComesBackHearsOfOneChangeAndKeepsFourWeeksOfRecords) {
  Start();
  // Ten boundaries pass between 1 January and 3 February, yet one change is heard. Records reach
  // back 28 days, to 6 January at 09:00: the one a second older is gone, the four after it stay.
  const int64_t comeback = Studio(2, 3, 9), oldestKept = comeback - 28 * 86400;
  Manager().SetHighLevel(oldestKept - 1, 4);
  for (int record = 1; record <= 4; ++record) Manager().SetHighLevel(oldestKept + 60 * record, 7);
  stage.Quit();

  Clock::SetUtcNow(DateTime::FromUnixTime(comeback));
  Start();
  stage.Wait(2);
  EXPECT_EQ(changes, 1);
  EXPECT_EQ(Manager().GetHighLevel(oldestKept - 1), 0);
  EXPECT_EQ(Manager().GetHighLevel(oldestKept + 60), 7);
  EXPECT_EQ(Manager().GetPeriods()->size(), 4u);
}

TEST_F(BlitzPeriods, WithoutBoundariesThereIsNone) {
  stage.Amend("data/config/BlitzConfig.json", R"({ "periodTimes": [] })");
  Start();
  EXPECT_EQ(Manager().currentPeriodStartTime(), 0);
  EXPECT_TRUE(
      HasLogged("Cannot refresh period; currentPeriodStartTime or currentPeriodEndTime are invalid."));
}

TEST_F(BlitzPlates, ALevelHasTheMechanicsOfTheNearestEntryAboveZero) {
  BlitzConfig rules;
  // Level 2 falls under entry 0, which does not count. Levels 3 and 7 take entry 3, where the
  // unknown name is skipped, and level 8 has its own empty entry, which hides entry 3.
  rules.screenMechanicNames = {{0, {"Hint"}}, {3, {"Unknown", "HintAllWords"}}, {8, {}}};
  EXPECT_TRUE(rules.GetScreenMechanics(2).empty());
  EXPECT_TRUE(rules.GetScreenMechanics(8).empty());
  for (const int level : {3, 7}) {
    ASSERT_EQ(rules.GetScreenMechanics(level).size(), 1u);
    EXPECT_EQ(rules.GetScreenMechanics(level)[0]->GetName(), "HintAllWords");
  }
}

TEST_F(BlitzPlates, EveryLevelHasEnoughOfThemAndAlmostNoneAsksForAnUnknownWord) {
  for (const int level : {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 18, 30, 500}) {
    plate.Populate(config, level);
    const AlphaPlates eligible = plate.GetEligiblePlates();
    const auto asksTooMuch = [&](const auto& candidate) {
      return std::ranges::any_of(candidate->GetWordsWithMinLength(plate.minSpellLength),
                                 [](const std::string& word) {
                                   return AlphaWordManager::instance().GetWordDifficulty(word) > 0.41f;
                                 });
    };
    EXPECT_GE(eligible.size(), 20u) << level;
    EXPECT_EQ(std::ranges::count_if(eligible, asksTooMuch), 0) << level;
  }
}

TEST_F(BlitzPlates, ARegularPlayerRarelyMeetsOneAgain) {
  std::set<std::string> known;
  int dealt = 0, knownAlready = 0;
  for (int evening = 1; evening <= 20; ++evening) {
    AlphaPlateManager::instance().ResetAllUsedPlates();  // the game was closed
    for (int level = 1; level <= 7; ++level) {
      plate.Populate(config, level);
      // The first ten evenings just fill the set. Of the 70 plates dealt in the other ten, at most
      // 16 may be known, since 70 / 4 is 17 and the bound is strict.
      const bool isNew = known.insert(plate.plateConfig()->letters).second;
      if (evening <= 10) continue;
      ++dealt;
      knownAlready += !isNew;
    }
  }
  EXPECT_LT(knownAlready, dealt / 4);
}

TEST_F(BlitzPlates, NoneComesTwiceUntilAllWereDealt) {
  plate.Populate(config, 1);
  // The plate in play is not among the eligible ones, hence one more.
  const size_t all = plate.GetEligiblePlates().size() + 1;
  std::set<std::string> dealt{plate.plateConfig()->letters};
  for (size_t i = 1; i < all; ++i) {
    if (i % 5 == 0)
      plate.Populate(config, 1);  // the next run
    else
      ASSERT_TRUE(plate.TryRerollPlate());
    dealt.insert(plate.plateConfig()->letters);
    for (const std::string& word : plate.unusedWords()) EXPECT_EQ(word.size(), 3u);
  }
  EXPECT_EQ(dealt.size(), all);

  // With all of them dealt, the next reroll starts the pool again, without the plate now in play.
  EXPECT_TRUE(plate.TryRerollPlate());
  EXPECT_EQ(plate.GetEligiblePlates().size(), all - 1);
}

TEST_F(BlitzPlates, ImpossibleBoundsStopARunFromBeginningButNotFromGoingOn) {
  plate.Populate(config, 1);
  // The entry keeps the config it was populated with, so the new bound applies to the reroll. That
  // one logs and goes on with four letters, whereas Populate reports an error and leaves no plate,
  // not even the former one.
  config->minWordCountInterpolation = std::make_shared<LinearInterpolation>();  // without points: infinite
  plate.SetIndex(2);
  EXPECT_TRUE(plate.TryRerollPlate());
  EXPECT_EQ(plate.letters().size(), 4u);
  EXPECT_TRUE(HasLogged("Cannot get random plate; no eligible plates found."));

  ExpectError("Cannot populate; failed to find plate.");
  plate.Populate(config, 1);
  EXPECT_FALSE(plate.plateConfig());
}
