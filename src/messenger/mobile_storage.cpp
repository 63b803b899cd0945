/*
 * Keeps downloaded files in the cache folder and an index that maps each address to its path.
 * init() loads the index or starts an empty one; until then has() is false and writes are ignored.
 * write() filters the files and store() saves them, while files_ and size_ track what is on the
 * disk. writeInfo() saves that index, and remove() does so too.
 */
#include "messenger/mobile_storage.h"

#include "framework/loading/rt3_loader.h"
#include "framework/logs/logger.h"
#include "runtime/data/bytes.h"
#include "runtime/formats/json.h"
#include "runtime/formats/md5.h"
#include "runtime/network/url.h"
#include "runtime/storage/storage.h"
#include "runtime/world/world.h"

#include <algorithm>

namespace bg {

namespace {

const PerWorld<Logger> mobileStorageLog{"MobileStorage", 20};
const PerWorld<Logger> failures{"MobileStorageFail", 10};

constexpr const char* INDEX = "assets.json";
constexpr const char* FILES = "assets";
/// The index starts with its length in two bytes.
constexpr std::size_t LONGEST_INDEX = 0xFFFF;

Folder& folder() {
  return World::current().storage().cache();
}

// The name is the part after the last slash, without the query string, so different addresses can
// share one; pathFor() sorts that out.
Text nameOf(const Text& url) {
  const Text name = url.substr(url.rfind('/') + 1);
  return RT3_Loader::removeQueryString(name);
}

/// Failures are only logged: everything in the cache can be downloaded again.
template <class Step>
void logOnError(const Text& failure, const Step& step) {
  try {
    step();
  } catch (const Error& error) {
    failures->error(failure, ", e=", error.message());
  }
}

}  // namespace

Ref<MobileStorage> MobileStorage::getInstance() {
  static const PerWorld<MobileStorage> storage;
  return &*storage;
}

void MobileStorage::init() {
  mobileStorageLog->info("readInfo");
  logOnError("failed to read assets.json", [&] { readInfo(); });
  // readInfo() leaves files_ null when there is no index or it is unusable.
  if (!files_) startAnew();
}

void MobileStorage::readInfo() {
  const Bytes file = folder().read(INDEX);
  if (!file) return;
  const std::string_view text = charsOf(file);
  if (text.size() < 2) throw Error("it is cut off");
  // The high byte comes first: the bytes 1 and 44 give 1 * 256 + 44 = 300 characters.
  const std::size_t length = std::size_t{file[0]} << 8 | file[1];
  const Value index = parseJson(text.substr(2, length));
  if (!index["files"].isDict()) throw Error("it names no files");
  size_ = index["size"].as<double>();
  // Assigned last, so that an error above leaves files_ null and init() starts anew, which also
  // resets size_.
  files_ = index["files"].as<Dict>();
}

void MobileStorage::startAnew() {
  files_ = Dict::make();
  size_ = 0;
}

void MobileStorage::writeInfo() {
  if (!files_) return;
  mobileStorageLog->info("writeInfo");
  const auto index = [&] {
    return jsonText(Dict{{"v", VERSION}, {"size", size_}, {"files", files_}});
  };
  logOnError("failed to write assets.json", [&] {
    Text text = index();
    // Evict the oldest files.
    for (; text.size() > LONGEST_INDEX; text = index()) drop(Text(files_.begin()->first));
    const std::string length{static_cast<char>(text.size() >> 8),
                             static_cast<char>(text.size() & 0xFF)};
    folder().write(INDEX, bytesOf(length + text));
  });
}

bool MobileStorage::has(const Text& url) {
  return files_ && files_.has(url);
}

Bytes MobileStorage::read(const Text& url) {
  if (!has(url)) return nullptr;
  const Text failure = "failed to read url=" + urlForLog(url);
  Bytes file;
  logOnError(failure, [&] {
    file = folder().read(files_[url].as<Text>());
    if (file && file.empty()) file = nullptr;  // as a power cut can leave it
    if (!file) throw Error("it is gone");
  });
  // An entry whose file is gone or empty is removed; otherwise has() would stay true and write()
  // would refuse the new download.
  if (!file) remove(url);
  return file;
}

void MobileStorage::write(const Text& url, const Bytes& bytes) {
  // An address that is already stored keeps its first file.
  if (!files_ || has(url)) return;
  logOnError("failed to write url=" + urlForLog(url), [&] {
    if (World::current().storage().freeSpace() < MIN_SPACE_AVAILABLE) return;
    mobileStorageLog->info("write url=", urlForLog(url));
    const Text name = nameOf(url);
    const auto isKind = [&](const char* ending) { return name.ends_with(ending); };
    // Files with other endings are not cached, and nothing is logged about them.
    if (isKind(".jpg") || isKind(".png") || isKind(".vxf") || isKind(".mp3")) store(url, bytes);
  });
}

void MobileStorage::store(const Text& url, const Bytes& bytes) {
  if (!bytes || bytes.empty()) return;
  const auto size = static_cast<double>(bytes.size());
  // With 199,999,000 bytes stored, a file of 2,000 bytes would pass the limit of 200,000,000, so
  // everything goes and the new file starts the next cache.
  if (size_ + size > MAX_CACHE_SIZE) {
    deleteAll();
    // deleteAll() clears only the disk, so the entries and the size have to be reset here. This
    // comes before pathFor(), for which all names are then free again.
    startAnew();
  }
  const Text path = pathFor(url);
  // Written before it is listed: if this throws, files_ and size_ stay as they were.
  folder().write(path, bytes);
  files_.set(url, path);
  size_ += size;
}

/// The file's own name, unless another address already uses it.
Text MobileStorage::pathFor(const Text& url) const {
  const std::string name = nameOf(url);
  const Text path = std::string(FILES) + "/" + name;
  const bool isTaken = std::any_of(files_.begin(), files_.end(),
                                   [&](const Dict::Entry& file) { return file.second == path; });
  // If a/icon.png already holds assets/icon.png, then b/icon.png gets the hash of its whole
  // address in front of the name.
  return isTaken ? Text(std::string(FILES) + "/" + md5(url) + "_" + name) : path;
}

/// The index is written at once. Another address may get the file's name now, and after a power cut
/// the old index would give that one's picture to this address.
void MobileStorage::remove(const Text& url) {
  if (!has(url)) return;
  drop(url);
  writeInfo();
}

void MobileStorage::drop(const Text& url) {
  logOnError("failed to remove url=" + urlForLog(url), [&] {
    const Text path = files_[url].as<Text>();
    // The file is read only for its length, as the index keeps just the total size. A missing file
    // leaves the total unchanged.
    const Bytes file = folder().read(path);
    if (!file) return;
    size_ = std::max(0.0, size_ - static_cast<double>(file.size()));
    folder().remove(path);
  });
  files_.remove(url);
}

void MobileStorage::deleteAll() {
  // Each removal has its own error handling, so a failure with the index does not keep the files
  // from being deleted.
  for (const char* each : {INDEX, FILES}) {
    logOnError("failed to deltete files", [&] { folder().remove(each); });
  }
}

}  // namespace bg
