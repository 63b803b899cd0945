#pragma once

#include "runtime/data/record.h"

#include <string_view>

namespace bg {

namespace detail {

template <class Class, class Message>
Message messageOf(void (Class::*)(const Message&));

struct Handler {
  std::string_view name;
  const RecordType* type;
  void (*call)(void* receiver, const void* message);
};

template <class Class, auto method>
Handler handler(std::string_view name) {
  using Message = decltype(messageOf(method));
  return {name, &recordType<Message>(), [](void* receiver, const void* message) {
            (static_cast<Class*>(receiver)->*method)(*static_cast<const Message*>(message));
          }};
}

}  // namespace detail

/// Calls the receiver's handler for the message's class; false when there is none.
template <class Class>
bool deliver(Class& receiver, const Record& message) {
  for (const detail::Handler& handler : handlersOf(Tag<Class>(), Tag<Class>())) {
    if (handler.type != &message.type()) continue;
    handler.call(&receiver, message.data());
    return true;
  }
  return false;
}

}  // namespace bg

/// Lists a class's message handlers; place it right after the class:
///
///     HANDLES(RoomChannel, got_sit, got_closed)
#define HANDLES(Class, ...)                                                                 \
  template <class Self>                                                                     \
  std::span<const ::bg::detail::Handler> handlersOf(::bg::Tag<Class>, ::bg::Tag<Self>) {    \
    static const ::bg::detail::Handler table[] = {FOR_EACH_OF(HANDLER, Self, __VA_ARGS__)}; \
    return table;                                                                           \
  }
#define HANDLER(Self, member) ::bg::detail::handler<Self, &Self::member>(#member),
