#pragma once

#include "framework/timers/rt3_timer.h"
#include "runtime/core/event.h"

#include <cstdint>
#include <string_view>

namespace bg {

// The framework's registry of listeners. Each runs in an error zone named after the object that it
// listens to and the type of event, and all of one object can be removed at once. The object always
// goes by the same name; where it is removed from, the name may be null.

namespace RT3_vs_RT2 {

void myAddEventListener(const Text& dispatcherName, const Ref<EventDispatcher>& dispatcher,
                        std::string_view type, const EventDispatcher::Listener& listener);
bool myHasAnyEventListener(const EventDispatcher& dispatcher);
bool myHasEventListener(const EventDispatcher& dispatcher, std::string_view type,
                        const EventDispatcher::Listener& listener);
/// The listener must be there.
void myRemoveEventListener(const Text& dispatcherName, const Ref<EventDispatcher>& dispatcher,
                           std::string_view type, const EventDispatcher::Listener& listener);
void myRemoveAllEventListeners(const Text& dispatcherName, const Ref<EventDispatcher>& dispatcher);
/// Who listens to what, for the dumps.
Text listenersLog();

// What ErrorHandler's timers stand on.

using TimerCallback = Callback<RT3_Timer&>;
Ref<RT3_Timer> unwrappedSetTimeout(const Text& zoneName, const TimerCallback& func,
                                   std::int32_t milliseconds);
Ref<RT3_Timer> unwrappedSetInterval(const Text& zoneName, const TimerCallback& func,
                                    std::int32_t milliseconds);
void unwrappedClearTimeout(const Text& zoneName, const Ref<RT3_Timer>& timer);
void unwrappedClearInterval(const Text& zoneName, const Ref<RT3_Timer>& timer);

}  // namespace RT3_vs_RT2

}  // namespace bg
