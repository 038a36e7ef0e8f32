#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/system/Database.h"
#include "platform/BackendMessages.h"

/// What leads to a player's account. Only its digest is stored.
struct Credential {
  enum class Kind { Guest, Publisher };

  static Credential Guest(std::string customId) { return {Kind::Guest, std::move(customId)}; }
  static Credential Publisher(std::string userId) { return {Kind::Publisher, std::move(userId)}; }

  Kind kind;
  std::string id;
};

struct PlayerEvent {
  std::string player;
  std::string name;
  DateTime time;
  Value body;
};

/// All that the local backend keeps, in one SQLite file that several games may share. A change is on the disk
/// when its call returns, or when the transaction around it is committed.
///
/// Whatever fails throws a DatabaseError. A damaged file is set aside, and a new one begun: each device has a
/// copy of its player's save, and brings it back.
class BackendStore {
 public:
  static constexpr int MOST_EVENTS = 2000;  ///< of all players together; the oldest go
  /// A title-data value that stands for the numbers of this week's boards.
  static constexpr const char* WEEKLY_BOARD_NUMBERS = "{{weeklyBoardNumbers}}";

  /// The file is made, opened and checked at its first use.
  explicit BackendStore(std::string file) : m_file(std::move(file)) {}

  const std::string& File() const { return m_file; }
  Database::Transaction Begin() { return Database::Transaction(Open()); }
  void Close() { m_database.reset(); }

  // --- title data
  TextMap TitleData();
  void SetTitleData(const std::string& key, const std::string& value);
  void RemoveTitleData(const std::string& key);

  // --- accounts, known by the player's id
  std::string AddPlayer(const Credential& credential);
  std::optional<std::string> FindPlayer(const Credential& credential);
  std::optional<AccountRecord> Account(const std::string& player);
  void SetDisplayName(const std::string& player, const std::string& name);
  void SetPublisherName(const std::string& player, const std::string& name);
  void Link(const std::string& player, const Credential& credential);
  void Unlink(const std::string& player, const Credential& credential);
  bool HasPublisher(const std::string& player);
  void UnlinkPublisher(const std::string& player);

  // --- a player's data
  UserDataMap UserData(const std::string& player);
  uint32_t DataVersion(const std::string& player);
  /// Gives the new version.
  uint32_t UpdateUserData(const std::string& player, const TextMap& data,
                          const std::vector<std::string>& keysToRemove = {});
  UserDataMap ReadOnlyData(const std::string& player);
  void SetReadOnlyData(const std::string& player, const std::string& key, const std::string& value);

  // --- leaderboards
  /// All rows, without profiles. Of equal values the one that was reached first leads.
  std::vector<LeaderboardRow> Board(const std::string& name);
  void KeepHighest(const std::string& board, const std::string& player, int value);

  // --- player events
  void AddEvent(const PlayerEvent& event);
  /// Oldest first; all of them without a name.
  std::vector<PlayerEvent> Events(const std::string& name = "");

 private:
  enum Access { ReadWrite, ReadOnly };

  Database& Open();
  UserDataMap Records(const std::string& player, Access access);
  void SetRecord(const std::string& player, Access access, const std::string& key, const std::string& value);

  std::string m_file;
  std::optional<Database> m_database;
};
