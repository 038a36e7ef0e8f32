/*
 * Reads level files and answers questions about a level's words. Challenge words are recognised by
 * the identity of their entry, so reading a file ends with making both lists share entries.
 */
#include "crossword/level/CrossLevelConfig.h"

#include <algorithm>

#include "crossword/grid/CrossWord.h"
#include "engine/core/Describe.h"
#include "foundation/util/Lists.h"
#include "plate/plate/AlphaPlateConfig.h"

REGISTER_TYPE(CrossPointerConfig)
REGISTER_TYPE(CrossWordConfig)
REGISTER_TYPE(CrossLevelConfig)
REGISTER_TYPE(CrossLevelFile)

/// A file has a challenge word in both lists; the level has one entry for it.
static void ShareChallengeEntries(CrossLevelConfig& level) {
  // Gaps in either list are passed over, and a challenge word without an objective of the same
  // spelling keeps its own entry.
  for (auto& challenge : level.challengeWords)
    for (const auto& entry : level.objectiveWords)
      if (challenge && entry && challenge->word == entry->word) challenge = entry;
}

void CrossLevelFile::ReadDocument(const JsonView& json) {
  CodecFor<CrossLevelConfigs>::Read(json, levels);
  for (const auto& level : levels)
    if (level) ShareChallengeEntries(*level);
}

std::shared_ptr<CrossWordConfig> CrossWordConfig::Of(const CrossWord& word) {
  auto entry = std::make_shared<CrossWordConfig>();
  entry->word = word.word;
  entry->head = CrossPointerConfig{word.GetHead().cell.GetId(), word.GetHead().direction};
  return entry;
}

bool CrossLevelConfig::IsChallengeWord(const CrossWordConfig& entry) const {
  // Compares addresses: an equal copy of an entry does not count.
  return std::ranges::any_of(challengeWords, [&](const auto& other) { return other.get() == &entry; });
}

bool CrossLevelConfig::CanBeSpelledFrom(const AlphaPlateConfig& plateConfig) const {
  // Without the first test a level with no words would pass, as all_of is true for an empty list.
  return !objectiveWords.empty() && std::ranges::all_of(objectiveWords, [&](const auto& entry) {
    return entry && Contains(plateConfig.words, entry->word);
  });
}
