/*
 * Serves a world's network calls from real sockets by passing each to the function for its
 * protocol, together with the loop's io_context. It keeps no connections itself: the caller owns
 * the Transfer, Link or Port that it gets back.
 */
#include "runtime/network/real_network.h"

#include "runtime/network/protocols.h"
#include "runtime/network/url.h"
#include "runtime/world/loop.h"

namespace bg {

RealNetwork::RealNetwork(Loop& loop) : loop_(loop), http_(makeHttpClient(loop.io())) {}

RealNetwork::~RealNetwork() = default;

std::unique_ptr<Network::Transfer> RealNetwork::fetch(const HttpRequest& request,
                                                      Transfer::Events events) {
  return http_->fetch(request, std::move(events));
}

std::shared_ptr<Network::Link> RealNetwork::connect(const Text& url, const HttpHeaders& headers) {
  const Url to = splitUrl(url);
  // Any scheme but "tcp" goes to the WebSocket code, even the empty one that splitUrl() gives for
  // an address it cannot read.
  return to.scheme == "tcp" ? connectTcp(loop_.io(), to)
                            : connectWebSocket(loop_.io(), to, headers);
}

std::unique_ptr<Network::Port> RealNetwork::accept(std::int32_t port, Protocol protocol,
                                                   LinkHandler handler) {
  return protocol == Protocol::Tcp ? acceptTcp(loop_.io(), port, std::move(handler))
                                   : acceptWebSocket(loop_.io(), port, std::move(handler));
}

std::unique_ptr<Network::Port> RealNetwork::acceptHttp(std::int32_t port, HttpHandler handler) {
  // Without bg:: the name would find this method itself.
  return bg::acceptHttp(loop_.io(), port, std::move(handler));
}

}  // namespace bg
