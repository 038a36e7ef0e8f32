/*
 * Turns a moment of an early level into one step number, so that the funnel runs on from level to
 * level, and reports the steps from 1 up.
 */
#include "crossword/core/CoreCrossFunnelHelper.h"

#include "save/analytics/FunnelTrackingHelper.h"

namespace CoreCrossFunnelHelper {

int GetStep(const CoreCrossFunnelEvent& event) {
  constexpr int STEPS_PER_LEVEL = 10;
  const bool early = event.level < LAST_LEVEL, covered = event.level <= LAST_LEVEL;

  int step = event.playerPressedPlayButton ? 1 : 0;
  // Levels number their moments from the second step on. The last one has fewer of them.
  int next = (event.level - 1) * STEPS_PER_LEVEL + 2;
  // A moment that the level lacks takes no number. The first word is step 6 in level 1, but 44 in
  // level 5: 42 and 43 are for loading, and the tutorial pair is skipped.
  const auto moment = [&](bool levelHasIt, bool happened) {
    if (levelHasIt && happened) step = next;
    if (levelHasIt) ++next;
  };
  moment(true, event.levelLoading);
  moment(true, event.levelLoaded);
  moment(early, event.tutorialOpened);
  moment(early, event.tutorialClosed);
  moment(covered, event.wordIndex == 1);
  moment(early, event.wordIndex == 2);
  moment(covered, event.lastWordSpelled);
  moment(covered, event.playerViewedWinScreen);
  moment(covered, event.playerPressedNextLevelButton);
  moment(covered, event.playerPressed2XRewards);
  return step;
}

void TrackCoreCrossFunnelEvent(const CoreCrossFunnelEvent& funnelEvent) {
  if (const int step = GetStep(funnelEvent); step >= 1)
    FunnelTrackingHelper::TryTrackFunnelStep(CoreCrossFunnelEvent::FUNNEL_TYPE, step);
}

}  // namespace CoreCrossFunnelHelper
