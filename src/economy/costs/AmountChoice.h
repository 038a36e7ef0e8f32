#pragma once

#include <vector>

#include "economy/costs/ICost.h"

/// How many the player wants at once: a button steps through the amounts, round and round.
class AmountChoice {
 public:
  static constexpr int MAX = -1;  ///< as many as can be paid for

  explicit AmountChoice(std::vector<int> amounts) : m_amounts(std::move(amounts)) {}

  int Get() const { return m_amounts[m_index]; }
  int CountFor(const Costs& costs) const;  ///< with MAX made a number, which is at least 1
  void Step() { m_index = (m_index + 1) % m_amounts.size(); }
  void Reset() { m_index = 0; }

 private:
  std::vector<int> m_amounts;
  size_t m_index = 0;
};
