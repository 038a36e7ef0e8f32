#pragma once

#include <string>
#include <string_view>
#include <vector>

class TextAsset;

/// The language table and the language in use; both outlive restarts. The table's first row names the
/// languages, its first column the keys. Views ask LocalizationManager instead, which fills the texts in.
///
/// Whoever needs a table before one was loaded gets the asset "DefaultStrings".
namespace Localization {

/// The key of the local setting that holds the player's language.
inline constexpr const char* LANGUAGE_SETTING = "Language";
inline constexpr const char* DEFAULT_LANGUAGE = "English";

/// The English name of the language in use: the stored one until another is set.
const std::string& language();
/// Also stores it. A language that the table lacks leaves no texts, until the next table is loaded.
void SetLanguage(const std::string& name);
const std::vector<std::string>& knownLanguages();

/// The key's text as it stands in the table; that of the first language where the current one has none. Null
/// for an unknown key. Good until the next table is loaded.
const std::string* Get(std::string_view key);
bool Exists(std::string_view key);

/// Replaces the table; false, and nothing changes, when the text is no table.
bool LoadCSV(const TextAsset& textAsset);

}  // namespace Localization
