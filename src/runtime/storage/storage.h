#pragma once

#include "runtime/data/value.h"
#include "runtime/storage/folder.h"

#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>
#include <string_view>

namespace bg {

/// Persistent values under text keys: flags, numbers, texts, and lists and objects of them.
class KeyValueStore {
 public:
  /// Stored in one file of the folder, encrypted if a 32-byte secret is given.
  KeyValueStore(Folder& folder, std::string_view name, Bytes secret = nullptr)
      : folder_(folder), name_(name), secret_(std::move(secret)) {}

  /// Null for an unknown key. A damaged store reads as empty; the error is reported and the file
  /// set aside.
  Value read(std::string_view key) const { return load()[key]; }
  /// Durable when the call returns. Null removes the key.
  void write(std::string_view key, const Value& value);

 private:
  Dict load() const;

  Folder& folder_;
  std::string name_;
  Bytes secret_;
};

/// What the app keeps on the device.
class Storage {
 public:
  /// Without a folder everything is kept in memory.
  explicit Storage(std::filesystem::path folder);

  /// The store of that name.
  KeyValueStore store(std::string_view name) { return {*stores_, name}; }
  /// The store for tokens and the like, encrypted with a key that only this user can read.
  KeyValueStore secrets();

  /// Permanent files.
  Folder& files() { return *files_; }
  /// Files that the device may delete. They are unsynced: a power cut can damage the latest.
  Folder& cache() { return *cache_; }

  /// The free space, in bytes.
  std::int64_t freeSpace() const;
  /// Sets the result of freeSpace() for storage in memory; initially a gigabyte.
  void setFreeSpace(std::int64_t bytes) { freeInMemory_ = bytes; }

 private:
  std::unique_ptr<Folder> open(const char* name, const DiskFolderOptions& options = {}) const;

  std::filesystem::path folder_;
  std::int64_t freeInMemory_ = 1'000'000'000;
  std::unique_ptr<Folder> stores_;
  std::unique_ptr<Folder> secrets_;
  std::unique_ptr<Folder> files_;
  std::unique_ptr<Folder> cache_;
};

}  // namespace bg
