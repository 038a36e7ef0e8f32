#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "crossword/grid/CrossDirection.h"
#include "crossword/level/RankLevelConfig.h"

class AlphaPlateConfig;
class CrossWord;

class CrossPointerConfig {
 public:
  std::string cellId;
  CrossDirection direction = CrossDirection::None;

  BOOST_DESCRIBE_CLASS(CrossPointerConfig, (), (cellId, direction), (), ())
};

/// One word of a level.
class CrossWordConfig {
 public:
  std::string word;
  std::optional<CrossPointerConfig> head;  ///< none for a challenge word that is not on the grid yet
  std::string mechanicName;
  std::vector<std::string> mechanicSlotIds;  ///< the cells that carry the mechanic; a key's is not its own

  /// The entry for a word as it lies on a grid.
  static std::shared_ptr<CrossWordConfig> Of(const CrossWord& word);

  BOOST_DESCRIBE_CLASS(CrossWordConfig, (), (word, head, mechanicName, mechanicSlotIds), (), ())
};

using CrossWordConfigs = std::vector<std::shared_ptr<CrossWordConfig>>;  ///< a file may leave gaps

/// A crossword level, from a level file, from the generator or from the player save.
class CrossLevelConfig : public RankLevelConfig {
 public:
  static constexpr int MAX_SIZE = 40;  ///< a save that asks for more is damaged

  std::string plate;          ///< its letters, by which the plate catalogue knows it
  int width = 0, height = 0;  ///< of the area for the words
  float difficulty = 0;
  CrossWordConfigs objectiveWords;  ///< every word on the grid, challenge words included
  CrossWordConfigs challengeWords;
  std::string firstObjective;  ///< where the objective marker and the hints begin

  /// Whether this very entry is in `challengeWords`. A level from the player save has separate entries in the
  /// two lists, so its challenge words are ordinary ones.
  bool IsChallengeWord(const CrossWordConfig& entry) const;
  /// Whether it has words, and the plate offers every one of them.
  bool CanBeSpelledFrom(const AlphaPlateConfig& plateConfig) const;

  BOOST_DESCRIBE_CLASS(CrossLevelConfig, (RankLevelConfig),
                       (plate, width, height, difficulty, objectiveWords, challengeWords, firstObjective), (),
                       ())
};

using CrossLevelConfigs = std::vector<std::shared_ptr<CrossLevelConfig>>;

/// A level file, which is a list of levels.
struct CrossLevelFile {
  CrossLevelConfigs levels;

  void ReadDocument(const JsonView& json);

  BOOST_DESCRIBE_CLASS(CrossLevelFile, (), (ReadDocument), (), ())
};

/// What the level supply hands out: both, or neither.
struct CrossLevelConfigAndAlphaPlateConfigEntry {
  std::shared_ptr<CrossLevelConfig> level;
  std::shared_ptr<AlphaPlateConfig> plate;

  explicit operator bool() const { return level && plate; }
};
