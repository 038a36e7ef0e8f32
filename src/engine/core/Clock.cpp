/*
 * Keeps frame times, which stand still between calls of Advance, and the device's time, which is
 * read anew at each call. While g_driven is set, it takes the place of the steady clock, the
 * system clock and the time zone. Now and UnixTime build on UtcNow and so follow it too.
 */
#include "engine/core/Clock.h"

#include <chrono>
#include <cmath>
#include <ctime>
#include <optional>

namespace Clock {

namespace {

using Steady = std::chrono::steady_clock;

const Steady::time_point START = Steady::now();
// A loop with a budget of 2 ms ends after about 200 readings.
constexpr double READING = 1e-5;  // by how much a driven clock moves with each reading

float g_delta = 0, g_unscaledDelta = 0, g_scale = 1;
double g_gameTime = 0, g_unscaledTime = 0;
int g_frame = 0;

struct Driven {
  // The UTC time at which realTime would be 0; the driven date is this plus realTime.
  DateTime utcAtZero;
  TimeSpan zone;
  double realTime;
};
std::optional<Driven> g_driven;

}  // namespace

float Delta() {
  return g_delta;
}
float UnscaledDelta() {
  return g_unscaledDelta;
}
double GameTime() {
  return g_gameTime;
}
double UnscaledTime() {
  return g_unscaledTime;
}
int Frame() {
  return g_frame;
}
float TimeScale() {
  return g_scale;
}
void SetTimeScale(float scale) {
  g_scale = scale;
}

double RealTime() {
  if (g_driven) return g_driven->realTime += READING;
  return std::chrono::duration<double>(Steady::now() - START).count();
}

DateTime UtcNow() {
  if (g_driven) return g_driven->utcAtZero + TimeSpan::Seconds(g_driven->realTime);
  const auto now = std::chrono::system_clock::now().time_since_epoch();
  const int64_t microseconds = std::chrono::duration_cast<std::chrono::microseconds>(now).count();
  return DateTime::FromUnixTime(0) + TimeSpan{microseconds};
}

DateTime Now() {
  return ToLocal(UtcNow());
}

DateTime ToLocal(DateTime utc) {
  if (g_driven) return utc + g_driven->zone;
  // Whole seconds suffice to look up the zone's offset; the fraction stays in utc.
  const std::time_t seconds = utc.ToUnixTime();
  std::tm local{};
  localtime_r(&seconds, &local);
  return utc + TimeSpan::Seconds(double(local.tm_gmtoff));
}

int64_t UnixTime() {
  return UtcNow().ToUnixTime();
}

// A scale of 0.5 turns 0.02 seconds into a Delta of 0.01; real and unscaled time still move by
// 0.02.
void Advance(double seconds) {
  if (g_driven) g_driven->realTime += seconds;
  g_unscaledDelta = float(seconds);
  g_delta = float(seconds * g_scale);
  g_unscaledTime += seconds;
  g_gameTime += seconds * g_scale;
  ++g_frame;
}

void Drive(DateTime start, TimeSpan zone) {
  // Driving anew rounds up, so that driven real time does not run backwards: 12.3 becomes 13, and
  // the date at zero is start less 13 seconds.
  const double now = g_driven ? std::ceil(g_driven->realTime) : 1;  // however long the start has taken
  g_driven = Driven{start - TimeSpan::Seconds(now), zone, now};
}

void Release() {
  g_driven.reset();
}

void SetUtcNow(DateTime now) {
  // Shifts only the date at zero, so RealTime shows no jump.
  if (g_driven) g_driven->utcAtZero = now - TimeSpan::Seconds(g_driven->realTime);
}

}  // namespace Clock
