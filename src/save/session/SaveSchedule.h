#pragma once

/// When the player save is due to be written. Times are real seconds since the start, 0 for never; a period
/// of 0 turns its kind of save off.
class SaveSchedule {
 public:
  double lastSaveTime = 0;  ///< when the last write began
  double lastAutoSaveTime = 0;
  double lastSaveQueuedTime = 0;  ///< of the latest request that waits; each new one moves it on
  double firstUnkeptTime = 0;     ///< of the earliest request whose change is not on the device's disk yet

  void Queue(double now);
  /// Changes that never come to rest put the write off for ever; the device's copy does not wait for it.
  bool IsKeepingDue(double now) const;
  bool IsQueued() const { return lastSaveQueuedTime > 0; }

  /// Whether a write is to begin now: the queued one after a quiet period, else the automatic one. It gives
  /// true once for each.
  bool TakeDueSave(double now, float queuePeriod, float autoPeriod);

  double TimeSinceLastSave(double now) const;
  double TimeUntilQueueSave(double now, float period) const;  ///< 0 while none is queued
  double TimeUntilAutoSave(double now, float period) const;   ///< 0 while one is queued
};
