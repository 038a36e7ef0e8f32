#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/core/DateTime.h"
#include "engine/core/Event.h"
#include "engine/core/OrderedMap.h"
#include "foundation/config/IPrerequisite.h"
#include "foundation/managers/BaseManager.h"

struct LocalizationConfig {
  Prerequisites prereqs;  ///< for offering the choice of a language in the settings
  bool disableAutoLanguageDetection = false;
  std::string defaultLanguage;  ///< when the table lacks the device's; empty for English

  BOOST_DESCRIBE_CLASS(LocalizationConfig, (), (prereqs, disableAutoLanguageDetection, defaultLanguage), (),
                       ())
};

/// Every text that the player sees, in the player's language, which stays until the next hard restart.
///
///   LocalizationManager::instance().GetText("AlertMessage_AppUpdate", {{"version", version}});
///
/// In a text, "{{name}}" is a placeholder that the caller fills, and "[[Key]]" stands for another text.
class LocalizationManager : public BaseManager<LocalizationManager> {
 public:
  using Replacements = OrderedMap<std::string, std::string>;

  /// A content pack has replaced the table.
  inline static Event<> OnLocalizationUpdated;

  std::shared_ptr<LocalizationConfig> config;

  Routine Initialize();

  /// An unknown key gives "<Key>", or nothing with `allowEmptyText`. It is never logged, whatever
  /// `suppressDebugLog` says.
  std::string GetText(std::string_view key, const Replacements& replacements = {},
                      bool suppressDebugLog = false, bool allowEmptyText = false) const;
  std::string GetPrefixedText(std::string_view prefix, std::string_view key,
                              const Replacements& replacements = {}, bool suppressDebugLog = false,
                              bool allowEmptyText = false) const;
  std::string GetItemName(std::string_view itemName) const;
  bool HasText(std::string_view key) const;
  bool HasPrefixedText(std::string_view prefix, std::string_view key) const;

  void LoadCSV(const TextAsset& textAsset);
  std::vector<std::string> GetKnownLanguages() const;

  std::shared_ptr<LocalizationConfig> GetConfig() const;
  Prerequisites GetPrerequisites() const;
  bool IsEnabled() const;  ///< whether the player may choose a language
  bool IsReady() const;

  /// A duration like "1d 2h" or "1 day 2 hours". Units that are 0 are left out; `numSignificantUnits` below 1
  /// shows all others. Without `showDays` the hours go on beyond 23.
  std::string FormatTime(int64_t seconds, int numSignificantUnits = 2, bool showDays = true,
                         bool abbreviateUnits = true, bool roundUp = false) const;
  std::string FormatTimeAbbrevated(int64_t seconds) const;  ///< one unit; hours up to five days
  std::string FormatDayAndTime(DateTime dateTime) const;    ///< "Monday 18:30"
  /// A server time as the device shows dates and times.
  std::string GetLocalizedDateTime(int64_t eventTime) const;
  /// Reads the texts of the units of time, which countdowns need every second.
  void WarmCache();

  BOOST_DESCRIBE_CLASS(LocalizationManager, (BaseManager), (Initialize), (), (m_localizationCSV))

 private:
  struct TimeUnit {
    std::string singular, plural, mark;
  };

  std::string ChooseLanguage() const;
  std::string ReplaceTokens(std::string text, const Replacements& replacements) const;
  std::string ResolveReference(const std::string& key) const;

  std::shared_ptr<TextAsset> m_localizationCSV;
  TimeUnit m_days, m_hours, m_minutes, m_seconds;
  mutable int m_referenceDepth = 0;
};
