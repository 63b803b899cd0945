#pragma once

#include "app/screens/screens.h"
#include "app/screens/state_base.h"
#include "runtime/inject/inject.h"
#include "runtime/tween/tween.h"

namespace bg {

/// Shows one screen at a time. Whoever wants another one asks for it through Screens; when that
/// call returns, the old one is gone, the new one is ready, and everyone knows.
class StateMachine final : public Object, public Screens {
 public:
  /// Makes the one of the app, which shows the screens on that layer. The first one stays.
  static Ref<StateMachine> create(const Ref<Container>& layer);

  /// Takes away what is still seen of the screen before.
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
