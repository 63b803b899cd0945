/*
 * Sends one request and sorts its answer into success, failure or expired session. load creates
 * the loader and holds it until got runs. got drops the answer of an ended session, then looks at
 * the transport failure, the HTTP status and the reply text, in that order. Failures go through
 * fail, which logs them under the call's number before the handler runs. A refusal, be it a status
 * or a reply, goes to gotRefusal, which may reload the app.
 */
#include "model/api/bg_loader.h"

#include "app/app.h"
#include "app/debug/test_unit.h"
#include "app/edition/globals.h"
#include "app/loaders/http_status.h"
#include "app/services/answer_wait.h"
#include "app/shell.h"
#include "framework/errors/my_error_handler.h"
#include "framework/records/from_json.h"
#include "runtime/formats/json.h"
#include "runtime/world/keep_alive.h"

#include <algorithm>
#include <string>

namespace bg {

namespace {

constexpr std::int32_t UNAUTHORIZED = 401;

/// A little before the player is told, so that he hears of it once.
constexpr auto LATEST_ARRIVAL = static_cast<std::int64_t>((AnswerWait::SECONDS - 1) * 1000);

/// Fields with which somebody could act as the player. Logs travel with error reports.
constexpr std::string_view CREDENTIALS[] = {"guid",      "token",   "accessToken",  "deviceId",
                                            "pushToken", "receipt", "signature",    "actionKey",
                                            "hash",      "md5",     "user_info_md5"};

const PerWorld<Logger> bgLoaderLog{"BGLoader", 100};
const PerWorld<std::int32_t> calls;

// Builds new lists and objects, because the body it is given is also the one that is sent.
// {"guid": "abc", "bet": 5} is logged as {"guid": "***", "bet": 5}, at any depth. A credential
// that is null stays null, so the log still shows that it was lacking.
Value masked(const Value& value) {
  if (value.isList()) {
    auto list = List<Value>::make();
    for (const Value& item : value.as<List<Value>>()) list.add(masked(item));
    return list;
  }
  if (!value.isDict()) return value;
  Dict object = Dict::make();
  for (const auto& [key, item] : value.as<Dict>()) {
    const bool isSecret = std::ranges::count(CREDENTIALS, std::string_view(key)) > 0;
    object.set(key, isSecret && !item.isNull() ? Value("***") : masked(item));
  }
  return object;
}

Value parseReply(const Text& text) {
  if (TestUnit::isActive(TestUnitsEnum::MOCK_SESSION_EXPIRE)) {
    return Dict{{"status", "error"}, {"code", "401"}};
  }
  return text.empty() ? Dict::make() : parseJson(text);
}

/// Whether the app was reset since that request was built.
bool isOfEndedSession(const Dict& body) {
  const auto guid = body["guid"].as<Text>();
  // A body without a guid belongs to no session, so its answer is let through.
  return !guid.empty() && guid != Globals->guid();
}

bool saysExpired(const Value& reply) {
  // The code is read as a number, so that the text "401" of the mock reply matches too.
  return reply["status"] == Value("error") && fromJson<double>(reply["code"]) == UNAUTHORIZED;
}

}  // namespace

void BGLoader::load(const Dict& body, const Text& url, Arrival arrival, const OnSuccess& onSuccess,
                    const OnFail& onFail) {
  const auto loader = make<BGLoader>(body, onSuccess, onFail);
  HttpRequest request{.url = url, .body = HttpBody::json(body)};
  if (body.has("method")) request.query = {{"method", body["method"]}};
  request.isRepeatable = arrival == Arrival::Repeatable;
  if (arrival == Arrival::InTime) request.arrivesWithin = LATEST_ARRIVAL;
  request.send({loader, &BGLoader::got});
  KeepAlive::hold(loader);
}

void BGLoader::failStatus(std::int32_t status, const OnFail& onFail) {
  onFail("http status fail, httpStatus= " + std::to_string(status));
  MyErrorHandler::sendReport("Server Error, status=" + std::to_string(status), "ServerError");
}

BGLoader::BGLoader(Dict body, OnSuccess onSuccess, OnFail onFail)
    : body_(std::move(body)),
      onSuccess_(std::move(onSuccess)),
      onFail_(std::move(onFail)),
      number_((*calls)++) {
  bgLoaderLog->info("call ", number_, ": ", masked(body_));
}

void BGLoader::got(const HttpAnswer& answer) {
  // Stands before the returns below, so that each way out gives up the hold that load took.
  KeepAlive::release(this);
  bgLoaderLog->info("call ", number_, ": httpStatus= ", answer.status);
  if (isOfEndedSession(body_)) return;  // the next one may be another account's
  if (!answer.failure.isNull()) return fail(answer.failure);
  // When gotRefusal returns false, during a match, the answer goes on to the checks below like any
  // other.
  if (answer.status == UNAUTHORIZED && gotRefusal()) return;
  if (answer.status != 0 && HttpStatus::isFail(answer.status)) {
    // Passes fail rather than onFail_, so that the reason is logged with the call's number.
    return failStatus(answer.status, {this, &BGLoader::fail});
  }

  Value reply;
  try {
    reply = parseReply(answer.text());
  } catch (const Error&) {
    return fail("the reply is no JSON");  // its text is not logged: it cannot be masked
  }
  bgLoaderLog->info("reply ", number_, ": ", masked(reply));
  if (saysExpired(reply) && gotRefusal()) return;
  onSuccess_(reply);
}

void BGLoader::fail(const Text& reason) {
  bgLoaderLog->warn("call ", number_, " failed: ", reason);
  onFail_(reason);
}

// True means that the request is dealt with and got must stop.
bool BGLoader::gotRefusal() {
  if (body_["guid"].as<Text>().empty()) {  // it was sent before there was a session
    fail("refused without a guid");
    return true;
  }
  if (Shell::instance()->isGameInProgress()) {
    MyErrorHandler::sendReport("session expired while match was in progress");
    return false;
  }
  // Has to be cleared before the reload, or the mock would make the replies after it expire again.
  TestUnit::setActive(TestUnitsEnum::MOCK_SESSION_EXPIRE, false);
  App::dispatchEvent(AppEvent::SESSION_EXPIRED);
  Shell::instance()->reloadApp();
  return true;
}

}  // namespace bg
