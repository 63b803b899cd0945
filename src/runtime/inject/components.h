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

/// The registry of an app's long-lived components. They reach each other through Inject, and share
/// one injectable EventDispatcher.
class Components final : public Object {
 public:
  struct Component {
    Ref<Object> object;
    std::string_view id = {};
  };

  Components();

  /// Registers components in this order, then runs their post-construct steps in the same order.
  void start(std::initializer_list<Component> components);
  /// The first component of a class, or the one of that id; null when there is none.
  template <class T>
  Ref<T> find(std::string_view id = {}) const;

  /// Calls a mediator for each view of a class that is added to the stage (after the view's own
  /// post-construct step) or removed from it:
  ///
  ///     components.mediate(this, &PopupMediator::added, &PopupMediator::removed);
  template <class Mediator, class View>
  void mediate(Mediator* mediator, void (Mediator::*added)(View&),
               void (Mediator::*removed)(View&));

  /// Called by the stage when it is created.
  void watch(Stage& stage);
  /// Runs the pre-destroy steps, then releases the components in reverse order.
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

/// Lifecycle hooks: called once for a component, and for a display object whenever it is added to
/// or removed from the stage.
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
