#pragma once

#include "runtime/inject/components.h"
#include "runtime/world/world.h"

#include <string_view>

namespace bg {

/// Declares in one line that a class works with a component, named by its class and, where it was
/// registered with one, its id:
///
///     Inject<EventDispatcher> dispatcher;
///     Inject<WebNetworkController> network{"NetworkController"};
///
/// It can be used from the first post-construct step on, like a Ref. What is read through it is
/// always current, so there is no need to keep a copy of a component's property.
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
