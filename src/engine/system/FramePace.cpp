#include "engine/system/FramePace.h"

#include <algorithm>
#include <cmath>

double FramePace::Next(double now, int framesPerSecond, int refreshesPerSecond) {
  const double refresh = 1.0 / (refreshesPerSecond ? refreshesPerSecond : framesPerSecond);
  const double period = std::max(std::round(1.0 / framesPerSecond / refresh), 1.0) * refresh;

  // Most displays take a picture at a refresh and let nobody go on before. Then frames begin just after one,
  // which leaves a slow phone nearly all of the time until the next: counted from the last frame alone, they
  // would drift past a refresh and now and then miss it.
  const double inStep = now + period - refresh * 15 / 16, next = m_begin + period;
  m_begin = std::abs(next - inStep) < refresh / 3 ? inStep : std::max(next, now);
  return m_begin;
}
