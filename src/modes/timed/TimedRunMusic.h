#pragma once

/// How the music is fitted to a run: the intro loops, entered so that its last round ends exactly where the
/// outro has to begin. All times are seconds.
struct TimedRunMusic {
  float introStart = 0;  ///< within its clip
  float introTime = 0;   ///< 0 for a run that is too short for it
  float outroStart = 0;  ///< within its clip; it may lie outside, and then there is no outro

  /// The outro ends `overhang` after the run does.
  static TimedRunMusic Fit(float runLength, float overhang, float introLength, float outroLength);
};
