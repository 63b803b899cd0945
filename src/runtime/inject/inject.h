#pragma once

#include "runtime/inject/components.h"
#include "runtime/world/world.h"

#include <string_view>

namespace bg {

/// Declares a dependency on a component, by its class and optionally its id:
///
///     Inject<EventDispatcher> dispatcher;
///     Inject<WebNetworkController> network{"NetworkController"};
///
/// It can be used like a Ref from the first post-construct step on. Reads through it are always
/// current, so a component's properties need not be copied.
template <class T>
class Inject {
 public:
  Inject() = default;
  explicit Inject(const char* id) : id_(id) {}

  Ref<T> get() const {
    if (found_.gone()) found_ = World::current().components().find<T>(id_);
    return found_.lock();
  }
  Ref<T> operator->() const { return get(); }
  operator Ref<T>() const { return get(); }
  explicit operator bool() const { return get() != nullptr; }

 private:
  std::string_view id_;
  mutable Weak<T> found_;
};

}  // namespace bg
