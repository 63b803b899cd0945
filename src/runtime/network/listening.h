#pragma once

#include "runtime/network/network.h"
#include "runtime/world/world.h"

#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/steady_timer.hpp>

#include <cstdint>
#include <functional>
#include <memory>

namespace bg {

/// Listens on a loopback port and hands over each connection.
class Listening : public std::enable_shared_from_this<Listening> {
 public:
  using TcpSocket = boost::asio::ip::tcp::socket;
  using Welcome = std::function<void(TcpSocket, const std::shared_ptr<Listening>&)>;

  static std::unique_ptr<Network::Port> open(boost::asio::io_context& io, std::int32_t port,
                                             Welcome welcome);
  Listening(boost::asio::io_context& io, std::int32_t port, Welcome welcome);

  /// Runs a function in the listening world, unless the port is closed.
  template <class Function>
  void serve(const Function& function) {
    if (acceptor_.is_open()) world_.serve(function);
  }

 private:
  struct Port;
  void acceptNext();
  void acceptLater();

  World& world_ = World::current();
  boost::asio::ip::tcp::acceptor acceptor_;
  boost::asio::steady_timer pause_;
  Welcome welcome_;
};

}  // namespace bg
