/*
 * Places a word on a difficulty curve by straight-line interpolation between the two nodes around
 * its frequency, and formats the result as a list line.
 */
#include "tools/generator/ToolWordDifficultyEntry.h"

#include <fmt/core.h>

#include <algorithm>

#include "engine/core/Utf8.h"

ToolWordDifficultyEntry::ToolWordDifficultyEntry(std::string word, double difficulty)
    : word(std::move(word)), difficulty(difficulty) {}

ToolWordDifficultyEntry::ToolWordDifficultyEntry(std::string word, double frequency, Curve curve)
    : word(std::move(word)) {
  const auto lower =
      std::ranges::find_if(curve, [&](const auto& node) { return node.frequency <= frequency; });
  if (lower == curve.begin() || lower == curve.end()) return;

  const auto upper = lower - 1;
  // On the Google curve, 3e8 lies between 5e8 and 1e8: along is 0.5, difficulty 1.5 and
  // nodeDifficulty 2.
  const double along = (upper->frequency - frequency) / (upper->frequency - lower->frequency);
  difficulty = upper->difficulty + along * (lower->difficulty - upper->difficulty);
  nodeDifficulty = int(lower->difficulty);
}

std::string ToolWordDifficultyEntry::Serialize() const {
  return fmt::format("{},{:.15g}\n", Utf8::ToUpper(word), difficulty);
}
