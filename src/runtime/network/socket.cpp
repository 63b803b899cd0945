/*
 * Gives the program an event-driven socket on top of a Link. An accepted link is heard from
 * created() on, a new one from connect() on, and what the link reports becomes a SocketEvent. The
 * time-out and the loss of the network come from NetworkTask and end in failed().
 */
#include "runtime/network/socket.h"

#include "runtime/data/bytes.h"

namespace bg {

Socket::Socket(std::shared_ptr<Network::Link> link) : link_(std::move(link)), connected_(true) {}

void Socket::created() {
  // When offline, begin() has already hung up and reset the link, so there is nothing to listen
  // to.
  if (connected_ && begin()) hear();
}

void Socket::connect(const Text& url, const HttpHeaders& headers, std::int64_t timeout) {
  // Lets a socket be used again: the old link and alarm go first.
  close();
  if (!begin()) return;
  // Covers the connecting alone, as gotOpen() clears it.
  expectWithin(timeout);
  link_ = network().connect(url, headers);
  hear();
}

void Socket::hear() {
  link_->listen({.opened = {this, &Socket::gotOpen},
                 .arrived = {this, &Socket::gotData},
                 .ended = {this, &Socket::gotEnd}});
}

void Socket::send(const Bytes& data) {
  write(data, false);
}

void Socket::send(std::string_view text) {
  write(bytesOf(text), true);
}

void Socket::write(const Bytes& data, bool isText) {
  if (!connected_) throw Error("The socket is not connected");
  unanswered_ = true;
  link_->send(data, isText);
}

void Socket::close() {
  end();
  hangUp();
}

void Socket::hangUp() {
  connected_ = unanswered_ = false;
  link_.reset();
}

void Socket::gotOpen() {
  expectNothing();
  connected_ = true;
  dispatch(SocketEvent(SocketEvent::CONNECT));
}

void Socket::gotData(const Bytes& data) {
  unanswered_ = false;
  SocketEvent event(SocketEvent::DATA);
  event.data = data;
  dispatch(event);
}

void Socket::gotEnd(const Text& failure) {
  if (!failure.isNull()) return failed(failure);
  // Closed before the event, so that a listener may connect again at once.
  close();
  dispatch(SocketEvent(SocketEvent::CLOSE));
}

void Socket::failed(const Text& why) {
  close();
  SocketEvent event(SocketEvent::FAILED);
  event.failure = why;
  dispatch(event);
}

}  // namespace bg
