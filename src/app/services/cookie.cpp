/*
 * Reads and writes the persistent values, choosing the place by key: the encrypted store for the
 * token, a cache file for the crash log, the plain store for the rest. Reading the token or the
 * crash log also moves a copy left in the plain store to its present place. Storage errors end
 * here, as a null or a call of onFail.
 */
#include "app/services/cookie.h"

#include "app/debug/bg_console.h"
#include "app/edition/environment.h"
#include "framework/logs/logger.h"
#include "framework/records/qdrjson.h"
#include "runtime/data/bytes.h"
#include "runtime/formats/json.h"
#include "runtime/storage/storage.h"
#include "runtime/world/world.h"

namespace bg {

namespace {

const PerWorld<Logger> cookieLog{"Cookie", 100};

constexpr const char* CRASH_LOG_FILE = "crash_log.json";

KeyValueStore plainStore() {
  return World::current().storage().store(Cookie::name);
}

Value readSecret(std::string_view key) {
  KeyValueStore secrets = World::current().storage().secrets();
  const Value plain = plainStore().read(key);  // earlier versions stored it unencrypted
  if (plain.isNull()) return secrets.read(key);
  // The encrypted copy is written before the plain one is removed. If the write throws, the plain
  // value is still there for the next read to try again.
  secrets.write(key, plain);
  plainStore().write(key, nullptr);
  return plain;
}

void writeSecret(std::string_view key, const Value& value) {
  World::current().storage().secrets().write(key, value);
  // A plain copy left behind would win in readSecret and overwrite the newer token. Looking first
  // spares a write when there is none.
  if (!plainStore().read(key).isNull()) plainStore().write(key, nullptr);
}

/// The crash log is written at every screen and popup, too often to wait for the disk. So it has a
/// file of its own among those that are unsynced.
void writeCrashLog(const Value& log) {
  Folder& folder = World::current().storage().cache();
  log.isNull() ? folder.remove(CRASH_LOG_FILE)
               : folder.write(CRASH_LOG_FILE, bytesOf(jsonText(log)));
}

Value readCrashLog() {
  const Value old = plainStore().read(Cookie::CRASH_LOG);  // earlier versions stored it there
  if (!old.isNull()) {
    writeCrashLog(old);
    plainStore().write(Cookie::CRASH_LOG, nullptr);
  }
  // Read back even after a move, so both cases return what the file holds. Without a file the
  // result is null.
  const Bytes file = World::current().storage().cache().read(CRASH_LOG_FILE);
  return file ? parseJson(charsOf(file)) : Value();
}

/// A tester of the crash log must see that storing it failed.
void showOnConsole(std::string_view key, std::initializer_list<Text> lines) {
  if (key != Cookie::CRASH_LOG || Environment::isProduction()) return;
  BgConsole::show();
  BgConsole::clear();
  for (const Text& line : lines) BgConsole::print(line);
}

}  // namespace

Value Cookie::read(std::string_view key) {
  try {
    if (key == MIRVO_TOKEN) return readSecret(key);
    if (key == CRASH_LOG) return readCrashLog();
    return plainStore().read(key);
  } catch (const Error& error) {
    cookieLog->error("Failed to open name=", name, " key=", key, " error=", error.message());
    showOnConsole(key, {"Cookie, Failed to read crash_log, error=" + error.message()});
    return {};
  }
}

void Cookie::write(std::string_view key, const Value& value, const Callback<>& onSuccess,
                   const Callback<>& onFail) {
  try {
    if (key == MIRVO_TOKEN) {
      writeSecret(key, value);
    } else if (key == CRASH_LOG) {
      writeCrashLog(value);
    } else {
      plainStore().write(key, value);
    }
  } catch (const Error& error) {
    cookieLog->error("Failed to write name=", name, " key=", key, " error=", error.message());
    showOnConsole(key, {"Cookie, Failed to write crash_log", "value=" + QDRJSON::logText(value),
                        "error=" + error.message()});
    return onFail();
  }
  // Called outside the try block, so an Error thrown by the callback is not taken for a failed
  // write and onFail does not run as well.
  onSuccess();
}

}  // namespace bg
