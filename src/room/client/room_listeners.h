#pragma once

#include "runtime/data/record.h"

#include <unordered_set>
#include <vector>

namespace bg {

/// A listener to the room and the match. It gets each server message after the framework has
/// processed it, and the events of events.h.
class RoomGraphicsI {
 public:
  virtual ~RoomGraphicsI() = default;
  virtual void passEvent(const Record& event) = 0;
  /// For logs.
  virtual Text getName() const = 0;
};

/// The room's listeners, called in the order of registration.
class RoomListeners final : public Object {
 public:
  static constexpr std::size_t MAX_DIC_SIZE = 500;

  /// Adding a listener twice has no effect; false then.
  bool add(const Ref<RoomGraphicsI>& listener);
  void remove(const Ref<RoomGraphicsI>& listener);
  void clear() { listeners_.clear(); }

  /// A listener added during the call is not called, nor is one removed before its turn. A table or
  /// user must be added before it changes.
  void pass(const Record& event);

 private:
  using Known = std::unordered_set<Ref<Object>>;

  bool contains(const Weak<RoomGraphicsI>& listener) const;
  void follow(const Record& event);

  std::vector<Weak<RoomGraphicsI>> listeners_;
  Known tables_;
  Known users_;
};

}  // namespace bg
