#pragma once

#include <cstdint>
#include <functional>

#include "engine/core/DateTime.h"

/// The clocks, each by its name. Tests drive all of them (see Clock::Drive).
namespace Clock {

float Delta();          ///< game time since the last frame, scaled
float UnscaledDelta();  ///< the same without the time scale
double GameTime();      ///< scaled seconds up to this frame
double UnscaledTime();  ///< unscaled seconds up to this frame
double RealTime();      ///< real seconds since the start; moves on within a frame and while paused
int Frame();            ///< counts the frames

float TimeScale();
void SetTimeScale(float scale);

DateTime Now();  ///< the device's date and time in its own zone
DateTime UtcNow();
DateTime ToLocal(DateTime utc);  ///< what the device's clock shows at that moment, summer time included
int64_t UnixTime();              ///< the device's UTC time in whole seconds since 1970

/// Called once a frame by the game loop with the real seconds that have passed.
void Advance(double seconds);

/// Replaces the device's clocks: real time then moves only through Advance, and by a little with each
/// reading, so that a loop with a time budget ends. `start` is the device's UTC time at that moment.
void Drive(DateTime start, TimeSpan zone = {});
void Release();  ///< back to the device's clocks
/// Moves the driven device clock alone, as a player does in the settings.
void SetUtcNow(DateTime now);

}  // namespace Clock
