#include "localserver/accounts/database.h"

#include <sqlite3.h>

#include <string>
#include <unordered_map>

namespace bg::local {

namespace {

/// Marks a file as ours: "BGls".
constexpr std::int32_t APPLICATION_ID = 0x42476c73;

using Handle = std::unique_ptr<sqlite3, decltype(&sqlite3_close)>;
using Statement = std::unique_ptr<sqlite3_stmt, decltype(&sqlite3_finalize)>;

int bind(sqlite3_stmt* statement, int place, const Value& value) {
  if (value.isNull()) return sqlite3_bind_null(statement, place);
  if (value.isFlag()) return sqlite3_bind_int(statement, place, value.as<bool>() ? 1 : 0);
  if (value.isInteger()) return sqlite3_bind_int(statement, place, value.as<std::int32_t>());
  if (value.isNumber()) return sqlite3_bind_double(statement, place, value.as<double>());
  const Text text = value.as<Text>();
  return sqlite3_bind_text64(statement, place, text.data(), text.size(), SQLITE_TRANSIENT,
                             SQLITE_UTF8);
}

Value columnValue(sqlite3_stmt* statement, int column) {
  const int type = sqlite3_column_type(statement, column);
  if (type == SQLITE_NULL) return nullptr;
  if (type == SQLITE_INTEGER || type == SQLITE_FLOAT) {
    return sqlite3_column_double(statement, column);
  }
  const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement, column));
  return Text(text, static_cast<std::size_t>(sqlite3_column_bytes(statement, column)));
}

Dict currentRow(sqlite3_stmt* statement) {
  Dict row = Dict::make();
  for (int column = 0; column < sqlite3_column_count(statement); ++column) {
    row.set(sqlite3_column_name(statement, column), columnValue(statement, column));
  }
  return row;
}

}  // namespace

struct Database::Connection {
  void check(int result) const {
    if (result != SQLITE_OK) throw DatabaseError(sqlite3_errmsg(handle.get()));
  }

  sqlite3_stmt* prepared(const char* sql) {
    auto found = statements.find(sql);
    if (found == statements.end()) {
      sqlite3_stmt* statement = nullptr;
      check(sqlite3_prepare_v2(handle.get(), sql, -1, &statement, nullptr));
      found = statements.emplace(sql, Statement(statement, sqlite3_finalize)).first;
    }
    sqlite3_clear_bindings(found->second.get());
    return found->second.get();
  }

  Handle handle{nullptr, sqlite3_close};
  std::unordered_map<std::string, Statement> statements;
};

Database::Database(const std::filesystem::path& file)
    : connection_(std::make_unique<Connection>()) {
  try {
    sqlite3* handle = nullptr;
    const int result = sqlite3_open(file.empty() ? ":memory:" : file.c_str(), &handle);
    connection_->handle.reset(handle);
    connection_->check(result);
    if (!file.empty()) checkFile(file);
    define("PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL; PRAGMA temp_store = MEMORY");
  } catch (const DatabaseError& error) {
    throw DatabaseError("Cannot use " + file.string() + ", and left it as it is: " + error.what());
  }
}

Database::~Database() = default;

void Database::checkFile(const std::filesystem::path& file) {
  // Closing would copy the write-ahead log into the file, even into a damaged one.
  sqlite3* handle = connection_->handle.get();
  sqlite3_db_config(handle, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);
  define("PRAGMA locking_mode = EXCLUSIVE");
  const auto verdict = value("PRAGMA integrity_check(1)").as<Text>();
  if (verdict != "ok") throw DatabaseError("it is damaged. " + verdict);
  if (std::filesystem::file_size(file) == 0) {
    define(("PRAGMA application_id = " + std::to_string(APPLICATION_ID)).c_str());
  } else if (value("PRAGMA application_id") != Value(APPLICATION_ID)) {
    throw DatabaseError("it holds no accounts");
  }
  sqlite3_db_config(handle, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 0, nullptr);
}

void Database::define(const char* sql) {
  connection_->check(sqlite3_exec(connection_->handle.get(), sql, nullptr, nullptr, nullptr));
}

std::int32_t Database::run(const char* sql, Arguments arguments) {
  rows(sql, arguments);
  return sqlite3_changes(connection_->handle.get());
}

std::vector<Dict> Database::rows(const char* sql, Arguments arguments) {
  sqlite3_stmt* statement = connection_->prepared(sql);
  int place = 0;
  for (const Value& argument : arguments) connection_->check(bind(statement, ++place, argument));
  std::vector<Dict> found;
  while (sqlite3_step(statement) == SQLITE_ROW) found.push_back(currentRow(statement));
  connection_->check(sqlite3_reset(statement));  // returns the failure of the last step
  return found;
}

Value Database::value(const char* sql, Arguments arguments) {
  const std::vector<Dict> found = rows(sql, arguments);
  return found.empty() ? Value() : found.front().begin()->second;
}

void Database::transaction(const std::function<void()>& changes) {
  run("SAVEPOINT changes");
  try {
    changes();
    run("RELEASE changes");
  } catch (...) {
    // After some failures, such as a full disk, SQLite has rolled back by itself.
    const bool isOpen = sqlite3_get_autocommit(connection_->handle.get()) == 0;
    if (isOpen) define("ROLLBACK TO changes; RELEASE changes");
    throw;
  }
}

}  // namespace bg::local
