#pragma once

#include "localserver/file_server.h"
#include "runtime/network/server.h"

#include <cstdint>
#include <filesystem>
#include <vector>

namespace bg::local {

/// The HTTP server of the stand-in services. It runs in the world that creates it, over real
/// sockets or in memory.
class LocalServer : public Object {
 public:
  struct Setup {
    std::int32_t port = 8080;     ///< for HTTP; 0 takes a free one
    std::filesystem::path files;  ///< served for paths that no service handles
  };

  explicit LocalServer(const Setup& setup);

  /// Routes requests with this path prefix to a service; the longest prefix wins.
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

  std::vector<Service> services_;  // the longest prefix first
  Ref<FileServer> files_;
  Ref<HttpServer> http_;
};

}  // namespace bg::local
