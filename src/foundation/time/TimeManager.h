#pragma once

#include <cstdint>

#include "engine/core/Event.h"
#include "foundation/managers/BaseManager.h"

/// Keeps server time, the clock of every timestamp in the game: whole seconds since 1970 (UTC) as the backend
/// counts them. Between synchronisations it runs on the device's clock. Below 1 means "no timestamp".
class TimeManager : public BaseManager<TimeManager> {
 public:
  inline static Event<> timeTravelEvent;

  int64_t startTime = 0;  ///< the device's clock at Initialize, see TimeUtil::GetDeviceMilliseconds
  /// The engine's clocks as they stood in the last frame.
  int frameCount = 0;
  float realtimeSinceStartup = 0, deltaTime = 0;

  void Initialize();
  void OnFrame() override;

  /// 0, and an error in the log, until the first synchronisation: who may run that early asks HasServerTime.
  int64_t GetServerTime(bool ignoreTimeTravel = false) const;
  bool HasServerTime() const { return m_serverTime >= 1; }
  void SetServerTime(int64_t value);

  /// Time travel is an offset for testers. It lives in the player save, and so follows the player around.
  int64_t GetTimeTravelDuration() const;
  void TimeTravel(int64_t seconds);             ///< on from where it is; raises timeTravelEvent
  void SetTimeTravelDuration(int64_t seconds);  ///< raises nothing

  /// When the player's save was made, and last written. Neither setter asks for a save.
  int64_t GetGlobalCreatedAtTime() const;
  void SetGlobalCreatedAtTime(int64_t value);
  int64_t GetGlobalSavedAtTime() const;
  void SetGlobalSavedAtTime(int64_t value);
  int64_t GetSecondsPlayed() const;
  int GetDaysPlayed() const;

  BOOST_DESCRIBE_CLASS(TimeManager, (BaseManager), (), (), ())

 private:
  int64_t m_deviceTimeWhenServerTimeWasSet = 0;
  int64_t m_serverTime = 0;
};
