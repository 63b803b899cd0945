/*
 * Each object holds at most one timer from ErrorHandler; start() clears the old one before it
 * stores the new.
 */
#include "framework/timers/my_timeout.h"

#include "framework/errors/error_handler.h"

namespace bg {

void MyTimeout::start(const Callback<>& func, std::int32_t milliseconds) {
  clear();
  timeout_id_ = ErrorHandler::myTimeout(name_, func, milliseconds);
}

void MyTimeout::clear() {
  const Ref<RT3_Timer> pending = std::exchange(timeout_id_, nullptr);
  // A timer that has already fired is retired and must not be cleared again, so only the handle is
  // dropped.
  if (pending && !pending->removed()) ErrorHandler::myClearTimeout(name_, pending);
}

void MyInterval::start(const Callback<>& func, std::int32_t milliseconds) {
  clear();
  timeout_id_ = ErrorHandler::myInterval(name_, func, milliseconds);
}

void MyInterval::clear() {
  const Ref<RT3_Timer> running = std::exchange(timeout_id_, nullptr);
  if (running && !running->removed()) ErrorHandler::myClearInterval(name_, running);
}

}  // namespace bg
