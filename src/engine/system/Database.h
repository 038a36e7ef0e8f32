#pragma once

#include <cstdint>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>

struct sqlite3;
struct sqlite3_stmt;

struct DatabaseError : std::runtime_error {
  explicit DatabaseError(const std::string& what, int result = 0);  ///< with the code that SQLite gave
  bool isBusy;         ///< another process holds the lock: worth another try
  bool isDamaged;      ///< the file is no sound database
  bool isDiskFailure;  ///< the disk is full, or takes no writes for another reason
};

/// An SQLite file. Values reach a command through its "?" alone. Whatever fails throws a DatabaseError.
///
///   Database::Transaction transaction(database);
///   database.Run("REPLACE INTO scores VALUES (?, ?)", name, 12);
///   for (auto row = database.Query("SELECT name FROM scores WHERE score > ?", 10); row.Next();) …
///   transaction.Commit();
class Database {
 public:
  /// Made when it is missing. A command waits so long for another process to let go of the file.
  explicit Database(const std::string& file, int patienceInMilliseconds = 2000);

  class Rows {
   public:
    enum class Kind { Integer, Number, Text, Other };

    bool Next();  ///< whether there is one more
    Kind KindOf(int column) const;
    int64_t Integer(int column) const;
    double Number(int column) const;
    std::string Text(int column) const;

   private:
    friend class Database;
    Rows(sqlite3* connection, const char* command);
    void Bind(std::string_view text);
    void Bind(int number) { Bind(int64_t(number)); }
    void Bind(int64_t number);
    void Bind(double number);

    sqlite3* m_connection;
    std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)> m_statement;
    int m_bound = 0;
  };

  /// Holds the lock for writing. Rolled back unless it is committed. One inside another is part of that one.
  class Transaction {
   public:
    explicit Transaction(Database& database);
    Transaction(const Transaction&) = delete;
    ~Transaction();
    void Commit();

   private:
    Database& m_database;
    bool m_isOutermost;
  };

  template <class... Values>
  [[nodiscard]] Rows Query(const char* command, const Values&... values) {
    Rows rows(m_connection.get(), command);
    (rows.Bind(values), ...);
    return rows;
  }
  template <class... Values>
  void Run(const char* command, const Values&... values) {
    for (Rows rows = Query(command, values...); rows.Next();) continue;
  }
  void RunScript(const char* commands);
  /// Throws when the file is damaged. SQLite notices much damage only where it reads, and a broken index may
  /// just as well find nothing.
  void CheckHealth();

 private:
  std::unique_ptr<sqlite3, int (*)(sqlite3*)> m_connection;
};
