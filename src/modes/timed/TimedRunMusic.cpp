/*
 * Fits the intro by counting back from the outro's end.
 */
#include "modes/timed/TimedRunMusic.h"

#include <cmath>

TimedRunMusic TimedRunMusic::Fit(float runLength, float overhang, float introLength, float outroLength) {
  const float introTime = runLength + overhang - outroLength;
  if (introLength <= 0 || introTime <= 0) return {.outroStart = outroLength - runLength};
  // An intro of 10 for 63 seconds starts at 7: 3 seconds, then six full rounds.
  return {.introStart = introLength - std::fmod(introTime, introLength), .introTime = introTime};
}
