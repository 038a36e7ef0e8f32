/*
 * Sets the target frame rate on mobile platforms and keeps two measurements of the real one.
 * OnFrame feeds both: a running total for the average, and a count that a routine takes away each
 * second to find the minimum. PreInitialize clears the counts and starts that routine;
 * InitializeTracking later sends both figures to analytics. Timing samples are separate and share
 * only the class.
 */
#include "foundation/performance/PerformanceManager.h"

#include <fmt/format.h>

#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/system/Device.h"
#include "foundation/config/EnvironmentManager.h"
#include "foundation/device/LocalPrefsManager.h"
#include "foundation/device/PlatformUtil.h"
#include "foundation/performance/QualitySettingsHelper.h"
#include "foundation/startup/GameManager.h"
#include "foundation/text/StringUtil.h"
#include "save/analytics/AnalyticsHelper.h"

REGISTER_TYPE(PerformanceManager)

static constexpr int LOW_END_FRAME_RATE = 15, LOW_POWER_FRAME_RATE = 30, NORMAL_FRAME_RATE = 45;

Routine PerformanceManager::PreInitialize() {
  m_timeChunk = 0;
  m_frameCount = m_secondFrameCount = 0;
  UpdateFPS();
  StartRoutine(CheckEverySecond());
  co_await NextFrame();
}

void PerformanceManager::UpdateFPS() {
  if (!Quorvane::PlatformUtil::isMobile()) return;
  // The low-end tier is tested first and wins over the player's choice: such a device aims at 15
  // even when low power mode is off.
  if (Quorvane::QualitySettingsHelper::IsLowEndDevice())
    return Device::SetTargetFrameRate(LOW_END_FRAME_RATE);
  Device::SetTargetFrameRate(LocalPrefsManager::instance().lowPowerMode() ? LOW_POWER_FRAME_RATE
                                                                          : NORMAL_FRAME_RATE);
}

// --- counting frames

void PerformanceManager::OnFrame() {
  if (!ValidFrameCount()) return;
  // Counted before the readiness test, so this count includes start-up frames, unlike the average;
  // UpdateSecond throws the first batch away.
  ++m_secondFrameCount;
  if (!GameManager::IsReady()) return;  // a start hurries through thousands of frames that nobody sees
  m_timeChunk += Clock::UnscaledDelta();
  ++m_frameCount;
}

float PerformanceManager::averageFPS() const {
  // 450 frames in 10 s give 45. The time test also avoids a division by zero before the first
  // counted frame.
  return ValidFrameCount() && m_timeChunk > 0 ? float(m_frameCount / m_timeChunk) : 0;
}

Routine PerformanceManager::CheckEverySecond() {
  // Counted from the first second, not from the frame that noticed the last: no second gets a frame too many.
  for (double due = Clock::GameTime() + 1;; due += 1) {
    // If the wait due at second 5 ends at 5.03, the next one lasts 0.97 s, so delays do not add
    // up.
    co_await Seconds(float(due - Clock::GameTime()));
    UpdateSecond();
  }
}

void PerformanceManager::UpdateSecond() {
  // Asks exists() first because instance() would create the game manager. Until that is
  // initialized the count is left to pile up.
  if (!GameManager::exists() || !GameManager::instance().initialized) return;
  const float frames = float(std::exchange(m_secondFrameCount, 0));
  // The first check finds all the frames piled up during start-up, not those of one second, so it
  // only empties the count.
  if (!std::exchange(m_initialSecondCheck, true)) return;
  // Zero stands for no minimum yet: counts of 44, 38 and 41 leave 38.
  if (frames < m_minFPS || m_minFPS == 0) m_minFPS = frames;
}

void PerformanceManager::InitializeTracking() {
  // The three routines wait side by side, so the last report comes after 60 s, not after 100.
  for (const int seconds : {10, 30, 60}) StartRoutine(TrackAfter(seconds));
}

Routine PerformanceManager::TrackAfter(int seconds) {
  co_await Seconds(float(seconds));
  Quorvane::AnalyticsHelper::TrackFPSEvent(fmt::format("start_up_{}s", seconds), fmt::to_string(m_minFPS),
                                           fmt::to_string(averageFPS()));
}

// --- timing samples

void PerformanceManager::StartSample(const std::string& sampleName) {
  // A name that is already open keeps its first time.
  if (EnvironmentManager::instance().developmentMode()) m_samples.try_emplace(sampleName, Clock::RealTime());
}

void PerformanceManager::EndSample(const std::string& sampleName) {
  // Taking the entry out lets the name be used again. A name that was never started, as outside
  // development mode, ends here.
  const auto sample = m_samples.extract(sampleName);
  if (!sample) return;
  const std::string seconds = Quorvane::StringUtil::FormatFloat(float(Clock::RealTime() - sample.mapped()));
  if (seconds != "0") Log::Info(fmt::format("Sampled ({} = {}s)", sampleName, seconds));
}
