#pragma once

#include <random>
#include <set>
#include <string>
#include <vector>

class BaseCrossLevelScreen;
class BasePlateEntry;
class CrossWord;

/// Thinks of words as an ordinary person does: it knows the familiar ones, takes its time, and does not know
/// which of those that fit is wanted. Where it can think of nothing, the answer is empty.
class Mind {
 public:
  static constexpr float HARDEST_KNOWN = 0.25f;

  explicit Mind(int seed) : m_dice(seed) {}

  static bool IsFamiliar(const std::string& word);

  /// A word for the open place that the fewest words fit, and now and then a slip. Without care it looks at
  /// only a few places.
  std::string GuessCrossword(const BaseCrossLevelScreen& screen, bool withCare);
  std::string ThinkOfAnyWord(const BasePlateEntry& plate);   ///< of those that are left, short ones first
  std::string ThinkOfGoodWord(const BasePlateEntry& plate);  ///< the best that comes to mind, for points

  /// A hint was given: with its letter, this word can be worked out.
  void WorkOut(const std::string& word) { m_workedOut.insert(word); }
  void ForgetLevel();

  float SecondsToFind(const std::string& word, bool isLastOne);

 private:
  using Words = std::vector<std::string>;

  bool Knows(const std::string& word) const;
  Words KnownWordsLeft(const BasePlateEntry& plate) const;
  Words WordsThatFit(const BaseCrossLevelScreen& screen, const CrossWord& place) const;
  std::string Misspell(std::string word, const BasePlateEntry& plate);

  float Draw() { return float(m_dice() % 1000) / 1000; }  // from 0 to below 1
  template <class T>
  const T& Pick(const std::vector<T>& items) {
    return items[m_dice() % items.size()];
  }

  std::mt19937 m_dice;
  std::set<std::string> m_workedOut, m_tried;
};
