#pragma once

#include "runtime/data/value.h"
#include "runtime/storage/folder.h"

#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>
#include <string_view>

namespace bg {

/// Values that outlive the app, each under its key: flags, numbers, texts, and lists and objects of
/// them.
class KeyValueStore {
 public:
  /// Lies in one file of the folder, encrypted when there is a secret of 32 bytes.
  KeyValueStore(Folder& folder, std::string_view name, Bytes secret = nullptr)
      : folder_(folder), name_(name), secret_(std::move(secret)) {}

  /// Null when nothing was written under the key. A damaged store reads as empty: the world hears
  /// of the error, and the file is kept aside.
  Value read(std::string_view key) const { return load()[key]; }
  /// On disk when the call returns. Null takes the key out.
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

  /// Files that stay.
  Folder& files() { return *files_; }
  /// Files that can be had again; the device may throw them away.
  Folder& cache() { return *cache_; }

  /// How many bytes the device can still take.
  std::int64_t freeSpace() const;
  /// What freeSpace() says when everything is kept in memory; a gigabyte at first.
  void setFreeSpace(std::int64_t bytes) { freeInMemory_ = bytes; }

 private:
  std::unique_ptr<Folder> open(const char* name) const;

  std::filesystem::path folder_;
  std::int64_t freeInMemory_ = 1'000'000'000;
  std::unique_ptr<Folder> stores_;
  std::unique_ptr<Folder> secrets_;
  std::unique_ptr<Folder> files_;
  std::unique_ptr<Folder> cache_;
};

}  // namespace bg
