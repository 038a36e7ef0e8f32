#pragma once

/// When a view of the shop looks again at its timers, limits and offers: once a second of real time, while
/// the game is ready.
class ShopRefreshClock {
 public:
  static constexpr float REFRESH_INTERVAL = 1;

  bool IsDue();  ///< true once for each interval
  void Restart();

 private:
  double m_lastRefreshTime = 0;
};
