/*
 * Looks for the device's id in its file, then in the older places, and makes a new one only if all
 * are empty. The first call keeps the result in memory and writes it to the file; later calls
 * return it and clear the older places.
 */
#include "messenger/device_id.h"

#include "app/helpers/guid.h"
#include "app/services/cookie.h"
#include "framework/logs/logger.h"
#include "framework/records/from_json.h"
#include "runtime/data/bytes.h"
#include "runtime/formats/json.h"
#include "runtime/storage/storage.h"
#include "runtime/world/world.h"

#include <string>

namespace bg {

namespace {

constexpr const char* FILE_NAME = "bg.dat";
constexpr const char* OLD_SECRET = "guid";

const PerWorld<Logger> deviceIdLog{"DeviceId", 10};

Storage& storage() {
  return World::current().storage();
}

/// A storage step that fails gives its empty result: "not found" for a read.
template <class Step>
auto emptyOnError(const Step& step) -> decltype(step()) {
  try {
    return step();
  } catch (const Error& error) {
    deviceIdLog->warn(error.message());
    return decltype(step())();
  }
}

Text readFile() {
  return emptyOnError([]() -> Text {
    const Bytes bytes = storage().files().read(FILE_NAME);
    return bytes ? fromJson<Text>(parseJson(charsOf(bytes))["deviceId"]) : nullptr;
  });
}

// The cookie wins over the secret, which is read only when the cookie holds no id.
Text readOlderCopy() {
  const auto id = fromJson<Text>(Cookie::read(Cookie::DEVICE_ID));
  if (!id.empty()) return id;
  return emptyOnError([] { return fromJson<Text>(storage().secrets().read(OLD_SECRET)); });
}

void removeOlderCopies() {
  if (!Cookie::read(Cookie::DEVICE_ID).isNull()) Cookie::write(Cookie::DEVICE_ID, nullptr);
  emptyOnError([] {
    KeyValueStore secrets = storage().secrets();
    if (!secrets.read(OLD_SECRET).isNull()) secrets.write(OLD_SECRET, nullptr);
  });
}

Text findOrCreate() {
  Text id = readFile();
  if (!id.empty()) return id;
  id = readOlderCopy();
  if (id.empty()) id = newGuid();
  // A failed write is only logged, and the id still serves this run.
  emptyOnError([&] {
    storage().files().write(FILE_NAME, bytesOf(jsonText(Dict{{"deviceId", id}})));
  });
  return id;
}

}  // namespace

Text DeviceId::get() {
  static const PerWorld<Text> id;
  if (id->empty()) return *id = findOrCreate();
  // Reading the file back proves that the write succeeded. Without this check a failed write would
  // be followed by the loss of the last stored copy.
  if (readFile() == *id) removeOlderCopies();
  return *id;
}

}  // namespace bg
