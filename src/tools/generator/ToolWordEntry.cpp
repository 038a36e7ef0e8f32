/*
 * Holds a word with its hash and letter mask for quick spelling tests, and grades it from a list
 * or by its length.
 */
#include "tools/generator/ToolWordEntry.h"

#include <fmt/core.h>

#include <algorithm>

#include "tools/generator/GeneratorToolUtil.h"

ToolWordEntry::ToolWordEntry(std::string word) : word(word), wordHashed(GeneratorToolUtil::HashWord(word)) {
  for (const char letter : word)
    if (letter >= 'A' && letter <= 'Z') m_letterBits |= 1u << (letter - 'A');
}

bool ToolWordEntry::CanBeSpelledFrom(const ToolWordEntry& letters) const {
  // Bits can't count repeated letters, so PEP passes the mask against PE and the hashes must
  // decide.
  return (m_letterBits & ~letters.m_letterBits) == 0 &&
         GeneratorToolUtil::CompareLetterHashToWordHash(letters.wordHashed, wordHashed);
}

void ToolWordEntry::SetDifficulty(float value) {
  m_difficulty = value;
  m_isDifficultyEstimated = false;
}

void ToolWordEntry::EstimateDifficulty() {
  m_difficulty = EstimateDifficulty(word.size(), m_isCommon) * DIFFICULTY_MAX;
  m_isDifficultyEstimated = true;
}

float ToolWordEntry::EstimateDifficulty(size_t length, bool isCommon) {
  // Five letters give 0.825: a common word gets about 0.54, any other 1.24, which is clamped to 1.
  const float byLength = DIFFICULTY_ESTIMATION_MIN_VALUE + DIFFICULTY_ESTIMATION_PER_LETTER * float(length);
  const float multiplier =
      isCommon ? DIFFICULTY_ESTIMATION_IN_COMMON_MULTIPLIER : DIFFICULTY_ESTIMATION_NOT_IN_COMMON_MULTIPLIER;
  return std::clamp(byLength * multiplier, 0.f, 1.f);
}

std::string ToolWordEntry::Serialize() const {
  return fmt::format("\"{}\":{:.7g},\n", word, GetNormalizedDifficulty());
}

std::string ToolWordEntry::SerializeToClass() const {
  // The # keeps a decimal point in whole values, since 1f is no valid C++ literal.
  return fmt::format("{{\"{}\",{:#}f}},\n", word, GetNormalizedDifficulty());
}
