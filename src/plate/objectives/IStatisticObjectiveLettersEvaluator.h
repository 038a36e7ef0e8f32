#pragma once

#include <string>

namespace StatisticObjectiveLetterPatternLocation {
inline constexpr const char* STARTS_WITH = "sw";
inline constexpr const char* ENDS_WITH = "ew";
inline constexpr const char* ANYWHERE = "aw";
}  // namespace StatisticObjectiveLetterPatternLocation

namespace StatisticObjectiveLetterSetType {
inline constexpr const char* PATTERN = "Pattern";
inline constexpr const char* SET = "Set";
}  // namespace StatisticObjectiveLetterSetType

/// An objective that counts letters in the words that the player spells; see LetterSetsHelper.
class IStatisticObjectiveLettersEvaluator {
 public:
  virtual ~IStatisticObjectiveLettersEvaluator() = default;
  virtual std::string GetterSetType() const = 0;      ///< a StatisticObjectiveLetterSetType
  virtual std::string GetLetterSet() const = 0;       ///< the pattern, or the name of the set
  virtual std::string LetterSetLocation() const = 0;  ///< where a pattern has to stand; empty for a set
};
