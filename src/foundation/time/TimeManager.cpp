/*
 * Server time is kept as a pair: the backend's value, and the device's time when it was set.
 * GetServerTime adds what the device has counted since, and on top the time travel offset from the
 * player save. The timestamps of the save's making and last writing also live there, under keys of
 * their own, and the seconds and days played follow from them. Call SetServerTime before asking
 * for the time.
 */
#include "foundation/time/TimeManager.h"

#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "foundation/device/PlatformUtil.h"
#include "foundation/text/Numbers.h"
#include "foundation/time/TimeUtil.h"
#include "save/session/SessionManager.h"
#include "save/user/UserManager.h"

REGISTER_TYPE(TimeManager)

// Keys in the player save.
static const std::string TIME_TRAVEL = "TimeTravel", CREATED_AT = "CreatedAt", SAVED_AT = "SavedAt";

void TimeManager::Initialize() {
  // A second call must not move startTime, from which the time since the game's start is counted.
  if (initialized) return;
  startTime = TimeUtil::GetDeviceMilliseconds();
  initialized = true;
}

void TimeManager::OnFrame() {
  frameCount = Clock::Frame();
  realtimeSinceStartup = float(Clock::RealTime());
  deltaTime = Clock::Delta();
}

// --- server time

int64_t TimeManager::GetServerTime(bool ignoreTimeTravel) const {
  if (!HasServerTime()) {
    Log::Error("Server time has not been set yet.", this);
    return 0;
  }
  // Set to 1000 while the device read 400, it is 1060 once the device reads 460.
  const int64_t now = m_serverTime + TimeUtil::GetDeviceTime() - m_deviceTimeWhenServerTimeWasSet;
  return ignoreTimeTravel ? now : now + GetTimeTravelDuration();
}

void TimeManager::SetServerTime(int64_t value) {
  m_serverTime = value;
  // Must be taken together with the value; a stale one would count the time before this call
  // twice.
  m_deviceTimeWhenServerTimeWasSet = TimeUtil::GetDeviceTime();
  if (!Quorvane::PlatformUtil::isEditor()) Log::Info("serverTime.set " + std::to_string(value));
}

// --- time travel

int64_t TimeManager::GetTimeTravelDuration() const {
  const auto& users = UserManager::instance();
  return users.HasUser() ? users.GetTimer(TIME_TRAVEL) : 0;  // the time is asked for before there is a save
}

void TimeManager::TimeTravel(int64_t seconds) {
  SetTimeTravelDuration(GetTimeTravelDuration() + seconds);
  // Comes last, so that listeners who ask for the server time get the new one.
  timeTravelEvent();
}

void TimeManager::SetTimeTravelDuration(int64_t seconds) {
  // Replaces the offset, where TimeTravel adds to it.
  UserManager::instance().SetTimer(TIME_TRAVEL, seconds, true);
  SessionManager::instance().SaveUser();
}

// --- the age of the save

int64_t TimeManager::GetGlobalCreatedAtTime() const {
  return UserManager::instance().GetTimer(CREATED_AT);
}

void TimeManager::SetGlobalCreatedAtTime(int64_t value) {
  UserManager::instance().SetTimer(CREATED_AT, value, false);
  // A copy under the same key; the getter reads the timer, which holds the full value.
  UserManager::instance().SetCounter(CREATED_AT, ToInt(double(value)), false);  // counters end in 2038
}

int64_t TimeManager::GetGlobalSavedAtTime() const {
  return UserManager::instance().GetTimer(SAVED_AT);
}

void TimeManager::SetGlobalSavedAtTime(int64_t value) {
  UserManager::instance().SetTimer(SAVED_AT, value, false);
}

int64_t TimeManager::GetSecondsPlayed() const {
  // Time travel counts as time played, so testers can age a save.
  return GetServerTime(false) - GetGlobalCreatedAtTime();
}

int TimeManager::GetDaysPlayed() const {
  // Full spans of 24 hours since the save was made, not calendar days: 86,399 seconds are 0 days.
  return int(GetSecondsPlayed() / TimeUtil::SECONDS_PER_DAY);
}
