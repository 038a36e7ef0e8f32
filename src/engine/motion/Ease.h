#pragma once

#include <boost/describe/enum.hpp>

enum class Ease {
  Linear,
  QuadIn,
  QuadOut,
  QuadInOut,
  CubicIn,
  CubicOut,
  CubicInOut,
  ExpoIn,
  ExpoOut,
  ExpoInOut,
  CircIn,
  CircOut,
  CircInOut,
  BackIn,
  BackOut,
  BackInOut,
  SineIn,
  SineOut,
  SineInOut,
  BounceOut,
};
BOOST_DESCRIBE_ENUM(Ease, Linear, QuadIn, QuadOut, QuadInOut, CubicIn, CubicOut, CubicInOut, ExpoIn, ExpoOut,
                    ExpoInOut, CircIn, CircOut, CircInOut, BackIn, BackOut, BackInOut, SineIn, SineOut,
                    SineInOut, BounceOut)

/// Where a motion stands at t, 0 to 1; exactly 0 and 1 at the ends.
float Eased(Ease ease, float t);
