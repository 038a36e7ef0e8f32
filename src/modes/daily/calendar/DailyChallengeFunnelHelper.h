#pragma once

/// A moment of a day's levels. Of several the latest counts.
struct DailyChallengeFunnelEvent {
  static constexpr char FUNNEL_TYPE[] = "DailyChallenge";

  int level = 0;
  bool playerPressedPlayButton = false;
  bool levelLoaded = false;
  bool firstWordSpelled = false;
  bool lastWordSpelled = false;
  bool playerViewedWinScreen = false;
  bool playerPressedNextLevelButton = false;
};

namespace DailyChallengeFunnelHelper {

int GetStep(const DailyChallengeFunnelEvent& funnelEvent);  ///< 0 when it names no moment
void TrackDailyChallengeFunnelEvent(const DailyChallengeFunnelEvent& funnelEvent);

}  // namespace DailyChallengeFunnelHelper
