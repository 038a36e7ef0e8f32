/*
 * Turns a moment in a day's levels into a numbered step of one funnel that runs through all
 * levels, and sends it on for tracking.
 */
#include "modes/daily/calendar/DailyChallengeFunnelHelper.h"

#include "save/analytics/FunnelTrackingHelper.h"

namespace DailyChallengeFunnelHelper {

static constexpr int STEPS_PER_LEVEL = 5;

int GetStep(const DailyChallengeFunnelEvent& funnelEvent) {
  // Level 1 starts from 0 and level 2 from 5, so pressing next after level 1 is step 6 and loading
  // level 2 is step 7.
  const int interval = STEPS_PER_LEVEL * (funnelEvent.level - 1);
  if (funnelEvent.playerPressedNextLevelButton) return interval + 6;
  if (funnelEvent.playerViewedWinScreen) return interval + 5;
  if (funnelEvent.lastWordSpelled) return interval + 4;
  if (funnelEvent.firstWordSpelled) return interval + 3;
  if (funnelEvent.levelLoaded) return interval + 2;
  // The interval is left out here: the play button is step 1 at any level.
  return funnelEvent.playerPressedPlayButton ? 1 : 0;
}

void TrackDailyChallengeFunnelEvent(const DailyChallengeFunnelEvent& funnelEvent) {
  if (const int step = GetStep(funnelEvent); step >= 1)
    FunnelTrackingHelper::TryTrackFunnelStep(DailyChallengeFunnelEvent::FUNNEL_TYPE, step);
}

}  // namespace DailyChallengeFunnelHelper
