#pragma once

#include <compare>
#include <string>

class TrophyConfig;

/// A trophy's place in its list, as things stand. What can be claimed leads and what is complete comes last;
/// between them, those that count other trophies follow the rest, and the category says how to order equals.
class TrophyRank {
 public:
  explicit TrophyRank(const TrophyConfig& trophy);
  auto operator<=>(const TrophyRank&) const = default;

 private:
  // From the most important down.
  bool m_isClaimed, m_isInProgress;
  int m_kind, m_remainingAmount, m_tier;
  std::string m_name;
  int m_sortIndex;
};
