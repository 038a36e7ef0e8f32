#pragma once

/// A moment of one of a new player's first levels.
///
///   CoreCrossFunnelHelper::TrackCoreCrossFunnelEvent({.level = 2, .levelLoaded = true});
struct CoreCrossFunnelEvent {
  static constexpr char FUNNEL_TYPE[] = "Crosswords";

  int level = 0;
  bool playerPressedPlayButton = false;
  bool levelLoading = false;
  bool levelLoaded = false;
  bool tutorialOpened = false;
  bool tutorialClosed = false;
  int wordIndex = 0;  ///< how many words of the grid are spelled
  bool lastWordSpelled = false;
  bool playerViewedWinScreen = false;
  bool playerPressedNextLevelButton = false;
  bool playerPressed2XRewards = false;
};

namespace CoreCrossFunnelHelper {

inline constexpr int LAST_LEVEL = 5;

/// Whether the funnel follows the player through that level.
inline bool Covers(int level) {
  return level >= 1 && level <= LAST_LEVEL;
}

/// The step of the latest moment that the event names; below 1 when it names none.
int GetStep(const CoreCrossFunnelEvent& funnelEvent);
void TrackCoreCrossFunnelEvent(const CoreCrossFunnelEvent& funnelEvent);

}  // namespace CoreCrossFunnelHelper
