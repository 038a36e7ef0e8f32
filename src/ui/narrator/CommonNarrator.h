#pragma once

#include <memory>

#include "ui/narrator/NarratorOptions.h"

/// The stock narrators, shared by all who let them speak.
namespace CommonNarrator {

inline std::shared_ptr<const NarratorOptions> InMood(const char* state) {
  return std::make_shared<const NarratorOptions>(NarratorOptions{NarratorName::DEFAULT, state});
}

inline const auto DEFAULT_ANGRY = InMood(NarratorStateName::ANGRY);
inline const auto DEFAULT_HAPPY = InMood(NarratorStateName::HAPPY);
inline const auto DEFAULT_NEUTRAL = InMood(NarratorStateName::NEUTRAL);
inline const auto DEFAULT_SAD = InMood(NarratorStateName::SAD);

}  // namespace CommonNarrator
