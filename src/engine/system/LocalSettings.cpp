#include "engine/system/LocalSettings.h"

#include <sqlite3.h>

#include <filesystem>
#include <map>
#include <set>
#include <stdexcept>
#include <variant>

#include "engine/core/Log.h"
#include "engine/system/Files.h"

namespace LocalSettings {

namespace {

using Setting = std::variant<int, float, std::string>;

class Database {
 public:
  explicit Database(const std::string& file) {
    sqlite3* connection = nullptr;
    sqlite3_open(file.c_str(), &connection);
    m_connection.reset(connection);
    sqlite3_busy_timeout(connection, 2000);  // ms
    Run("PRAGMA journal_mode = WAL");
    Run("PRAGMA synchronous = NORMAL");  // no waiting for the disk in the middle of a frame; kills are
                                         // survived
    Run("CREATE TABLE IF NOT EXISTS settings (key TEXT PRIMARY KEY, value)");
  }

  void Run(const char* command) { Statement(*this, command).Step(); }
  void RollBack() { sqlite3_exec(m_connection.get(), "ROLLBACK", nullptr, nullptr, nullptr); }

  class Statement {
   public:
    Statement(Database& database, const char* command) : m_connection(database.m_connection.get()) {
      Check(sqlite3_prepare_v2(m_connection, command, -1, &m_statement, nullptr));
    }
    Statement(const Statement&) = delete;
    ~Statement() { sqlite3_finalize(m_statement); }

    /// Whether there is a row.
    bool Step() {
      const int result = sqlite3_step(m_statement);
      if (result != SQLITE_DONE) Check(result == SQLITE_ROW ? SQLITE_OK : result);
      return result == SQLITE_ROW;
    }
    void Reset() { sqlite3_reset(m_statement); }

    void Bind(int place, const std::string& text) {
      Check(sqlite3_bind_text(m_statement, place, text.data(), int(text.size()), SQLITE_TRANSIENT));
    }
    void Bind(int place, int number) { Check(sqlite3_bind_int(m_statement, place, number)); }
    void Bind(int place, float number) { Check(sqlite3_bind_double(m_statement, place, number)); }

    std::string Text(int column) {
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
  struct Close {
    void operator()(sqlite3* connection) { sqlite3_close(connection); }
  };
  std::unique_ptr<sqlite3, Close> m_connection;
};

/// The settings of one data folder: in memory, with the keys that the database does not know yet.
class Store {
 public:
  explicit Store(const std::string& folder) {
    const std::string file = folder + "/settings.db";
    try {
      Read(file);
    } catch (const std::exception& error) {
      Log::Error("The settings are lost: " + file + ": " + error.what());
      SetAside(file);
      Guarded([&] { Read(file); });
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
    if (m_settings.erase(key)) m_changed.insert(key);
  }
  void DeleteAll() {
    for (const auto& [key, value] : m_settings) m_changed.insert(key);
    m_settings.clear();
  }

  void Flush() {
    if (m_changed.empty() || !m_database) return;
    try {
      m_database->Run("BEGIN IMMEDIATE");
      for (const std::string& key : m_changed) Write(key);
      m_database->Run("COMMIT");
      m_changed.clear();
    } catch (const std::exception& error) {
      Log::Error(std::string("The settings cannot be written: ") + error.what());
      m_database->RollBack();
    }
  }

 private:
  void SetAside(const std::string& file) {
    m_database.reset();
    m_settings.clear();
    std::error_code ignored;
    std::filesystem::rename(file, file + ".damaged", ignored);
    for (const char* companion : {"-wal", "-shm"}) std::filesystem::remove(file + companion, ignored);
  }

  void Read(const std::string& file) {
    m_database.emplace(file);
    Database::Statement row(*m_database, "SELECT key, value FROM settings");
    while (row.Step())
      if (auto value = row.Value(1)) m_settings.emplace(row.Text(0), *std::move(value));
  }

  void Write(const std::string& key) {
    const Setting* value = Find(key);
    Database::Statement change(
        *m_database, value ? "REPLACE INTO settings VALUES (?, ?)" : "DELETE FROM settings WHERE key = ?");
    change.Bind(1, key);
    if (value) std::visit([&](const auto& data) { change.Bind(2, data); }, *value);
    change.Step();
  }

  std::optional<Database> m_database;
  std::map<std::string, Setting> m_settings;
  std::set<std::string> m_changed;
};

/// Tests and `--data` choose another data folder, which has settings of its own.
Store& Current() {
  static std::string folder;
  static std::unique_ptr<Store> store;
  if (!store || folder != Files::DataFolder()) {
    folder = Files::DataFolder();
    store = std::make_unique<Store>(folder);
  }
  return *store;
}

template <class T>
T Get(const std::string& key, const T& otherwise) {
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
