#pragma once

#include "runtime/core/object.h"

#include <cstddef>
#include <functional>
#include <memory>
#include <type_traits>
#include <utility>

namespace bg {

namespace detail {
std::size_t newSlot();
/// The current world's value in a slot, or null.
void* slot(std::size_t index);
void* fillSlot(std::size_t index, std::shared_ptr<void> value);
}  // namespace detail

/// The replacement for static data: each world has its own instance, constructed from these
/// arguments at first use.
///
///     const PerWorld<Logger> roomChannelLog{"RoomChannelLogger", 100};
template <class T>
class PerWorld {
 public:
  template <class... Args>
  explicit PerWorld(Args... args)
      : make_([args...] { return hold(args...); }), slot_(detail::newSlot()) {}

  T& operator*() const {
    void* held = detail::slot(slot_);
    if (held == nullptr) held = detail::fillSlot(slot_, make_());
    return *static_cast<T*>(held);
  }
  T* operator->() const { return &**this; }

 private:
  template <class... Args>
  static std::shared_ptr<void> hold(const Args&... args) {
    if constexpr (std::is_base_of_v<Object, T>) {
      const Ref<T> object = make<T>(args...);
      return {object.get(), [object](void*) {}};
    } else {
      return std::make_shared<T>(args...);
    }
  }

  std::function<std::shared_ptr<void>()> make_;
  std::size_t slot_;
};

}  // namespace bg
