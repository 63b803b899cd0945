#pragma once

#include "framework/timers/rt3_timer.h"
#include "runtime/core/callback.h"

#include <cstdint>

namespace bg {

/// One pending call under a fixed name. Starting it again replaces the pending call.
///
///     MyTimeout reconnect_{"reconnect"};
///     reconnect_.start({this, &Connection::reconnect}, 3000);
class MyTimeout final {
 public:
  explicit MyTimeout(const Text& name) : name_(name) {}
  void start(const Callback<>& func, std::int32_t milliseconds);
  /// No effect when nothing is pending.
  void clear();
  const Text& toString() const { return name_; }

 private:
  Text name_;
  Ref<RT3_Timer> timeout_id_;
};

/// The same for a call that repeats until it is cleared.
class MyInterval final {
 public:
  explicit MyInterval(const Text& name) : name_(name) {}
  void start(const Callback<>& func, std::int32_t milliseconds);
  void clear();
  const Text& toString() const { return name_; }

 private:
  Text name_;
  Ref<RT3_Timer> timeout_id_;
};

}  // namespace bg
