#pragma once

#include "runtime/network/http.h"

namespace bg {

/// Sends one request with form variables, and is there until it has ended.
class MyURLLoader final : public Object {
 public:
  using Handler = Callback<const HttpAnswer&>;

  /// The method is "GET" or "POST".
  static Ref<MyURLLoader> load(const Dict& vars, const Text& method, const Text& url,
                               const Handler& onSuccess, const Handler& onFail = {});
  /// Nobody hears of it any more.
  void close();

  /// Form variables of their own, one for each key.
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
