#pragma once

/// When a view looks again at its countdowns and offers: once a second of real time, while the game is ready.
/// Unlike a Pace it runs on while the view is hidden, and so is due when that comes back.
class RefreshClock {
 public:
  static constexpr float REFRESH_INTERVAL = 1;

  bool IsDue();  ///< true once for each interval
  void Restart();

 private:
  double m_lastRefreshTime = 0;
};
