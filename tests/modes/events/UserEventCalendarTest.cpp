/*
 * Checks which event the manager activates as time passes, what it keeps in the save, and the
 * rules by which a run advances, fills its meter and falls back. The calendar tests mostly
 * schedule events of their own and move the clock day by day; one goes through the game's own
 * calendar from its first event to its last. The tests of the rules share one endless event and
 * call the helper directly, with no level on the screen.
 */
#include <set>

#include "economy/rewards/RewardHelper.h"
#include "engine/core/Clock.h"
#include "modes/events/EventFixture.h"
#include "save/user/UserModel.h"

namespace Rage = UserEventRageModeHelper;
using testing::ElementsAre;

namespace {

struct EventCalendar : EventFixture {
  static std::vector<std::string> SavedEvents() {
    std::vector<std::string> names;
    for (const auto& [name, model] : User().GetUser()->userEvents) names.push_back(name);
    // Sorted so that the comparisons don't depend on the order in which the save holds its events.
    std::ranges::sort(names);
    return names;
  }
  /// The level.
  static int BestRivalAt(int64_t time, const UserEventScheduleConfig& event) {
    // Moves the clock and leaves it there, since the scores of the rivals grow with time.
    Clock::SetUtcNow(DateTime::FromUnixTime(time));
    // The front row is the best one. Dividing drops the count in the lower digits, so 120,000,037
    // gives level 12.
    return Server().Store().Board(event.GetEventLeaderboardName()).front().StatValue / 10'000'000;
  }
};

TEST_F(EventCalendar, ActivatesTheRunningEventOrElseTheNextOrElseTheLast) {
  const std::string never = R"("prereqs": [ { "$type": "DisabledPrerequisite" } ],)";
  Schedule(During("Late", 8, 12) + During("Early", 5, 9) + During("Barred", 15, 16, never) +
           During("Last", 20, 21));
  Start();
  std::vector<std::string> heard;
  // Added after the start, so that only the changes made by the steps below are heard.
  UserEventManager::onEventScheduleExpiration.Add(
      Calendar(), [&](const auto& schedule) { heard.push_back(schedule->name); });
  UserEventManager::onEventScheduleSwap.Add(Calendar(), [&] { heard.push_back("swap"); });

  // Late and Early overlap on days 8 and 9, and the running Early keeps its place until it ends.
  // Barred is shown as the next event on day 13, but once its day comes its prerequisite fails and
  // Last takes over.
  const struct {
    int day;
    const char *time, *activated;
    bool isOpen;
  } steps[] = {{4, "23:59:50", "Early", false}, {5, "00:00:00", "Early", true},
               {9, "23:59:50", "Early", true},  // though Late has begun, and stands first
               {10, "00:00:00", "Late", true},  {13, "00:00:00", "Barred", false},
               {15, "12:00:00", "Last", false}, {30, "12:00:00", "Last", false}};
  for (const auto& [day, time, activated, isOpen] : steps) {
    SCOPED_TRACE(day);
    GoToDay(day, time);
    EXPECT_EQ(Activated(), activated);
    EXPECT_EQ(Calendar().HasActivatedEvent(), isOpen);
    EXPECT_EQ(ReadCondition(R"(HasEligibleEventPrerequisite "has": true)")->Check(), isOpen);
    EXPECT_EQ(ReadCondition(R"(ActivatedTemplateFilePrerequisite "templateFile": "Rules", "activated": true)")
                  ->Check(),
              isOpen);
  }
  // The expiration names the event that takes over, not the one that ended, and the swap follows
  // it. Last has no successor, so its own end on day 22 is not heard.
  EXPECT_THAT(heard, ElementsAre("Late", "swap", "Barred", "swap", "Last", "swap"));

  heard.clear();
  GameManager::instance().StartRoutine(GameManager::instance().SoftRestart());
  GoToDay(30, "13:00:00");
  EXPECT_THAT(heard, ElementsAre("Last"));
  Relaunch();
  EXPECT_EQ(Activated(), "Last");
}

TEST_F(EventCalendar, TheFeaturesConditionsHideOnlyWhatIsNotRunning) {
  // The second Twin runs from day 1 to 30 but is dropped for its name. The prerequisite here
  // belongs to the whole calendar and not to one event.
  Schedule(During("Twin", 5, 6) + During("Twin", 1, 30),
           R"("prereqs": [ { "$type": "DisabledPrerequisite" } ],)");
  Start();
  EXPECT_TRUE(HasLogged("Cannot add scheduled event; Twin is duplicated"));
  GoToDay(2);
  // The Twin that was kept starts on day 5. With the feature's condition unmet it is not announced
  // as the next event, yet on day 5 it runs all the same.
  EXPECT_EQ(Activated(), "");
  GoToDay(5);
  EXPECT_EQ(Activated(), "Twin");
}

TEST_F(EventCalendar, DropsTheProgressOfEventsLongOverOrGone) {
  Schedule(During("Old", 2, 3) + During("Recent1", 4, 5) + During("Recent2", 6, 7) + During("Recent3", 8, 9) +
           Always("Standing"));
  Start();
  // Another device has begun Newer, of which this one's calendar doesn't know.
  for (const char* name : {"Gone", "Old", "Recent1", "Recent2", "Recent3", "Standing", "Newer"})
    Rage::GetLevelModel(name, true)->currentLevel = 4;
  // Old ended ten and a half days before this noon, just over the prunePeriod of ten days; Recent1
  // ended eight and a half days before and stays.
  GoToDay(14);
  Save();
  Relaunch();
  EXPECT_THAT(SavedEvents(), ElementsAre("Newer", "Recent1", "Recent2", "Recent3", "Standing"));
  EXPECT_EQ(Run().currentLevel, 4);
  // Old still counts as expired although its progress is gone. Standing has no end and is not
  // among the four.
  EXPECT_EQ(Calendar().GetExpiredScheduleConfigs().size(), 4u);
}

TEST_F(EventCalendar, AMissingCalendarSwitchesEventsOffAndLosesNothing) {
  Schedule("");
  Start();
  Rage::GetLevelModel("Kites", true)->currentLevel = 4;
  Save();
  Relaunch();
  // Kites is unknown to an empty calendar, yet its progress must survive, or one failed download
  // would cost players their runs.
  EXPECT_THAT(SavedEvents(), ElementsAre("Kites"));
  EXPECT_FALSE(Calendar().HasEligibleEvent() || Calendar().activatedSchedule());
}

TEST_F(EventCalendar, HavingPlayedHoldsForOneEventOnly) {
  Schedule(During("First", 2, 3) + During("Second", 5, 6) + During("Third", 8, 9));
  Start();
  GoToDay(2);
  // Called for its side effect: it creates the run in the save.
  Run();
  Calendar().SetEventPlayedFlag(true);
  Relaunch();
  EXPECT_TRUE(Calendar().GetEventPlayedFlag());
  GoToDay(5);
  EXPECT_FALSE(Calendar().GetEventPlayedFlag());

  Calendar().SetEventPlayedFlag(true);
  stage.Quit();
  // From day 5 to day 8, so the change from Second to Third happens while the game is closed.
  SkipSeconds(3 * 86400);
  Start();
  EXPECT_FALSE(Calendar().GetEventPlayedFlag());
}

TEST_F(EventCalendar, TheGamesOwnTakesTurnsFromThursdayToMondayAndNeverRunsOut) {
  Start();
  std::set<int> boards;
  std::string lastTheme;
  for (const auto& schedule : Calendar().GetScheduleConfigs()) {
    SCOPED_TRACE(schedule->name);
    // Two events on one board would mix their scores, so each index may occur only once.
    EXPECT_TRUE(boards.insert(schedule->eventLeaderboardIndex).second);
    EXPECT_NE(schedule->GetTemplateTheme(), lastTheme);
    lastTheme = schedule->GetTemplateTheme();
    EXPECT_EQ(Rage::GetEventMilestoneRewards(schedule).size(), 5u);
    EXPECT_EQ(Rage::GetLevelMeterMechanicPlacementProbability(schedule, 1), 1) << "Quill speaks of them";
    EXPECT_LT(Rage::GetLevelMeterMechanicPlacementProbability(schedule, 2), 0.7f);
    // A run that goes on from a checkpoint doesn't earn the milestones anew: for ever would be too long.
    EXPECT_EQ(Rage::GetCheckpointInterval(schedule) > 0, schedule->startEnd != nullptr);
    if (!schedule->startEnd) continue;
    EXPECT_EQ(DateTime::FromUnixTime(schedule->GetStartTimestamp()).Weekday(), DayOfWeek::Thursday);
    // The end is the last second that belongs to the event, hence the 1 that makes five full days.
    EXPECT_EQ(schedule->GetEndTimestamp() + 1 - schedule->GetStartTimestamp(), 5 * 86400);
    EXPECT_LE(BestRivalAt(schedule->GetStartTimestamp() + 3600, *schedule), 4) << "who has just begun";
    // The best rival has to climb from level 4 at most in the first hour to level 35 at least by
    // the end, so the race stays open for the whole event.
    EXPECT_GE(BestRivalAt(schedule->GetEndTimestamp(), *schedule), 35);
  }
  // The last event with dates gives way to the endless one at midnight, with no gap between them.
  for (const auto& [time, name] :
       {std::pair{"2028-11-27 23:59:00", "Kites_2028-11-23"}, {"2028-11-28 00:00:00", "Standing"}}) {
    Events::SetTime(time);
    stage.Wait(1.1f);
    EXPECT_EQ(Activated(), name);
    EXPECT_TRUE(Calendar().HasActivatedEvent());
  }
}

// --- the rules of a run

struct RageRules : EventFixture {
  RageRules() {
    Schedule(Always("Standing"));
    Start();
    // An event without dates runs at once, so no test here has to move the clock first.
    event = Calendar().activatedSchedule();
  }
  UserEventManager::Schedule event;
};

TEST_F(RageRules, CurvesAndMeter) {
  for (const auto& [level, penalty] :
       {std::pair{0, 10}, {1, 10}, {5, 10}, {6, 20}, {9, 20}, {10, 30}, {50, 30}})
    EXPECT_EQ(Rage::GetMeterPenalty(event, level), penalty) << level;

  Run().accumulatedMeterValue = 3;
  // 3 - 5 stops at 0. Upwards there is no such stop: 105 stays above the meter's 100 and counts as
  // full.
  EXPECT_EQ(Rage::ModifyAndGetMeterLevel(event, -5), 0);
  EXPECT_EQ(Rage::ModifyAndGetMeterLevel(event, 105), 105);
  EXPECT_TRUE(Rage::IsMeterFull(event));

  // A curve with a single point and a mechanic that is missing altogether both give 0 and must not
  // crash.
  const auto broken = ReadJson<UserEventRageTemplateConfig>(R"({ "penalties": { "points": [[1, 10]] } })");
  EXPECT_EQ(broken->GetLevelPenalty(1), 0);
  EXPECT_EQ(broken->GetLevelMeterMechanicAmount(1), 0);
}

TEST_F(RageRules, AnAdvanceAndAResetKeepWhatWasAchieved) {
  const auto state = [] {
    const auto& run = Run();
    // The meter is cast because the vector takes its type from its elements, which all have to be
    // int.
    return std::vector{
        run.currentLevel,   run.maxLevelReached, run.totalLevelCompleted,        run.checkpointLevel,
        run.milestoneLevel, run.mechanicsCount,  int(run.accumulatedMeterValue), run.hintsUsed};
  };
  Calendar().GetUserEventModel("Standing", true)->levelModel = ReadJson<UserEventRageModeLevelModel>(
      R"({ "currentLevel": 7, "maxLevelReached": 9, "totalLevelCompleted": 11, "checkpointLevel": 5,
           "milestoneLevel": 6, "mechanicsCount": 30, "accumulatedMeterValue": 80, "hintsUsed": 2 })");
  int records = 0;
  const auto advance = [&] {
    Rage::ModifyEventModelLevel(
        event, [&](const auto&) { ++records; }, +1);
  };

  advance();
  // Only the level, the completed count and the hints change. Level 8 is below the 9 reached
  // before, so the callback stays silent.
  EXPECT_THAT(state(), ElementsAre(8, 9, 12, 5, 6, 30, 80, 0));
  EXPECT_EQ(records, 0);
  advance();
  advance();
  // The steps to 9 and 10 call back twice between them, so drawing level with the highest level is
  // enough.
  EXPECT_EQ(records, 2);
  Rage::ResetModelToLastCheckpoint(event);
  // Falling back to checkpoint 5 empties the meter, but the highest level, the 14 completed
  // levels, the milestone and the mechanics stay.
  EXPECT_THAT(state(), ElementsAre(5, 10, 14, 5, 6, 30, 0, 0));
}

TEST_F(RageRules, CheckpointsAndMilestonesLieAhead) {
  Run().checkpointLevel = Run().maxLevelReached = Run().milestoneLevel = 10;
  for (const int level : {5, 10, 14, 15})
    EXPECT_EQ(Rage::IsCheckpointLevel(event, level), level == 15) << level;
  // An interval of 0 switches checkpoints off and must not be divided by.
  Rage::GetTemplateConfig("Standing")->checkPointLevelInterval = 0;
  EXPECT_FALSE(Rage::IsCheckpointLevel(event, 15));

  for (const int level : {10, 19, 20})
    EXPECT_EQ(Rage::GetMilestoneRewardSetConfig(event, level) != nullptr, level == 20) << level;
  EXPECT_EQ(Rage::GetNextMilestoneLevel(event), 20);
  Run().maxLevelReached = 25;
  // 25 lies beyond the last milestone at 20, and 0 says that none is left.
  EXPECT_EQ(Rage::GetNextMilestoneLevel(event), 0);
}

}  // namespace
