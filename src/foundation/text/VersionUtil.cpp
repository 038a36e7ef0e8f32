/*
 * Decides whether one dotted version is at least another. Both are split into views of the
 * caller's text, and the parts are read as numbers from the left, one pair at a time, until a pair
 * differs. A part behind that point is not read, so a malformed one there goes unnoticed.
 */
#include "foundation/text/VersionUtil.h"

#include <charconv>
#include <stdexcept>
#include <string>
#include <vector>

#include "foundation/text/StringUtil.h"

namespace Quorvane::VersionUtil {

static std::vector<std::string_view> PartsOf(std::string_view version) {
  std::vector<std::string_view> parts;
  for (size_t dot; (dot = version.find('.')) != version.npos; version.remove_prefix(dot + 1))
    parts.push_back(version.substr(0, dot));
  // What follows the last dot, or the whole text without one; an ending dot leaves an empty part,
  // which NumberOf refuses.
  parts.push_back(version);
  return parts;
}

static int NumberOf(std::string_view part) {
  // Required versions are typed by hand, and a blank beside one must not switch the check off.
  const std::string_view digits = StringUtil::Trim(part);

  int number = 0;
  const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number);
  // "2b" stops before its end, while an empty part or a number too large for an int sets the
  // error.
  if (error != std::errc() || end != digits.data() + digits.size())
    throw std::invalid_argument("The version part \"" + std::string(part) + "\" is not a whole number.");
  return number;
}

bool MeetsOrExceedsVersion(std::string_view requiredVersion, std::string_view actualVersion) {
  if (requiredVersion.empty() || actualVersion.empty()) return true;

  const auto requiredParts = PartsOf(requiredVersion), actualParts = PartsOf(actualVersion);
  for (size_t i = 0; i < requiredParts.size(); ++i) {
    const int required = NumberOf(requiredParts[i]);
    // Parts that the actual version lacks count as 0: "1.4" meets "1.4.0" but not "1.4.1". As
    // numbers, 10 comes after 9.
    const int actual = i < actualParts.size() ? NumberOf(actualParts[i]) : 0;
    if (actual != required) return actual > required;
  }
  return true;
}

}  // namespace Quorvane::VersionUtil
