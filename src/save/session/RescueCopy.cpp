#include "save/session/RescueCopy.h"

#include <algorithm>
#include <utility>

#include "engine/core/ContentHash.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "foundation/config/JsonUtil.h"
#include "foundation/device/LocalPrefsHelper.h"
#include "save/session/AccountData.h"
#include "save/session/SessionManager.h"
#include "save/session/UnreadableSave.h"
#include "save/user/UserModel.h"

REGISTER_TYPE(RescueCopy::Record)

namespace {

std::string KeyOf(const std::string& playFabId) {
  return "RescueCopy_" + playFabId;
}

/// The setting that names the account which a login leads to.
std::string AccountKeyOf(const std::string& login) {
  return "AccountOf_" + ContentHash::Of(login).ToString();
}

/// And back, for an account that the login no longer leads to: the setting that names its successor.
std::string LoginKeyOf(const std::string& playFabId) {
  return "LoginOf_" + playFabId;
}

RescueCopy::Record ReadRecord(const std::string& playFabId) {
  const std::string text = LocalPrefsHelper::GetString(KeyOf(playFabId));
  if (const auto record = JsonUtil::DeserializeObject<RescueCopy::Record>(text)) return *record;
  if (!text.empty()) UnreadableSave::KeepOnDevice(text);
  return {};
}

std::string LastPlayIn(const UserModel& user) {
  const auto play = user.tags.find(RescueCopy::LAST_PLAY);
  return play == user.tags.end() ? "" : play->second;
}

/// Plays are named after the login they belong to, and counted: "3f2a9c…:12".
std::string PlayerOf(const std::string& play) {
  return play.substr(0, play.find(':'));
}

int NumberOf(const std::string& play) {
  return std::atoi(play.c_str() + std::min(play.size(), PlayerOf(play).size() + 1));
}

}  // namespace

RescueCopy::Stored::Stored(UserData newData, uint32_t newVersion)
    : data(std::move(newData)),
      version(newVersion),
      user(UserModel::Deserialize(AccountData::SaveIn(data))) {}

bool RescueCopy::Stored::IsUnreadable() const {
  return !user && !AccountData::SaveIn(data).empty();
}

RescueCopy::RescueCopy(const std::string& playFabId)
    : m_playFabId(playFabId), m_player(Random::SecureHex(8)), m_record(ReadRecord(playFabId)) {}

// --- at a login

UserData RescueCopy::DataOf(const std::string& login) {
  return RescueCopy(LocalPrefsHelper::GetString(AccountKeyOf(login))).GetData();
}

bool RescueCopy::HasReplaced(const std::string& former, const std::string& account) {
  const std::string accountKey = LocalPrefsHelper::GetString(LoginKeyOf(former));
  return !accountKey.empty() && LocalPrefsHelper::GetString(accountKey) == account;
}

void RescueCopy::Follow(const std::string& login, const Stored& stored) {
  m_accountKey = AccountKeyOf(login);
  const std::string former = LocalPrefsHelper::GetString(m_accountKey);
  if (former == m_playFabId) return;
  // Not a guest's: it may have become somebody's own. What a guest has bought, their only save remembers.
  if (!former.empty() && login != SessionManager::GetGuid(false))
    LocalPrefsHelper::SetString(LoginKeyOf(former), m_accountKey, /*saveImmediately=*/false);
  const UserData copy = DataOf(login);
  // Where the backend has found a lost account again, the device still has an older copy of that, too.
  if (!AccountData::HoldsMore(copy, stored.data) || !AccountData::HoldsMore(copy, GetData())) return Write();

  Log::Warning("The backend no longer knows the account " + former + "; this device's copy takes its place.");
  SetAsideAsOvertaken(AccountData::SaveIn(stored.data));
  // Should that break off, the next login asks anew: another device may have played on by then.
  m_record = ReadRecord(former);
  m_record.version = stored.version + 1;  // to the copy, the backend has fallen back
}

std::optional<UserData> RescueCopy::Recover(const Stored& stored) {
  const bool hasFallenBack = stored.version < m_record.version;  // the backend, and has lost the copy
  if (!IsAheadOf(stored)) {
    // It may have fallen back unseen, if an idle device has written there since.
    if (m_record.state == State::Ahead || hasFallenBack || !AccountData::HoldsAllOf(stored.data, GetData()))
      SetAsideAsOvertaken(m_record.save);
    AgreeWith(stored);
    return std::nullopt;
  }
  if (!UserModel::Deserialize(m_record.save)) {
    SetAside();
    AgreeWith(stored);
    return std::nullopt;
  }

  if (hasFallenBack && !AccountData::HoldsAllOf(GetData(), stored.data))
    SetAsideAsOvertaken(AccountData::SaveIn(stored.data));
  return GetData();
}

/// No clock has a say in this: they can be set to anything.
bool RescueCopy::IsAheadOf(const Stored& stored) const {
  if (m_record.state == State::Empty) return false;
  if (!stored.user) return true;
  // The backend has fallen back, and another device may have played on from there.
  if (stored.version < m_record.version) return !AccountData::HoldsMore(stored.data, GetData());
  if (m_record.state == State::Confirmed) return false;
  // The version alone does not tell: after an update of the game, a save that could not be read may be back.
  const bool isUnchanged =
      stored.version == m_record.version && LastPlayIn(*stored.user) == m_record.agreedPlay;
  return isUnchanged || !IsOvertakenBy(stored);
}

/// The backend's version also rises with a gift, with an idle device, and with a write of ours whose answer
/// was lost. A save that cannot be read may be that of a later build.
bool RescueCopy::IsOvertakenBy(const Stored& stored) const {
  return stored.user ? !KnowsPlay(LastPlayIn(*stored.user)) : stored.IsUnreadable();
}

/// Whether the copy has grown out of a save with this last play. An unnamed one may be anybody's.
bool RescueCopy::KnowsPlay(const std::string& play) const {
  if (play.empty()) return false;
  if (play == m_record.agreedPlay) return true;
  // Before anybody plays here, the last play is that of another device, which may be going on with it.
  const bool hasPlayed = m_record.lastPlay != m_record.agreedPlay;
  // The copy is older than its own login's later plays where the disk was full, or a backup has come back.
  return hasPlayed && PlayerOf(play) == PlayerOf(m_record.lastPlay) &&
         NumberOf(play) <= NumberOf(m_record.lastPlay);
}

void RescueCopy::AgreeWith(const Stored& stored) {
  m_record = {.version = stored.version};
  if (stored.user) {
    m_record.state = State::Confirmed;
    m_record.save = UserModel::Serialize(*stored.user);
    m_record.agreedPlay = m_record.lastPlay = LastPlayIn(*stored.user);
  }
  Write();
}

// --- around a write

void RescueCopy::Attach(const std::string& key, std::string text) {
  m_record.attachments[key] = std::move(text);
}

UserData RescueCopy::Keep(UserModel& user, Change change) {
  std::string save = UserModel::Serialize(user);
  if (save == m_record.save && m_record.attachments.empty()) return GetData();

  if (change == Change::Played || LastPlayIn(user).empty()) {
    user.tags[LAST_PLAY] = m_player + ':' + std::to_string(++m_playCount);
    save = UserModel::Serialize(user);
  }
  m_record.save = std::move(save);
  m_record.lastPlay = LastPlayIn(user);
  const bool hasNews = !m_record.attachments.empty() || m_record.lastPlay != m_record.agreedPlay;
  m_record.state = hasNews ? State::Ahead : State::Idled;
  Write();
  return GetData();
}

void RescueCopy::Confirm(const UserData& written, uint32_t version) {
  for (const auto& [key, text] : written)
    if (m_record.attachments.contains(key) && m_record.attachments.at(key) == text)
      m_record.attachments.erase(key);

  m_record.version = version;
  const bool hasMovedOn = AccountData::SaveIn(written) != m_record.save;
  if (!hasMovedOn) m_record.agreedPlay = m_record.lastPlay;
  m_record.state = hasMovedOn || !m_record.attachments.empty() ? State::Ahead : State::Confirmed;
  Write();
}

UserData RescueCopy::GetData() const {
  UserData data = m_record.attachments;
  data[SessionManager::USER_KEY] = m_record.save;
  return data;
}

// --- in the settings

void RescueCopy::SetAside() {
  UnreadableSave::KeepOnDevice(m_record.save);
  m_record = {};
  Write();
}

void RescueCopy::SetAsideAsOvertaken(std::string save) const {
  const std::string stem = KeyOf(m_playFabId) + "_Overtaken";
  if (save.empty()) return;
  for (int place = 1; place <= MOST_OVERTAKEN; ++place)
    if (LocalPrefsHelper::GetString(stem + std::to_string(place)) == save) return;
  Log::Warning("A save gives way to another, and is kept as " + stem + "1.");
  // Each moves one place down, and the oldest falls off the end.
  for (int place = 1; place <= MOST_OVERTAKEN && !save.empty(); ++place) {
    const std::string key = stem + std::to_string(place);
    LocalPrefsHelper::SetString(key, std::exchange(save, LocalPrefsHelper::GetString(key)),
                                /*saveImmediately=*/false);
  }
  LocalPrefsHelper::Save();
}

void RescueCopy::Write() const {
  if (!m_accountKey.empty())
    LocalPrefsHelper::SetString(m_accountKey, m_playFabId, /*saveImmediately=*/false);
  LocalPrefsHelper::SetString(KeyOf(m_playFabId), JsonUtil::SerializeObject(m_record),
                              /*saveImmediately=*/true);
}
