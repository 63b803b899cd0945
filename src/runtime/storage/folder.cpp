/*
 * Stores named files on disk or in memory behind one interface. The public methods of Folder
 * validate and normalize each name, then hand it to the private virtual method of the concrete
 * folder, so implementations can join names to their root unchecked. Disk writes go through a
 * temporary file that replaces the old one by a rename. Failures surface as an Error with the
 * system's reason, while a missing file reads as null. A separate lock on a folder keeps a second
 * process out.
 */
#include "runtime/storage/folder.h"

#include "runtime/core/error.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdlib>
#include <system_error>
#include <utility>
#include <vector>

namespace bg {

namespace {

namespace fs = std::filesystem;

[[noreturn]] void fail(const char* what, const fs::path& path, const std::error_code& why) {
  throw Error(std::string("Cannot ") + what + " " + path.string() + ": " + why.message());
}

[[noreturn]] void fail(const char* what, const fs::path& path) {
  fail(what, path, std::error_code(errno, std::generic_category()));
}

// Rejects empty and absolute names, "." and ".." parts, and a trailing slash, which yields an
// empty last part. A NUL is refused because system calls would end the path there. Normalizing
// turns "a//b" into "a/b", so one file has one key in memory too.
std::string checkedName(std::string_view name) {
  const fs::path path(name);
  const bool inside = !path.empty() && path.is_relative() &&
                      name.find('\0') == std::string_view::npos &&
                      std::none_of(path.begin(), path.end(), [](const fs::path& part) {
                        return part.empty() || part == "." || part == "..";
                      });
  if (!inside) throw Error("No name for a file: " + std::string(name));
  return path.lexically_normal().string();
}

// Owns a descriptor and closes it at the end of the scope. A negative handle stands for a failed
// open.
class OpenFile {
 public:
  explicit OpenFile(int handle) : handle_(handle) {}
  ~OpenFile() {
    if (handle_ >= 0) ::close(handle_);
  }
  OpenFile(const OpenFile&) = delete;
  OpenFile& operator=(const OpenFile&) = delete;

  explicit operator bool() const { return handle_ >= 0; }
  bool sync() const { return ::fsync(handle_) == 0; }

  bool read(std::vector<std::uint8_t>& bytes, std::size_t most) const {
    struct stat state {};
    if (::fstat(handle_, &state) != 0) return false;
    // The size is fixed here: with a limit of 10, a file of 25 bytes yields 10.
    bytes.resize(std::min(static_cast<std::size_t>(state.st_size), most));
    std::size_t done = 0;
    while (done < bytes.size()) {
      // A read may deliver less than asked or be interrupted by a signal, so it continues from
      // `done`.
      const ssize_t count = ::read(handle_, bytes.data() + done, bytes.size() - done);
      if (count < 0 && errno != EINTR) return false;
      // The file ended earlier than its size said; the buffer is cut to what arrived.
      if (count == 0) break;
      if (count > 0) done += static_cast<std::size_t>(count);
    }
    bytes.resize(done);
    return true;
  }

  bool write(const std::vector<std::uint8_t>& bytes) const {
    for (std::size_t done = 0; done < bytes.size();) {
      const ssize_t count = ::write(handle_, bytes.data() + done, bytes.size() - done);
      if (count < 0 && errno != EINTR) return false;
      if (count > 0) done += static_cast<std::size_t>(count);
    }
    return true;
  }

 private:
  int handle_;
};

/// A new file name is durable only once its folder is synced.
bool syncFolder(const fs::path& folder) {
  const OpenFile open(::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC));
  return open && open.sync();
}

}  // namespace

Bytes Folder::read(std::string_view name, std::size_t most) const {
  return readFile(checkedName(name), most);
}
void Folder::write(std::string_view name, const Bytes& bytes) {
  writeFile(checkedName(name), bytes);
}
void Folder::rename(std::string_view name, std::string_view newName) {
  renameFile(checkedName(name), checkedName(newName));
}
void Folder::remove(std::string_view name) {
  removeAll(checkedName(name));
}

Bytes DiskFolder::readFile(const std::string& name, std::size_t most) const {
  const fs::path path = root_ / name;
  const OpenFile file(::open(path.c_str(), O_RDONLY | O_CLOEXEC));
  // ENOTDIR means that a parent in the name is a file, so nothing can exist below it.
  if (!file && (errno == ENOENT || errno == ENOTDIR)) return nullptr;
  std::vector<std::uint8_t> bytes;
  if (!file || !file.read(bytes, most)) fail("read", path);
  return Bytes(std::move(bytes));
}

void DiskFolder::writeFile(const std::string& name, const Bytes& bytes) {
  const fs::path path = root_ / name;
  std::error_code error;
  fs::create_directories(path.parent_path(), error);
  if (error) fail("write", path, error);

  // Write to a temporary file and rename it, so that the replacement is atomic.
  std::string fresh = path.string() + ".XXXXXX";
  // Fills in the X's in place. The file lies beside its target, as a rename cannot cross file
  // systems, and is created with access for its user only.
  const OpenFile file(::mkostemp(fresh.data(), O_CLOEXEC));
  if (!file) fail("write", path);
  // The order matters: the contents reach the disk before the name points to them, and the folder
  // is synced after the rename. The first failure skips the remaining steps.
  const bool done = file.write(bytes.items()) && (!isSynced_ || file.sync()) &&
                    ::rename(fresh.c_str(), path.c_str()) == 0 &&
                    (!isSynced_ || syncFolder(path.parent_path()));
  if (done) return;
  // Saved first, since unlink() can overwrite errno.
  error.assign(errno, std::generic_category());
  ::unlink(fresh.c_str());
  fail("write", path, error);
}

void DiskFolder::renameFile(const std::string& name, const std::string& newName) {
  std::error_code error;
  fs::rename(root_ / name, root_ / newName, error);
  if (error) fail("rename", root_ / name, error);
}

void DiskFolder::removeAll(const std::string& name) {
  std::error_code error;
  // Removing a name that does not exist is no error.
  fs::remove_all(root_ / name, error);
  if (error) fail("remove", root_ / name, error);
}

void claimFolder(const fs::path& folder) {
  std::error_code error;
  fs::create_directories(folder, error);
  // The descriptor holds the lock, and is never closed. Where it cannot be had, writes fail too.
  const int handle = ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  // Only a lock held elsewhere is an Error; other failures pass. The lock belongs to this open
  // descriptor, so a second claim within the same process would be refused too.
  if (handle >= 0 && ::flock(handle, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) {
    throw Error("Another game is using " + folder.string());
  }
}

Bytes MemoryFolder::readFile(const std::string& name, std::size_t most) const {
  const auto found = files_.find(name);
  if (found == files_.end()) return nullptr;
  const std::vector<std::uint8_t>& bytes = found->second.items();
  return Bytes(
      {bytes.begin(), bytes.begin() + static_cast<std::ptrdiff_t>(std::min(most, bytes.size()))});
}

void MemoryFolder::writeFile(const std::string& name, const Bytes& bytes) {
  // Builds a new Bytes from the items, so the stored file is separate from the caller's object.
  files_[name] = Bytes(bytes.items());
}

void MemoryFolder::renameFile(const std::string& name, const std::string& newName) {
  // Extracting first lets a file be renamed to its own name. A file already at the new name is
  // replaced.
  auto file = files_.extract(name);
  if (!file) throw Error("Cannot rename " + name + ": there is no such file");
  files_[newName] = std::move(file.mapped());
}

void MemoryFolder::removeAll(const std::string& name) {
  // Folders exist only as prefixes of names. The slash makes "art" match "art/a.png" but not
  // "artist.png".
  std::erase_if(files_, [&](const auto& file) {
    return file.first == name || file.first.starts_with(name + "/");
  });
}

}  // namespace bg
