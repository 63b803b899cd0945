#pragma once

#include "localserver/file_server.h"
#include "runtime/network/server.h"

#include <cstdint>
#include <filesystem>
#include <vector>

namespace bg::local {

/// Stands in for the services outside that the game uses. It lives in the world that makes it, and
/// is reached as that world is: over real sockets or in memory.
class LocalServer : public Object {
 public:
  struct Setup {
    std::int32_t port = 8080;     ///< for HTTP; 0 takes a free one
    std::filesystem::path files;  ///< answer what no service does
  };

  explicit LocalServer(const Setup& setup);

  /// Requests whose path begins so go to this service; the longest such beginning wins.
  void add(const Text& beginning, const Network::HttpHandler& service);
  /// Something that the server can be told to do: /NAME?key=value. An Error refuses the order.
  void addOrder(const Text& name, const Callback<const Dict&>& order);

  /// What lies below /client/.
  FileServer& files() const { return *files_; }
  std::int32_t port() const { return http_->port(); }

 private:
  struct Service {
    Text beginning;
    Network::HttpHandler handler;
  };
  void asked(const Ref<HttpExchange>& exchange);
  void askedForContent(const Ref<HttpExchange>& exchange);
  void gotErrorReport(const Ref<HttpExchange>& exchange);

  std::vector<Service> services_;  // the longest beginning first
  Ref<FileServer> files_;
  Ref<HttpServer> http_;
};

}  // namespace bg::local
