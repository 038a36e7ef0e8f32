/*
 * Chooses the name a player is shown under. GetLeaderboardDisplayName tries the typed name first,
 * cleaned and shortened, then a localized text for the current player, and last a prefix and a
 * suffix drawn by id.
 */
#include "save/names/DisplayNameHelper.h"

#include <algorithm>

#include "content/texts/LocalizationManager.h"
#include "engine/core/Utf8.h"
#include "save/backend/PlayFabManager.h"
#include "save/names/PlayerLottery.h"

namespace DisplayNameHelper {

namespace {

PlayerLottery g_prefixes("data/DisplayNamePrefixes", "Cannot get DisplayNamePrefixes; asset is null.");
PlayerLottery g_suffixes("data/DisplayNameSuffixes", "Cannot get DisplayNameSuffixes; asset is null.");

constexpr std::u32string_view BLANKS =
    U" \u00a0\u1680\u2000\u2001\u2002\u2003\u2004\u2005\u2006\u2007\u2008\u2009\u200a\u202f\u205f\u3000";

// Covers the ASCII and Latin-1 control ranges with DEL, and the Unicode line and paragraph
// separators.
bool IsControl(char32_t character) {
  return character < 0x20 || (character >= 0x7f && character < 0xa0) || character == 0x2028 ||
         character == 0x2029;
}

/// Line breaks and other control characters count as blanks: a name must not reach into the next row.
/// Several blanks in a row are one, or the second would be taken for the last name's initial.
std::string TrimmedLine(const std::string& name) {
  std::u32string line = Utf8::ToCodePoints(name);
  std::ranges::replace_if(line, IsControl, U' ');
  // Works on spaces alone, so the control characters must have been replaced before: only then
  // does a line break followed by a space shrink to one.
  const auto areBlanks = [](char32_t a, char32_t b) { return a == U' ' && b == U' '; };
  line.erase(std::ranges::unique(line, areBlanks).begin(), line.end());
  // In a line of blanks alone the search gives npos, and everything is erased. The next search
  // gives npos too; adding 1 wraps it to 0, which is a valid start in an empty line.
  line.erase(0, line.find_first_not_of(BLANKS));
  line.erase(line.find_last_not_of(BLANKS) + 1);
  return Utf8::FromCodePoints(line);
}

}  // namespace

const std::vector<std::string>& GetDisplayNamePrefixes() {
  return g_prefixes.Entries();
}

const std::vector<std::string>& GetDisplayNameSuffixes() {
  return g_suffixes.Entries();
}

std::string GetFirstNameAndLastInitial(const std::string& name) {
  const std::u32string characters = Utf8::ToCodePoints(name);
  const size_t space = characters.find(U' ');
  // Shortens only when at least two characters follow the first space. "Ann Lee" has 7 characters
  // with the space at 3, and 7 is above 5, so it becomes "Ann L."; "Ann L" has 5 and stays.
  if (space == characters.npos || characters.size() <= space + 2) return name;
  return Utf8::FromCodePoints(characters.substr(0, space + 2)) + '.';
}

std::string GetDisplayNameForPlayFabId(const std::string& playFabId) {
  if (GetDisplayNamePrefixes().empty()) {
    Log::Warning("Cannot get display name for PlayFab id; displayNamePrefixes is null or empty.");
    return "";
  }
  if (GetDisplayNameSuffixes().empty()) {
    Log::Warning("Cannot get display name for PlayFab id; displayNameSuffixes is null or empty.");
    return "";
  }
  return g_prefixes.Draw(playFabId) + ' ' + g_suffixes.Draw(playFabId);
}

std::string GetLeaderboardDisplayName(const std::string& displayName, const std::string& playFabId) {
  // Tests the cleaned name, so one made only of blanks counts as missing.
  if (const std::string name = TrimmedLine(displayName); !name.empty())
    return GetFirstNameAndLastInitial(name);
  if (playFabId == PlayFabManager::instance().playFabId)
    return LocalizationManager::instance().GetText("DisplayName_CurrentUser");
  return GetDisplayNameForPlayFabId(playFabId);
}

}  // namespace DisplayNameHelper
