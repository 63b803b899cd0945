/*
 * Accepts loopback connections one after another and passes each to the welcome function in the
 * listening world. The caller holds a Port, whose destruction closes the acceptor; the pending
 * accept then ends, finds the acceptor closed and does not start another. Connections may hold the
 * Listening for longer, so whether it still serves depends on the open acceptor, not on its
 * lifetime.
 */
#include "runtime/network/listening.h"

#include <boost/asio/ip/address_v4.hpp>

namespace bg {

struct Listening::Port final : Network::Port {
  explicit Port(std::shared_ptr<Listening> itsListening) : listening(std::move(itsListening)) {}
  ~Port() override { listening->acceptor_.close(); }
  // Asks the socket, because for port 0 the system chooses the number.
  std::int32_t number() const override { return listening->acceptor_.local_endpoint().port(); }
  std::shared_ptr<Listening> listening;
};

std::unique_ptr<Network::Port> Listening::open(boost::asio::io_context& io, std::int32_t port,
                                               Welcome welcome) {
  auto listening = std::make_shared<Listening>(io, port, std::move(welcome));
  // This cannot move into the constructor: shared_from_this() needs a shared pointer that already
  // owns the object.
  listening->acceptNext();
  return std::make_unique<Port>(std::move(listening));
}

Listening::Listening(boost::asio::io_context& io, std::int32_t port, Welcome welcome)
    : acceptor_(io), pause_(io), welcome_(std::move(welcome)) {
  const boost::asio::ip::tcp::endpoint place(boost::asio::ip::address_v4::loopback(),
                                             static_cast<std::uint16_t>(port));
  acceptor_.open(place.protocol());
  acceptor_.set_option(boost::asio::socket_base::reuse_address(true));
  boost::system::error_code failure;
  acceptor_.bind(place, failure);
  if (failure) throw Error("Port " + std::to_string(port) + " is taken: " + failure.message());
  acceptor_.listen();
}

void Listening::acceptNext() {
  acceptor_.async_accept(
      [self = shared_from_this()](const boost::system::error_code& failure, TcpSocket socket) {
        if (!self->acceptor_.is_open()) return;
        if (failure) return self->acceptLater();
        self->serve([&] { self->welcome_(std::move(socket), self); });
        self->acceptNext();
      });
}

/// Without free descriptors, accepting fails at once, again and again.
void Listening::acceptLater() {
  pause_.expires_after(std::chrono::milliseconds(100));
  // If the port was closed during the pause, this accept fails and its handler stops there.
  pause_.async_wait([self = shared_from_this()](auto) { self->acceptNext(); });
}

}  // namespace bg
