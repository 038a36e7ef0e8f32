/*
 * Works out from plain timestamps when a save is due. Setting lastSaveTime and clearing
 * firstUnkeptTime is left to the caller, for no method here does it.
 */
#include "save/session/SaveSchedule.h"

#include <algorithm>

constexpr double LONGEST_UNKEPT = 2.5;  // seconds

void SaveSchedule::Queue(double now) {
  lastSaveQueuedTime = now;
  if (firstUnkeptTime == 0) firstUnkeptTime = now;
}

bool SaveSchedule::IsKeepingDue(double now) const {
  return firstUnkeptTime > 0 && now > firstUnkeptTime + LONGEST_UNKEPT;
}

bool SaveSchedule::TakeDueSave(double now, float queuePeriod, float autoPeriod) {
  // Zero also stands for nothing waiting, so only a negative rest is due. Queued at 10, last saved
  // at 12, with a period of 3: due after 15.
  if (TimeUntilQueueSave(now, queuePeriod) < 0) {
    lastSaveQueuedTime = 0;
    return true;
  }
  if (TimeUntilAutoSave(now, autoPeriod) < 0) {
    // Restarts the automatic period even if no write follows.
    lastAutoSaveTime = now;
    return true;
  }
  return false;
}

double SaveSchedule::TimeSinceLastSave(double now) const {
  return lastSaveTime > 0 ? now - lastSaveTime : 0;
}

double SaveSchedule::TimeUntilQueueSave(double now, float period) const {
  return IsQueued() && period > 0 ? std::max(lastSaveQueuedTime, lastSaveTime) + period - now : 0;
}

double SaveSchedule::TimeUntilAutoSave(double now, float period) const {
  return !IsQueued() && period > 0 ? std::max(lastAutoSaveTime, lastSaveTime) + period - now : 0;
}
