#include "localserver/local_server.h"

#include "localserver/file_server.h"

#include <algorithm>

namespace bg {

LocalServer::LocalServer(const Setup& setup)
    : files_(make<FileServer>(setup.files)),
      http_(HttpServer::open({this, &LocalServer::asked}, setup.port)) {
  add("/", {files_, &FileServer::asked});
}

void LocalServer::add(const Text& beginning, const Network::HttpHandler& service) {
  const auto place = std::find_if(services_.begin(), services_.end(), [&](const Service& other) {
    return other.beginning.size() < beginning.size();
  });
  services_.insert(place, {beginning, service});
}

void LocalServer::asked(const Ref<HttpExchange>& exchange) {
  const auto service = std::find_if(services_.begin(), services_.end(), [&](const Service& each) {
    return exchange->path().starts_with(each.beginning);
  });
  service->handler(exchange);
}

}  // namespace bg
