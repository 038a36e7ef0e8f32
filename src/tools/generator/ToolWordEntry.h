#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

/// One word of the master list, with a difficulty from 0 to DIFFICULTY_MAX.
class ToolWordEntry {
 public:
  static constexpr int DIFFICULTY_MAX = 10;
  static constexpr float DIFFICULTY_ESTIMATION_MIN_VALUE = 0.2f, DIFFICULTY_ESTIMATION_PER_LETTER = 0.125f;
  static constexpr float DIFFICULTY_ESTIMATION_IN_COMMON_MULTIPLIER = 0.65f;
  static constexpr float DIFFICULTY_ESTIMATION_NOT_IN_COMMON_MULTIPLIER = 1.5f;

  const std::string word, wordHashed;

  /// For a word that no list grades: by its length, from 0 to 1.
  static float EstimateDifficulty(size_t length, bool isCommon);

  explicit ToolWordEntry(std::string word);

  bool CanBeSpelledFrom(const ToolWordEntry& letters) const;

  void SetAsCommon() { m_isCommon = true; }
  void SetDifficulty(float value);
  void EstimateDifficulty();
  float difficulty() const { return m_difficulty; }
  bool isDifficultyEstimated() const { return m_isDifficultyEstimated; }
  float GetNormalizedDifficulty() const { return m_difficulty / DIFFICULTY_MAX; }

  std::string Serialize() const;         ///< its line in a word file
  std::string SerializeToClass() const;  ///< its line in the generated header

 private:
  uint32_t m_letterBits = 0;  // which letters it has at all: settles most comparisons at a glance
  float m_difficulty = 0;
  bool m_isCommon = false, m_isDifficultyEstimated = false;
};

using ToolWordEntries = std::vector<std::shared_ptr<const ToolWordEntry>>;
