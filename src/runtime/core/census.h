#pragma once

#include "runtime/core/event.h"

#include <cstddef>
#include <memory>
#include <unordered_set>
#include <vector>

namespace bg {

/// Finds leaks: while it exists, it follows the objects that this thread makes and the listeners
/// that it adds, in all worlds. Without a census nothing is recorded.
class Census final {
 public:
  using Listeners = std::vector<EventDispatcher::Listener>;

  Census();
  ~Census();
  Census(const Census&) = delete;
  Census& operator=(const Census&) = delete;

  /// The objects that are still alive.
  const std::unordered_set<const Object*>& objects() const { return objects_; }
  /// How many listeners are still subscribed and have a living owner.
  std::size_t countListeners();

  // Called by Object and EventDispatcher.
  static void noteMade(const Object* object);
  static void noteDestroyed(const Object* object) noexcept;
  static void noteListeners(const std::shared_ptr<const Listeners>& listeners);

 private:
  std::unordered_set<const Object*> objects_;
  std::vector<std::weak_ptr<const Listeners>> listenerLists_;
};

}  // namespace bg
