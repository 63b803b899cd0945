/*
 * Carries payloads as numbered HTTP POST requests, whose replies bring messages back. sendObject
 * counts a request as waiting; succeeded checks the reply, uncounts it and files it by number, and
 * handle passes its messages to the ConnectionState strictly in number order. When no request is
 * left waiting, processingDone sends an alive message to open one. A failed request or a malformed
 * reply ends the whole attempt through my_connected.
 */
#include "connection/transport/my_long_polling.h"

#include "app/debug/test_unit.h"
#include "app/edition/app_settings.h"
#include "connection/codec/bytes2object.h"
#include "connection/transport/frame_reader.h"
#include "framework/errors/assertions.h"
#include "framework/errors/error_handler.h"
#include "framework/loading/url_variables.h"
#include "framework/texts.h"
#include "protocol/session.h"
#include "runtime/formats/base64.h"
#include "runtime/network/url.h"

namespace bg {

namespace {

const PerWorld<Logger> myLongPollingLog{"LongPolling", 20};

/// The number under that name; -1 when there is none.
std::int32_t numberIn(const Dict& reply, std::string_view name) {
  const auto number = parseNumber(reply[name].as<Text>());
  // Text that is a number but not a whole one, such as 1.5, also gives -1.
  return number && isInteger(*number) ? wrapToInt(*number) : -1;
}

}  // namespace

// The key, such as 42x1234 for user 42, goes out with each request and has to come back in each
// reply.
MyLongPolling::MyLongPolling(const Ref<ConnectionState>& state, const Text& host, std::int32_t port,
                             std::int32_t userId)
    : state_(state),
      url_(getTargetIP(host, port) + "j.java"),
      key_(std::to_string(userId) + "x" + std::to_string(StaticFunctions::random(0, INT32_MAX))),
      ALIVE_MSG_(Bytes2Object::object2ByteArray(TopAliveMessage{}, nullptr)) {}

Text MyLongPolling::getTargetIP(const Text& host, std::int32_t port) {
  constexpr std::int32_t HTTP_PORT = 80;
  const Text scheme = splitUrl(AppSettings->SERVICE_URL).scheme;
  return scheme + "://" + host + (port == HTTP_PORT ? "" : ":" + std::to_string(port)) + "/";
}

void MyLongPolling::sendObject(const Bytes& payload) {
  ++waitingCount_;
  myLongPollingLog->info("Request ", sendNum_, " #payload=", payload.size(),
                         " waitingCount=", waitingCount_);
  if (waitingCount_ > 2) myLongPollingLog->warn("Many requests are waiting: ", waitingCount_);
  // The first request gets number 0, the same start as gotNum_ has for the replies.
  const Dict form{{"id", key_}, {"msg", base64Text(payload)}, {"num", sendNum_++}};
  if (TestUnit::isActive(TestUnitsEnum::CLOSE_CONNECTION)) {
    const auto fail = [this] { failed("Test Close Connection"); };
    ErrorHandler::myTimeout("Test Close Connection", {this, fail}, 1);
    return;
  }
  RT3_Loader::sendToURL(form, "POST", url_,
                        {{this, &MyLongPolling::succeeded},
                         {this, [this](const LoadEvent& event) { failed(event.toString()); }},
                         {}});
}

void MyLongPolling::processingDone() {
  // If the callback has just sent something, that request is already open and no alive message is
  // needed.
  if (waitingCount_ == 0) sendObject(ALIVE_MSG_);
}

void MyLongPolling::failed(const Text& why) {
  myLongPollingLog->warn("Failed: ", why);
  state_->my_connected(false, why);
}

void MyLongPolling::succeeded(const LoadEvent& event) {
  const Text text = StaticFunctions::trim(event.text());
  // A plain search before parsing catches replies that are something else entirely, such as an
  // HTML error page, and puts their beginning in the report.
  if (text.find("id=" + key_) == Text::npos) {
    return failed("LongPolling failed with str=" + StaticFunctions::cutString(text, 100));
  }
  --waitingCount_;
  const Dict reply = RT3_vs_RT2::createURLVariables(text);
  const std::int32_t num = numberIn(reply, "num");
  // The search above also matches a longer key that begins with ours; here the parsed id has to be
  // equal.
  if (num < 0 || reply["id"] != Value(key_) || reply["m0"].isNull()) {
    // Without it all later replies would wait forever.
    return failed("A reply without id, num or m0");
  }
  if (num < gotNum_) return myLongPollingLog->warn("WARNING: Received an old message: ", num);
  // Replies can overtake each other: with gotNum_ at 3, reply 4 is stored, and once 3 arrives the
  // loop handles 3 and then 4.
  outOfOrder_.emplace(num, reply);
  while (const Dict next = takeNext()) handle(next);
  // With no request open, nothing can bring the missing number any more, so the stored replies
  // would stay stuck.
  if (waitingCount_ == 0 && !outOfOrder_.empty()) failed("A reply is missing, and none is awaited");
}

Dict MyLongPolling::takeNext() {
  const auto next = outOfOrder_.extract(gotNum_);
  if (next.empty()) return nullptr;
  ++gotNum_;
  return next.mapped();
}

void MyLongPolling::handle(const Dict& reply) {
  // Messages are named m0, m1, m2 and so on; the first absent name ends the reply.
  for (std::int32_t i = 0;; ++i) {
    const Value& message = reply["m" + std::to_string(i)];
    if (message.isNull()) return;
    const Bytes payload = base64Bytes(message.as<Text>());
    // The failure closes the state, and the remaining messages of this reply are dropped.
    if (payload.size() > FrameReader::MAX_FRAME_BYTES) return failed("A message is too large");
    state_->passData(payload);
  }
}

}  // namespace bg
