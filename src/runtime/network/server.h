#pragma once

#include "runtime/network/http.h"
#include "runtime/network/socket.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string_view>

namespace bg {

/// A request as a server sees it. It is answered now or later; when it is let go unanswered, the
/// connection is closed.
class HttpExchange : public Object {
 public:
  /// What the network does with the answer; null when there will be none.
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

/// Answers HTTP requests, on a port of this machine that only this machine can reach, or of the
/// network in memory.
class HttpServer : public Object {
 public:
  /// Port 0 takes a free one; an Error tells that a port is taken.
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
