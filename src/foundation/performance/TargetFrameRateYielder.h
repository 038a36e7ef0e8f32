#pragma once

/// Slices a long loop inside a routine, so that the screen keeps moving:
///
///   TargetFrameRateYielder yielder;
///   for (const auto& data : cells) {
///     AddCell(data);
///     if (yielder.Check()) co_await NextFrame();
///   }
class TargetFrameRateYielder {
 public:
  static constexpr int DEFAULT_TARGET_FRAME_RATE = 15;

  int targetFrameRate;  ///< slices a second
  int checksSinceLastYield = 0;
  double secondsPerFrame = 0;
  double lastCheckTime = 0, nextYieldTime = 0;  ///< real time

  explicit TargetFrameRateYielder(int targetFrameRate = DEFAULT_TARGET_FRAME_RATE);
  void Initialize();  ///< begins a new slice
  /// Whether the slice is used up; the next one then counts from this moment.
  bool Check();
};
