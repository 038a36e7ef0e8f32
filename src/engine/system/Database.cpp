/*
 * Wraps an SQLite connection and its statements in objects that release them, and turns failed
 * result codes into a DatabaseError. A query prepares its command, binds its values in order and
 * then steps from row to row; the columns are read from the row that Next reached last.
 * Transaction adds a scope that undoes what was not committed.
 */
#include "engine/system/Database.h"

#include <sqlite3.h>

namespace {

// The message is that of the connection's latest call, so this must follow the failed call
// directly.
void Check(sqlite3* connection, int result) {
  if (result != SQLITE_OK) throw DatabaseError(sqlite3_errmsg(connection), result);
}

}  // namespace

DatabaseError::DatabaseError(const std::string& what, int result)
    : std::runtime_error(what),
      isBusy(result == SQLITE_BUSY),
      isDamaged(result == SQLITE_CORRUPT || result == SQLITE_NOTADB),
      isDiskFailure(result == SQLITE_FULL || result == SQLITE_IOERR) {}

Database::Database(const std::string& file, int patienceInMilliseconds)
    : m_connection(nullptr, sqlite3_close_v2) {
  sqlite3* connection = nullptr;
  const int result = sqlite3_open(file.c_str(), &connection);
  // SQLite usually gives a connection even when opening fails. It is owned before the check, so
  // that it is closed when that throws.
  m_connection.reset(connection);
  Check(connection, result);
  sqlite3_busy_timeout(connection, patienceInMilliseconds);
}

void Database::RunScript(const char* commands) {
  Check(m_connection.get(), sqlite3_exec(m_connection.get(), commands, nullptr, nullptr, nullptr));
}

void Database::CheckHealth() {
  Rows verdict = Query("PRAGMA integrity_check(1)");
  if (verdict.Next() && verdict.Text(0) != "ok") throw DatabaseError(verdict.Text(0), SQLITE_CORRUPT);
}

// --- rows

Database::Rows::Rows(sqlite3* connection, const char* command)
    : m_connection(connection), m_statement(nullptr, sqlite3_finalize) {
  sqlite3_stmt* statement = nullptr;
  // Only the first command of the text is prepared; RunScript takes several.
  Check(connection, sqlite3_prepare_v2(connection, command, -1, &statement, nullptr));
  m_statement.reset(statement);
}

void Database::Rows::Bind(std::string_view text) {
  const char* letters = text.empty() ? "" : text.data();  // a null pointer would be bound as NULL
  // Parameters count from 1, so the order of the calls is that of the "?" marks. SQLITE_TRANSIENT
  // makes SQLite copy the text, which may be gone before the first step.
  Check(m_connection, sqlite3_bind_text64(m_statement.get(), ++m_bound, letters, text.size(),
                                          SQLITE_TRANSIENT, SQLITE_UTF8));
}
void Database::Rows::Bind(int64_t number) {
  Check(m_connection, sqlite3_bind_int64(m_statement.get(), ++m_bound, number));
}
void Database::Rows::Bind(double number) {
  Check(m_connection, sqlite3_bind_double(m_statement.get(), ++m_bound, number));
}

bool Database::Rows::Next() {
  const int result = sqlite3_step(m_statement.get());
  // Both a row and the end are success, though neither is SQLITE_OK, which Check demands.
  if (result != SQLITE_ROW && result != SQLITE_DONE) Check(m_connection, result);
  return result == SQLITE_ROW;
}

Database::Rows::Kind Database::Rows::KindOf(int column) const {
  switch (sqlite3_column_type(m_statement.get(), column)) {
    case SQLITE_INTEGER:
      return Kind::Integer;
    case SQLITE_FLOAT:
      return Kind::Number;
    case SQLITE_TEXT:
      return Kind::Text;
    default:
      return Kind::Other;
  }
}

int64_t Database::Rows::Integer(int column) const {
  return sqlite3_column_int64(m_statement.get(), column);
}
double Database::Rows::Number(int column) const {
  return sqlite3_column_double(m_statement.get(), column);
}
std::string Database::Rows::Text(int column) const {
  const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(m_statement.get(), column));
  // NULL gives an empty text. The length is asked for after the text, whose conversion may change
  // it, and keeps zero bytes inside.
  return {text ? text : "", size_t(sqlite3_column_bytes(m_statement.get(), column))};
}

// --- transactions

Database::Transaction::Transaction(Database& database)
    : m_database(database), m_isOutermost(sqlite3_get_autocommit(database.m_connection.get())) {
  // IMMEDIATE takes the write lock now, so a busy file shows here and not halfway through.
  if (m_isOutermost) database.Run("BEGIN IMMEDIATE");
}

Database::Transaction::~Transaction() {
  sqlite3* connection = m_database.m_connection.get();
  // After a commit, or when SQLite has rolled back by itself, nothing is open any more. The result
  // is ignored, as a destructor must not throw.
  if (m_isOutermost && !sqlite3_get_autocommit(connection))
    sqlite3_exec(connection, "ROLLBACK", nullptr, nullptr, nullptr);
}

void Database::Transaction::Commit() {
  // An inner commit does nothing: its changes last only if the outermost transaction commits.
  if (m_isOutermost) m_database.Run("COMMIT");
}
