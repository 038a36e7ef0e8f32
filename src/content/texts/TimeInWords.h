#pragma once

#include <cstdint>
#include <string>

/// A time as somebody would say it: "17 hours". Its largest unit alone, rounded.
std::string TimeInWords(int64_t seconds);
