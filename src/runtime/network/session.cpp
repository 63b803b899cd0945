/*
 * Runs the protocol-independent half of a real connection: it queues outgoing messages, passes
 * news to the world and decides when to close. The user holds a Held, and its destruction drops
 * the session, which then closes once the queue is empty.
 */
#include "runtime/network/session.h"

#include <boost/asio/error.hpp>

namespace bg {

class Session::Held final : public Network::Link {
 public:
  explicit Held(std::shared_ptr<Session> session) : session_(std::move(session)) {}
  ~Held() override { session_->drop(); }
  void listen(Events events) override { session_->events_ = std::move(events); }
  void send(const Bytes& data, bool isText) override { session_->send({data.copy(), isText}); }

 private:
  std::shared_ptr<Session> session_;
};

std::shared_ptr<Network::Link> Session::link() {
  return std::make_shared<Held>(shared_from_this());
}

void Session::opened() {
  tell([this] { events_.opened(); });
  // If the listener released the link during the call, start() reads no further.
  start();
}

void Session::arrived(Bytes data) {
  tell([&] { events_.arrived(data); });
  start();
}

void Session::send(Message message) {
  waiting_.push_back(std::move(message));
  // One write runs at a time. If others are waiting, sent() gets to this message in turn.
  if (waiting_.size() == 1) write(waiting_.front().data, waiting_.front().isText);
}

void Session::sent(const ErrorCode& failure) {
  if (failure) return failed(failure);
  waiting_.pop_front();
  if (!waiting_.empty()) return write(waiting_.front().data, waiting_.front().isText);
  if (!isHeld_) close();
}

void Session::failed(const ErrorCode& failure) {
  const bool isClosed = failure == boost::asio::error::eof;
  const Text why = isClosed ? Text() : validText(failure.message());
  tell([&] { events_.ended(why); });
}

void Session::drop() {
  isHeld_ = false;
  // Otherwise the last sent() closes the connection.
  if (waiting_.empty()) close();
}

}  // namespace bg
