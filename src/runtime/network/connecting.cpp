/*
 * Resolves a host and races connections to its addresses. Attempts are added one by one, when the
 * latest fails or its second is over, and the first to succeed ends the race. The pending handlers
 * hold the object alive, and done_ tells them whether the race is still on, so end() and cancel()
 * must clear it.
 */
#include "runtime/network/connecting.h"

#include "runtime/network/url.h"

#include <chrono>
#include <string>
#include <utility>

namespace bg {

std::weak_ptr<Connecting> Connecting::start(const Executor& executor, const Url& url, Done done) {
  const auto self = std::make_shared<Connecting>(executor, std::move(done));
  self->resolver_.async_resolve(url.host, std::to_string(url.port),
                                [self](const ErrorCode& failure, const Places& found) {
                                  if (!self->done_) return;
                                  if (failure) return self->fail(failure);
                                  self->reach(found);
                                });
  return self;
}

Connecting::Connecting(const Executor& executor, Done done)
    : resolver_(executor), turn_(executor), done_(std::move(done)) {}

void Connecting::reach(const Places& places) {
  places_ = places;
  next_ = places_.begin();
  tryNext();
}

void Connecting::tryNext() {
  if (next_ == places_.end()) return;
  // A list keeps the other iterators valid when one attempt is erased, and each handler needs its
  // own.
  const auto attempt = attempts_.emplace(attempts_.end(), turn_.get_executor());
  attempt->async_connect(*next_++, [self = shared_from_this(), attempt](const ErrorCode& failure) {
    if (!self->done_) return;
    if (!failure) return self->end({}, std::move(*attempt));
    if (!self->failure_) self->failure_ = failure;
    self->attempts_.erase(attempt);
    // The next address is tried before the check below, so an empty list means that none is left.
    self->tryNext();
    if (self->attempts_.empty()) self->fail(self->failure_);
  });
  // Setting a new time cancels the previous wait, so an early failure does not lead to two timers.
  turn_.expires_after(std::chrono::seconds(1));
  turn_.async_wait([self = shared_from_this()](const ErrorCode& isCancelled) {
    if (self->done_ && !isCancelled) self->tryNext();
  });
}

void Connecting::fail(const ErrorCode& failure) {
  end(failure, TcpSocket(turn_.get_executor()));
}

void Connecting::end(const ErrorCode& failure, TcpSocket socket) {
  // Taken out first, since cancel() clears done_. The winning socket has been moved out by then,
  // so clearing the attempts closes only the others.
  const Done done = std::exchange(done_, nullptr);
  cancel();
  done(failure, std::move(socket));
}

void Connecting::cancel() {
  done_ = nullptr;
  resolver_.cancel();
  turn_.cancel();
  attempts_.clear();
}

}  // namespace bg
