/*
 * Posts a JSON body to the messenger platform and hands the parsed reply to a callback. load
 * creates a loader that is held alive until an answer or the last failure arrives; got decides
 * between another attempt, onFail_ and complete. The platform's own status is logged but does not
 * change the outcome, so a caller that cares must look at it in the reply.
 */
#include "messenger/mirvo/mirvo_loader.h"

#include "app/debug/bg_console.h"
#include "framework/logs/logger.h"
#include "runtime/formats/json.h"
#include "runtime/world/keep_alive.h"

namespace bg {

namespace {

constexpr std::int32_t MAX_ATTEMPTS = 3;

constexpr std::pair<std::int32_t, const char*> STATUS_CODES[] = {
    {0, "SUCCESS"},
    {1, "INTERNAL_FAILURE"},
    {2, "BAD_APPID cannot complete operation because of a bad app ID."},
    {3, "NOT_PERMITTED Action is not included in the permissions granted."},
    {4, "NOT_REGISTERED User is not registered to Mirvo."},
    {5, "NOT_AUTHENTICATED User is not authenticated to this app."},
    {6,
     "RECEIVER_NOT_REG Failed to send a message because receiver was not registered to Mirvo or "
     "receiver's data was missing."},
    {7,
     "INVALID_DATA Tried to send invalid data (text is too long, text contain link, bad url "
     "scheme, bat image url etc.)"},
    {8, "INVALID_MESSAGE_TYPE Message type does not exist."},
    {9, "INVALID_DESTINATION Message destination does not match message type."},
    {10, "NO_SUITABLE_DEVICE Message destination does not have a suitable device to use app."},
    {11, "APPS_API_BAD_PARAMETERS Message parameters are not suitable for message type"},
    {12, "APPS_API_APP_BLOCKED Receiver of message blocked app"},
    {13, "APPS_API_TIMEOUT Time out (Mirvo client related)"},
    {14, "APPS_API_MESSAGE_TYPE_BLOCKED Specific message type was blocked by the system."},
    {-200, "REST_STATUS_NO_POST_DATA Post data is missing"},
};

const PerWorld<Logger> mirvoLoaderLog{"MirvoLoader", 100};

/// Logs travel with error reports.
Text withoutToken(const Value& json) {
  if (!json.isDict()) return jsonText(json);
  // Removing the token from the dictionary itself would also take it out of the request that load
  // is about to send.
  Dict rest = json.as<Dict>().copy();
  rest.remove("token");
  return jsonText(rest);
}

void logStatus(const Value& status) {
  // A code that is not in the table, or a reply without a status, logs nothing here.
  for (const auto& [code, text] : STATUS_CODES) {
    if (status == Value(code)) mirvoLoaderLog->info("% Status: " + std::string(text));
  }
}

}  // namespace

void MirvoLoader::load(const Dict& data, const Text& url, const OnSuccess& onSuccess,
                       const OnFail& onFail) {
  const Text line = "load " + url + " " + withoutToken(data);
  mirvoLoaderLog->info(line);
  BgConsole::print(line);
  const HttpRequest request{.url = url, .body = HttpBody::json(data)};
  const auto loader = make<MirvoLoader>(request, onSuccess, onFail);
  // Nobody else keeps the loader once load returns, so it is held here, and got has to release it
  // on each path that ends the request.
  KeepAlive::hold(loader);
  loader->send();
}

MirvoLoader::MirvoLoader(HttpRequest request, OnSuccess onSuccess, OnFail onFail)
    : request_(std::move(request)), onSuccess_(std::move(onSuccess)), onFail_(std::move(onFail)) {}

void MirvoLoader::send() {
  ++attempts_;
  request_.send({this, &MirvoLoader::got});
}

void MirvoLoader::got(const HttpAnswer& answer) {
  if (answer.status != 0) mirvoLoaderLog->info("http status: ", answer.status);
  // Any answer without a transport failure ends the attempts, even one with an HTTP error status.
  if (answer.failure.isNull()) {
    KeepAlive::release(this);
    return complete(answer.text());
  }
  mirvoLoaderLog->warn("load failed: ", answer.failure, ", attempts: ", attempts_);
  // The count goes up before each sending, so the failures of attempts 1 and 2 send again at once,
  // and that of attempt 3 goes to onFail_.
  if (attempts_ < MAX_ATTEMPTS) return send();
  KeepAlive::release(this);
  onFail_(answer.failure);
}

void MirvoLoader::complete(const Text& text) {
  Value reply;
  try {
    // An empty reply is not parsed, which would fail; it stays null and counts as a success.
    if (!text.empty()) reply = parseJson(text);
  } catch (const Error&) {
    mirvoLoaderLog->warn("the reply is no JSON");
    // A reply that cannot be parsed is not requested again, since the request itself did get
    // through.
    return onFail_("the reply is no JSON");
  }
  logStatus(reply["status"]);
  onSuccess_(reply);
  mirvoLoaderLog->info("load success: " + withoutToken(reply));
}

}  // namespace bg
