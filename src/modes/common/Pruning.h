#pragma once

#include <cstdint>
#include <vector>

/// A mode drops its old records, but never the newest few: a phone may start with a date that lies far ahead,
/// and this alone must cost nobody their progress. From the time of each record, and the one before which
/// they are old, this gives the one before which they may go.
int64_t GetPruningCutoff(std::vector<int64_t> recordTimes, int64_t oldBefore);
