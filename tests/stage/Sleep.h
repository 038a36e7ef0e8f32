#pragma once

#include "engine/core/Clock.h"

/// Real time goes on without a frame, as while the device sleeps between Stage::Pause and Stage::Resume. Each
/// reading moves a driven clock on a little.
inline void SleepFor(double seconds) {
  for (const double end = Clock::RealTime() + seconds; Clock::RealTime() < end;)
    ;
}
