#pragma once

#include "runtime/core/callback.h"
#include "runtime/core/event.h"
#include "runtime/core/object.h"

#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

namespace bg {

class Stage;
class TreeEvent;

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

  /// Tells a mediator of each object of a class that comes onto the display, right after the
  /// object's own post-construct step, and of each that leaves it:
  ///
  ///     components.mediate(this, &PopupMediator::added, &PopupMediator::removed);
  template <class Mediator, class View>
  void mediate(Mediator* mediator, void (Mediator::*added)(View&),
               void (Mediator::*removed)(View&));

  /// The stage hands itself over when it is made.
  void watch(Stage& stage);
  /// Runs the pre-destroy steps, then lets go of all, the last one first.
  void close();

 private:
  struct Entry {
    Ref<Object> object;
    std::string id;
  };
  struct Mediation {
    bool (*concerns)(const Ref<Object>& view);
    Callback<Object&> added;
    Callback<Object&> removed;
  };

  void viewAdded(const TreeEvent& event);
  void viewRemoved(const TreeEvent& event);

  std::vector<Entry> entries_;
  std::vector<Mediation> mediations_;
};

/// Has steps to run when it is wired to the others: a component once, an object of the display each
/// time that it comes and goes.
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

template <class Mediator, class View>
void Components::mediate(Mediator* mediator, void (Mediator::*added)(View&),
                         void (Mediator::*removed)(View&)) {
  mediations_.push_back({[](const Ref<Object>& view) { return view.is<View>(); },
                         {mediator, added},
                         {mediator, removed}});
}

}  // namespace bg
