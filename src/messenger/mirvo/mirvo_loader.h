#pragma once

#include "runtime/network/http.h"

#include <cstdint>

namespace bg {

/// The methods of the messenger platform's REST API.
namespace MirvoAPIEnum {
inline constexpr const char* GET_PROFILE = "get_profile";
inline constexpr const char* GET_CONTACTS = "get_contacts";
inline constexpr const char* SEND_MESSAGE = "send_message";
inline constexpr const char* ON_ACTIVE_USER = "on_active_user";
}  // namespace MirvoAPIEnum

/// One request to the messenger platform. It is sent up to three times while no answer arrives, and
/// cannot be cancelled.
class MirvoLoader final : public Object {
 public:
  /// Takes the parsed reply, whatever its "status" and that of HTTP; null for an empty one.
  using OnSuccess = Callback<const Value&>;
  /// Takes the error of the last attempt, or says that the reply is no JSON.
  using OnFail = Callback<const Text&>;

  static void load(const Dict& data, const Text& url, const OnSuccess& onSuccess = {},
                   const OnFail& onFail = {});

  MirvoLoader(HttpRequest request, OnSuccess onSuccess, OnFail onFail);

 private:
  void send();
  void got(const HttpAnswer& answer);
  void complete(const Text& text);

  const HttpRequest request_;
  const OnSuccess onSuccess_;
  const OnFail onFail_;
  std::int32_t attempts_ = 0;
};

}  // namespace bg
