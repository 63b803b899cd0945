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
  /// The value under a name in any case; null when there is none.
  Text find(const std::string& name) const;
};

/// What one world reaches the outside through, and is reached through. Requests, sockets and
/// servers stand on it (http.h, socket.h, server.h); everyone else only switches it off and on.
class Network {
 public:
  explicit Network(bool online = true) : online_(online) {}
  virtual ~Network();
  Network(const Network&) = delete;
  Network& operator=(const Network&) = delete;

  /// Off: all that is open fails, and nothing gets through. The device tells of each change.
  void setOnline(bool online);
  bool online() const { return online_; }
  /// All that is open fails, as when the connection is lost.
  void drop();
  /// Whether an answer from outside is awaited; on a socket, since something was sent.
  bool awaits() const;

  /// A request that runs. Letting it go ends it. What this and its kin tell comes in a later step,
  /// in the world that asked, and never after they were let go.
  class Transfer {
   public:
    struct Events {
      Callback<std::int32_t, const HttpHeaders&> begun;  ///< with the status
      Callback<const Bytes&> arrived;
      Callback<const Text&> ended;  ///< with what went wrong; null when all has arrived
    };
    virtual ~Transfer() = default;
  };

  /// One end of a connection.
  class Link {
   public:
    struct Events {
      Callback<> opened;
      Callback<const Bytes&> arrived;
      Callback<const Text&> ended;  ///< with what went wrong; null when the other end closed it
    };
    virtual ~Link() = default;
    virtual void listen(Events events) = 0;
    /// Only a WebSocket tells texts from other bytes.
    virtual void send(const Bytes& data, bool isText) = 0;
  };

  /// A port that others can reach.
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
  /// Port 0 takes a free one. An Error tells that the port is taken.
  virtual std::unique_ptr<Port> accept(std::int32_t port, Protocol protocol,
                                       LinkHandler handler) = 0;
  virtual std::unique_ptr<Port> acceptHttp(std::int32_t port, HttpHandler handler) = 0;

 private:
  friend NetworkTask;
  bool online_;
  std::vector<NetworkTask*> tasks_;
};

}  // namespace bg
