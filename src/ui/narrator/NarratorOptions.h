#pragma once

#include <string>

#include "engine/core/Type.h"

namespace NarratorName {
inline constexpr const char* DEFAULT = "Default";
}

namespace NarratorStateName {
inline constexpr const char* ANGRY = "Angry";
inline constexpr const char* HAPPY = "Happy";
inline constexpr const char* NEUTRAL = "Neutral";
inline constexpr const char* SAD = "Sad";
}  // namespace NarratorStateName

/// Who speaks, and how.
struct NarratorOptions {
  std::string narratorName;                                ///< on screen: "NarratorName_" + this
  std::string narratorState = NarratorStateName::NEUTRAL;  ///< its mood: a state of its animator

  BOOST_DESCRIBE_CLASS(NarratorOptions, (), (narratorName, narratorState), (), ())
};
