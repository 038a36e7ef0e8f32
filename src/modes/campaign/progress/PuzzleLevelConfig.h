#pragma once

#include <string>
#include <vector>

#include "crossword/level/RankLevelConfig.h"

/// A level of the campaign: a document in config/campaign_levels.
class PuzzleLevelConfig : public RankLevelConfig {
 public:
  using Row = std::vector<std::string>;  ///< a mechanic's name for each slot; "" for a plain one

  std::vector<Row> rows;  ///< from the bottom up

  /// Beyond the last row, any of them at random, so that a level never runs out. Null when it has no rows.
  const Row* GetRow(int rowIndex) const;
  bool IsRepeatedRow(int rowIndex) const;

  static bool CanDealPlateFor(int slotCount);
  /// The first thing that is wrong with its rows, in a developer's words; empty when they are sound.
  std::string FindFault() const;

  BOOST_DESCRIBE_CLASS(PuzzleLevelConfig, (RankLevelConfig), (rows), (), ())
};
