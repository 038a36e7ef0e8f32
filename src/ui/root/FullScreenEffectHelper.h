#pragma once

#include <string>
#include <vector>

class FullScreenEffect;

namespace FullScreenEffectHelper {

const std::vector<std::string>& effectNames();  ///< for level screens to prewarm the pool with

/// The longer the word, the larger the effect; none for three letters or fewer.
FullScreenEffect* TryShowScoreLetterEffect(int spellCount);

}  // namespace FullScreenEffectHelper
