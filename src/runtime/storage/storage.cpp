/*
 * Keeps the app's key-value stores, secrets and files in four subfolders, or in memory when no
 * folder is set. A KeyValueStore holds no values itself: each read loads and parses the whole JSON
 * file, and each write loads it, changes one key and replaces the file. Secrets take the same path
 * with encryption around the JSON text, under a key kept in a file beside them.
 */
#include "runtime/storage/storage.h"

#include "runtime/data/bytes.h"
#include "runtime/formats/json.h"
#include "runtime/world/world.h"

#include <sodium.h>

#include <system_error>
#include <vector>

namespace bg {

namespace {

constexpr std::size_t KEY_SIZE = crypto_secretbox_KEYBYTES;
constexpr std::size_t NONCE_SIZE = crypto_secretbox_NONCEBYTES;

Bytes randomBytes(std::size_t count) {
  std::vector<std::uint8_t> bytes(count);
  randombytes_buf(bytes.data(), count);
  return Bytes(std::move(bytes));
}

/// A nonce, then the encrypted bytes.
Bytes encrypt(const Bytes& plain, const Bytes& secret) {
  // A fresh nonce for each write, because one must not be used twice with the same key.
  Bytes sealed = randomBytes(NONCE_SIZE);
  auto& bytes = sealed.edit();
  // 100 plain bytes become 24 + 16 + 100 = 140. Resizing can move the buffer, so pointers are
  // taken afterwards.
  bytes.resize(NONCE_SIZE + crypto_secretbox_MACBYTES + plain.size());
  crypto_secretbox_easy(bytes.data() + NONCE_SIZE, plain.items().data(), plain.size(), bytes.data(),
                        secret.items().data());
  return sealed;
}

Bytes decrypt(const Bytes& sealed, const Bytes& secret) {
  constexpr std::size_t EXTRA = NONCE_SIZE + crypto_secretbox_MACBYTES;
  // Also keeps the subtraction below from wrapping around.
  if (sealed.size() < EXTRA) throw Error("It is too short");
  std::vector<std::uint8_t> plain(sealed.size() - EXTRA);
  const std::uint8_t* bytes = sealed.items().data();
  const int failed = crypto_secretbox_open_easy(
      plain.data(), bytes + NONCE_SIZE, sealed.size() - NONCE_SIZE, bytes, secret.items().data());
  // The authentication tag fails for altered bytes as well as for another key.
  if (failed != 0) throw Error("It was not encrypted with this device's key");
  return Bytes(std::move(plain));
}

}  // namespace

void KeyValueStore::write(std::string_view key, const Value& value) {
  Dict values = load();
  if (value.isNull()) {
    values.remove(key);
  } else {
    values.set(key, value);
  }
  const Bytes plain = bytesOf(jsonText(values));
  folder_.write(name_, secret_ ? encrypt(plain, secret_) : plain);
}

Dict KeyValueStore::load() const {
  // Outside the try block: a failed read reaches the caller and does not set the file aside.
  const Bytes held =
      folder_.read(name_, JsonLimits().size + 1);  // enough to see that it is too large
  if (!held) return Dict::make();
  try {
    const Value values = parseJson(charsOf(secret_ ? decrypt(held, secret_) : held));
    if (!values.isDict()) throw Error("It holds no keys");
    return values.as<Dict>();
  } catch (const Error& error) {
    const std::string aside = name_ + ".damaged";
    // Moved away before load() returns, so that a following write cannot overwrite the damaged
    // file.
    folder_.rename(name_, aside);
    World::current().serve([&] {
      throw Error("The store " + name_ + " is damaged and was kept as " + aside + ": " +
                  error.message());
    });
    return Dict::make();
  }
}

Storage& World::storage() {
  struct Own : Storage {
    // Gives Storage a constructor without arguments, taking the folder from the world's setup.
    Own() : Storage(World::current().setup().files) {}
  };
  static const PerWorld<Own> storage;
  return run([]() -> Storage& { return *storage; });
}

Storage::Storage(std::filesystem::path folder)
    : folder_(std::move(folder)),
      stores_(open("stores")),
      secrets_(open("secrets")),
      files_(open("files")),
      cache_(open("cache", {.isSynced = false})) {}

std::unique_ptr<Folder> Storage::open(const char* name, const DiskFolderOptions& options) const {
  if (folder_.empty()) return std::make_unique<MemoryFolder>();
  return std::make_unique<DiskFolder>(folder_ / name, options);
}

KeyValueStore Storage::secrets() {
  if (sodium_init() < 0) throw Error("This device has no randomness for secrets");
  Bytes key = secrets_->read("key");
  // A key of the wrong size is replaced like a missing one. Values encrypted with an earlier key
  // then fail to decrypt and are set aside by load().
  if (!key || key.size() != KEY_SIZE) {
    key = randomBytes(KEY_SIZE);
    secrets_->write("key", key);
  }
  return {*secrets_, "values", key};
}

std::int64_t Storage::freeSpace() const {
  if (folder_.empty()) return freeInMemory_;
  std::error_code error;
  // The space can only be measured for an existing path. If creation fails, the error of the
  // measurement below is the one reported.
  std::filesystem::create_directories(folder_, error);
  const auto space = std::filesystem::space(folder_, error);
  if (error) throw Error("Cannot measure " + folder_.string() + ": " + error.message());
  return static_cast<std::int64_t>(space.available);
}

}  // namespace bg
