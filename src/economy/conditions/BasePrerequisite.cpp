/*
 * Gives conditions their shared description text, missing-field warnings and date reading.
 * Localize and ReadDate both keep their first successful result, so later changes to the fields
 * behind it go unnoticed.
 */
#include "economy/conditions/BasePrerequisite.h"

#include <fmt/format.h>

#include <algorithm>

#include "content/texts/LocalizationManager.h"
#include "engine/core/DateTime.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "foundation/time/TimeHelper.h"
#include "foundation/time/TimeUtil.h"

REGISTER_TYPE(BasePrerequisite)

std::string BasePrerequisite::Localize() const {
  if (!m_localization)
    m_localization = LocalizationManager::instance().GetPrefixedText(
        "PrerequisiteDescription_", GetLocalizationKey(), GetLocalizationReplacements());
  return *m_localization;
}

// Without a configured key the name of the object's own class is used, so derived conditions get
// separate texts.
std::string BasePrerequisite::GetLocalizationKey() const {
  return localizationKey.empty() ? ClassName(*this) : localizationKey;
}

bool BasePrerequisite::Require(bool isSet, const char* field) const {
  if (!isSet) Log::Warning(fmt::format(CHECK_FIELD_WARNING, ClassName(*this), field));
  return isSet;
}

int64_t BasePrerequisite::ReadDate(const std::string& date, const char* field, int64_t& cache,
                                   const char* unreadable) const {
  // Values below 1 mean that nothing has been read yet.
  if (cache >= 1) return cache;
  if (!IsSet(date, field)) return 0;

  const auto parsed = DateTime::Parse(date);
  if (!parsed) {
    Log::Warning(fmt::format("Cannot check {}; {} \"{}\"", ClassName(*this), unreadable, date));
    return 0;
  }
  // A date that converts to a negative time becomes 0, which doesn't count as cached and is parsed
  // again on the next call.
  cache = std::max<int64_t>(0, TimeHelper::ToServerTimestamp(TimeUtil::ToUnixTimestamp(*parsed)));
  return cache;
}
