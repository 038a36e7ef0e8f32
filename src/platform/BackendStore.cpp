/*
 * Keeps accounts, title data, player data, scores and events in one SQLite file. Whatever reads or
 * writes goes through Open(), which on first use locks the folder, makes a missing file, checks
 * the one it finds and replaces a damaged one; later calls get the same connection until Close().
 * Methods that need several statements hold a transaction from Begin(), so that a throw before
 * Commit() leaves none of their changes. Rows are tied to a player by id, and logins are found by
 * kind and digest.
 */
#include "platform/BackendStore.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>

#include "engine/core/Clock.h"
#include "engine/core/ContentHash.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/system/Files.h"
#include "platform/Rivals.h"

namespace {

namespace fs = std::filesystem;

// Must agree with the user_version that LAYOUT and the last upgrade script set. A new layout needs
// a higher number here, the new tables in LAYOUT and a further upgrade step in OpenIfSound.
constexpr int LAYOUT_VERSION = 2;
constexpr int PATIENCE = 10;  // milliseconds: a frame must not wait for another game's lock

// The order of reaching a score is statistics.reached: SQLite gives a new row one more than the
// highest number in the table. In user_data, read_only is part of the key, so a player can have
// the same key once in each kind. Events refer to no row in players, so an event may come from
// somebody without an account. The version is set last: a file that says 0 never got through this
// script.
constexpr const char* LAYOUT = R"(
  CREATE TABLE title_data (key TEXT PRIMARY KEY, value TEXT NOT NULL);
  CREATE TABLE players (
    id TEXT PRIMARY KEY, display_name TEXT NOT NULL DEFAULT '', publisher_name TEXT NOT NULL DEFAULT '',
    data_version INTEGER NOT NULL DEFAULT 0) WITHOUT ROWID;
  CREATE TABLE credentials (
    kind INTEGER, digest TEXT, player TEXT NOT NULL REFERENCES players, PRIMARY KEY (kind, digest)) WITHOUT ROWID;
  CREATE TABLE user_data (
    player TEXT REFERENCES players, read_only INTEGER, key TEXT, updated INTEGER NOT NULL, value TEXT NOT NULL,
    PRIMARY KEY (player, read_only, key));
  CREATE TABLE statistics (
    reached INTEGER PRIMARY KEY, board TEXT NOT NULL, player TEXT NOT NULL REFERENCES players,
    value INTEGER NOT NULL, posted INTEGER NOT NULL, UNIQUE (board, player));
  CREATE TABLE events (
    number INTEGER PRIMARY KEY, player TEXT NOT NULL, name TEXT NOT NULL, time INTEGER NOT NULL,
    body TEXT NOT NULL);
  PRAGMA user_version = 2;
)";

/// Scores of that time did not say when they were posted, and all were made up: no mode could post one yet.
constexpr const char* FROM_LAYOUT_1 = R"(
  BEGIN IMMEDIATE;
  DROP TABLE statistics;
  CREATE TABLE statistics (
    reached INTEGER PRIMARY KEY, board TEXT NOT NULL, player TEXT NOT NULL REFERENCES players,
    value INTEGER NOT NULL, posted INTEGER NOT NULL, UNIQUE (board, player));
  PRAGMA user_version = 2;
  COMMIT;
)";

// Goes only into a file that is being made. A change here does not reach files that exist already.
const TextMap FIRST_TITLE_DATA = {
    {"AppDown", "false"},
    {"ClientVersion", R"({"Android": {"version": "0.1", "url": "https://ringspell.example/android"}, )"
                      R"("IPhonePlayer": {"version": "0.1", "url": "https://ringspell.example/iphone"}})"},
    {"Leaderboards_PeriodicBlitz", BackendStore::WEEKLY_BOARD_NUMBERS},
    // No content is pinned while these are empty.
    {"DLC_Android_Default", ""},
    {"DLC_IOS_Default", ""},
};

/// All digits: made-up names and avatars are picked by them.
std::string NewPlayerId() {
  // The remainder lies below 9 * LEAST, so the sum always has 16 digits and no leading zero: 0
  // gives 1000000000000000, and no result exceeds 9999999999999999.
  constexpr uint64_t LEAST = 1'000'000'000'000'000;
  return std::to_string(LEAST + std::stoull(Random::SecureHex(8), nullptr, 16) % (9 * LEAST));
}

/// Keeps other games from making the same file at the same moment.
class FolderLock {
 public:
  // flock waits as long as another game holds the folder. O_CLOEXEC keeps the descriptor out of
  // programs started from here, which would otherwise hold the lock on.
  explicit FolderLock(const fs::path& folder) : m_folder(open(folder.c_str(), O_DIRECTORY | O_CLOEXEC)) {
    if (m_folder < 0) throw DatabaseError("cannot open the folder " + folder.string());
    flock(m_folder, LOCK_EX);
  }
  // A copy would close the same descriptor twice, and the first closing would end the lock early.
  FolderLock(const FolderLock&) = delete;
  ~FolderLock() { close(m_folder); }

 private:
  int m_folder;
};

// Journal and syncing are off for speed: a draft cut short is thrown away, never repaired. WAL
// comes last because that mode is stored in the file, and so holds for whoever opens it later.
void WriteFirstContent(const std::string& file) {
  Database database(file);
  database.RunScript("PRAGMA journal_mode = OFF; PRAGMA synchronous = OFF");
  database.RunScript(LAYOUT);
  for (const auto& [key, value] : FIRST_TITLE_DATA)
    database.Run("INSERT INTO title_data VALUES (?, ?)", key, value);
  // With a row in players, a rival has a name that Account() can find, like anyone else.
  for (const Rivals::Rival& rival : Rivals::All())
    database.Run("INSERT INTO players (id, display_name) VALUES (?, ?)", rival.id, rival.name);
  database.Run("PRAGMA journal_mode = WAL");
}

/// The file appears whole or not at all. So one that is there without its tables is damaged, not new.
void CreateIfMissing(const std::string& file) {
  // Open() holds the folder's lock here, so a game that had to wait finds the file which the other
  // one made.
  if (Files::Exists(file)) return;

  std::error_code ignored;
  // A draft left by a killed run has tables already, and LAYOUT would fail on it. A journal left
  // beside a missing file would be taken by SQLite for that of the new one.
  for (const char* leftover : {".draft", "-wal", "-shm"}) fs::remove(file + leftover, ignored);
  WriteFirstContent(file + ".draft");
  const auto content = Files::Read(file + ".draft");
  fs::remove(file + ".draft", ignored);
  if (!content || !Files::Replace(file, *content)) throw DatabaseError("cannot make the file");
}

std::string FirstText(Database::Rows rows) {
  return rows.Next() ? rows.Text(0) : "";
}

/// None for a file that is damaged.
std::optional<Database> OpenIfSound(const std::string& file) {
  // SQLite would take an empty file for a new one, and delete the journal beside it.
  if (std::error_code ignored; fs::file_size(file, ignored) == 0) return std::nullopt;
  // None also stands for an empty file and for layout 0. An error not marked as damage goes on to
  // the caller, because none makes Open() set the file aside.
  try {
    Database database(file, PATIENCE);
    database.CheckHealth();
    const int layout = std::stoi(FirstText(database.Query("PRAGMA user_version")));
    if (layout > LAYOUT_VERSION) throw DatabaseError("the file is that of a later version of the game");
    // Tables and version number change in one transaction, so a kill in between leaves a whole
    // layout 1, which is upgraded at the next opening.
    if (layout == 1) database.RunScript(FROM_LAYOUT_1);
    return layout > 0 ? std::optional(std::move(database)) : std::nullopt;
  } catch (const DatabaseError& error) {
    if (!error.isDamaged) throw;
    return std::nullopt;
  }
}

}  // namespace

// m_database is filled only by the last line. If anything throws before, the next call starts from
// the beginning.
Database& BackendStore::Open() {
  if (m_database) return *m_database;

  std::error_code ignored;
  // A bare name such as "backend.db" has an empty parent path; made absolute, it gives the current
  // folder, which can be opened and locked.
  const fs::path folder = fs::absolute(m_file, ignored).parent_path();
  // An error may be ignored here: without the folder, FolderLock throws.
  fs::create_directories(folder, ignored);
  const FolderLock lock(folder);

  CreateIfMissing(m_file);
  auto database = OpenIfSound(m_file);
  if (!database) {
    Files::SetAside(m_file, "The backend's file is damaged");
    CreateIfMissing(m_file);
    database.emplace(m_file, PATIENCE);
  }
  // SQLite keeps neither setting in the file, so each connection has to make them. Without the
  // second, the REFERENCES in the tables would not be enforced.
  database->RunScript("PRAGMA synchronous = FULL; PRAGMA foreign_keys = ON");
  return m_database.emplace(*std::move(database));
}

// --- title data

TextMap BackendStore::TitleData() {
  TextMap data;
  // Values come as they are stored; WEEKLY_BOARD_NUMBERS is not replaced here.
  for (auto row = Open().Query("SELECT key, value FROM title_data ORDER BY key"); row.Next();)
    data[row.Text(0)] = row.Text(1);
  return data;
}

void BackendStore::SetTitleData(const std::string& key, const std::string& value) {
  Open().Run("REPLACE INTO title_data VALUES (?, ?)", key, value);
}

void BackendStore::RemoveTitleData(const std::string& key) {
  Open().Run("DELETE FROM title_data WHERE key = ?", key);
}

// --- accounts

std::string BackendStore::AddPlayer(const Credential& credential) {
  const std::string player = NewPlayerId();
  // The player's row must come first, since the credential refers to it. If the credential belongs
  // to somebody already, Link() throws and the new player is gone too, so no account is left that
  // nobody can log in to.
  auto transaction = Begin();
  Open().Run("INSERT INTO players (id) VALUES (?)", player);
  Link(player, credential);
  transaction.Commit();
  return player;
}

std::optional<std::string> BackendStore::FindPlayer(const Credential& credential) {
  auto row = Open().Query("SELECT player FROM credentials WHERE kind = ? AND digest = ?",
                          int(credential.kind), Sha256(credential.id));
  return row.Next() ? std::optional(row.Text(0)) : std::nullopt;
}

std::optional<AccountRecord> BackendStore::Account(const std::string& player) {
  auto row = Open().Query("SELECT display_name, publisher_name FROM players WHERE id = ?", player);
  if (!row.Next()) return std::nullopt;
  return AccountRecord{.TitleInfo = {row.Text(0)}, .HarbindaInfo = {row.Text(1)}};
}

void BackendStore::SetDisplayName(const std::string& player, const std::string& name) {
  Open().Run("UPDATE players SET display_name = ? WHERE id = ?", name, player);
}

void BackendStore::SetPublisherName(const std::string& player, const std::string& name) {
  // The last condition avoids a write, and the wait for the disk, when the name is the same. The
  // numbers let the name be bound once and used twice.
  Open().Run("UPDATE players SET publisher_name = ?1 WHERE id = ?2 AND publisher_name != ?1", name, player);
}

// A plain INSERT: a credential that is linked already, even to this player, throws instead of
// moving to another account.
void BackendStore::Link(const std::string& player, const Credential& credential) {
  Open().Run("INSERT INTO credentials VALUES (?, ?, ?)", int(credential.kind), Sha256(credential.id), player);
}

// Another player's credential is left alone, and a missing one is no error.
void BackendStore::Unlink(const std::string& player, const Credential& credential) {
  Open().Run("DELETE FROM credentials WHERE kind = ? AND digest = ? AND player = ?", int(credential.kind),
             Sha256(credential.id), player);
}

bool BackendStore::HasPublisher(const std::string& player) {
  return Open()
      .Query("SELECT 1 FROM credentials WHERE kind = ? AND player = ?", int(Credential::Kind::Publisher),
             player)
      .Next();
}

// Removes all of the player's publisher credentials, whose ids the caller need not know, and with
// them the name that came from there.
void BackendStore::UnlinkPublisher(const std::string& player) {
  auto transaction = Begin();
  Open().Run("DELETE FROM credentials WHERE kind = ? AND player = ?", int(Credential::Kind::Publisher),
             player);
  SetPublisherName(player, "");
  transaction.Commit();
}

// --- a player's data

UserDataMap BackendStore::UserData(const std::string& player) {
  return Records(player, ReadWrite);
}

// 0 means no data was written yet, or no such player.
uint32_t BackendStore::DataVersion(const std::string& player) {
  auto row = Open().Query("SELECT data_version FROM players WHERE id = ?", player);
  return row.Next() ? uint32_t(row.Integer(0)) : 0;
}

// Removals come first, so a key in both lists ends with its new value. The version rises by one
// for a call, not for a key: two values and a removal take 4 to 5. It is read back before the
// commit, so that another game's update cannot slip in between.
uint32_t BackendStore::UpdateUserData(const std::string& player, const TextMap& data,
                                      const std::vector<std::string>& keysToRemove) {
  auto transaction = Begin();
  for (const std::string& key : keysToRemove)
    Open().Run("DELETE FROM user_data WHERE player = ? AND read_only = ? AND key = ?", player, int(ReadWrite),
               key);
  for (const auto& [key, value] : data) SetRecord(player, ReadWrite, key, value);
  Open().Run("UPDATE players SET data_version = data_version + 1 WHERE id = ?", player);
  const uint32_t version = DataVersion(player);
  transaction.Commit();
  return version;
}

UserDataMap BackendStore::ReadOnlyData(const std::string& player) {
  return Records(player, ReadOnly);
}

// Leaves the data version as it is; only UpdateUserData() raises it.
void BackendStore::SetReadOnlyData(const std::string& player, const std::string& key,
                                   const std::string& value) {
  SetRecord(player, ReadOnly, key, value);
}

UserDataMap BackendStore::Records(const std::string& player, Access access) {
  UserDataMap records;
  auto row = Open().Query(
      "SELECT key, value, updated FROM user_data WHERE player = ? AND read_only = ? ORDER BY key", player,
      int(access));
  while (row.Next()) records[row.Text(0)] = {row.Text(1), DateTime::FromUnixTime(row.Integer(2))};
  return records;
}

void BackendStore::SetRecord(const std::string& player, Access access, const std::string& key,
                             const std::string& value) {
  // The time is set anew even when the value stays the same.
  Open().Run("REPLACE INTO user_data VALUES (?, ?, ?, ?, ?)", player, int(access), key, Clock::UnixTime(),
             value);
}

// --- leaderboards

/// Values from before that count no longer. They stay all the same: the device's date may only be wrong.
static int64_t BeginningOf(const std::string& board) {
  return Rivals::KeptSince(board, Clock::UtcNow()).ToUnixTime();
}

/// The rivals are not stored: they were there first, with values that follow from the board's name.
std::vector<LeaderboardRow> BackendStore::Board(const std::string& name) {
  std::vector<LeaderboardRow> rows;
  for (const Rivals::Rival& rival : Rivals::All())
    rows.push_back({rival.id, rival.name, Rivals::ValueOn(name, rival, Clock::UtcNow())});
  auto row = Open().Query(
      "SELECT player, display_name, value FROM statistics JOIN players ON id = player WHERE board = ? "
      "AND posted >= ? ORDER BY reached",
      name, BeginningOf(name));
  while (row.Next()) rows.push_back({row.Text(0), row.Text(1), int(row.Integer(2))});

  // Being stable, the sort keeps rivals before players, and players by `reached`, where values are
  // equal. With a rival at 500, a player at 500 and another at 800, the positions are 0 for the
  // 800, 1 for the rival and 2 for the player.
  std::ranges::stable_sort(rows, std::greater(), &LeaderboardRow::StatValue);
  for (int position = 0; LeaderboardRow & ranked : rows) ranked.Position = position++;
  return rows;
}

void BackendStore::KeepHighest(const std::string& board, const std::string& player, int value) {
  auto transaction = Begin();
  // A better value is a new row, behind all who reached the same before.
  Open().Run("DELETE FROM statistics WHERE board = ? AND player = ? AND (value < ? OR posted < ?)", board,
             player, value, BeginningOf(board));
  // The conflict arises when the DELETE has spared a row that is as good or better; then only its
  // time changes. With 700 stored, 500 leaves 700 in its old place, while 900 makes a new row. If
  // the 700 is from before the board's beginning, 500 replaces it.
  Open().Run(
      "INSERT INTO statistics (board, player, value, posted) VALUES (?, ?, ?, ?) "
      "ON CONFLICT (board, player) DO UPDATE SET posted = excluded.posted",
      board, player, value, Clock::UtcNow().ToUnixTime());
  transaction.Commit();
}

// --- player events

void BackendStore::AddEvent(const PlayerEvent& event) {
  auto transaction = Begin();
  Open().Run("INSERT INTO events (player, name, time, body) VALUES (?, ?, ?, ?)", event.player, event.name,
             event.time.ToUnixTime(), WriteJson(event.body));
  // Runs after the insertion, so the new event counts: when it has number 5000, all up to 3000 go
  // and 3001 to 5000 stay.
  Open().Run("DELETE FROM events WHERE number <= (SELECT max(number) FROM events) - ?", MOST_EVENTS);
  transaction.Commit();
}

std::vector<PlayerEvent> BackendStore::Events(const std::string& name) {
  std::vector<PlayerEvent> events;
  // The bound name is compared with '' and with the column, so an empty one matches every row.
  auto row =
      Open().Query("SELECT player, name, time, body FROM events WHERE ? IN ('', name) ORDER BY number", name);
  while (row.Next())
    events.push_back(
        {row.Text(0), row.Text(1), DateTime::FromUnixTime(row.Integer(2)), ReadJsonValue(row.Text(3))});
  return events;
}
