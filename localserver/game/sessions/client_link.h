#pragma once

#include "connection/codec/saved_objects_map.h"
#include "localserver/game/sessions/faults.h"
#include "runtime/core/callback.h"
#include "runtime/data/value.h"
#include "runtime/world/world.h"

#include <cstdint>
#include <deque>

namespace bg::local {

/// The transport between the game server and one client: a socket, or long polling.
class ClientLink : public Object {
 public:
  struct Events {
    Callback<const Value&> arrived;
    Callback<const Text&> broke;  ///< the client violated the given rule
    Callback<> ended;
  };

  explicit ClientLink(const Ref<Faults>& faults) : faults_(faults) {}

  void listen(const Events& events) { events_ = events; }
  void send(const Value& value, std::int64_t delay = 0);
  /// Sends the reason to the client, and closes a little later.
  void sayGoodbye(const Text& reason);
  /// Closes the link; no callback follows.
  virtual void close();

  // The milliseconds since one side last sent something.
  std::int64_t quietFor() const { return World::now() - lastSaid_; }
  std::int64_t unheardFor() const { return World::now() - lastHeard_; }

 protected:
  virtual void sendPayload(const Bytes& payload) = 0;
  void gotPayload(const Bytes& payload);
  void gotNonsense(const Text& why);
  void gotEnd();

 private:
  void sendOldest();
  void sendOldestAt(std::int64_t time);

  Ref<Faults> faults_;
  Events events_;
  Ref<SavedObjectsMap> savedObjectsMap_ = make<SavedObjectsMap>(SavedObjectsMap::End::Server);
  std::int64_t lastSaid_ = World::now();
  std::int64_t lastHeard_ = World::now();
  std::int64_t busyUntil_ = 0;
  std::deque<Bytes> late_;  ///< delayed payloads, in order
};

}  // namespace bg::local
