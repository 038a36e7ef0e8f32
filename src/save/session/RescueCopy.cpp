#include "save/session/RescueCopy.h"

#include <algorithm>
#include <utility>

#include "engine/assets/ContentPack.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "foundation/config/JsonUtil.h"
#include "foundation/device/LocalPrefsHelper.h"
#include "save/session/SessionManager.h"
#include "save/session/UnreadableSave.h"
#include "save/user/UserModel.h"

REGISTER_TYPE(RescueCopy::Record)

namespace {

std::string KeyOf(const std::string& playFabId) {
  return "RescueCopy_" + playFabId;
}

RescueCopy::Record ReadRecord(const std::string& playFabId) {
  const std::string text = LocalPrefsHelper::GetString(KeyOf(playFabId));
  if (const auto record = JsonUtil::DeserializeObject<RescueCopy::Record>(text)) return *record;
  if (!text.empty()) UnreadableSave::KeepOnDevice(text);
  return {};
}

std::string DigestOf(const std::string& text) {
  return ContentHash::Of(text).ToString();
}

/// Of all but the timers, which move while nobody plays.
std::string ProgressOf(std::string save) {
  // A flat map of numbers; within a text, its quotes would be escaped.
  if (const size_t timers = save.rfind(R"("timers":{)"); timers != save.npos)
    save.erase(timers, save.find('}', timers) - timers);
  return DigestOf(save);
}

std::string TextOf(const UserData& data, const std::string& key) {
  return data.contains(key) ? data.at(key) : "";
}

}  // namespace

RescueCopy::RescueCopy(const std::string& playFabId)
    : m_playFabId(playFabId), m_record(ReadRecord(playFabId)) {}

// --- at a login

void RescueCopy::Follow(const std::string& login, const Stored& stored) {
  const std::string key = "AccountOf_" + DigestOf(login);
  const std::string former = LocalPrefsHelper::GetString(key);
  if (former == m_playFabId) return;

  if (!former.empty() && stored.data.empty() && m_record.state == State::Empty) {
    Log::Warning("The backend no longer knows the account " + former +
                 "; this device's copy takes its place.");
    m_record = ReadRecord(former);
  }
  LocalPrefsHelper::SetString(key, m_playFabId, /*saveImmediately=*/false);
  Write();
}

std::optional<UserData> RescueCopy::Recover(const Stored& stored) {
  if (!IsAheadOf(stored)) {
    if (m_record.state == State::Ahead) SetAsideAsOvertaken();
    AgreeWith(stored);
    return std::nullopt;
  }
  if (!UserModel::Deserialize(m_record.save)) {
    SetAside();
    AgreeWith(stored);
    return std::nullopt;
  }

  return GetData();
}

/// No clock has a say in this: they can be set to anything.
bool RescueCopy::IsAheadOf(const Stored& stored) const {
  if (m_record.state == State::Empty) return false;
  if (!stored.user || stored.version < m_record.version) return true;  // the backend has lost something
  if (m_record.state == State::Confirmed) return false;
  if (stored.version == m_record.version) return true;

  // The version also rises with a gift, with an idle device, and with a write of ours whose answer was lost.
  const std::string save = TextOf(stored.data, SessionManager::USER_KEY);
  const bool isOwn = std::ranges::count(m_record.sent, DigestOf(save)) > 0;
  return m_record.state == State::Ahead &&
         (isOwn || ProgressOf(UserModel::Serialize(*stored.user)) == m_record.agreedProgress);
}

void RescueCopy::AgreeWith(const Stored& stored) {
  m_record = {.version = stored.version};
  if (stored.user) {
    m_record.state = State::Confirmed;
    m_record.save = UserModel::Serialize(*stored.user);
    m_record.agreedProgress = ProgressOf(m_record.save);
  }
  Write();
}

// --- around a write

void RescueCopy::Attach(const std::string& key, std::string text) {
  m_record.attachments[key] = std::move(text);
}

UserData RescueCopy::Keep(const UserModel& user) {
  std::string save = UserModel::Serialize(user);
  if (save != m_record.save || !m_record.attachments.empty()) {
    m_record.state = Judge(save);
    m_record.save = std::move(save);
    Write();
  }
  return GetData();
}

void RescueCopy::NoteSending(const UserData& data) {
  if (GetVersionToReplace()) return;  // it holds the agreed progress, by which it will be known
  m_record.sent.push_back(DigestOf(data.at(SessionManager::USER_KEY)));
  Write();
}

void RescueCopy::Confirm(const UserData& written, uint32_t version) {
  for (const auto& [key, text] : written)
    if (m_record.attachments.contains(key) && m_record.attachments.at(key) == text)
      m_record.attachments.erase(key);

  const std::string& save = written.at(SessionManager::USER_KEY);
  m_record.version = version;
  m_record.agreedProgress = ProgressOf(save);
  m_record.sent.clear();
  const bool isAll = save == m_record.save && m_record.attachments.empty();
  m_record.state = isAll ? State::Confirmed : Judge(m_record.save);
  Write();
}

/// The state of a copy that differs from what was confirmed.
RescueCopy::State RescueCopy::Judge(const std::string& save) const {
  const bool hasNews =
      !m_record.attachments.empty() || !m_record.sent.empty() || ProgressOf(save) != m_record.agreedProgress;
  return hasNews ? State::Ahead : State::Idled;
}

std::optional<uint32_t> RescueCopy::GetVersionToReplace() const {
  return m_record.state == State::Ahead ? std::nullopt : std::optional(m_record.version);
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

void RescueCopy::SetAsideAsOvertaken() {
  const std::string stem = KeyOf(m_playFabId) + "_Overtaken";
  Log::Warning("The backend has a later save than this device, whose own is kept as " + stem + "1.");
  // Each moves one place down, and the oldest falls off the end.
  std::string save = m_record.save;
  for (int place = 1; place <= MOST_OVERTAKEN && !save.empty(); ++place) {
    const std::string key = stem + std::to_string(place);
    LocalPrefsHelper::SetString(key, std::exchange(save, LocalPrefsHelper::GetString(key)),
                                /*saveImmediately=*/false);
  }
}

void RescueCopy::Write() const {
  LocalPrefsHelper::SetString(KeyOf(m_playFabId), JsonUtil::SerializeObject(m_record),
                              /*saveImmediately=*/true);
}
