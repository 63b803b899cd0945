/*
 * Sends an event that carries only its type through the injected dispatcher.
 */
#include "tournaments/flow/tournament_event.h"

#include "runtime/inject/inject.h"

namespace bg {

void TournamentEvent::raise(const char* type) {
  Inject<EventDispatcher>()->dispatch(Event(type));
}

}  // namespace bg
