#pragma once

#include "runtime/data/bytes.h"
#include "runtime/network/server.h"

#include <map>
#include <string>
#include <vector>

namespace bg {

/// A server in the current world that serves these files and records the requests.
class WebFiles : public Object {
 public:
  Text url(const std::string& path) const {
    return "http://127.0.0.1:" + std::to_string(server_->port()) + path;
  }

  std::map<std::string, Bytes> files;  ///< by path
  std::vector<std::string> asked;      ///< paths, with the names in their queries

 private:
  void answer(const Ref<HttpExchange>& exchange) {
    std::string address = exchange->path();
    for (const auto& [name, value] : exchange->query()) address += " " + name;
    asked.push_back(address);
    const auto file = files.find(exchange->path());
    if (file == files.end()) return exchange->answer(HttpBody::text("No such file"), 404);
    exchange->answer({file->second, "application/octet-stream"});
  }

  const Ref<HttpServer> server_ = HttpServer::open({this, &WebFiles::answer});
};

}  // namespace bg
