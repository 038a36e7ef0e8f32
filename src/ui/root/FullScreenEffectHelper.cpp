/*
 * Picks a celebration by the length of a word and has the view manager show it.
 */
#include "ui/root/FullScreenEffectHelper.h"

#include <algorithm>

#include "ui/root/ViewManager.h"

namespace FullScreenEffectHelper {

static constexpr int SHORTEST_CELEBRATED = 4, LONGEST_CELEBRATED = 7;

const std::vector<std::string>& effectNames() {
  static const std::vector<std::string> names{"Score4Letter_pfx", "Score5Letter_pfx", "Score6Letter_pfx",
                                              "Score7Letter_pfx", "LevelComplete_pfx"};
  return names;
}

FullScreenEffect* TryShowScoreLetterEffect(int spellCount) {
  if (spellCount < SHORTEST_CELEBRATED) return nullptr;
  // An index into effectNames, whose first four must therefore stay in order of length: 4 gives 0,
  // 6 gives 2, and 7 or 9 gives 3.
  const int size = std::min(spellCount, LONGEST_CELEBRATED) - SHORTEST_CELEBRATED;
  return ViewManager::instance().ShowFullScreenEffect(effectNames()[size]);
}

}  // namespace FullScreenEffectHelper
