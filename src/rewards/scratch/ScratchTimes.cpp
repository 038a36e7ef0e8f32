/*
 * Derives the deadlines of a card from one snapshot of times. The later of opened and completed
 * tells which timer runs, the open window or the wait for the next card; the other one reads 0.
 */
#include "rewards/scratch/ScratchTimes.h"

#include "engine/core/Log.h"

int64_t ScratchTimes::GetRemainingOpenTime() const {
  // Opened at 100 with an openPeriod of 50, it gives 20 at 130 and -10 at 160.
  return opened < 1 || completed >= opened ? 0 : opened + openPeriod - now;
}

int64_t ScratchTimes::GetNextClaimTime() const {
  return completed < 1 || opened >= completed ? 0 : completed + closePeriod;
}

int64_t ScratchTimes::GetTimeUntilNextClaim() const {
  const int64_t nextClaim = GetNextClaimTime();
  return nextClaim < 1 ? 0 : nextClaim - now;
}

bool ScratchTimes::MustStartOver() const {
  if (opened < 1) return true;
  // After a payment the player has the wait and then one whole window: completed at 100 with
  // periods of 20 closed and 50 open, it starts over from 170.
  return hasPaid ? now - completed >= openPeriod + closePeriod : GetRemainingOpenTime() < 1;
}

bool ScratchTimes::IsNextCardDue() const {
  return hasPaid && opened < completed && GetTimeUntilNextClaim() < 1;
}

int64_t ScratchTimes::GetNextOpeningOnline() const {
  if (opened < 1) return now;
  if (hasPaid && GetTimeUntilNextClaim() < 1) return completed + closePeriod;
  if (!hasPaid && GetRemainingOpenTime() <= 0) return opened + openPeriod;
  Log::Warning("Cannot get next reward open timer; could not find condition to set timer");
  return 0;
}

int64_t ScratchTimes::GetNextOpeningOffline() const {
  const auto latestWindowSince = [this](int64_t first) -> int64_t {
    // Goes back to the last window start, in whole periods from first: first 100, openPeriod 50
    // and now 230 give 230 - 30 = 200.
    if (openPeriod >= 1) return now - (now - first) % openPeriod;
    Log::Warning("Cannot set time offline; DailyScratchConfig.openPeriod is not set");
    return 0;
  };
  if (opened < 1) return now;
  if (!hasPaid) return GetRemainingOpenTime() < 0 ? latestWindowSince(opened) : 0;
  if (GetTimeUntilNextClaim() > 0) return 0;

  const int64_t due = completed + closePeriod;
  return now - due <= openPeriod ? due : latestWindowSince(due);
}
