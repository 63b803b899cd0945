/*
 * Lays a container over the current screen for one run of a timer. popupClosed() decides whether
 * that is needed, cover() puts it up and end() removes it.
 */
#include "popups/tap_shield.h"

#include "app/display/display_port.h"
#include "app/screens/screens.h"
#include "app/screens/state_base.h"
#include "popups/popup_manager.h"
#include "runtime/input/input.h"

namespace bg {

namespace {

const PerWorld<TapShield> tapShield;

}  // namespace

TapShield& TapShield::current() {
  return *tapShield;
}

TapShield::TapShield() {
  time_->listen(Timer::COMPLETE, {this, &TapShield::end});
}

void TapShield::popupClosed(const Ref<Popup>& popup) {
  const Ref<Popup> newest = newest_.lock();
  const bool isOtherShowing = newest && newest != popup && newest->msm();
  // A close during input dispatch comes from the player's own action and needs no cover.
  if (!isOtherShowing && !Input::current().isDispatching()) cover();
}

/// The shield belongs to the screen, and goes with it.
void TapShield::cover() {
  const Ref<StateBase> screen = Screens::getState();
  if (!screen) return;
  setArea(DisplayPort::instance()->portBox());
  screen->add(this);
  // Gives a repeated cover the full time again.
  time_->reset();
  time_->start();
}

void TapShield::end() {
  if (!parent()) return;  // the next popup has ended it
  detach();
  Input::current().forgetClick();
}

}  // namespace bg
