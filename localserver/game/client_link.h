#pragma once

#include "connection/codec/saved_objects_map.h"
#include "localserver/game/faults.h"
#include "runtime/core/callback.h"
#include "runtime/data/value.h"

#include <cstdint>
#include <deque>

namespace bg::local {

/// What carries values between the game server and one client: a socket, or requests that wait for
/// an answer.
class ClientLink : public Object {
 public:
  struct Events {
    Callback<const Value&> arrived;
    Callback<const Text&> broke;  ///< the client sent what it must not; with the rule
    Callback<> ended;
  };

  static std::int64_t now();
  explicit ClientLink(const Ref<Faults>& faults) : faults_(faults) {}

  void listen(const Events& events) { events_ = events; }
  void send(const Value& value, std::int64_t delay = 0);
  /// Tells the client why it is closed, and closes it a little later.
  void sayGoodbye(const Text& reason);
  /// Nobody hears of it any more.
  virtual void close();

  // Milliseconds for which one side has said nothing.
  std::int64_t quietFor() const { return now() - lastSaid_; }
  std::int64_t unheardFor() const { return now() - lastHeard_; }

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
  std::int64_t lastSaid_ = now();
  std::int64_t lastHeard_ = now();
  std::int64_t busyUntil_ = 0;
  std::deque<Bytes> late_;  ///< what is delayed, in order
};

}  // namespace bg::local
