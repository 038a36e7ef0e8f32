#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "save/user/UserModel.h"

/// What the backend has not yet confirmed of one account's data, kept in the device's settings, where it
/// outlasts failed writes, restarts and the death of the process. Each account has its own.
///
///   UserData data = copy.Keep(user);
///   … the backend stores `data` …
///   copy.Confirm(data);
class RescueCopy {
 public:
  /// So many of an account's copies that another device has overtaken stay in the settings, for whoever helps
  /// a player who misses something.
  static constexpr int MOST_OVERTAKEN = 3;

  /// `stored` is the account's save as the backend has it; none when it has no readable one.
  RescueCopy(const std::string& playFabId, const UserModel* stored);

  /// What an earlier session left behind. A copy that another device has overtaken, or that cannot be
  /// read, is set aside and gives none.
  std::optional<UserData> Recover();

  /// A further key that goes with the save until a write of it is confirmed.
  void Attach(const std::string& key, std::string text);
  /// Puts the save and its attachments on the disk, unless the backend has them. Gives the data to write.
  UserData Keep(const UserModel& user);
  /// The backend has stored this data. What was kept since it was sent stays.
  void Confirm(const UserData& written);
  /// Takes it out of use without destroying it.
  void SetAside();

 private:
  UserData WithAttachments(std::string save) const;
  void Write(const std::string& save);
  void SetAsideAsOvertaken(std::string save);
  void Delete();

  std::string m_saveKey, m_attachmentsKey, m_basedOnKey;  // in the settings
  std::string m_storedSave;                               // the backend's, as far as this session knows
  int64_t m_storedSavedAt = 0, m_keptSavedAt = 0;
  UserData m_attachments;
};
