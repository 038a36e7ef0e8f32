/*
 * Gives the event tests a short calendar whose dates, rules and boards they can count on. A test
 * joins the entries made by During and Always into one string and hands it to Schedule before
 * Start, then moves the clock with GoToDay or starts the game anew with Relaunch. Calendar,
 * Activated and Run ask the game afresh at each call, so they follow the activated event as it
 * changes.
 */
#pragma once

#include <fmt/format.h>

#include "modes/ModeFixture.h"
#include "modes/events/Events.h"
#include "modes/events/UserEventManager.h"
#include "modes/events/rage/UserEventRageModeHelper.h"

/// A calendar of the test's own, whose events are played by simple rules.
class EventFixture : public ModeFixture {
 protected:
  static constexpr char RULES[] = R"({
    "$type": "UserEventRageTemplateConfig", "theme": "Kites", "items": ["HintAllWords"], "meterValue": 100,
    "difficulty": { "points": [[1, 0], [2, 0]] },
    "penalties": { "points": [[1, 10], [5, 20], [10, 30]] },
    "mechanic": { "amounts": { "points": [[1, -30], [2, -30]] }, "placementProbabilities": { "points": [[1, 1], [2, 1]] } },
    "checkPointLevelInterval": 5,
    "checkpointCost": { "$type": "ResourceCost", "resourceName": "Premium", "amount": 40 },
    "extendAmountCosts": [ { "amount": -30, "cost": { "$type": "ResourceCost", "resourceName": "Premium", "amount": 25 } } ],
    "milestoneRewardSetNames": { "5": "EventMilestone1", "10": "EventMilestone2", "20": "EventMilestone3" } })";

  /// From the first of these days of January 2026 until the last is over. Its board has the first day's
  /// number.
  static std::string During(const std::string& name, int firstDay, int lastDay,
                            const std::string& more = "") {
    // The end is the last second of its day, so days 2 to 3 make 48 hours on board 2. The entry
    // closes with a comma, so that entries can simply be strung together.
    return fmt::format(R"({{ "name": "{}", "templateFile": "Rules", "eventLeaderboardIndex": {}, {}
      "startEnd": {{ "start": "2026-01-{:02} 00:00:00", "end": "2026-01-{:02} 23:59:59" }} }},)",
                       name, firstDay, more, firstDay, lastDay);
  }
  static std::string Always(const std::string& name) {
    return fmt::format(R"({{ "name": "{}", "templateFile": "Rules", "eventLeaderboardIndex": 99 }},)", name);
  }

  EventFixture() {
    stage.Provide("data/config/user_events/Rules.json", RULES);
    stage.Provide("data/config/GrantsConfig.json", "{}");
  }

  // The default keeps progress for ten days, in seconds. An argument replaces it and has to bring
  // its own closing comma.
  void Schedule(const std::string& schedules, const std::string& more = R"("prunePeriod": 864000,)") {
    stage.Provide("data/config/UserEventsConfig.json", "{" + more + R"( "schedules": [)" + schedules + "] }");
  }
  /// Until the manager has looked at the calendar.
  void GoToDay(int day, const char* time = "12:00:00") {
    Events::SetTime(fmt::format("2026-01-{:02} {}", day, time));
    stage.Wait(1.1f);
    Settle();
  }
  void Relaunch() {
    stage.Quit();
    Start();
  }

  static UserEventManager& Calendar() { return UserEventManager::instance(); }
  static std::string Activated() { return Calendar().GetActivatedScheduleName(); }
  // The pointer is dropped at once and the save keeps the run alive, so take the reference anew
  // after a relaunch.
  static UserEventRageModeLevelModel& Run() { return *Events::Run(); }
};
