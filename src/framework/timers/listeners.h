#pragma once

#include "framework/timers/rt3_timer.h"
#include "runtime/core/event.h"

#include <cstdint>
#include <string_view>

namespace bg {

// The framework's listener registry. Each listener runs in an error zone named after its dispatcher
// and event type, and all listeners of a dispatcher can be removed at once. A dispatcher always has
// the same name; on removal the name may be null.

namespace RT3_vs_RT2 {

void myAddEventListener(const Text& dispatcherName, const Ref<EventDispatcher>& dispatcher,
                        std::string_view type, const EventDispatcher::Listener& listener);
bool myHasAnyEventListener(const EventDispatcher& dispatcher);
bool myHasEventListener(const EventDispatcher& dispatcher, std::string_view type,
                        const EventDispatcher::Listener& listener);
/// The listener must be registered.
void myRemoveEventListener(const Text& dispatcherName, const Ref<EventDispatcher>& dispatcher,
                           std::string_view type, const EventDispatcher::Listener& listener);
void myRemoveAllEventListeners(const Text& dispatcherName, const Ref<EventDispatcher>& dispatcher);
/// All registered listeners, for the dumps.
Text listenersLog();

// The basis of ErrorHandler's timers.

using TimerCallback = Callback<RT3_Timer&>;
Ref<RT3_Timer> unwrappedSetTimeout(const Text& zoneName, const TimerCallback& func,
                                   std::int32_t milliseconds);
Ref<RT3_Timer> unwrappedSetInterval(const Text& zoneName, const TimerCallback& func,
                                    std::int32_t milliseconds);
void unwrappedClearTimeout(const Text& zoneName, const Ref<RT3_Timer>& timer);
void unwrappedClearInterval(const Text& zoneName, const Ref<RT3_Timer>& timer);

}  // namespace RT3_vs_RT2

}  // namespace bg
