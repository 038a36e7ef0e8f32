/*
 * Maps the progress of a motion to where it stands, by one curve for each Ease. Only the curves
 * that begin slowly and the bounce are written out; Out turns such a curve round, and InOut joins
 * both halves. Eased settles the ends itself before it chooses a curve.
 */
#include "engine/motion/Ease.h"

#include <cmath>

namespace {

/// How a motion that begins slowly gets going; the other ways are made of it.
using Curve = float (*)(float t);

float Quad(float t) {
  return t * t;
}
float Cubic(float t) {
  return t * t * t;
}
float Expo(float t) {
  // 2 to the power of 10 is 1024, so taking off 1 and dividing by 1023 makes the curve run from
  // exactly 0 to 1.
  return (std::exp2(10 * t) - 1) / 1023;
}
float Circ(float t) {
  return 1 - std::sqrt(1 - t * t);
}
float Sine(float t) {
  return 1 - std::cos(t * 1.5707963267948966f);
}
float Back(float t) {
  constexpr float PULL = 1.70158f;  // goes back by a tenth first
  return t * t * ((PULL + 1) * t - PULL);
}

float Out(Curve in, float t) {
  return 1 - in(1 - t);
}
float InOut(Curve in, float t) {
  // Each half is the curve at half size: Quad gives 0.125 at 0.25 and 1 - 0.25 / 2 = 0.875 at
  // 0.75.
  return t < 0.5f ? in(2 * t) / 2 : 1 - in(2 - 2 * t) / 2;
}

/// Falls to 1 and jumps up three times, each time a quarter as high as before.
float BounceOut(float t) {
  static constexpr struct {
    float end, middle, height;
  } JUMPS[] = {{1, 0, 0}, {2, 1.5f, 0.75f}, {2.5f, 2.25f, 0.9375f}, {2.75f, 2.625f, 0.984375f}};
  // At t = 0.5 the time is 1.375, in the second piece: (1.375 - 1.5)² + 0.75 = 0.765625.
  const float time = t * 2.75f;
  for (const auto& jump : JUMPS)
    if (time < jump.end) return (time - jump.middle) * (time - jump.middle) + jump.height;
  return 1;
}

}  // namespace

float Eased(Ease ease, float t) {
  // Keeps t beyond the ends away from the curves; Circ would take the root of a negative number
  // above 1.
  if (t <= 0) return 0;
  if (t >= 1) return 1;
  switch (ease) {
    case Ease::Linear:
      return t;
    case Ease::QuadIn:
      return Quad(t);
    case Ease::QuadOut:
      return Out(Quad, t);
    case Ease::QuadInOut:
      return InOut(Quad, t);
    case Ease::CubicIn:
      return Cubic(t);
    case Ease::CubicOut:
      return Out(Cubic, t);
    case Ease::CubicInOut:
      return InOut(Cubic, t);
    case Ease::ExpoIn:
      return Expo(t);
    case Ease::ExpoOut:
      return Out(Expo, t);
    case Ease::ExpoInOut:
      return InOut(Expo, t);
    case Ease::CircIn:
      return Circ(t);
    case Ease::CircOut:
      return Out(Circ, t);
    case Ease::CircInOut:
      return InOut(Circ, t);
    case Ease::BackIn:
      return Back(t);
    case Ease::BackOut:
      return Out(Back, t);
    case Ease::BackInOut:
      return InOut(Back, t);
    case Ease::SineIn:
      return Sine(t);
    case Ease::SineOut:
      return Out(Sine, t);
    case Ease::SineInOut:
      return InOut(Sine, t);
    case Ease::BounceOut:
      return BounceOut(t);
  }
  return t;
}
