#pragma once

#include "runtime/network/network.h"
#include "runtime/world/random.h"

#include <cstdint>

namespace bg {

/// Another network over a slow link: what is sent and what comes back each take a time drawn from a
/// range, on the world's clock. Each connection keeps its order, and may overtake another.
class SlowNetwork final : public Network {
 public:
  struct Delay {
    std::int32_t shortest = 0;  ///< each way, in milliseconds
    std::int32_t longest = 0;
  };
  SlowNetwork(Network& network, Delay delay, std::uint64_t seed)
      : network_(network), delay_(delay), random_(seed) {}

  /// Not while a message is only late: that passes with the clock.
  bool awaits() const override { return awaited_ > 0; }

  std::unique_ptr<Transfer> fetch(const HttpRequest& request, Transfer::Events events) override;
  std::shared_ptr<Link> connect(const Text& url, const HttpHeaders& headers) override;
  std::unique_ptr<Port> accept(std::int32_t port, Protocol protocol, LinkHandler handler) override;
  std::unique_ptr<Port> acceptHttp(std::int32_t port, HttpHandler handler) override;

 private:
  template <class Kind>
  class Wire;

  Network& network_;
  Delay delay_;
  Random random_;
  std::int32_t awaited_ = 0;  // connections on which the other end has yet to answer
};

}  // namespace bg
