#pragma once

#include "runtime/data/value.h"

#include <cstdint>
#include <filesystem>
#include <functional>
#include <initializer_list>
#include <memory>
#include <vector>

namespace bg::local {

/// The database could not be opened, read or written.
class DatabaseError final : public Error {
 public:
  using Error::Error;
};

/// The server's SQLite database. SQL is always a literal; values travel as `?` arguments.
///
///     database.value("SELECT wallet FROM accounts WHERE id = ?", {id}).as<std::int32_t>();
class Database final {
 public:
  /// Numbers, flags, texts or null.
  using Arguments = std::initializer_list<Value>;

  /// An empty path keeps all in memory. A file that is damaged, belongs to another program or is in
  /// use is a DatabaseError, and stays untouched.
  explicit Database(const std::filesystem::path& file);
  ~Database();

  /// Runs several statements without arguments, such as CREATE TABLE IF NOT EXISTS.
  void define(const char* sql);
  /// Runs one statement and returns how many rows it changed.
  std::int32_t run(const char* sql, Arguments arguments = {});
  /// Runs a query. Each row becomes an object with the names of its columns.
  std::vector<Dict> rows(const char* sql, Arguments arguments = {});
  /// The first column of the first row; null when there is no row.
  Value value(const char* sql, Arguments arguments = {});

  /// Keeps all that `changes` does, or nothing if it throws. Transactions nest; the outermost one
  /// is on disk when the call returns.
  void transaction(const std::function<void()>& changes);

 private:
  struct Connection;
  void checkFile(const std::filesystem::path& file);

  std::unique_ptr<Connection> connection_;
};

}  // namespace bg::local
