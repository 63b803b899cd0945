/*
 * Sends one request and passes its answer to one of two handlers. load() puts the variables into
 * the body for POST and into the query for any other method, created() sends the request, and
 * got() sorts the answer.
 */
#include "app/loaders/my_url_loader.h"

#include "app/loaders/http_status.h"
#include "framework/loading/rt3_loader.h"
#include "framework/logs/logger.h"
#include "runtime/network/url.h"
#include "runtime/world/keep_alive.h"

namespace bg {

namespace {

const PerWorld<Logger> myUrlLoaderLog{"MyURLLoader", 20};

/// Drops the query, which may hold a token.
Text addressForLog(const Text& url) {
  return urlForLog(RT3_Loader::removeQueryString(url));
}

}  // namespace

Ref<MyURLLoader> MyURLLoader::load(const Dict& vars, const Text& method, const Text& url,
                                   const Handler& onSuccess, const Handler& onFail) {
  const Dict variables = object2URLVariables(vars);
  HttpRequest request{.url = url};
  if (method == "POST") {
    request.body = HttpBody::form(variables);
  } else {
    request.query = variables;
  }
  return make<MyURLLoader>(request, onSuccess, onFail);
}

void MyURLLoader::created() {
  myUrlLoaderLog->info("load url=", addressForLog(request_.url));
  // The caller may drop the returned reference at once; this hold lasts until close() releases it.
  KeepAlive::hold(this);
  call_ = request_.send({this, &MyURLLoader::got});
}

void MyURLLoader::close() {
  call_->cancel();
  KeepAlive::release(this);
}

void MyURLLoader::got(const HttpAnswer& answer) {
  close();
  // A failure in transport counts as failed whatever the status. Without one the status decides:
  // 304 goes to onSuccess_, 404 to onFail_.
  if (answer.failure.isNull() && HttpStatus::isSuccess(answer.status)) return onSuccess_(answer);
  myUrlLoaderLog->error("failed to load url=", addressForLog(request_.url),
                        " status=", answer.status, " failure=", answer.failure);
  onFail_(answer);
}

}  // namespace bg
