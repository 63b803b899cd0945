/*
 * Runs an HTTP request from its creation to a single outcome. A call starts at once or through the
 * download queue, then gathers status and data from the network while listeners hear of the
 * progress. Success and failure both end in finish(), which frees the call's resources before it
 * reports; cancel() frees them without a report.
 */
#include "runtime/network/http.h"

#include "runtime/core/per_world.h"
#include "runtime/data/bytes.h"
#include "runtime/formats/json.h"
#include "runtime/network/downloads.h"
#include "runtime/network/url.h"
#include "runtime/world/keep_alive.h"

namespace bg {

namespace {

const PerWorld<Downloads> downloads{};

}  // namespace

HttpBody HttpBody::form(const Dict& fields) {
  return text(formText(fields), "application/x-www-form-urlencoded");
}

HttpBody HttpBody::json(const Value& value) {
  return text(jsonText(value), "application/json");
}

HttpBody HttpBody::text(std::string_view text, const Text& type) {
  return {bytesOf(text), type};
}

Text HttpAnswer::text() const {
  return validText(charsOf(body));
}

Ref<HttpCall> HttpRequest::send(const Callback<const HttpAnswer&>& done) const {
  return make<HttpCall>(*this, done);
}

HttpCall::HttpCall(HttpRequest request, Callback<const HttpAnswer&> done)
    : request_(std::move(request)), done_(std::move(done)) {
  // The query moves into the address and is emptied, so that it is not held in two places.
  request_.url = withQuery(validUrl(request_.url), std::exchange(request_.query, nullptr));
  const Text& type = request_.body.type;
  if (!type.isNull()) request_.headers.emplace_back("Content-Type", type);
  answer_.body = Bytes::make();
}

void HttpCall::created() {
  // Matched by the release in leave(), which finish() and cancel() both go through.
  KeepAlive::hold(this);
  if (!begin()) return;
  request_.mayQueue ? downloads->add(*this) : start();
}

void HttpCall::start() {
  // The time-out begins here and not in created(), so waiting in the queue does not count. Status
  // and data each begin it anew.
  expectWithin(request_.timeout);
  transfer_ = network().fetch(request_, {.begun = {this, &HttpCall::gotStatus},
                                         .arrived = {this, &HttpCall::gotData},
                                         .ended = {this, &HttpCall::gotEnd}});
}

void HttpCall::cancel() {
  done_ = nullptr;
  leave();
}

void HttpCall::hangUp() {
  transfer_.reset();
  // This frees the place in the queue, which may start another download at once.
  if (request_.mayQueue) downloads->remove(*this);
}

void HttpCall::leave() {
  end();
  hangUp();
  KeepAlive::release(this);
}

void HttpCall::gotStatus(std::int32_t status, const HttpHeaders& headers) {
  expectWithin(request_.timeout);
  answer_.status = status;
  answer_.headers = headers;
  dispatch(HttpEvent(HttpEvent::STATUS, answer_));
}

void HttpCall::gotData(const Bytes& data) {
  expectWithin(request_.timeout);
  if (request_.mayQueue) downloads->moved(*this);
  // Checked before the data is added, so the body never exceeds the limit; an answer of exactly
  // that size passes.
  if (answer_.body.size() + data.size() > request_.limit) {
    return failed("The answer is larger than " + std::to_string(request_.limit) + " bytes");
  }
  auto& body = answer_.body.edit();
  body.insert(body.end(), data.begin(), data.end());
  dispatch(HttpEvent(HttpEvent::PROGRESS, answer_));
}

void HttpCall::gotEnd(const Text& failure) {
  // Only the transfer counts here: a complete answer with status 404 still ends in COMPLETE.
  if (!failure.isNull()) return failed(failure);
  finish(HttpEvent::COMPLETE);
}

void HttpCall::failed(const Text& why) {
  answer_.failure = why;
  finish(HttpEvent::FAILED);
}

void HttpCall::finish(const char* event) {
  leave();
  dispatch(HttpEvent(event, answer_));
  done_(answer_);
}

}  // namespace bg
