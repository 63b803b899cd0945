#pragma once

#include "runtime/data/list.h"

#include <cstddef>
#include <cstdint>
#include <filesystem>
#include <map>
#include <string>
#include <string_view>

namespace bg {

/// The app's files, under names like "assets/board.png". No name can escape the folder.
class Folder {
 public:
  virtual ~Folder() = default;

  /// Reads at most that many bytes; null when there is no such file.
  Bytes read(std::string_view name, std::size_t most = SIZE_MAX) const;
  /// Atomic, and durable when the call returns, unless the folder is unsynced.
  void write(std::string_view name, const Bytes& bytes);
  void rename(std::string_view name, std::string_view newName);
  /// Removes a file, or a folder recursively.
  void remove(std::string_view name);

 private:
  virtual Bytes readFile(const std::string& name, std::size_t most) const = 0;
  virtual void writeFile(const std::string& name, const Bytes& bytes) = 0;
  virtual void renameFile(const std::string& name, const std::string& newName) = 0;
  virtual void removeAll(const std::string& name) = 0;
};

struct DiskFolderOptions {
  /// Otherwise writes do not wait for the disk. They survive a crash of the program, but a power
  /// cut can leave the latest files missing, empty or damaged.
  bool isSynced = true;
};

/// A folder on the device, created at the first write and readable only by its user.
class DiskFolder final : public Folder {
 public:
  explicit DiskFolder(std::filesystem::path root, const DiskFolderOptions& options = {})
      : root_(std::move(root)), isSynced_(options.isSynced) {}

 private:
  Bytes readFile(const std::string& name, std::size_t most) const override;
  void writeFile(const std::string& name, const Bytes& bytes) override;
  void renameFile(const std::string& name, const std::string& newName) override;
  void removeAll(const std::string& name) override;

  std::filesystem::path root_;
  bool isSynced_;
};

/// Keeps other processes from claiming the folder until this one ends; an Error if one already has.
void claimFolder(const std::filesystem::path& folder);

/// A folder in memory.
class MemoryFolder final : public Folder {
 private:
  Bytes readFile(const std::string& name, std::size_t most) const override;
  void writeFile(const std::string& name, const Bytes& bytes) override;
  void renameFile(const std::string& name, const std::string& newName) override;
  void removeAll(const std::string& name) override;

  std::map<std::string, Bytes> files_;
};

}  // namespace bg
