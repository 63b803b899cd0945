/*
 * Implements Session over a TCP socket, for connections that are made as well as accepted.
 * Completion handlers hold a shared pointer to the session, so it lives as long as an operation is
 * running. Reading goes in a circle: read() passes a chunk to arrived(), which starts the next
 * read while the link is held.
 */
#include "runtime/network/connecting.h"
#include "runtime/network/listening.h"
#include "runtime/network/protocols.h"
#include "runtime/network/session.h"
#include "runtime/network/url.h"

#include <boost/asio/io_context.hpp>
#include <boost/asio/write.hpp>
#include <netinet/tcp.h>

#include <array>

namespace bg {

namespace {

using boost::asio::ip::tcp;

class TcpSession final : public Session {
 public:
  explicit TcpSession(tcp::socket socket) : socket_(std::move(socket)) { sendAtOnce(); }
  explicit TcpSession(boost::asio::io_context& io) : socket_(io) {}

  void connect(const Url& url) {
    const auto done = [this, self = shared_from_this()](const ErrorCode& failure,
                                                        tcp::socket socket) {
      if (failure) return failed(failure);
      // Replaces the unconnected socket, which until now only lent its executor.
      socket_ = std::move(socket);
      sendAtOnce();
      giveUpSooner();
      opened();
    };
    connecting_ = Connecting::start(socket_.get_executor(), url, done);
  }

 private:
  void sendAtOnce() {
    // Without Nagle's algorithm small messages leave at once. The connection works without the
    // option too, so an error is ignored.
    ErrorCode ignored;
    socket_.set_option(tcp::no_delay(true), ignored);
  }

  /// Lets the connection fail once something that was sent has not been confirmed for 25 s. By
  /// itself the system tries for a quarter of an hour, and a match is lost long before.
  void giveUpSooner() {
    using Timeout = boost::asio::detail::socket_option::integer<IPPROTO_TCP, TCP_USER_TIMEOUT>;
    ErrorCode ignored;
    socket_.set_option(Timeout(25'000), ignored);
  }

  void read() override {
    socket_.async_read_some(boost::asio::buffer(buffer_),
                            [this, self = shared_from_this()](auto failure, std::size_t size) {
                              if (failure) return failed(failure);
                              // Copies the chunk, at most 65536 bytes, because the next read
                              // reuses the buffer.
                              arrived(Bytes(std::vector(buffer_.data(), buffer_.data() + size)));
                            });
  }
  void write(const Bytes& data, bool) override {
    // The buffer only refers to the data, which stays at the front of the session's queue until
    // sent() removes it.
    boost::asio::async_write(
        socket_, boost::asio::buffer(data.items()),
        [this, self = shared_from_this()](auto failure, std::size_t) { sent(failure); });
  }
  void close() override {
    ErrorCode ignored;
    // While connecting, the socket here is not the one in use, so the attempt has to be cancelled
    // separately.
    if (const auto connecting = connecting_.lock()) connecting->cancel();
    socket_.shutdown(tcp::socket::shutdown_both, ignored);
    socket_.close(ignored);
  }

  tcp::socket socket_;
  std::weak_ptr<Connecting> connecting_;
  std::array<std::uint8_t, 65536> buffer_;
};

}  // namespace

std::shared_ptr<Network::Link> connectTcp(boost::asio::io_context& io, const Url& url) {
  // The session must be in a shared pointer before connect(), which calls shared_from_this().
  const auto session = std::make_shared<TcpSession>(io);
  session->connect(url);
  return session->link();
}

std::unique_ptr<Network::Port> acceptTcp(boost::asio::io_context& io, std::int32_t port,
                                         Network::LinkHandler handler) {
  return Listening::open(io, port, [handler](tcp::socket socket, const auto&) {
    const auto session = std::make_shared<TcpSession>(std::move(socket));
    // The handler comes first, so that it can listen before any data is read. If it does not keep
    // the link, the session is dropped and start() does nothing.
    handler(session->link());
    session->start();
  });
}

}  // namespace bg
