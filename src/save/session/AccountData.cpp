#include "save/session/AccountData.h"

#include <algorithm>

#include "economy/statistics/StatisticName.h"
#include "engine/core/Json.h"
#include "save/session/SessionManager.h"
#include "save/user/UserModel.h"

namespace AccountData {

UserData TextsOf(const std::optional<UserDataMap>& records) {
  UserData data;
  if (records)
    for (const auto& [key, record] : *records) data[key] = record.Value;
  return data;
}

std::string SaveIn(const UserData& data) {
  return data.contains(SessionManager::USER_KEY) ? data.at(SessionManager::USER_KEY) : "";
}

bool HasOlderLayout(const UserData& data) {
  return std::ranges::any_of(TypeOf<UserModel>().members,
                             [&](const Member& field) { return data.contains(field.name); });
}

/// A new player's save is written before the game opens, and so has nothing yet of what a session counts.
static bool IsUnopened(const std::string& save) {
  try {
    const Value user = ReadJsonValue(save);
    const ValueMap* counters = user["counters"].Map();
    const ValueMap* statistics = user["statistics"].Map();
    return counters && counters->size() == 1 && counters->contains("CreatedAt") &&
           (!statistics || statistics->empty());
  } catch (const JsonError&) {
    return false;
  }
}

bool HoldsProgress(const UserData& data) {
  const std::string save = SaveIn(data);
  return save.empty() ? HasOlderLayout(data) : !IsUnopened(save);
}

/// Or a purchase, which nobody is to lose either.
static bool HoldsWords(const UserData& data) {
  const std::string save = SaveIn(data);
  if (save.empty()) return HasOlderLayout(data);
  try {
    const Value user = ReadJsonValue(save);
    const ValueMap* statistics = user["statistics"].Map();
    return !statistics || statistics->contains(StatisticName::SPELL_WORD_COUNT) ||
           user["flags"]["IsPayer"].ToBool();
  } catch (const JsonError&) {
    return true;
  }
}

bool GivesWayTo(const UserData& accountData, const UserData& guestData) {
  return !HoldsProgress(accountData) || (HoldsWords(guestData) && !HoldsWords(accountData));
}

}  // namespace AccountData
