/*
 * Carries WebSocket links over Boost.Beast, in both directions. An outgoing session has Connecting
 * supply a TCP socket, places it beneath the stream and shakes hands; an incoming one starts from
 * an accepted socket and answers the handshake. From then on the two behave alike and report to
 * Session through arrived(), sent() and failed(). Each pending operation holds a shared pointer to
 * its session, which therefore outlives its handlers.
 */
#include "runtime/network/connecting.h"
#include "runtime/network/listening.h"
#include "runtime/network/protocols.h"
#include "runtime/network/session.h"
#include "runtime/network/url.h"

#include <boost/asio/io_context.hpp>
#include <boost/asio/post.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/websocket/rfc6455.hpp>
#include <boost/beast/websocket/stream.hpp>

namespace bg {

namespace {

using boost::asio::ip::tcp;
namespace websocket = boost::beast::websocket;

class WebSocketSession final : public Session {
 public:
  explicit WebSocketSession(tcp::socket socket) : stream_(std::move(socket)) { setTimeouts(true); }
  explicit WebSocketSession(boost::asio::io_context& io) : stream_(io) { setTimeouts(false); }

  void connect(const Url& url, const HttpHeaders& headers) {
    if (url.scheme != "ws") {
      // Posted, so that failed() does not run before connect() has returned.
      boost::asio::post(stream_.get_executor(), [this, self = shared_from_this()] {
        failed(boost::asio::error::operation_not_supported);
      });
      return;
    }
    // The decorator runs when the handshake request is built, so it is set beforehand and holds
    // its own copy of the headers.
    stream_.set_option(websocket::stream_base::decorator([headers](websocket::request_type& asked) {
      for (const auto& [name, value] : headers) asked.set(std::string(name), std::string(value));
    }));
    const auto done = [this, url, self = shared_from_this()](const ErrorCode& failure,
                                                             tcp::socket socket) {
      if (failure) return failed(failure);
      stream_.next_layer() = std::move(socket);
      shakeHands(url);
    };
    connecting_ = Connecting::start(stream_.get_executor(), url, done);
  }

  void accept(std::function<void()> welcome) {
    // After a failed handshake welcome() is never called, so the handler hears nothing of the
    // session. Otherwise it gets the link before start().
    stream_.async_accept([this, welcome, self = shared_from_this()](auto failure) {
      if (failure) return;
      welcome();
      start();
    });
  }

 private:
  void setTimeouts(bool isServer) {
    stream_.set_option(websocket::stream_base::timeout::suggested(
        isServer ? boost::beast::role_type::server : boost::beast::role_type::client));
  }
  void shakeHands(const Url& url) {
    const std::string target = url.path + (url.query.empty() ? "" : "?" + url.query);
    stream_.async_handshake(url.host + ":" + std::to_string(url.port), target,
                            [this, self = shared_from_this()](auto failure) {
                              if (failure) return failed(failure);
                              opened();
                            });
  }

  void read() override {
    stream_.async_read(buffer_, [this, self = shared_from_this()](auto failure, std::size_t) {
      // A close by the peer is passed on as the plain end of a stream.
      if (failure == websocket::error::closed) failure = boost::asio::error::eof;
      if (failure) return failed(failure);
      const auto* first = static_cast<const std::uint8_t*>(buffer_.data().data());
      const Bytes message(std::vector(first, first + buffer_.size()));
      // async_read appends to the buffer; without this, the next message would begin with this
      // one.
      buffer_.clear();
      arrived(message);
    });
  }
  void write(const Bytes& data, bool isText) override {
    // The kind has to be set before the write begins. The buffer refers to the bytes without
    // copying them, so the caller must keep them unchanged until sent().
    stream_.text(isText);
    stream_.async_write(
        boost::asio::buffer(data.items()),
        [this, self = shared_from_this()](auto failure, std::size_t) { sent(failure); });
  }
  void close() override {
    // Closing depends on the stage: an attempt to connect is cancelled, a stream without a
    // finished handshake loses its socket, and an open one says goodbye first.
    if (const auto connecting = connecting_.lock()) connecting->cancel();
    if (!stream_.is_open()) return boost::beast::close_socket(stream_.next_layer());
    stream_.async_close(websocket::close_code::normal, [self = shared_from_this()](auto) {});
  }

  websocket::stream<tcp::socket> stream_;
  std::weak_ptr<Connecting> connecting_;
  boost::beast::flat_buffer buffer_;
};

}  // namespace

std::shared_ptr<Network::Link> connectWebSocket(boost::asio::io_context& io, const Url& url,
                                                const HttpHeaders& headers) {
  const auto session = std::make_shared<WebSocketSession>(io);
  session->connect(url, headers);
  return session->link();
}

std::unique_ptr<Network::Port> acceptWebSocket(boost::asio::io_context& io, std::int32_t port,
                                               Network::LinkHandler handler) {
  return Listening::open(io, port, [handler](tcp::socket socket, const auto& listening) {
    const auto session = std::make_shared<WebSocketSession>(std::move(socket));
    // lock() cannot give null here: the handler that calls this holds the session.
    session->accept([handler, listening, weak = std::weak_ptr(session)] {
      listening->serve([&] { handler(weak.lock()->link()); });
    });
  });
}

}  // namespace bg
