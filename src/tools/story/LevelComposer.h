#pragma once

#include <optional>
#include <random>
#include <string>
#include <vector>

#include "crossword/grid/CrossGrid.h"

/// Lays the words of one plate out thousands of times and keeps the best crosswords: dense, near the panel's
/// proportions, with words that cross more than once. The same order always gives the same ones.
class LevelComposer {
 public:
  using Words = std::vector<std::string>;

  struct Order {
    std::string fullWord;  ///< which uses all letters
    Words familiarWords, rareWords;
    int minWords = 0, maxWords = 0;  ///< the rare ones included, the locked one not
    int maxRareWords = 0;            ///< there is at least one, unless this is 0
    bool hasLock = false;
  };

  struct Crossword {
    CrossGrid grid;
    float merit = 0;
    std::string outline;     ///< equal for two that look alike while they are empty
    std::string lockedWord;  ///< stands apart; empty for none
    CrossCell key;
  };

  explicit LevelComposer(Order order);

  /// The best first, no two of one outline. None when the words don't allow any.
  std::vector<Crossword> Compose(int layouts, size_t wanted);

 private:
  struct Placement {
    CrossPointer head;
    std::string word;
    float merit = 0;
  };

  std::optional<Crossword> TryLayOut();
  bool TryPlaceAnother(CrossGrid& grid, const Words& words);
  bool TryLockAWord(Crossword& crossword);
  bool TryPlaceKey(Crossword& crossword);
  bool AreAllCrossedEnough(const CrossGrid& grid) const;

  template <class List>
  const auto& Pick(const List& list) {
    return list[std::uniform_int_distribution<size_t>(0, list.size() - 1)(m_random)];
  }
  float Chance() { return std::uniform_real_distribution<float>(0, 1)(m_random); }

  Order m_order;
  std::mt19937 m_random;
};
