#pragma once

#include "runtime/network/network.h"

#include <memory>

namespace bg {

class HttpClient;
class Loop;

/// The device's network, served by the loop. It listens on loopback only.
class RealNetwork final : public Network {
 public:
  explicit RealNetwork(Loop& loop);
  ~RealNetwork() override;

  std::unique_ptr<Transfer> fetch(const HttpRequest& request, Transfer::Events events) override;
  std::shared_ptr<Link> connect(const Text& url, const HttpHeaders& headers) override;
  std::unique_ptr<Port> accept(std::int32_t port, Protocol protocol, LinkHandler handler) override;
  std::unique_ptr<Port> acceptHttp(std::int32_t port, HttpHandler handler) override;

 private:
  Loop& loop_;
  std::shared_ptr<HttpClient> http_;
};

}  // namespace bg
