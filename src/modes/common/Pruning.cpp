/*
 * Limits the cutoff to the third newest time, so that the three newest records stay.
 */
#include "modes/common/Pruning.h"

#include <algorithm>

static constexpr size_t RECORDS_KEPT = 3;

int64_t GetPruningCutoff(std::vector<int64_t> recordTimes, int64_t oldBefore) {
  // No time lies before INT64_MIN, so nothing is dropped.
  if (recordTimes.size() <= RECORDS_KEPT) return INT64_MIN;
  const auto oldestKept = recordTimes.begin() + RECORDS_KEPT - 1;
  // Descending order: of 20, 50, 30, 40 it puts 30 third. With oldBefore at 45 the cutoff is 30,
  // and only 20 goes.
  std::ranges::nth_element(recordTimes, oldestKept, std::greater());
  return std::min(oldBefore, *oldestKept);
}
