/*
 * Declares what RealNetwork needs from the code for HTTP, TCP and WebSockets, so that it depends
 * on none of their implementations. Outgoing connections come back as a Link and listening ports
 * as a Port, whatever the protocol, and all of them run on the io_context that is passed in.
 */
#pragma once

#include "runtime/network/network.h"

#include <cstdint>
#include <memory>

namespace boost::asio {
// Declared rather than included, which keeps the Boost headers out of the files that include this
// one.
class io_context;
}

namespace bg {

struct Url;

// The parts of RealNetwork, each implemented in the file of its library.

class HttpClient {
 public:
  virtual ~HttpClient() = default;
  virtual std::unique_ptr<Network::Transfer> fetch(const HttpRequest& request,
                                                   Network::Transfer::Events events) = 0;
};
std::shared_ptr<HttpClient> makeHttpClient(boost::asio::io_context& io);

// Takes an address that splitUrl() has already taken apart.
std::shared_ptr<Network::Link> connectTcp(boost::asio::io_context& io, const Url& url);
std::shared_ptr<Network::Link> connectWebSocket(boost::asio::io_context& io, const Url& url,
                                                const HttpHeaders& headers);

std::unique_ptr<Network::Port> acceptTcp(boost::asio::io_context& io, std::int32_t port,
                                         Network::LinkHandler handler);
std::unique_ptr<Network::Port> acceptWebSocket(boost::asio::io_context& io, std::int32_t port,
                                               Network::LinkHandler handler);
std::unique_ptr<Network::Port> acceptHttp(boost::asio::io_context& io, std::int32_t port,
                                          Network::HttpHandler handler);

}  // namespace bg
