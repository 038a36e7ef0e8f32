#pragma once

/// When a view or a manager looks again at its countdowns and offers: every so many real seconds, while the
/// game is ready. Unlike a Pace it runs on while a view is hidden, and so is due when that comes back.
class RefreshClock {
 public:
  static constexpr float REFRESH_INTERVAL = 1;

  bool IsDue(float interval = REFRESH_INTERVAL);  ///< true once for each interval
  void Restart();

 private:
  double m_lastRefreshTime = 0;
};
