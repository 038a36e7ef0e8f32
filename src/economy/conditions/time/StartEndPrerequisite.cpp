/*
 * Reads both dates, passes while the server time lies between them, and forces the result by
 * travelling to the start or just past the end.
 */
#include "economy/conditions/time/StartEndPrerequisite.h"

#include "economy/conditions/time/TimeTravel.h"
#include "engine/core/Describe.h"
#include "foundation/time/TimeHelper.h"
#include "foundation/time/TimeManager.h"

REGISTER_TYPE(StartEndPrerequisite)

constexpr char UNREADABLE[] = "start or end date fields are not valid";

int64_t StartEndPrerequisite::GetStartTimestamp() const {
  return ReadDate(start, "start", m_startTimestamp, UNREADABLE);
}

int64_t StartEndPrerequisite::GetEndTimestamp() const {
  return ReadDate(end, "end", m_endTimestamp, UNREADABLE);
}

int64_t StartEndPrerequisite::GetSecondsRemaining() const {
  const int64_t endTimestamp = GetEndTimestamp();
  // Without a readable end date nothing remains, and the helper is not asked.
  return endTimestamp < 1 ? 0 : TimeHelper::GetTimeRemainingUntilEvent(endTimestamp);
}

// A missing start reads as 0 and leaves the range open at the beginning; it is IsComplete that
// insists on both dates.
bool StartEndPrerequisite::IsWithinStartEndTimestamps(int64_t timestamp) const {
  return GetStartTimestamp() <= timestamp && timestamp <= GetEndTimestamp();
}

bool StartEndPrerequisite::IsComplete() const {
  const bool hasStart = GetStartTimestamp() >= 1;
  const bool hasEnd = GetEndTimestamp() >= 1;  // read in any case, so that both get their warning
  return hasStart && hasEnd;
}

bool StartEndPrerequisite::Holds() const {
  return IsWithinStartEndTimestamps(TimeManager::instance().GetServerTime());
}

bool StartEndPrerequisite::Force(bool passes) {
  // The end still counts as inside, so with an end of 1000 failing aims at 1001.
  TimeTravel::ForwardTo(passes ? GetStartTimestamp() : GetEndTimestamp() + 1);
  return true;
}
