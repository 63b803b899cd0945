#pragma once

#include "app/screens/screens.h"
#include "app/screens/state_base.h"
#include "runtime/inject/inject.h"
#include "runtime/tween/tween.h"

namespace bg {

/// Shows one screen at a time. When Screens::setState() returns, the old screen is disposed, the
/// new one is ready, and CHANGE_STATE has been dispatched.
class StateMachine final : public Object, public Screens {
 public:
  /// Creates the app's single instance, which shows screens on `layer`. Later calls return it.
  static Ref<StateMachine> create(const Ref<Container>& layer);

  /// Removes the snapshot of the previous screen.
  void removeLastStateBmp(bool fadeOut);

  explicit StateMachine(const Ref<Container>& layer);

 protected:
  void show(const Screen& screen, bool fadeOut) override;
  const Screen* current() const override { return screen_; }
  Ref<StateBase> view() const override { return state_; }

 private:
  void announce(const Screen& next);
  void keepPicture();
  void enter(const Screen& screen);
  void resized();

  const Ref<Container> layer_;
  const Screen* screen_ = nullptr;
  Ref<StateBase> state_;
  Ref<Container> lastStateBmp_;  // null when nothing fades
  Inject<EventDispatcher> dispatcher_;
};

}  // namespace bg
