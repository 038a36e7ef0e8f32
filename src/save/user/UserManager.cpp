/*
 * Gives the game access to the loaded player save: counters, flags, timers and tags by key, logs
 * by type, and a few single fields. Access goes through GetUser, so without a user the reads give
 * a fallback or null and the writes leave nothing behind. Changes are made in memory; OnChanged
 * then at most queues a save with SessionManager, which writes it later. The session also clears
 * the user when it drops the save for a restart.
 */
#include "save/user/UserManager.h"

#include <algorithm>
#include <cstdlib>

#include "economy/conditions/RegisterFeature.h"
#include "foundation/time/TimeManager.h"
#include "save/session/SessionManager.h"
#include "save/user/UserModel.h"
#include "services/publisher/HarbindaManager.h"

REGISTER_TYPE(UserConfig)
REGISTER_FEATURE(UserManager)

bool UserManager::IsCheater() const {
  return m_userReadOnly && m_userReadOnly->isCheater;
}

namespace {

constexpr const char* PREMIUM_LOG = "premium";

// Null without a user. The pointer leads into the model and does not keep it alive, so use it at
// once and do not hold it across a restart.
template <class Store>
Store* StoreOf(const std::shared_ptr<UserModel>& user, Store UserModel::*store) {
  return user ? &(*user.*store) : nullptr;
}

// Looks the key up without adding it, as operator[] would. The result refers into the store or to
// defaultValue itself, so copy it before either is gone.
template <class T>
const T& ValueOr(const OrderedMap<std::string, T>& store, const std::string& key, const T& defaultValue) {
  const auto it = store.find(key);
  return it == store.end() ? defaultValue : it->second;
}

}  // namespace

void UserManager::BuildState() {
  initialized = true;
  auto& time = TimeManager::instance();
  const int64_t now = time.GetServerTime(false), created = time.GetGlobalCreatedAtTime();
  // A save that was written before it was made is from a phone whose date was far ahead on the first day.
  // Events would pay no prizes until then.
  const bool isWrong = created < 1 || created > std::max(now, time.GetGlobalSavedAtTime());
  // Without a positive server time there is nothing to correct with. With now at 1000 and the last
  // save at 1500, a creation time of 1200 stays, while 2000 or 0 becomes 1000.
  if (now > 0 && isWrong) time.SetGlobalCreatedAtTime(now);
}

std::shared_ptr<UserModel> UserManager::GetUser() const {
  if (!m_user) Log::Warning("User is not set.", this);
  return m_user;
}

// The model is stored first because IsCheater reads it. Null, which the session passes when it
// drops the save, counts as no cheater and adds no filter.
void UserManager::SetUserReadOnly(std::shared_ptr<UserReadOnlyModel> userReadOnly) {
  m_userReadOnly = std::move(userReadOnly);
  if (IsCheater()) HarbindaManager::instance().AddFilterType("QV-Cheater");
}

// --- keyed values

OrderedMap<std::string, int>* UserManager::GetCounters() const {
  return StoreOf(GetUser(), &UserModel::counters);
}
OrderedMap<std::string, bool>* UserManager::GetFlags() const {
  return StoreOf(GetUser(), &UserModel::flags);
}
OrderedMap<std::string, int64_t>* UserManager::GetTimers() const {
  return StoreOf(GetUser(), &UserModel::timers);
}
OrderedMap<std::string, std::string>* UserManager::GetTags() const {
  return StoreOf(GetUser(), &UserModel::tags);
}
OrderedMap<std::string, GameLog>* UserManager::GetGameLogs() const {
  return StoreOf(GetUser(), &UserModel::gameLogs);
}

// False means that there is no user and nothing was stored. True says that the value is in memory,
// not that it has been written.
template <class T>
bool UserManager::Store(OrderedMap<std::string, T>* store, const std::string& key, T value, bool saveUser) {
  if (!store) return false;
  (*store)[key] = std::move(value);
  OnChanged(saveUser);
  return true;
}

// Whoever makes several changes in a row can pass false for all but the last and so ask for one
// save.
void UserManager::OnChanged(bool saveUser) {
  if (saveUser) SessionManager::instance().SaveUser();
}

int UserManager::GetCounter(const std::string& key, int defaultValue) const {
  const auto* counters = GetCounters();
  return counters ? ValueOr(*counters, key, defaultValue) : defaultValue;
}
bool UserManager::SetCounter(const std::string& key, int value, bool saveUser) {
  return Store(GetCounters(), key, value, saveUser);
}
bool UserManager::IncrementCounter(const std::string& key, bool saveUser) {
  // The cap comes before the addition, which would overflow otherwise: a counter at 2147483647 is
  // lowered to 2147483646, and adding 1 leaves it where it was.
  return SetCounter(key, std::min(GetCounter(key), INT32_MAX - 1) + 1, saveUser);
}

bool UserManager::GetFlag(const std::string& key, bool defaultValue) const {
  const auto* flags = GetFlags();
  return flags ? ValueOr(*flags, key, defaultValue) : defaultValue;
}
bool UserManager::SetFlag(const std::string& key, bool value, bool saveUser) {
  return Store(GetFlags(), key, value, saveUser);
}

int64_t UserManager::GetTimer(const std::string& key, int64_t defaultValue) const {
  const auto* timers = GetTimers();
  return timers ? ValueOr(*timers, key, defaultValue) : 0;
}
bool UserManager::SetTimer(const std::string& key, int64_t value, bool saveUser) {
  return Store(GetTimers(), key, value, saveUser);
}

std::string UserManager::GetTag(const std::string& key, const std::string& defaultValue) const {
  const auto* tags = GetTags();
  return tags ? ValueOr(*tags, key, defaultValue) : "";
}
bool UserManager::SetTag(const std::string& key, std::string value, bool saveUser) {
  return Store(GetTags(), key, std::move(value), saveUser);
}

// --- logs

GameLog* UserManager::GetGameLogsByType(const std::string& logType) const {
  auto* logs = GetGameLogs();
  // A type not seen before gets an empty log here, even when the caller only reads, so null means
  // just that there is no user.
  return logs ? &(*logs)[logType] : nullptr;
}

void UserManager::AddGameLog(const std::string& logType, std::shared_ptr<GameLogModel> log, bool saveUser) {
  GameLog* lines = GetGameLogsByType(logType);
  if (!lines) return;
  lines->push_back(std::move(log));
  OnChanged(saveUser);
}

void UserManager::RemoveGameLog(const std::string& logType, const std::shared_ptr<GameLogModel>& log,
                                bool saveUser) {
  GameLog* lines = GetGameLogsByType(logType);
  if (!lines) return;
  // Compares pointers, not contents: pass the very object that is in the log, as an equal copy is
  // not found. Then nothing changes and no save is queued.
  const auto line = std::find(lines->begin(), lines->end(), log);
  if (line == lines->end()) return;
  lines->erase(line);
  OnChanged(saveUser);
}

void UserManager::PruneGameLogs(const std::string& logType, int maxLogs, bool saveUser) {
  GameLog* lines = GetGameLogsByType(logType);
  if (!lines || lines->size() <= size_t(maxLogs)) return;
  // The oldest lines are at the front: of 12 lines with maxLogs 10, the first 2 go.
  lines->erase(lines->begin(), lines->end() - maxLogs);
  OnChanged(saveUser);
}

void UserManager::AddPremiumGameLog(int delta, bool saveUser) {
  if (delta == 0) return;

  const int minDelta = GetConfig() ? m_config->premiumGameLogMinDelta : 1;
  // Widened first, since the absolute value of the lowest int does not fit an int. With a minimum
  // of 5, a delta of -5 is logged and one of -3 is not, but both reach OnChanged below.
  if (std::abs(int64_t(delta)) >= minDelta) {
    auto line = std::make_shared<GameLogModel>();
    line->ts = TimeManager::instance().GetServerTime(false);
    line->msg = std::to_string(delta) + " Premium";
    AddGameLog(PREMIUM_LOG, std::move(line));
  }
  if (m_config && m_config->maxPremiumGameLogs > 0) PruneGameLogs(PREMIUM_LOG, m_config->maxPremiumGameLogs);
  OnChanged(saveUser);
}

// --- single fields

std::string UserManager::GetCoreCrossNotificationHintData() const {
  const auto user = GetUser();
  return user ? user->GetCoreCrossNotificationHintWord() : "";
}

int UserManager::GetAdHocAdsLootOddsIndex() const {
  const auto user = GetUser();
  return user ? user->currentAdHocVideoRewardLootOddsIndex : -1;
}

// Queues no save, unlike the keyed setters when asked to: the value stays in memory until another
// save takes it along.
void UserManager::SetAdHocAdsLootOddsIndex(int value) {
  if (const auto user = GetUser()) user->currentAdHocVideoRewardLootOddsIndex = value;
}
