/*
 * Encodes values for one client and sends them in order, at once or when the clock wakes the link,
 * and hands what arrives to the listener. Every payload passes through late_, and each one that is
 * not sent immediately has a wake-up that sends the oldest.
 */
#include "localserver/game/sessions/client_link.h"

#include "connection/codec/bytes2object.h"
#include "runtime/world/world.h"

#include <algorithm>

namespace bg::local {

void ClientLink::send(const Value& value, std::int64_t delay) {
  Bytes payload = Bytes2Object::object2ByteArray(value, savedObjectsMap_);
  lastSaid_ = World::now();
  if (faults_->brokenFrames > 0) {
    --faults_->brokenFrames;
    payload.edit().back() ^= 1;
  }
  late_.push_back(payload);
  // The time never moves back, so no payload overtakes another: after one is put off until 1500, a
  // send at 1100 without delay also waits until 1500.
  busyUntil_ = std::max(busyUntil_, World::now() + faults_->delay + delay);
  if (late_.size() == 1 && busyUntil_ == World::now()) return sendOldest();
  sendOldestAt(busyUntil_);
}

void ClientLink::sendOldestAt(std::int64_t time) {
  World& world = World::current();
  world.clock().wakeAt(time, world, [self = Ref<ClientLink>(this)] { self->sendOldest(); });
}

void ClientLink::sendOldest() {
  // During silence the payload stays queued, and its wake-up is repeated every second.
  if (faults_->silent) return sendOldestAt(World::now() + 1000);
  const Bytes payload = late_.front();
  late_.pop_front();
  sendPayload(payload);
}

void ClientLink::sayGoodbye(const Text& reason) {
  listen({});
  send(reason);
  World& world = World::current();
  world.clock().wakeAt(World::now() + 1000, world,
                       [self = Ref<ClientLink>(this)] { self->close(); });
}

void ClientLink::close() {
  events_ = {};
}

void ClientLink::gotPayload(const Bytes& payload) {
  lastHeard_ = World::now();
  // The copy keeps the callbacks alive if one of them calls close() or listen(), which replace
  // events_.
  const Events events = events_;
  try {
    events.arrived(Bytes2Object::bytes2object(payload, savedObjectsMap_));
  } catch (const Error& error) {
    events.broke(error.message());
  }
}

void ClientLink::gotNonsense(const Text& why) {
  const Events events = events_;
  events.broke(why);
}

void ClientLink::gotEnd() {
  const Events events = events_;
  events.ended();
}

}  // namespace bg::local
