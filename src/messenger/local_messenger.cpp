/*
 * Answers a login from a later call, not within login itself, with LOGIN_SUCCESS until a
 * "messenger" command replaces the answer.
 */
#include "messenger/local_messenger.h"

#include "app/app.h"
#include "runtime/driver/driver.h"
#include "runtime/tween/delayed_call.h"

namespace bg {

LocalMessenger::LocalMessenger() {
  Driver::current().add("messenger", [this](const Driver::Command& command) {
    answer_ = command.words;
    return true;
  });
}

void LocalMessenger::login() {
  callLater(0, {this, &LocalMessenger::answer});
}

void LocalMessenger::answer() {
  // The token has to be set before the event, whose listeners may ask for it.
  if (answer_ == SocialEvent::LOGIN_SUCCESS) token_ = "made-up";
  App::dispatchEvent(AppEvent::LOCK_LOGIN_SCREEN);
  dispatch(SocialEvent(answer_));
}

}  // namespace bg
