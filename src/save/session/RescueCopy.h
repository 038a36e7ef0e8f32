#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "save/user/UserData.h"

class UserModel;

/// The device's own copy of an account's save, in its settings. It outlasts failed writes, restarts, the
/// death of the process and the loss of the backend's data. Each account has its own.
///
///   UserData data = copy.Keep(user);
///   copy.NoteSending(data);
///   … the backend stores `data` …
///   copy.Confirm(data, dataVersion);
class RescueCopy {
 public:
  /// So many of an account's copies that another device has overtaken stay in the settings, for whoever helps
  /// a player who misses something.
  static constexpr int MOST_OVERTAKEN = 3;

  /// What the backend has of the account.
  struct Stored {
    UserData data;
    const UserModel* user = nullptr;  ///< none when it has no readable save
    uint32_t version = 0;
  };

  explicit RescueCopy(const std::string& playFabId);

  /// Notes that a login leads to this account. Where it led to another before, and the backend has no save
  /// for the new one, the backend has lost its data: the old account's copy is taken over.
  void Follow(const std::string& login, const Stored& stored);

  /// What has to be written because the copy is ahead of the backend. Otherwise none, and the backend's save
  /// becomes the copy; progress that another device has overtaken, or that cannot be read, is set aside.
  std::optional<UserData> Recover(const Stored& stored);

  /// A further key that goes with the save until a write of it is confirmed.
  void Attach(const std::string& key, std::string text);
  /// Puts the save and its attachments on the disk. Gives the data to write.
  UserData Keep(const UserModel& user);
  /// The backend may store this data without ever confirming it.
  void NoteSending(const UserData& data);
  /// The backend has stored this data. What was kept since it was sent stays.
  void Confirm(const UserData& written, uint32_t version);
  /// Takes it out of use without destroying it.
  void SetAside();

  /// The data version that the backend must still have for the copy to be written: one that holds no progress
  /// of its own must not replace what another device has saved since. None when it is to be written anyway.
  std::optional<uint32_t> GetVersionToReplace() const;

  /// Where the copy stands; only the copy itself reads it.
  enum class State {
    Empty,
    Confirmed,  ///< the backend has had this very text
    Idled,      ///< only timers have moved since
    Ahead,      ///< it holds progress or attachments that the backend has not confirmed
  };
  struct Record {
    State state = State::Empty;
    std::string save;
    UserData attachments;
    uint32_t version = 0;           ///< of the backend's data when they last agreed
    std::string agreedProgress;     ///< a digest of the progress at that time
    std::vector<std::string> sent;  ///< digests of the saves that were sent since

    BOOST_DESCRIBE_CLASS(Record, (), (state, save, attachments, version, agreedProgress, sent), (), ())
  };
  BOOST_DESCRIBE_NESTED_ENUM(State, Empty, Confirmed, Idled, Ahead)

 private:
  bool IsAheadOf(const Stored& stored) const;
  void AgreeWith(const Stored& stored);
  State Judge(const std::string& save) const;
  UserData GetData() const;
  void SetAsideAsOvertaken();
  void Write() const;

  std::string m_playFabId;
  Record m_record;
};
