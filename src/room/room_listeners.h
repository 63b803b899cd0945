#pragma once

#include "runtime/data/record.h"

#include <unordered_set>
#include <vector>

namespace bg {

/// Hears of all that happens in the room and in the match: each message of the server, once the
/// framework has followed it, and the events of events.h.
class RoomGraphicsI {
 public:
  virtual ~RoomGraphicsI() = default;
  virtual void passEvent(const Record& event) = 0;
  /// For logs.
  virtual Text getName() const = 0;
};

/// Tells everyone who listens to the room, in the order in which they came.
class RoomListeners final : public Object {
 public:
  static constexpr std::size_t MAX_DIC_SIZE = 500;

  /// No effect when it listens already.
  void add(const Ref<RoomGraphicsI>& listener);
  void remove(const Ref<RoomGraphicsI>& listener);
  void clear() { listeners_.clear(); }

  /// Who comes meanwhile does not hear it, nor does who has gone before its turn. A table or user
  /// must be added before it changes.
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
