#pragma once

#include <span>
#include <string>

/// One word of a difficulty list in the making, with a difficulty from 0 to 10.
struct ToolWordDifficultyEntry {
  struct FrequencyDifficultyCurveNode {
    double frequency, difficulty;
  };
  /// From the most frequent to the rarest; straight between its nodes.
  using Curve = std::span<const FrequencyDifficultyCurveNode>;

  static constexpr FrequencyDifficultyCurveNode googleFrequencyToDifficultyCurve[] = {
      {1e11, 0},  {5e8, 1}, {1e8, 2}, {5e7, 3},   {1e7, 4}, {5e6, 5},
      {2.5e6, 6}, {1e6, 7}, {5e5, 8}, {2.5e5, 9}, {1e5, 10}};
  static constexpr FrequencyDifficultyCurveNode cocaFrequencyToDifficultyCurve[] = {
      {5e7, 0}, {5e4, 1}, {1e4, 2}, {1000, 3}, {500, 4}, {250, 5},
      {150, 6}, {100, 7}, {50, 8},  {20, 9},   {0, 10}};

  std::string word;
  double difficulty = 0;
  int nodeDifficulty = 0;  ///< the harder end of the curve's segment in which it lies

  ToolWordDifficultyEntry(std::string word, double difficulty);
  /// A frequency beyond either end of the curve leaves it at 0.
  ToolWordDifficultyEntry(std::string word, double frequency, Curve curve);

  std::string Serialize() const;  ///< its line in a difficulty list
};
