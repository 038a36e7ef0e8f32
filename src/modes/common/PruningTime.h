#pragma once

#include <cstdint>

/// The server time by which old records are dropped: that of the last save. A phone may start with a date
/// that lies far ahead, and this alone must cost nobody their progress.
int64_t GetPruningTime();
