/*
 * Shares a few long-polling slots through a key-value store. A slot is a key holding the time of
 * its last renewal, and it counts as free when that time is missing or too old. The first
 * getNextAvailableId claims the lowest free slot and remembers it; renew then refreshes its time.
 */
#include "connection/transport/all_our_vexel.h"

#include "framework/errors/my_error_handler.h"
#include "runtime/storage/storage.h"
#include "runtime/world/world.h"

#include <cmath>

namespace bg {

namespace {

constexpr double LOST_AFTER_SECONDS = 60;
constexpr std::int32_t SLOT_WITHOUT_STORE = 1;

struct Slot {
  std::int32_t id = -1;
  bool canWrite = true;  ///< false after a failed write
};
const PerWorld<Slot> mine{};

KeyValueStore store() {
  return World::current().storage().store("qdr____Data");
}

Text keyOf(std::int32_t slot) {
  return "time" + std::to_string(slot);
}

double now() {
  return World::current().clock().date().milliseconds;
}

bool isFree(std::int32_t slot) {
  const Value renewed = store().read(keyOf(slot));
  // Only whole seconds count: after 60.9 seconds the floor gives 60 and the slot is still taken,
  // after 61 it is free.
  return !renewed.isNumber() ||
         std::floor((now() - renewed.as<double>()) / 1000) > LOST_AFTER_SECONDS;
}

}  // namespace

std::int32_t AllOurVexel::getNextAvailableId() {
  try {
    for (std::int32_t slot = 0; mine->id < 0 && slot < SLOTS; ++slot) {
      if (!isFree(slot)) continue;
      mine->id = slot;
      renew();
    }
  } catch (const Error& error) {
    // Errors from the write in renew are caught there and do not lead here, so a slot that was
    // found free is kept.
    mine->id = SLOT_WITHOUT_STORE;
    ErrorLog::log("Cannot read the poll slots: ", error.message());
  }
  return mine->id;
}

void AllOurVexel::renew() {
  if (mine->id < 0 || !mine->canWrite) return;
  try {
    store().write(keyOf(mine->id), now());
  } catch (const Error& error) {
    mine->canWrite = false;
    ErrorLog::log("Cannot write the poll slot: ", error.message());
  }
}

}  // namespace bg
