/*
 * Replaces the shown screen with a new one and tells the rest of the app about it. show() runs the
 * steps in order: announce the change, picture the old screen if it is to fade, build and size the
 * new one, then let the picture go and report the new state. screen_ and state_ describe the same
 * visit and change together in enter().
 */
#include "app/screens/state_machine.h"

#include "app/app.h"
#include "app/display/display_port.h"
#include "app/edition/environment.h"
#include "app/services/java_script.h"
#include "framework/errors/my_error_handler.h"
#include "runtime/display/picture.h"
#include "runtime/display/pixels.h"
#include "runtime/display/stage.h"

#include <utility>

namespace bg {

namespace {

const PerWorld<Logger> stateMachineLog{"StateMachine", 100};

}  // namespace

Ref<StateMachine> StateMachine::create(const Ref<Container>& layer) {
  static const PerWorld<Ref<StateMachine>> machine;
  // The first layer is the one that counts; later calls ignore theirs.
  if (!*machine) {
    *machine = make<StateMachine>(layer);
    Screens::setInstance(*machine);
  }
  return *machine;
}

StateMachine::StateMachine(const Ref<Container>& layer) : layer_(layer) {
  // On mobile the machine does not follow the stage's size, so it sizes a screen only in show().
  if (Environment::isMobile()) return;
  layer->stage()->listen(DisplayEvent::RESIZE, {this, &StateMachine::resized});
}

/// A screen may switch to another during init(). That one is then sized and announced twice; the
/// disposed one is not touched.
void StateMachine::show(const Screen& screen, bool fadeOut) {
  stateMachineLog->debug("setState, from ", screen_ != nullptr ? screen_->name : nullptr, " to ",
                         screen.name);
  announce(screen);
  // Must come before enter(), which disposes the screen to be pictured.
  if (fadeOut) keepPicture();
  try {
    enter(screen);
    state_->setSize(DisplayPort::instance()->portWidth(), DisplayPort::instance()->portHeight());
  } catch (const Error& error) {
    // A half-built screen has no way out, so the player is offered a new session.
    return MyErrorHandler::throwError("Failed to build " + screen.name + ": " + error.message());
  }
  removeLastStateBmp(fadeOut);
  // Reads screen_ rather than the argument, because init() may have moved on to another screen.
  JavaScript::call("qdr.backgammon.stateChanged", screen_->name);
  App::dispatchEvent(AppEvent::CHANGE_STATE, state_);
}

// Runs before the switch, so listeners still find the old screen as the current one. For the first
// screen, "prev_state" is the text "null".
void StateMachine::announce(const Screen& next) {
  const Text previous = screen_ != nullptr ? screen_->name : "null";
  dispatcher_->dispatch(AppEvent(AppEvent::STATES_TRANSITION,
                                 Dict{{"prev_state", previous}, {"curr_state", next.name}}));
}

/// Takes a snapshot of the old screen, which lets taps through.
void StateMachine::keepPicture() {
  // A snapshot that is still fading is dropped, so there is at most one.
  removeLastStateBmp(false);
  if (!state_) return;
  const Ref<Stage> stage = layer_->stage();
  // The stage's area in the layer's own coordinates. If the layer is scaled by 2 without an
  // offset, a stage of 1000 by 600 gives a box of 500 by 300, which fills the stage again once
  // drawn.
  const Rect box =
      layer_->toStage().inverse() * Rect{0, 0, stage->stageWidth(), stage->stageHeight()};
  lastStateBmp_ = make<Container>();
  lastStateBmp_->setPointerEnabled(false);
  lastStateBmp_->setChildrenEnabled(false);
  lastStateBmp_->add(make<Bitmap>(stage->pictureOf(*state_)));
  lastStateBmp_->moveTo(box.x, box.y);
  lastStateBmp_->setWidth(box.width);
  lastStateBmp_->setHeight(box.height);
}

void StateMachine::enter(const Screen& screen) {
  if (const Ref<StateBase> old = state_) {
    old->dispose();
    old->detach();
  }
  const Ref<StateBase> next = screen.make();
  // Both are set before init(), so that a switch from inside init() finds this screen as the old
  // one and disposes it. The local `next` keeps the object alive until its init() returns.
  screen_ = &screen;
  state_ = next;
  next->setStateMachine(this);
  layer_->add(next);
  // Added after the new screen, so that the snapshot lies above it and can fade out over it.
  if (lastStateBmp_) layer_->add(lastStateBmp_);
  next->init();
}

void StateMachine::removeLastStateBmp(bool fadeOut) {
  if (!lastStateBmp_) return;
  if (fadeOut) {
    // When the fade ends, the second call takes the other branch and detaches the snapshot.
    tween(lastStateBmp_, {.alpha = 0}, 0.8,
          {.complete = {this, [this] { removeLastStateBmp(false); }}});
  } else {
    std::exchange(lastStateBmp_, nullptr)->detach();
  }
}

void StateMachine::resized() {
  const Ref<DisplayPort> port = DisplayPort::instance();
  port->updateWebSize();
  if (state_) state_->setSize(port->portWidth(), port->portHeight());
}

}  // namespace bg
