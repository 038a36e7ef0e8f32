/*
 * Holds a plate's letters with the words found for them, judges whether the plate is valid, and
 * writes it as compact JSON.
 */
#include "tools/generator/ToolPlateEntry.h"

#include <fmt/core.h>

#include "engine/core/Log.h"
#include "plate/plate/AlphaWordManager.h"

ToolPlateEntry::ToolPlateEntry(const ToolWordEntry& word)
    : letters(word.word), lettersHashed(word.wordHashed) {}

void ToolPlateEntry::SetWords(ToolWordEntries words) {
  m_words = std::move(words);
  // Without this, a second call would add to the counts of the old words.
  m_wordCountBySize.clear();
  for (const auto& entry : m_words) ++m_wordCountBySize[int(entry->word.size())];
  m_isValid = letters.size() < SMALLEST_DEMANDING_SIZE || HasEveryWordLength();
}

bool ToolPlateEntry::HasEveryWordLength() const {
  // Words can't be longer than the plate, nor than the game's maximum.
  const int longest = std::min(int(letters.size()), AlphaWordManager::WORD_LENGTH_MAX);
  for (int length = AlphaWordManager::WORD_LENGTH_MIN; length <= longest; ++length) {
    if (m_wordCountBySize.contains(length)) continue;
    Log::Info(fmt::format("{} does not have any words with length {}.", letters, length));
    return false;
  }
  return true;
}

std::string ToolPlateEntry::Serialize() const {
  // Nothing is escaped, so letters and words must be free of quotes and backslashes. CAT with two
  // words gives {"l":"CAT","w":["ACT","CAT"]}.
  return R"({"l":")" + letters + R"(","w":)" + SerializeWords() + "}";
}

std::string ToolPlateEntry::SerializeWords() const {
  std::string list;
  for (const auto& entry : m_words) list += (list.empty() ? "\"" : ",\"") + entry->word + '"';
  return '[' + list + ']';
}
