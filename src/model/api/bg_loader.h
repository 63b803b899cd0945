#pragma once

#include "app/services/i_service.h"
#include "runtime/network/http.h"

#include <cstdint>

namespace bg {

/// One request to the game-server API. It tells a success from a failure and from an expired
/// session, which ends with a reload of the app and calls neither handler.
class BGLoader final : public Object {
 public:
  /// Gets the parsed reply; an empty reply is an empty object.
  using OnSuccess = Callback<const Value&>;
  /// Gets the reason.
  using OnFail = Callback<const Text&>;

  /// Posts the body as JSON. The request lives until it ends. Neither handler runs once the session
  /// whose guid the body holds has ended.
  static void load(const Dict& body, const Text& url, Arrival arrival,
                   const OnSuccess& onSuccess = {}, const OnFail& onFail = {});

  /// Calls `onFail` for a status that is no success, and then reports it.
  static void failStatus(std::int32_t status, const OnFail& onFail);

  BGLoader(Dict body, OnSuccess onSuccess, OnFail onFail);

 private:
  void got(const HttpAnswer& answer);
  void fail(const Text& reason);
  /// Ends the session, or fails a request that was sent before there was one. False in a match,
  /// which goes on without the API.
  bool gotRefusal();

  const Dict body_;
  const OnSuccess onSuccess_;
  const OnFail onFail_;
  const std::int32_t number_;  // ties its log lines together
};

}  // namespace bg
