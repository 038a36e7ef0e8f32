#pragma once

#include <cstdint>

/// How a condition about the calendar is forced: the player travels in time. Both replace an earlier journey,
/// and return to the present when that already lies on the wanted side of the timestamp.
namespace TimeTravel {

void ForwardTo(int64_t timestamp);
void BackTo(int64_t timestamp);

}  // namespace TimeTravel
