#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

/// Names one published set of content packs, and its folder on the content server: "spring_20260301T120000Z".
struct ContentPin {
  /// Of what follows the last "_": a time in UTC.
  static constexpr const char* ISO8601_BASIC_DATE_TIME_FORMAT = "yyyyMMddTHHmmssZ";

  std::string name;
  int64_t timestamp = 0;

  /// None for a text that is no pin. White space around it does not count.
  static std::optional<ContentPin> Parse(std::string_view text);
};

/// Whether a name from outside can stand in an address as it is, as one file or folder.
bool IsPlainPathName(std::string_view name);
