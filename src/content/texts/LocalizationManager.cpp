/*
 * Turns keys into finished texts on top of the Localization table: it looks the key up, fills the
 * caller's placeholders and then replaces references to other texts. Initialize() settles the
 * language and loads the table first, since the fallback font, the number marks and the unit names
 * all depend on them. FormatTime() builds durations from the unit names that WarmCache() has
 * stored, without further lookups. A later LoadCSV() replaces the table and raises
 * OnLocalizationUpdated for those who hold texts of their own.
 */
#include "content/texts/LocalizationManager.h"

#include "content/assets/References.h"
#include "content/texts/Localization.h"
#include "economy/conditions/PrerequisiteHelper.h"
#include "engine/core/Describe.h"
#include "engine/system/Device.h"
#include "engine/text/Font.h"
#include "foundation/config/ConfigManager.h"
#include "foundation/device/LocalPrefsHelper.h"
#include "foundation/text/StringUtil.h"
#include "foundation/time/TimeUtil.h"
#include "foundation/util/Lists.h"

REGISTER_TYPE(LocalizationConfig)
REGISTER_TYPE(LocalizationManager)

namespace {

constexpr int64_t MINUTE = 60, HOUR = 60 * MINUTE, DAY = 24 * HOUR;  // seconds

/// Only the texts of resources have their references resolved in turn, each as often as it is named.
constexpr int DEEPEST_REFERENCE = 3;

/// The game's own font lacks the letters of these languages.
void AddFallbackFont(const std::string& language) {
  // The name is also part of the asset's path: "Korean" loads "Fonts & Materials/Korean SDF".
  if (language == "Korean" || language == "Japanese")
    Fonts::AddFallback(Assets::Load<Font>("Fonts & Materials/" + language + " SDF"));
}

void SetNumberMarks() {
  const auto read = [](const char* key, char otherwise) {
    const std::string* mark = Localization::Get(key);
    // Takes a single char, so a mark in the table has to be a one-byte character. A missing or
    // empty entry leaves the usual mark.
    return mark && !mark->empty() ? mark->front() : otherwise;
  };
  Decimal::groupMark = read("NumberGroupMark", ',');
  Decimal::decimalMark = read("NumberDecimalMark", '.');
}

void FillPlaceholder(std::string& text, const std::string& name, const std::string& value) {
  text = Quorvane::StringUtil::ReplaceAll(text, "{{" + name + "}}", value);
}

}  // namespace

// --- start-up

Routine LocalizationManager::Initialize() {
  if (IsAlreadyInitialized()) co_return;

  config = ConfigManager::instance().GetConfig<LocalizationConfig>("config", "LocalizationConfig");
  // AddFallbackFont() only adds, so whatever was set before has to go first.
  Fonts::ClearFallbacks();
  // Comes before the table, because Localization::LoadCSV() keeps a language that is already set
  // and looks for its column.
  Localization::SetLanguage(ChooseLanguage());
  if (m_localizationCSV)
    Localization::LoadCSV(*m_localizationCSV);
  else
    Log::Error("Localization CSV is not set.", this);
  AddFallbackFont(Localization::language());
  SetNumberMarks();

  // Has to precede WarmCache(), which reads through GetText(), and that gives "" as long as the
  // manager is not initialized.
  initialized = true;
  WarmCache();
  co_await NextFrame();
}

std::string LocalizationManager::ChooseLanguage() const {
  const std::string stored = LocalPrefsHelper::GetString(Localization::LANGUAGE_SETTING);
  if (!stored.empty()) return stored;

  const LocalizationConfig settings = config ? *config : LocalizationConfig();
  const std::string& device = Device::Profile().language;
  // On a first start the known languages are those of the default table, as m_localizationCSV is
  // loaded only after this choice. With detection disabled, the table is not asked for at all.
  if (!settings.disableAutoLanguageDetection && Contains(Localization::knownLanguages(), device)) {
    // Stored at once, so the next start takes the early return above and a later change of the
    // device's language has no effect.
    LocalPrefsHelper::SetString(Localization::LANGUAGE_SETTING, device, true);
    return device;
  }
  return settings.defaultLanguage.empty() ? Localization::DEFAULT_LANGUAGE : settings.defaultLanguage;
}

void LocalizationManager::WarmCache() {
  const auto read = [&](const std::string& unit) {
    // "Day" reads "Phrase_Day", "Phrase_Days" and "FormatTimeRemaining_D". A key that the table
    // lacks shows up in durations as "<Phrase_Day>".
    return TimeUnit{GetPrefixedText("Phrase_", unit), GetPrefixedText("Phrase_", unit + 's'),
                    GetPrefixedText("FormatTimeRemaining_", unit.substr(0, 1))};
  };
  m_days = read("Day");
  m_hours = read("Hour");
  m_minutes = read("Minute");
  m_seconds = read("Second");
}

void LocalizationManager::LoadCSV(const TextAsset& textAsset) {
  Localization::LoadCSV(textAsset);
  OnLocalizationUpdated();
}

// --- the choice of a language

std::vector<std::string> LocalizationManager::GetKnownLanguages() const {
  return Localization::knownLanguages();
}

std::shared_ptr<LocalizationConfig> LocalizationManager::GetConfig() const {
  if (!config) Log::Warning("Cannot get config; config is not set.", this);
  return config;
}

Prerequisites LocalizationManager::GetPrerequisites() const {
  return config ? config->prereqs : Prerequisites();
}

bool LocalizationManager::IsEnabled() const {
  return PrerequisiteHelper::CheckPrerequisites(GetPrerequisites());
}

bool LocalizationManager::IsReady() const {
  return initialized && IsEnabled();
}

// --- texts

std::string LocalizationManager::GetText(std::string_view key, const Replacements& replacements,
                                         bool suppressDebugLog, bool allowEmptyText) const {
  if (IsNotInitialized()) return "";
  if (key.empty()) {
    Log::Warning("Cannot get text; key is null or empty.", this);
    return "";
  }
  // ReplaceTokens() works on a copy, so the table's text keeps its tokens for the next call.
  if (const std::string* text = Localization::Get(key)) return ReplaceTokens(*text, replacements);
  return allowEmptyText ? "" : '<' + std::string(key) + '>';
}

std::string LocalizationManager::GetPrefixedText(std::string_view prefix, std::string_view key,
                                                 const Replacements& replacements, bool suppressDebugLog,
                                                 bool allowEmptyText) const {
  return GetText(std::string(prefix).append(key), replacements, suppressDebugLog, allowEmptyText);
}

std::string LocalizationManager::GetItemName(std::string_view itemName) const {
  return GetPrefixedText("ItemName_", itemName);
}

bool LocalizationManager::HasText(std::string_view key) const {
  // The first test also keeps Exists() from loading the default table before start-up.
  return !IsNotInitialized() && Localization::Exists(key);
}

bool LocalizationManager::HasPrefixedText(std::string_view prefix, std::string_view key) const {
  return HasText(std::string(prefix).append(key));
}

std::string LocalizationManager::ReplaceTokens(std::string text, const Replacements& replacements) const {
  using References::CLOSE, References::OPEN;

  // Placeholders come first, so that a caller can fill one with a reference.
  for (const auto& [name, value] : replacements) FillPlaceholder(text, name, value);

  for (size_t open = 0; (open = text.find(OPEN, open)) != text.npos;) {
    const size_t keyStart = open + OPEN.size(), close = text.find(']', keyStart);
    // A reference that is never closed stays in the text as it is.
    if (close == text.npos) break;
    if (text.compare(close, CLOSE.size(), CLOSE) != 0) {
      // A single "]" does not close a reference; the search goes on behind the opening, which
      // stays as written.
      open = close;
      continue;
    }
    const std::string value = ResolveReference(text.substr(keyStart, close - keyStart));
    text.replace(open, close + CLOSE.size() - open, value);
    // Goes on behind the inserted value, so references inside it are not resolved here. Otherwise
    // a text that names itself would keep this loop running forever.
    open += value.size();
  }
  return text;
}

std::string LocalizationManager::ResolveReference(const std::string& key) const {
  constexpr std::string_view NAME = "ResourceName_", DESCRIPTION = "ResourceDescription_";

  const References::Depth depth(m_referenceDepth);
  // A resource's text comes back here through GetText() and ReplaceTokens(). Beyond the limit a
  // reference becomes "", which ends a circle of texts that name each other.
  if (depth.Exceeds(DEEPEST_REFERENCE)) return "";
  if (key.starts_with(NAME)) return GetText(References::ThemedResourceKey(NAME, key));
  // A missing description vanishes, while a missing name above shows as "<Key>".
  if (key.starts_with(DESCRIPTION))
    return GetText(References::ThemedResourceKey(DESCRIPTION, key), {}, false, /*allowEmptyText=*/true);
  // Other texts go in as they stand in the table: their own tokens are not replaced, and an
  // unknown key gives "".
  const std::string* text = Localization::Get(key);
  return text ? *text : "";
}

// --- times

std::string LocalizationManager::FormatTime(int64_t seconds, int numSignificantUnits, bool showDays,
                                            bool abbreviateUnits, bool roundUp) const {
  // Division and remainder keep the sign, so each part is made positive by itself and the minus is
  // put back at the end. Both 90061 and -90061 give 1 day, 1 hour, 1 minute and 1 second.
  const int64_t days = std::abs(seconds / DAY), hours = std::abs(seconds % DAY / HOUR),
                minutes = std::abs(seconds % HOUR / MINUTE), rest = std::abs(seconds % MINUTE);

  std::string text;
  int shown = 0;
  const auto write = [&](const TimeUnit& unit, int64_t count, bool isRoundedUp) {
    if (numSignificantUnits >= 1 && shown >= numSignificantUnits) return;
    if (roundUp && isRoundedUp) ++count;
    text += std::to_string(count);
    // Singular or plural is chosen after rounding, so 1 rounded up to 2 gets the plural.
    text += abbreviateUnits ? unit.mark : ' ' + (count == 1 ? unit.singular : unit.plural);
    text += ' ';
    ++shown;
  };

  // Whether to round up is decided by the next smaller unit alone: with one unit and roundUp, 1
  // day 14 hours becomes 2 days.
  if (showDays && days > 0) write(m_days, days, numSignificantUnits <= 1 && hours >= 12);
  // Without days, their hours are added here: 100000 seconds are 1 day and 3 hours, shown as 27
  // hours.
  if (const int64_t allHours = showDays ? hours : 24 * days + hours; allHours > 0)
    write(m_hours, allHours, numSignificantUnits <= (showDays ? 2 : 1) && minutes >= 30);
  if (minutes > 0) write(m_minutes, minutes, numSignificantUnits == 1 && rest >= 30);
  // A duration of 0 still shows "0" with the unit of seconds instead of an empty text, while 60
  // shows just the minute.
  if (rest > 0 || shown == 0) write(m_seconds, rest, false);
  return std::string(seconds < 0 ? "-" : "").append(Quorvane::StringUtil::Trim(text));
}

std::string LocalizationManager::FormatTimeAbbrevated(int64_t seconds) const {
  // 4 days 23 hours are shown as 119 hours; from 5 full days on, the days are shown.
  return FormatTime(seconds, 1, /*showDays=*/seconds / DAY > 4);
}

std::string LocalizationManager::FormatDayAndTime(DateTime dateTime) const {
  // The day's name only completes a key such as "DayOfWeek_Monday"; the table supplies the word
  // that the player sees.
  return GetPrefixedText("DayOfWeek_", dateTime.ToString("dddd")) + ' ' + dateTime.ToString("HH:mm");
}

std::string LocalizationManager::GetLocalizedDateTime(int64_t eventTime) const {
  const DateTime local = TimeUtil::GetLocalDateTime(eventTime);
  // Both patterns come from the device, so the order of day and month follows its settings and not
  // the language chosen in the game.
  return local.ToString(Device::Profile().shortDate) + ' ' + local.ToString(Device::Profile().shortTime);
}
