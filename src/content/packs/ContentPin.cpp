/*
 * Accepts an outside text as a pin only when two tests hold: what follows its last underscore
 * reads as a time, and the whole trimmed text is a plain path name.
 */
#include "content/packs/ContentPin.h"

#include <fmt/core.h>

#include <algorithm>

#include "engine/core/DateTime.h"
#include "foundation/text/StringUtil.h"

static std::optional<DateTime> ParseTimestamp(std::string_view text) {
  constexpr std::string_view FORMAT = ContentPin::ISO8601_BASIC_DATE_TIME_FORMAT;
  if (text.size() != FORMAT.size()) return std::nullopt;

  // Finds a part where its letters stand in the format: "MM" is at 4, so "20260301T120000Z" gives
  // "03".
  const auto part = [&](std::string_view letters) {
    return text.substr(FORMAT.find(letters), letters.size());
  };
  if (part("T") != "T" || part("Z") != "Z") return std::nullopt;
  return DateTime::Parse(fmt::format("{}-{}-{} {}:{}:{}", part("yyyy"), part("MM"), part("dd"), part("HH"),
                                     part("mm"), part("ss")));
}

std::optional<ContentPin> ContentPin::Parse(std::string_view text) {
  const std::string name(Quorvane::StringUtil::Trim(text));
  // Without an underscore, npos + 1 wraps to 0 and the whole name is tried as a time.
  const auto time = ParseTimestamp(name.substr(name.rfind('_') + 1));
  if (!time || !IsPlainPathName(name)) return std::nullopt;
  return ContentPin{name, time->ToUnixTime()};
}

bool IsPlainPathName(std::string_view name) {
  constexpr size_t LONGEST = 255;
  const auto isPlain = [](unsigned char c) { return std::isalnum(c) || c == '_' || c == '.' || c == '-'; };
  // Also true for an empty name, so "", "." and ".." are refused.
  const bool isOnlyDots = name.find_first_not_of('.') == name.npos;
  return !isOnlyDots && name.size() <= LONGEST && std::ranges::all_of(name, isPlain);
}
