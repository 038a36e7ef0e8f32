#include "save/session/AccountData.h"

#include <algorithm>

#include "economy/statistics/StatisticName.h"
#include "engine/core/Json.h"
#include "save/session/RescueCopy.h"
#include "save/session/SessionManager.h"
#include "save/user/UserModel.h"
#include "shop/core/IAPManager.h"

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

namespace {

enum class Progress { None, ALook, Play };

/// A save that cannot be read may hold any.
Progress FindProgress(const UserData& data) {
  const std::string save = SaveIn(data);
  if (save.empty()) return HasOlderLayout(data) ? Progress::Play : Progress::None;
  try {
    const Value user = ReadJsonValue(save);
    const ValueMap* counters = user["counters"].Map();
    const ValueMap* statistics = user["statistics"].Map();
    // A new player's save is written before the game opens, and so has nothing yet of what a session counts.
    const bool isUnopened = counters && counters->size() == 1 && counters->contains("CreatedAt") &&
                            (!statistics || statistics->empty());
    if (isUnopened) return Progress::None;
    // Nobody is to lose levels that were won by hints alone, or a purchase either.
    const bool hasPlayed = !statistics || statistics->contains(StatisticName::SPELL_WORD_COUNT) ||
                           user["statistics"][StatisticName::CROSS_LEVELS_COMPLETED]["game"].ToInt() > 0 ||
                           user["flags"]["IsPayer"].ToBool();
    return hasPlayed ? Progress::Play : Progress::ALook;
  } catch (const JsonError&) {
    return Progress::Play;
  }
}

/// What tells a game from others, and what only ever grows in it.
struct Extent {
  int createdAt, words, cents;
};

Extent MeasureGame(const UserData& data) {
  const Value user = ReadJsonValue(SaveIn(data));
  return {.createdAt = user["counters"]["CreatedAt"].ToInt(),
          .words = user["statistics"][StatisticName::SPELL_WORD_COUNT]["game"].ToInt(),
          .cents = user["counters"][IAPManager::REAL_MONEY_SPENT].ToInt()};
}

std::string LastPlayIn(const UserData& data) try {
  return ReadJsonValue(SaveIn(data))["tags"][RescueCopy::LAST_PLAY].ToText();
} catch (const JsonError&) {
  return "";
}

}  // namespace

bool HoldsProgress(const UserData& data) {
  return FindProgress(data) != Progress::None;
}

bool HoldsAllOf(const UserData& data, const UserData& other) try {
  const Progress progress = FindProgress(data), ofOther = FindProgress(other);
  if (progress != Progress::Play || ofOther != Progress::Play) return progress >= ofOther;
  const Extent extent = MeasureGame(data), ofOthers = MeasureGame(other);
  return extent.createdAt == ofOthers.createdAt && extent.words >= ofOthers.words &&
         extent.cents >= ofOthers.cents;
} catch (const JsonError&) {
  return false;
}

bool HoldsMore(const UserData& data, const UserData& other) {
  return HoldsAllOf(data, other) && !HoldsAllOf(other, data);
}

/// A mere look at the game gives way to play, and what the guest has left there before, in a move that broke
/// off, to their game as it is now.
bool GivesWayTo(const UserData& accountData, const Guest& guest) {
  const Progress progress = FindProgress(accountData), ofGuest = FindProgress(guest.data);
  const bool isGuestsOwn = LastPlayIn(accountData).starts_with(guest.account + ':');
  return progress == Progress::None || progress < ofGuest || (progress == ofGuest && isGuestsOwn);
}

void SetBroughtBy(const std::string& guestAccount, UserModel& user) {
  std::string& lastPlay = user.tags[RescueCopy::LAST_PLAY];
  lastPlay = guestAccount + ':' + lastPlay;
}

}  // namespace AccountData
