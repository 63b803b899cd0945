#pragma once

#include "runtime/event.h"
#include "runtime/object.h"

#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

namespace bg {

/// The long-lived components of an app. They reach each other through Inject, and talk over one
/// dispatcher, the EventDispatcher that each can have injected.
class Components final : public Object {
 public:
  struct Component {
    Ref<Object> object;
    std::string_view id = {};
  };

  Components();

  /// Registers components in this order. When all can be reached, their post-construct steps run,
  /// in the same order.
  void start(std::initializer_list<Component> components);
  /// The first component of a class, or the one of that id; null when there is none.
  template <class T>
  Ref<T> find(std::string_view id = {}) const;

  /// Runs the pre-destroy steps, then lets go of all, the last one first.
  void close();

 private:
  struct Entry {
    Ref<Object> object;
    std::string id;
  };
  std::vector<Entry> entries_;
};

/// Has steps to run when it is wired to the others.
class Injected {
 public:
  virtual ~Injected() = default;
  /// All components can be reached.
  virtual void postConstruct() {}
  /// All components can still be reached.
  virtual void preDestroy() {}
};

template <class T>
Ref<T> Components::find(std::string_view id) const {
  for (const Entry& entry : entries_) {
    if (!id.empty() && entry.id != id) continue;
    if (const Ref<T> found = entry.object.as<T>()) return found;
  }
  return nullptr;
}

}  // namespace bg
