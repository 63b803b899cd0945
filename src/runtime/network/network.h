#pragma once

#include "runtime/core/callback.h"
#include "runtime/core/text.h"
#include "runtime/data/list.h"

#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace bg {

class HttpExchange;
class NetworkTask;
struct HttpRequest;

struct HttpHeaders : std::vector<std::pair<Text, Text>> {
  using vector::vector;
  /// Looks a header up case-insensitively; null when there is none.
  Text find(const std::string& name) const;
};

/// A world's access to the network. Requests, sockets and servers build on it (http.h, socket.h,
/// server.h); other code only switches it off and on.
class Network {
 public:
  explicit Network(bool online = true) : online_(online) {}
  virtual ~Network();
  Network(const Network&) = delete;
  Network& operator=(const Network&) = delete;

  /// While it is off, open connections fail and nothing gets through. The device dispatches each
  /// change.
  void setOnline(bool online);
  bool online() const { return online_; }
  /// Fails all open connections.
  void drop();
  /// Whether an answer is outstanding; for a socket, since it last sent.
  virtual bool awaits() const;

  /// A running request, which ends when it is destroyed. Its callbacks, like a Link's, come in a
  /// later step, in the requesting world, and never after destruction.
  class Transfer {
   public:
    struct Events {
      Callback<std::int32_t, const HttpHeaders&> begun;  ///< with the status
      Callback<const Bytes&> arrived;
      Callback<const Text&> ended;  ///< with the failure; null on success
    };
    virtual ~Transfer() = default;
  };

  /// One end of a connection.
  class Link {
   public:
    struct Events {
      Callback<> opened;
      Callback<const Bytes&> arrived;
      Callback<const Text&> ended;  ///< with the failure; null when the other end closed it
    };
    virtual ~Link() = default;
    virtual void listen(Events events) = 0;
    /// Only a WebSocket distinguishes text from binary data.
    virtual void send(const Bytes& data, bool isText) = 0;
  };

  /// A listening port.
  class Port {
   public:
    virtual ~Port() = default;
    virtual std::int32_t number() const = 0;
  };

  enum class Protocol { Tcp, WebSocket };
  using LinkHandler = Callback<const std::shared_ptr<Link>&>;
  using HttpHandler = Callback<const Ref<HttpExchange>&>;

  virtual std::unique_ptr<Transfer> fetch(const HttpRequest& request, Transfer::Events events) = 0;
  virtual std::shared_ptr<Link> connect(const Text& url, const HttpHeaders& headers) = 0;
  /// Port 0 takes a free one. Throws if the port is in use.
  virtual std::unique_ptr<Port> accept(std::int32_t port, Protocol protocol,
                                       LinkHandler handler) = 0;
  virtual std::unique_ptr<Port> acceptHttp(std::int32_t port, HttpHandler handler) = 0;

 private:
  friend NetworkTask;
  bool online_;
  std::vector<NetworkTask*> tasks_;
};

}  // namespace bg
