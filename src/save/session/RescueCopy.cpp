#include "save/session/RescueCopy.h"

#include <utility>

#include "engine/core/Log.h"
#include "engine/system/LocalSettings.h"
#include "foundation/config/JsonUtil.h"
#include "foundation/device/LocalPrefsHelper.h"
#include "save/session/SessionManager.h"
#include "save/session/UnreadableSave.h"

namespace {

int64_t SavedAt(const UserModel& user) {
  const auto timer = user.timers.find("SavedAt");
  return timer == user.timers.end() ? 0 : timer->second;
}

}  // namespace

RescueCopy::RescueCopy(const std::string& playFabId, const UserModel* stored)
    : m_saveKey("RescueCopy_" + playFabId),
      m_attachmentsKey(m_saveKey + "_Attachments"),
      m_basedOnKey(m_saveKey + "_BasedOn") {
  if (!stored) return;
  m_storedSave = UserModel::Serialize(*stored);
  m_storedSavedAt = SavedAt(*stored);
}

std::optional<UserData> RescueCopy::Recover() {
  std::string save = LocalPrefsHelper::GetString(m_saveKey);
  if (save.empty()) return std::nullopt;

  const auto user = UserModel::Deserialize(save);
  if (!user) {
    SetAside();
    return std::nullopt;
  }
  // Clocks can be set back. So a copy also counts when nobody has written since the save that it grew from.
  const bool isNextInLine = LocalPrefsHelper::GetString(m_basedOnKey) == std::to_string(m_storedSavedAt);
  if (!isNextInLine && SavedAt(*user) < m_storedSavedAt) {
    SetAsideAsOvertaken(std::move(save));
    return std::nullopt;
  }

  if (const auto attachments =
          JsonUtil::DeserializeObject<UserData>(LocalPrefsHelper::GetString(m_attachmentsKey)))
    for (const auto& [key, text] : *attachments) m_attachments.try_emplace(key, text);
  m_keptSavedAt = SavedAt(*user);
  return WithAttachments(std::move(save));
}

void RescueCopy::Attach(const std::string& key, std::string text) {
  m_attachments[key] = std::move(text);
}

UserData RescueCopy::Keep(const UserModel& user) {
  std::string save = UserModel::Serialize(user);
  m_keptSavedAt = SavedAt(user);
  Write(save);
  return WithAttachments(std::move(save));
}

void RescueCopy::Confirm(const UserData& written) {
  m_storedSave = written.at(SessionManager::USER_KEY);
  m_storedSavedAt = m_keptSavedAt;  // a save is stamped only when its write begins, and one runs at a time
  for (const auto& [key, text] : written)
    if (m_attachments.contains(key) && m_attachments.at(key) == text) m_attachments.erase(key);
  Write(LocalPrefsHelper::GetString(m_saveKey, m_storedSave));
}

UserData RescueCopy::WithAttachments(std::string save) const {
  UserData data = m_attachments;
  data[SessionManager::USER_KEY] = std::move(save);
  return data;
}

void RescueCopy::Write(const std::string& save) {
  if (save == m_storedSave && m_attachments.empty()) return Delete();
  LocalPrefsHelper::SetString(m_saveKey, save, false);
  LocalPrefsHelper::SetString(m_attachmentsKey, JsonUtil::SerializeObject(m_attachments), false);
  LocalPrefsHelper::SetString(m_basedOnKey, std::to_string(m_storedSavedAt), false);
  LocalPrefsHelper::Save();
  m_storedSave.clear();  // from now on the backend may change without ever confirming it
}

void RescueCopy::SetAside() {
  UnreadableSave::KeepOnDevice(LocalPrefsHelper::GetString(m_saveKey));
  Delete();
}

void RescueCopy::SetAsideAsOvertaken(std::string save) {
  const std::string stem = m_saveKey + "_Overtaken";
  Log::Warning("The backend has a later save than this device, whose own is kept as " + stem + "1.");
  // Each moves one place down, and the oldest falls off the end.
  for (int place = 1; place <= MOST_OVERTAKEN && !save.empty(); ++place) {
    const std::string key = stem + std::to_string(place);
    LocalPrefsHelper::SetString(key, std::exchange(save, LocalPrefsHelper::GetString(key)), false);
  }
  Delete();
}

void RescueCopy::Delete() {
  // Not through DeleteKey, which would put three lines into the log at every write.
  for (const std::string& key : {m_saveKey, m_attachmentsKey, m_basedOnKey}) LocalSettings::Delete(key);
  LocalPrefsHelper::Save();
}
