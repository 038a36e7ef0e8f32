/*
 * Tells a long loop when its time slice is over, by comparing the clock with a deadline that each
 * used-up slice sets anew.
 */
#include "foundation/performance/TargetFrameRateYielder.h"

#include "engine/core/Clock.h"

TargetFrameRateYielder::TargetFrameRateYielder(int targetFrameRate) : targetFrameRate(targetFrameRate) {
  Initialize();
}

void TargetFrameRateYielder::Initialize() {
  // A target of 15 gives slices of about 67 ms. A changed targetFrameRate takes effect only
  // through Initialize.
  secondsPerFrame = 1.0 / targetFrameRate;
  checksSinceLastYield = 0;
  lastCheckTime = Clock::RealTime();
  nextYieldTime = lastCheckTime + secondsPerFrame;
}

bool TargetFrameRateYielder::Check() {
  ++checksSinceLastYield;
  lastCheckTime = Clock::RealTime();
  if (lastCheckTime < nextYieldTime) return false;

  checksSinceLastYield = 0;
  nextYieldTime = lastCheckTime + secondsPerFrame;
  return true;
}
