/*
 * Averages the frame time over short intervals and writes it to a readout copied from a template.
 * OnStart must come first, since it sets the time that the first frame is measured from and makes
 * the label that Show fills.
 */
#include "foundation/performance/FPSCounter.h"

#include <fmt/core.h>

#include <cmath>

#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/scene/Template.h"
#include "engine/scene/World.h"
#include "engine/text/Label.h"

REGISTER_TYPE(Quorvane::FPSCounter)

namespace Quorvane {

static constexpr double SMOOTH_FRAME_RATE = 30;
static const Color SLOW_COLOR{0.5f, 0, 0, 1}, SMOOTH_COLOR{0, 0, 0.5f, 1};

void FPSCounter::OnStart() {
  m_lastUpdate = Clock::RealTime();
  m_readout = Template<Canvas>("FPSReadout").Copy();
}

void FPSCounter::OnFrame() {
  const double now = Clock::RealTime();
  m_deltaTime += now - std::exchange(m_lastUpdate, now);
  ++m_frameCount;
  if (m_deltaTime < UPDATE_INTERVAL) return;

  // The count is at least 1 here, as this frame has just been added. Five frames in 0.25 s give 50
  // ms, or 20 fps, in the slow colour.
  Show(m_deltaTime / m_frameCount);
  m_deltaTime = 0;
  m_frameCount = 0;
}

void FPSCounter::OnDestroyed() {
  // The readout is an object of its own and has to be destroyed separately; it is missing if
  // OnStart never ran.
  if (m_readout) m_readout->Owner().Destroy();
}

void FPSCounter::Show(double secondsPerFrame) {
  const double frameRate = 1 / secondsPerFrame;
  // Two percent of the screen's height in whole pixels, then divided by the canvas scale: 1080
  // gives 21, and at scale 1.5 a height of 14.
  const float height = std::floor(World::ScreenSize().y * 2 / 100) / m_readout->Scale();

  Label& label = *m_readout->GetComponentInChildren<Label>();
  label.Place().SetHeight(height);
  label.SetFontSize(height);
  label.SetColor(frameRate < SMOOTH_FRAME_RATE ? SLOW_COLOR : SMOOTH_COLOR);
  label.SetText(fmt::format("{:.1f} ms ({:.0f} fps)", secondsPerFrame * 1000, frameRate));
}

}  // namespace Quorvane
