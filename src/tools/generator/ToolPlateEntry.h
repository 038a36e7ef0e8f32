#pragma once

#include <map>
#include <string>

#include "tools/generator/ToolWordEntry.h"

/// A plate in the making: the letters of one word, and all words that they spell.
class ToolPlateEntry {
 public:
  static constexpr int SMALLEST_DEMANDING_SIZE = 4;  ///< from here on a plate needs a word of every length

  const std::string letters, lettersHashed;

  explicit ToolPlateEntry(const ToolWordEntry& word);

  void SetWords(ToolWordEntries words);  ///< which decide whether it is valid
  const ToolWordEntries& words() const { return m_words; }
  const std::map<int, int>& wordCountBySize() const { return m_wordCountBySize; }
  bool isValid() const { return m_isValid; }

  std::string Serialize() const;  ///< its line in a plate file
  std::string SerializeWords() const;

 private:
  bool HasEveryWordLength() const;

  ToolWordEntries m_words;
  std::map<int, int> m_wordCountBySize;
  bool m_isValid = false;
};
