/*
 * Turns frame time into clicks: the time passed gathers in an accumulator, which pays out one
 * click for every whole interval it holds.
 */
#include "tools/debug/AutoClick.h"

#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/widgets/Button.h"
#include "foundation/startup/GameManager.h"

REGISTER_TYPE(AutoClick)

void AutoClick::Populate(float newInterval) {
  interval = newInterval;
  m_accumulator = 0;
}

void AutoClick::OnFrame() {
  if (interval <= 0) return;
  // With an interval of 0.5, a frame of 1.2 s clicks twice and carries 0.2 over. Time is used up
  // even while the game is not ready, so no clicks pile up for later.
  for (m_accumulator += Clock::Delta(); m_accumulator >= interval; m_accumulator -= interval)
    if (auto* button = GetComponent<Button>(); button && GameManager::IsReady()) button->Click();
}
