/*
 * Answers questions about a rage event and changes the player's run in it. RulesOf and ProgressIn
 * replace a missing template or run with shared default objects, which spares the inline readers
 * in the header their null checks. Functions that change the run, or need to know that it exists,
 * use GetRun and handle null themselves. A level change or a reset puts a new model into the event
 * model, so a Run fetched before such a call no longer is the stored one.
 */
#include "modes/events/rage/UserEventRageModeHelper.h"

#include <algorithm>

#include "economy/rewards/RewardHelper.h"
#include "modes/events/UserEventManager.h"

namespace UserEventRageModeHelper {

namespace {

// Starts from a new model and copies only the achievements and the meter, so the crossword, the
// hints used and the play time fall back to their defaults. A new field that has to survive a
// level change must be copied here as well.
Run CarryOver(const UserEventRageModeLevelModel& run, int newLevel, bool resetMeter) {
  const Run next = std::make_shared<UserEventRageModeLevelModel>();
  next->currentLevel = newLevel;
  // Going back must not cost the record: a run that reached 12 and returns to 10 still has 12
  // here.
  next->maxLevelReached = std::max(run.maxLevelReached, newLevel);
  next->checkpointLevel = run.checkpointLevel;
  next->milestoneLevel = run.milestoneLevel;
  next->mechanicsCount = run.mechanicsCount;
  next->totalLevelCompleted = run.totalLevelCompleted;
  next->accumulatedMeterValue = resetMeter ? 0 : run.accumulatedMeterValue;
  next->maxMeterValue = run.maxMeterValue;
  return next;
}

}  // namespace

std::shared_ptr<UserEventRageTemplateConfig> GetTemplateConfig(const std::string& eventScheduleName) {
  return UserEventManager::instance().GetEventTemplateConfig<UserEventRageTemplateConfig>(eventScheduleName);
}

Run GetLevelModel(const std::string& eventScheduleName, bool createIfEmpty) {
  return UserEventManager::instance().GetLevelModel<UserEventRageModeLevelModel>(eventScheduleName,
                                                                                 createIfEmpty);
}

Run GetRun(const Schedule& schedule) {
  return schedule ? GetLevelModel(schedule->name, /*createIfEmpty=*/false) : nullptr;
}

std::shared_ptr<const UserEventRageTemplateConfig> RulesOf(const Schedule& schedule) {
  // One object, made on first use, serves all callers that lack rules; it is handed out as const
  // because a write would reach all of them.
  static const auto none = [] {
    auto rules = std::make_shared<UserEventRageTemplateConfig>();
    // Missing rules must name no cost at all.
    rules->checkpointCost = nullptr;
    return rules;
  }();
  const auto rules = schedule ? GetTemplateConfig(schedule->name) : nullptr;
  return rules ? rules : none;
}

std::shared_ptr<const UserEventRageModeLevelModel> ProgressIn(const Schedule& schedule) {
  static const auto none = [] {
    auto run = std::make_shared<UserEventRageModeLevelModel>();
    // A new model has 1 in both fields, but a missing run has to read as level 0.
    run->currentLevel = run->checkpointLevel = 0;
    return run;
  }();
  const Run run = GetRun(schedule);
  return run ? run : none;
}

// --- the meter

bool IsMeterFull(const Schedule& schedule) {
  const Run run = GetRun(schedule);
  return run && run->accumulatedMeterValue >= GetMaxMeterValue(schedule);
}

void FollowMaxMeterValue(const Schedule& schedule) {
  const Run run = GetRun(schedule);
  // Keeps the meter equally full when the maximum changes: 30 of 60 becomes 50 of 100. The
  // exchange stores the new maximum and returns the old one. An old value of 0, as in a new run,
  // can't serve as a divisor, so the meter is then left alone; a missing run ends up there too.
  const float before = run ? std::exchange(run->maxMeterValue, GetMaxMeterValue(schedule)) : 0;
  if (before > 0) run->accumulatedMeterValue *= run->maxMeterValue / before;
}

float ModifyAndGetMeterLevel(const Schedule& schedule, float delta) {
  const Run run = GetRun(schedule);
  if (!run) return 0;
  run->ModifyMeter(delta);
  return run->accumulatedMeterValue;
}

// --- levels

bool HasWonALevel(const Schedule& schedule) {
  const auto event = schedule ? UserEventManager::instance().GetUserEventModel(schedule->name,
                                                                               /*createIfEmpty=*/false)
                              : nullptr;
  // The best score lies in the event model and so still tells of a run that was lost; the
  // completed count covers the present run before a score was kept.
  return event && (event->bestScore > 0 || ProgressIn(schedule)->totalLevelCompleted > 0);
}

void ModifyEventModelLevel(const Schedule& schedule,
                           const std::function<void(const Schedule&)>& onEventModelMaxLevelUpdated,
                           int delta) {
  const std::string cannot = "Cannot update event level value; ";
  if (!schedule) return Log::Warning(cannot + "eventScheduleConfig is not set");
  if (!UserEventManager::instance().GetUserEventModel(schedule->name, /*createIfEmpty=*/true))
    return Log::Warning(cannot + "userEventModel is not set for schedule " + schedule->name);
  const Run run = GetRun(schedule);
  if (!run)
    return Log::Warning(
        cannot + "eventRageLevel is not set or is not of type UserEventRageModeLevelModel for schedule " +
        schedule->name);

  // The old model is advanced first, which updates its highest level and completed count, and the
  // new one then takes over those values. In the other order the stored run would miss them.
  const int level = run->ModifyAndGetCurrentLevel(delta);
  const Run next = ResetModelToLevel(schedule->name, run, level, /*resetMeter=*/false);
  // From level 4 with a highest of 4, a delta of 1 makes both 5 and the callback is called; with a
  // highest of 7 it is not. Equality is enough, so reaching the old record again calls it too. A
  // refused reset gives null and no call.
  if (onEventModelMaxLevelUpdated && next && next->maxLevelReached == level)
    onEventModelMaxLevelUpdated(schedule);
}

Run ResetModelToLevel(const std::string& eventScheduleName, const Run& currentEventRageLevelModel,
                      int newLevel, bool resetMeter) {
  const auto refuse = [](const std::string& reason) {
    Log::Warning("Cannot reset to new level; " + reason);
    return nullptr;
  };
  if (eventScheduleName.empty()) return nullptr;
  if (newLevel < 0) return refuse("newLevel has invalid value : " + std::to_string(newLevel));
  const auto event =
      UserEventManager::instance().GetUserEventModel(eventScheduleName, /*createIfEmpty=*/true);
  if (!event) return refuse("userEventModel is not set");

  // Without a run to carry over, newLevel and resetMeter go unused: the model starts from its
  // defaults, at level 1 with an empty meter.
  const Run next = currentEventRageLevelModel ? CarryOver(*currentEventRageLevelModel, newLevel, resetMeter)
                                              : std::make_shared<UserEventRageModeLevelModel>();
  event->levelModel = next;
  return next;
}

// --- checkpoints

bool IsCheckpointLevel(const Schedule& schedule, int level) {
  const Run run = GetRun(schedule);
  const int interval = GetCheckpointInterval(schedule);
  // With an interval of 5 and the checkpoint at 5, level 10 qualifies, but 5 and 7 do not. The
  // interval is tested before the remainder, which would otherwise divide by zero.
  return run && run->checkpointLevel < level && interval > 0 && level % interval == 0;
}

void ResetModelToLastCheckpoint(const Schedule& schedule) {
  const std::string cannot = "Cannot reset event cross level model; ";
  if (!schedule) return Log::Warning(cannot + "eventScheduleConfig is not set");
  if (schedule->name.empty()) return Log::Warning(cannot + "event schedule name is not set");
  const Run run = GetRun(schedule);
  // Only the level and the meter go back, as CarryOver keeps the achievements. Without a run this
  // stores a new one at level 1.
  ResetModelToLevel(schedule->name, run, run ? std::max(1, run->GetCheckpointLevel()) : 1,
                    /*resetMeter=*/true);
}

// --- milestones

bool HasMilestoneGranted(const Schedule& schedule, int level) {
  const Run run = GetRun(schedule);
  // One number stands for every milestone up to it: with milestoneLevel 20, levels 10 and 20 count
  // as granted and 30 does not.
  return run && run->milestoneLevel >= level;
}

std::shared_ptr<RewardSetConfig> GetMilestoneRewardSetConfig(const Schedule& schedule, int level) {
  // Without a run HasMilestoneGranted is false, so the run is tested separately to keep rewards
  // from being offered to a player who has none.
  if (!GetRun(schedule) || HasMilestoneGranted(schedule, level)) return nullptr;
  const std::string name = GetMilestoneRewardSetName(schedule, level);
  return name.empty() ? nullptr : RewardHelper::GetRewardSetConfig(name);
}

std::map<int, Rewards> GetEventMilestoneRewards(const Schedule& schedule) {
  if (!schedule) Log::Warning("Cannot get milestone rewards; eventScheduleConfig is not set");
  const auto rules = RulesOf(schedule);
  std::map<int, Rewards> milestones;
  // A missing schedule has only caused a warning, as RulesOf still gives rules to go through.
  // Names without a reward set are left out, so the map may have fewer levels than the template
  // lists.
  for (const auto& [level, name] : rules->milestoneRewardSetNames)
    if (const auto set = RewardHelper::GetRewardSetConfig(name)) milestones[level] = set->rewards;
  return milestones;
}

}  // namespace UserEventRageModeHelper
