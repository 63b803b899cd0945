#pragma once

#include "runtime/network/http.h"
#include "runtime/network/socket.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string_view>

namespace bg {

/// A request received by a server. It may be answered later; releasing it unanswered closes the
/// connection.
class HttpExchange : public Object {
 public:
  /// Sends the answer; called with null when there will be none.
  using Reply = std::function<void(const HttpAnswer*)>;

  HttpExchange(Text method, std::string_view url, HttpHeaders headers, Bytes body, Reply reply);
  ~HttpExchange() override;

  const Text& method() const { return method_; }
  const Text& path() const { return path_; }  ///< decoded
  const Dict& query() const { return query_; }
  const HttpHeaders& headers() const { return headers_; }
  const Bytes& body() const { return body_; }
  /// The fields of a form that was posted; empty when it was none.
  Dict form() const;

  void answer(const HttpBody& body, std::int32_t status = 200, const HttpHeaders& headers = {});

 private:
  Text method_;
  Text path_;
  Dict query_;
  HttpHeaders headers_;
  Bytes body_;
  Reply reply_;
};

/// Answers HTTP requests on a loopback port, or on the network in memory.
class HttpServer : public Object {
 public:
  /// Port 0 takes a free one. Throws if the port is in use.
  static Ref<HttpServer> open(const Network::HttpHandler& handler, std::int32_t port = 0) {
    return make<HttpServer>(handler, port);
  }
  HttpServer(const Network::HttpHandler& handler, std::int32_t port);
  std::int32_t port() const { return port_->number(); }

 private:
  std::unique_ptr<Network::Port> port_;
};

/// Accepts TCP connections, or WebSockets. The handler keeps the sockets that it wants.
class SocketServer : public Object {
 public:
  using Handler = Callback<const Ref<Socket>&>;
  static Ref<SocketServer> open(const Handler& handler, std::int32_t port = 0,
                                Network::Protocol protocol = Network::Protocol::Tcp) {
    return make<SocketServer>(handler, port, protocol);
  }
  SocketServer(Handler handler, std::int32_t port, Network::Protocol protocol);
  std::int32_t port() const { return port_->number(); }

 private:
  void accepted(const std::shared_ptr<Network::Link>& link);

  Handler handler_;
  std::unique_ptr<Network::Port> port_;
};

}  // namespace bg
