#pragma once

#include <memory>

class UserEventScheduleConfig;

/// A level screen with a rage event's meter.
class IEventMeterTarget {
 public:
  virtual ~IEventMeterTarget() = default;

  virtual const std::shared_ptr<UserEventScheduleConfig>& activeEventSchedule() const = 0;
  virtual void OnMechanicTriggerEffect(float meterDelta) = 0;  ///< a meter cell was collected
};
