/*
 * Keeps the player's settings in memory and writes them to an SQLite database on demand. The free
 * functions reach the Store of the present data folder through Current, which opens it at the
 * first use. Reads touch only the map; Set and Delete also note the key as changed, and Flush
 * writes the noted keys in one transaction.
 */
#include "engine/system/LocalSettings.h"

#include <filesystem>
#include <map>
#include <set>
#include <stdexcept>
#include <variant>

#include "engine/core/Log.h"
#include "engine/system/Database.h"
#include "engine/system/Files.h"

namespace LocalSettings {

namespace {

namespace fs = std::filesystem;

using Setting = std::variant<int, float, std::string>;

// Other kinds, such as null, give nothing, and Read then skips the row.
std::optional<Setting> SettingIn(const Database::Rows& row, int column) {
  switch (row.KindOf(column)) {
    case Database::Rows::Kind::Integer:
      return int(row.Integer(column));
    case Database::Rows::Kind::Number:
      return float(row.Number(column));
    case Database::Rows::Kind::Text:
      return row.Text(column);
    default:
      return std::nullopt;
  }
}

/// The settings of one data folder: in memory, with the keys that the database does not know yet.
class Store {
 public:
  explicit Store(const std::string& folder) {
    const std::string file = folder + "/settings.db";
    try {
      Read(file);
    } catch (const DatabaseError& error) {
      // They hold a guest's login: a file that is merely locked is not taken for an empty one.
      if (!error.isDamaged && Files::Exists(file)) throw;
      // The database has to be closed before its file is moved.
      m_database.reset();
      Files::SetAside(file, std::string("The settings are lost: ") + error.what());
      Guarded([&] { Read(file); });
      // Read fills the map before it checks the health, so rows from a damaged file can be here
      // already. Marked as changed, they go into the new file.
      for (const auto& [key, value] : m_settings) m_changed.insert(key);  // what could still be read
      Flush();
    }
  }

  // The pointer holds until its key is deleted.
  const Setting* Find(const std::string& key) const {
    const auto it = m_settings.find(key);
    return it == m_settings.end() ? nullptr : &it->second;
  }
  void Set(const std::string& key, Setting value) {
    m_settings.insert_or_assign(key, std::move(value));
    m_changed.insert(key);
  }
  void Delete(const std::string& key) {
    // A key that was not there needs no write.
    if (m_settings.erase(key)) m_changed.insert(key);
  }
  void DeleteAll() {
    // Must happen before the map is emptied, or the rows would stay in the database and return at
    // the next start.
    for (const auto& [key, value] : m_settings) m_changed.insert(key);
    m_settings.clear();
  }

  void Flush() {
    // Without a database the settings live on in memory alone.
    if (m_changed.empty() || !m_database) return;
    try {
      Database::Transaction transaction(*m_database);
      for (const std::string& key : m_changed) Write(key);
      transaction.Commit();
      // Only after the commit: when writing fails, the keys stay noted and the next Flush tries
      // them again.
      m_changed.clear();
    } catch (const std::exception& error) {
      Log::Error(std::string("The settings cannot be written: ") + error.what());
    }
  }

 private:
  void Read(const std::string& file) {
    m_database.emplace(file);
    // A guest's login is nothing for the machine's other users. The journal inherits this.
    std::error_code ignored;
    fs::permissions(file, fs::perms::owner_read | fs::perms::owner_write, ignored);
    // The exclusive lock is held as long as the database is open, which keeps a second game out.
    // FULL syncs the journal at each commit, so flushed settings survive a power cut.
    m_database->RunScript(
        "PRAGMA locking_mode = EXCLUSIVE; PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL");
    // The value column has no type on purpose: SQLite then stores what it is given, and the text
    // "5" does not come back as a number.
    m_database->Run("CREATE TABLE IF NOT EXISTS settings (key TEXT PRIMARY KEY, value)");
    for (auto row = m_database->Query("SELECT key, value FROM settings"); row.Next();)
      if (auto value = SettingIn(row, 1)) m_settings.emplace(row.Text(0), *std::move(value));
    // Last, so that the rows are already in memory when damage is reported.
    m_database->CheckHealth();
  }

  void Write(const std::string& key) {
    const Setting* value = Find(key);
    // A changed key that the map lacks has been deleted.
    if (!value) return m_database->Run("DELETE FROM settings WHERE key = ?", key);
    std::visit([&](const auto& data) { m_database->Run("REPLACE INTO settings VALUES (?, ?)", key, data); },
               *value);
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
    // The folder is noted only after this worked; if the Store throws, the next call tries again.
    // Changes not flushed before a switch of folders are lost with the old Store.
    store = std::make_unique<Store>(Files::DataFolder());
    folder = Files::DataFolder();
  }
  return *store;
}

template <class T>
T Get(const std::string& key, const T& otherwise) {
  const Setting* setting = Current().Find(key);
  // The type must match exactly: an integer 5 asked for as a float gives the default.
  const T* value = setting ? std::get_if<T>(setting) : nullptr;
  return value ? *value : otherwise;
}

}  // namespace

void Open() {
  Current();
}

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
