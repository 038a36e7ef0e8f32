/*
 * Keeps typed settings by key in memory and saves them to an SQLite file. The public functions go
 * through Current(), which holds the Store for the present data folder. A Store reads the whole
 * table once when it is built; after that, getters and setters touch only its map, and changed or
 * deleted keys are noted. Flush writes just the noted keys, in one transaction. Statements throw
 * when preparing, binding or stepping fails, and Store catches and logs that.
 */
#include "engine/LocalSettings.h"

#include <sqlite3.h>

#include <filesystem>
#include <map>
#include <set>
#include <stdexcept>
#include <variant>

#include "engine/Files.h"
#include "engine/Log.h"

namespace LocalSettings {

namespace {

using Setting = std::variant<int, float, std::string>;

// Owns one connection. Its statements must be gone before it is, as SQLite refuses to close a
// connection with open statements; declaring them after the database ensures that.
class Database {
 public:
  explicit Database(const std::string& file) {
    sqlite3_open(file.c_str(), &m_connection);
    // Another connection may hold the lock; SQLite retries this long before the command fails.
    sqlite3_busy_timeout(m_connection, 2000);  // ms
    // The value column has no type, so SQLite stores integers, floats and texts as they were
    // bound. Value() relies on this to tell them apart.
    Run("CREATE TABLE IF NOT EXISTS settings (key TEXT PRIMARY KEY, value)");
  }
  Database(const Database&) = delete;
  ~Database() { sqlite3_close(m_connection); }

  void Run(const char* command) { Statement(*this, command).Step(); }

  class Statement {
   public:
    Statement(Database& database, const char* command) : m_connection(database.m_connection) {
      Check(sqlite3_prepare_v2(m_connection, command, -1, &m_statement, nullptr));
    }
    Statement(const Statement&) = delete;
    ~Statement() { sqlite3_finalize(m_statement); }

    /// Whether there is a row.
    bool Step() {
      // SQLITE_DONE gives false, SQLITE_ROW gives true, and any other result throws.
      const int result = sqlite3_step(m_statement);
      if (result != SQLITE_DONE) Check(result == SQLITE_ROW ? SQLITE_OK : result);
      return result == SQLITE_ROW;
    }
    void Reset() { sqlite3_reset(m_statement); }

    void Bind(int place, const std::string& text) {
      // SQLITE_TRANSIENT makes SQLite copy the text, so the string needn't live until Step.
      Check(sqlite3_bind_text(m_statement, place, text.data(), int(text.size()), SQLITE_TRANSIENT));
    }
    void Bind(int place, int number) { Check(sqlite3_bind_int(m_statement, place, number)); }
    void Bind(int place, float number) { Check(sqlite3_bind_double(m_statement, place, number)); }

    std::string Text(int column) {
      // The text is fetched before its length, because fetching may convert the value and change
      // its number of bytes. A NULL column gives an empty string.
      const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(m_statement, column));
      return {text ? text : "", size_t(sqlite3_column_bytes(m_statement, column))};
    }
    std::optional<Setting> Value(int column) {
      switch (sqlite3_column_type(m_statement, column)) {
        case SQLITE_INTEGER:
          return sqlite3_column_int(m_statement, column);
        case SQLITE_FLOAT:
          return float(sqlite3_column_double(m_statement, column));
        case SQLITE_TEXT:
          return Text(column);
        // NULL and blobs have no counterpart in Setting; Read skips such rows.
        default:
          return std::nullopt;
      }
    }

   private:
    void Check(int result) {
      if (result != SQLITE_OK) throw std::runtime_error(sqlite3_errmsg(m_connection));
    }
    sqlite3* m_connection;
    sqlite3_stmt* m_statement = nullptr;
  };

 private:
  sqlite3* m_connection = nullptr;
};

/// The settings of one data folder: in memory, with the keys that the database does not know yet.
class Store {
 public:
  explicit Store(const std::string& folder) : m_file(folder + "/settings.db") {
    try {
      Read();
    } catch (const std::exception& error) {
      Log::Error("The settings are lost: " + m_file + ": " + error.what());
      std::error_code ignored;
      // With the unreadable file moved aside, the next Flush that has changes starts a new one
      // under the old name. The error code keeps a failed rename from throwing out of the
      // constructor.
      std::filesystem::rename(m_file, m_file + ".damaged", ignored);
    }
  }

  const Setting* Find(const std::string& key) const {
    const auto it = m_settings.find(key);
    return it == m_settings.end() ? nullptr : &it->second;
  }
  void Set(const std::string& key, Setting value) {
    m_settings.insert_or_assign(key, std::move(value));
    m_changed.insert(key);
  }
  void Delete(const std::string& key) {
    // A key that isn't in memory needs no deletion in the file, so it isn't noted.
    if (m_settings.erase(key)) m_changed.insert(key);
  }
  void DeleteAll() {
    // The keys must be noted before the map is cleared, or their rows would stay in the file.
    for (const auto& [key, value] : m_settings) m_changed.insert(key);
    m_settings.clear();
  }

  // All or nothing: when a write throws, closing the connection rolls the transaction back, and
  // the noted keys stay for the next Flush.
  void Flush() {
    if (m_changed.empty()) return;
    try {
      Database database(m_file);
      // Takes the write lock at once, so that waiting for another writer happens here and not
      // halfway through.
      database.Run("BEGIN IMMEDIATE");
      for (const std::string& key : m_changed) Write(database, key);
      database.Run("COMMIT");
      m_changed.clear();
    } catch (const std::exception& error) {
      Log::Error("The settings cannot be written: " + m_file + ": " + error.what());
    }
  }

 private:
  void Read() {
    Database database(m_file);
    Database::Statement row(database, "SELECT key, value FROM settings");
    while (row.Step())
      if (auto value = row.Value(1)) m_settings.emplace(row.Text(0), *std::move(value));
  }

  // A noted key without a value in memory has been deleted: after Set and Delete of the same key,
  // its row is removed, if there is one.
  void Write(Database& database, const std::string& key) {
    const Setting* value = Find(key);
    Database::Statement change(
        database, value ? "REPLACE INTO settings VALUES (?, ?)" : "DELETE FROM settings WHERE key = ?");
    change.Bind(1, key);
    // The type held by the variant picks the overload of Bind, and with it the type stored in the
    // row.
    if (value) std::visit([&](const auto& data) { change.Bind(2, data); }, *value);
    change.Step();
  }

  std::string m_file;
  std::map<std::string, Setting> m_settings;
  std::set<std::string> m_changed;
};

/// Tests and `--data` choose another data folder, which has settings of its own.
Store& Current() {
  static std::string folder;
  static std::unique_ptr<Store> store;
  // The old store is dropped without a Flush, so changes must be flushed before the data folder
  // changes.
  if (!store || folder != Files::DataFolder()) {
    folder = Files::DataFolder();
    store = std::make_unique<Store>(folder);
  }
  return *store;
}

template <class T>
T Get(const std::string& key, const T& otherwise) {
  // Types aren't converted: a key set with SetInt to 3 gives GetFloat its fallback, though Has
  // reports it.
  const Setting* setting = Current().Find(key);
  const T* value = setting ? std::get_if<T>(setting) : nullptr;
  return value ? *value : otherwise;
}

}  // namespace

int GetInt(const std::string& key, int otherwise) {
  return Get(key, otherwise);
}
float GetFloat(const std::string& key, float otherwise) {
  return Get(key, otherwise);
}
std::string GetText(const std::string& key, const std::string& otherwise) {
  return Get(key, otherwise);
}
void SetInt(const std::string& key, int value) {
  Current().Set(key, value);
}
void SetFloat(const std::string& key, float value) {
  Current().Set(key, value);
}
void SetText(const std::string& key, const std::string& value) {
  Current().Set(key, value);
}
bool Has(const std::string& key) {
  return Current().Find(key);
}
void Delete(const std::string& key) {
  Current().Delete(key);
}
void DeleteAll() {
  Current().DeleteAll();
}
void Flush() {
  Current().Flush();
}

}  // namespace LocalSettings
