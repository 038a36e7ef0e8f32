#pragma once

namespace Clock {

/// Real time goes on without a frame, as while the device sleeps between Stage::Pause and Stage::Resume.
void SleepFor(double seconds);

}  // namespace Clock
using Clock::SleepFor;
