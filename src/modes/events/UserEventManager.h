#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Value.h"
#include "foundation/managers/BaseManager.h"
#include "foundation/time/Pace.h"
#include "modes/events/BaseUserEventTemplateConfig.h"
#include "modes/events/UserEventModel.h"
#include "modes/events/UserEventScheduleConfig.h"

/// The calendar of events, and the player's progress in them. One schedule is "activated": it is the one that
/// the home screen shows and the event screen plays. That is the running event; between two events the next
/// one, for its countdown; and after all of them the last. A schedule is "eligible" while it can be played.
class UserEventManager : public BaseManager<UserEventManager> {
 public:
  using Schedule = std::shared_ptr<UserEventScheduleConfig>;
  using UserEventScheduleDelegate = Event<const Schedule&>;
  using VoidDelegate = Event<>;

  static constexpr const char* FEATURE_LOCK_NAME = "EventMode";
  static constexpr const char* ACTIVE_EVENT_PLAYED = "ActiveEventPlayed";
  static constexpr float UPDATE_INTERVAL = 1;  ///< seconds between two looks at the calendar

  /// At each start and restart, and whenever another schedule is activated: with that one, or none.
  inline static UserEventScheduleDelegate onEventScheduleExpiration;
  inline static VoidDelegate onEventScheduleSwap;  ///< follows it, but only for a change
  inline static UserEventScheduleDelegate onEventLevelQuit;

  std::shared_ptr<UserEventsConfig> config;  ///< none switches the feature off

  Routine PreInitialize();
  Routine Initialize();
  Routine Reset(bool initialize);
  void OnFrame() override;

  std::shared_ptr<UserEventsConfig> Getconfig() const;  ///< with a warning when there is none
  bool IsEnabled() const;
  bool IsReady() const { return initialized && IsEnabled(); }

  // --- the calendar; where several schedules would do, it is the first of the document
  std::vector<Schedule> GetScheduleConfigs() const;
  Schedule GetScheduleConfig(const std::string& scheduleName) const;  ///< warns of an unknown name
  Schedule GetNextEventScheduledToStart() const;
  Schedule GetNextEventScheduledToEnd() const;
  Schedule GetLastExpiredScheduleConfig() const;
  std::vector<Schedule> GetExpiredScheduleConfigs() const;

  // --- what can be played; the feature's own conditions are not asked
  static bool IsEventEligible(const Schedule& schedule);
  bool CanActivateEvent(const std::string& scheduleName) const;
  Schedule GetEligibleScheduleConfig() const;
  bool HasEligibleEvent() const { return GetEligibleScheduleConfig() != nullptr; }
  std::string GetEligibleScheduleName() const;
  std::string GetEligibleEventTemplateFileName() const;

  // --- the activated schedule
  const Schedule& activatedSchedule() const { return m_activatedSchedule; }
  bool HasActivatedEvent() const { return IsEventEligible(m_activatedSchedule); }
  std::string GetActivatedScheduleName() const;
  std::string GetActivatedTemplateTheme() const;
  /// Names the event in an analytics row, while it can be played.
  void AddActivatedEventToContext(ValueMap& context) const;
  /// True when another one is activated now.
  bool TrySetNextScheduledEvent();

  /// None when the schedule or its template is missing, or the template is of another class.
  template <class T>
  std::shared_ptr<T> GetEventTemplateConfig(const std::string& eventScheduleName) const {
    const Schedule schedule = GetScheduleConfig(eventScheduleName);
    return schedule ? std::dynamic_pointer_cast<T>(schedule->GetTemplateConfig()) : nullptr;
  }

  // --- the player's progress
  /// Null without a save.
  OrderedMap<std::string, std::shared_ptr<UserEventModel>>* GetUserEventModels() const;
  std::shared_ptr<UserEventModel> GetUserEventModel(const std::string& eventScheduleName,
                                                    bool createIfEmpty) const;
  template <class T>
  std::shared_ptr<T> GetLevelModel(const std::string& eventScheduleName, bool createIfEmpty) const {
    const auto event = GetLevelModelHolder(eventScheduleName, createIfEmpty);
    if (!event) return nullptr;
    if (!event->levelModel && createIfEmpty) event->levelModel = std::make_shared<T>();
    return std::dynamic_pointer_cast<T>(event->levelModel);
  }
  /// Drops that of events which are long over, or no longer in the calendar. Queues no save.
  void PruneUserEventModels();

  /// Whether the player has been in the activated event, and needs no reminder.
  bool GetEventPlayedFlag() const;
  void SetEventPlayedFlag(bool value);
  void ProcessLevelEnd(const Schedule& eventScheduleConfig) { onEventLevelQuit(eventScheduleConfig); }

  BOOST_DESCRIBE_CLASS(UserEventManager, (BaseManager), (PreInitialize, Initialize, Reset), (), ())

 private:
  void AddSchedule(const Schedule& schedule);
  Schedule ChooseSchedule() const;
  Schedule FindNearest(int64_t (*secondsAway)(const UserEventScheduleConfig&)) const;
  void ForgetPlayOfEarlierEvent();
  std::shared_ptr<UserEventModel> GetLevelModelHolder(const std::string& eventScheduleName,
                                                      bool createIfEmpty) const;

  OrderedMap<std::string, Schedule> m_scheduleConfigsByName;
  Schedule m_activatedSchedule;
  Pace m_pace{UPDATE_INTERVAL};
};
