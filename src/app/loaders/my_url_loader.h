#pragma once

#include "runtime/network/http.h"

namespace bg {

/// Sends one request with form variables, and keeps itself alive until it ends.
class MyURLLoader final : public Object {
 public:
  using Handler = Callback<const HttpAnswer&>;

  /// The method is "GET" or "POST".
  static Ref<MyURLLoader> load(const Dict& vars, const Text& method, const Text& url,
                               const Handler& onSuccess, const Handler& onFail = {});
  /// Cancels the request; no handler is called.
  void close();

  /// Copies an object into form variables.
  static Dict object2URLVariables(const Dict& obj) { return obj ? obj.copy() : Dict::make(); }

  MyURLLoader(HttpRequest request, Handler onSuccess, Handler onFail)
      : request_(std::move(request)),
        onSuccess_(std::move(onSuccess)),
        onFail_(std::move(onFail)) {}

 private:
  void created() override;
  void got(const HttpAnswer& answer);

  HttpRequest request_;
  Handler onSuccess_;
  Handler onFail_;
  Ref<HttpCall> call_;
};

}  // namespace bg
