/*
 * Holds one table of texts and reads it by key and by the column of the language in use. LoadCSV()
 * fills mLanguages and mDictionary together; Get() then finds the key's row and takes the text at
 * mLanguageIndex, which CurrentColumn() looks up again by name when it is unset. The functions
 * that need a table load the default one on demand, and localizationHasBeenSet keeps that to a
 * single try.
 */
#include "content/texts/Localization.h"

#include <algorithm>
#include <optional>
#include <unordered_map>

#include "content/assets/AssetManager.h"
#include "content/texts/ByteReader.h"
#include "foundation/device/LocalPrefsHelper.h"

namespace Localization {

namespace {

/// Lets the table be asked with a view of a text, without a copy.
struct KeyHash : std::hash<std::string_view> {
  using is_transparent = void;
};

std::vector<std::string> mLanguages;
/// The texts of each key, one for each language.
std::unordered_map<std::string, std::vector<std::string>, KeyHash, std::equal_to<>> mDictionary;
std::string mLanguage;
std::optional<size_t> mLanguageIndex;
bool localizationHasBeenSet = false;  // from then on the default table is not asked for

std::optional<size_t> ColumnOf(const std::string& name) {
  const auto found = std::ranges::find(mLanguages, name);
  return found == mLanguages.end() ? std::nullopt : std::optional<size_t>(found - mLanguages.begin());
}

/// Whether this call has loaded it.
bool LoadDefaultTableOnce() {
  // The flag is set before the load, so a missing or unusable default table is not tried again on
  // each call.
  if (std::exchange(localizationHasBeenSet, true)) return false;
  const auto table = AssetManager::instance().LoadAsset<TextAsset>("DefaultStrings");
  return table && LoadCSV(*table);
}

void SelectLanguage() {
  if (mDictionary.empty() && !LoadDefaultTableOnce()) return;

  if (const auto column = ColumnOf(mLanguage)) {
    mLanguageIndex = column;
    LocalPrefsHelper::SetString(LANGUAGE_SETTING, mLanguage, false);
    return;
  }
  // Only the texts go. mLanguages stays, so the choices can still be listed while Get() finds no
  // key.
  mDictionary.clear();
  if (mLanguage.empty()) LocalPrefsHelper::DeleteKey(LANGUAGE_SETTING, false);
}

std::string StoredLanguage(const std::string& otherwise = DEFAULT_LANGUAGE) {
  return LocalPrefsHelper::GetString(LANGUAGE_SETTING, otherwise);
}

size_t CurrentColumn() {
  // Unset after a table was loaded that lacks the current language.
  if (!mLanguageIndex) mLanguageIndex = ColumnOf(language());
  if (!mLanguageIndex) {
    // Relies on Get() having checked that mLanguages is not empty. The switch to the first
    // language is not written to the settings, so the stored choice survives.
    Log::Warning("Language not found: " + std::exchange(mLanguage, mLanguages.front()));
    mLanguageIndex = 0;
  }
  return *mLanguageIndex;
}

void AddRow(const ByteReader::Row& row) {
  const std::string& key = row.front();
  if (row.size() < 2 || key.empty()) return;

  std::vector<std::string> texts(row.begin() + 1, row.end());
  // Gives each row one text per language, so any valid column can be read. With three languages, a
  // row with the single text "Yes" becomes "Yes", "", "".
  texts.resize(mLanguages.size());
  if (!mDictionary.insert_or_assign(key, std::move(texts)).second)
    Log::Warning("Localization key '" + key + "' is already present");
}

}  // namespace

const std::string& language() {
  if (mLanguage.empty()) {
    // Set first, so that SelectLanguage() does not load the default table merely because someone
    // asks for the language's name.
    localizationHasBeenSet = true;
    mLanguage = StoredLanguage();
    SelectLanguage();
  }
  return mLanguage;
}

void SetLanguage(const std::string& name) {
  if (name == mLanguage) return;
  mLanguage = name;
  SelectLanguage();
}

const std::vector<std::string>& knownLanguages() {
  LoadDefaultTableOnce();
  return mLanguages;
}

const std::string* Get(std::string_view key) {
  if (knownLanguages().empty()) {
    Log::Error("No localization data present");
    return nullptr;
  }
  const size_t column = CurrentColumn();
  const auto row = mDictionary.find(key);
  if (row == mDictionary.end()) return nullptr;
  const std::vector<std::string>& texts = row->second;
  return texts[column].empty() ? &texts.front() : &texts[column];
}

bool Exists(std::string_view key) {
  // Called for its side effect: with no texts yet, SetLanguage() loads the default table.
  if (!localizationHasBeenSet) SetLanguage(StoredLanguage());
  return mDictionary.contains(key);
}

bool LoadCSV(const TextAsset& textAsset) {
  ByteReader reader(textAsset);
  const ByteReader::Row* header = reader.ReadCSV();
  if (!header || header->size() < 2) return false;

  mDictionary.clear();
  // Copies the names now, because the next ReadCSV() overwrites the row that header points to.
  mLanguages.assign(header->begin() + 1, header->end());
  if (mLanguage.empty()) {
    // With nothing stored, the table's own first language is taken rather than DEFAULT_LANGUAGE.
    mLanguage = StoredLanguage(mLanguages.front());
    localizationHasBeenSet = true;
  }
  mLanguageIndex = ColumnOf(mLanguage);

  for (const ByteReader::Row* row; (row = reader.ReadCSV()) && !row->empty();) AddRow(*row);
  return true;
}

}  // namespace Localization
