#pragma once

/// When a dialog that shows changing numbers draws them anew: once a second while the game is ready, and in
/// the frame after something has happened.
class RefreshPace {
 public:
  static constexpr float UPDATE_INTERVAL = 1;  ///< seconds of game time

  bool IsDue();  ///< ask once in each frame
  void ForceNext() { m_intervalTimer = UPDATE_INTERVAL; }

 private:
  float m_intervalTimer = 0;
};
