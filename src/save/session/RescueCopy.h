#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "save/user/UserData.h"

class UserModel;

/// The device's own copy of an account's save, in its settings. It outlasts failed writes, restarts, the
/// death of the process and the loss of the backend's data. Each account has its own.
///
///   UserData data = copy.Keep(user, RescueCopy::Change::Played);
///   … the backend stores `data` …
///   copy.Confirm(data, dataVersion);
///
/// Saves also change while nobody plays: a day begins, an energy recharges. So each names the last play that
/// went into it, by which a device tells whether another one has made progress.
class RescueCopy {
 public:
  /// The save's tag that names its last play.
  static constexpr const char* LAST_PLAY = "LastPlay";
  /// So many of an account's saves that have given way to another stay in the settings, for whoever helps a
  /// player who misses something.
  static constexpr int MOST_OVERTAKEN = 3;

  /// What the backend has of the account.
  struct Stored {
    UserData data;
    uint32_t version = 0;
    std::shared_ptr<UserModel> user;  ///< none when it has no readable save

    Stored() = default;
    Stored(UserData data, uint32_t version);
    bool IsUnreadable() const;  ///< it has a save, which may be that of a later build
  };

  enum class Change {
    Played,  ///< by the player, or something that the outside world counts on
    OfTime,
  };

  explicit RescueCopy(const std::string& playFabId);

  /// What this device holds of the account that a login has led to before; empty if it never has.
  static UserData DataOf(const std::string& login);
  /// Whether the publisher's user who had the former account has this one now, since the backend lost theirs.
  static bool HasReplaced(const std::string& former, const std::string& account);

  /// Notes that a login leads to this account. Where it led to another before, the backend has lost its data:
  /// the old account's copy is taken over, unless another device has brought back more. That is noted only
  /// when the backend has it.
  void Follow(const std::string& login, const Stored& stored);

  /// Whether another device has played on, so that writing the copy would undo it.
  bool IsOvertakenBy(const Stored& stored) const;
  /// What has to be written because the copy is ahead of the backend. Otherwise none, and the backend's save
  /// becomes the copy. The one that gives way is set aside unless the other holds all of it, and so is a copy
  /// that cannot be read.
  std::optional<UserData> Recover(const Stored& stored);

  /// A further key that goes with the save until a write of it is confirmed.
  void Attach(const std::string& key, std::string text);
  /// Puts the save and its attachments on the disk. Gives the data to write.
  UserData Keep(UserModel& user, Change change);
  /// The backend has stored this data. What was kept since it was sent stays.
  void Confirm(const UserData& written, uint32_t version);
  /// Takes it out of use without destroying it.
  void SetAside();

  /// Where the copy stands; only the copy itself reads it.
  enum class State {
    Empty,
    Confirmed,  ///< the backend has had this very text
    Idled,      ///< nobody has played since
    Ahead,      ///< it holds progress or attachments that the backend has not confirmed
  };
  struct Record {
    State state = State::Empty;
    std::string save;
    UserData attachments;
    uint32_t version = 0;    ///< of the backend's data when they last agreed
    std::string agreedPlay;  ///< the last one at that time
    std::string lastPlay;    ///< in the save

    BOOST_DESCRIBE_CLASS(Record, (), (state, save, attachments, version, agreedPlay, lastPlay), (), ())
  };
  BOOST_DESCRIBE_NESTED_ENUM(State, Empty, Confirmed, Idled, Ahead)

 private:
  bool IsAheadOf(const Stored& stored) const;
  bool KnowsPlay(const std::string& play) const;
  void AgreeWith(const Stored& stored);
  UserData GetData() const;
  void SetAsideAsOvertaken(std::string save) const;
  void Write() const;

  std::string m_playFabId;
  std::string m_accountKey;  ///< of the setting that leads from the login to it
  std::string m_player;      ///< begins the names of this login's plays
  int m_playCount = 0;
  Record m_record;
};
