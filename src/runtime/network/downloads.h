#pragma once

#include "runtime/core/object.h"
#include "runtime/world/timer.h"

#include <cstdint>
#include <map>
#include <vector>

namespace bg {

class HttpCall;

/// Lets four downloads run at once: some firewalls allow a player no more than 20 connections, and
/// the calls of a first start take up to 14. The latest download goes first, since the player looks
/// at what he has just opened.
class Downloads final : public Object {
 public:
  Downloads();

  /// Starts it, now or later.
  void add(HttpCall& call);
  /// Some of it has come. One that stands still for 4 s goes on, but holds the others up no longer.
  void moved(const HttpCall& call);
  /// It has ended. No effect on one that is unknown.
  void remove(const HttpCall& call);

 private:
  void startWaiting();

  std::vector<HttpCall*> waiting_;
  std::map<const HttpCall*, std::int64_t> running_;  // with the time of the last news
  const Ref<Timer> check_;                           // while others wait
};

}  // namespace bg
