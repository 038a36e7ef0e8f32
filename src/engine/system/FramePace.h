#pragma once

/// When frames begin, so that every picture stands for equally many refreshes of the display: 45 a second
/// would judder on one with 60. All times in seconds.
class FramePace {
 public:
  /// When the next frame is to begin, now that a picture has been handed over. The display's rate is 0 when
  /// nobody knows it.
  double Next(double now, int framesPerSecond, int refreshesPerSecond);

 private:
  double m_begin = 0;  // of the last one
};
