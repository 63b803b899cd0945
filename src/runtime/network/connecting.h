#pragma once

#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/steady_timer.hpp>

#include <functional>
#include <list>
#include <memory>

namespace bg {

struct Url;

/// Connects to whichever of a host's addresses answers first. Some lead nowhere without an error,
/// mostly those for IPv6: so the next one has its turn after a second, while the others go on,
/// since they may merely be slow.
class Connecting : public std::enable_shared_from_this<Connecting> {
 public:
  using TcpSocket = boost::asio::ip::tcp::socket;
  using Places = boost::asio::ip::tcp::resolver::results_type;
  using Executor = TcpSocket::executor_type;
  using ErrorCode = boost::system::error_code;
  /// Gets the connection, or why there is none.
  using Done = std::function<void(const ErrorCode&, TcpSocket)>;

  /// The attempt lives until it calls `done` or is cancelled.
  static std::weak_ptr<Connecting> start(const Executor& executor, const Url& url, Done done);
  Connecting(const Executor& executor, Done done);
  void reach(const Places& places);
  /// Ends it without a call.
  void cancel();

 private:
  void tryNext();
  void fail(const ErrorCode& failure);
  void end(const ErrorCode& failure, TcpSocket socket);

  boost::asio::ip::tcp::resolver resolver_;
  boost::asio::steady_timer turn_;  // of the next address
  Done done_;                       // null once it has ended
  Places places_;
  Places::iterator next_;
  std::list<TcpSocket> attempts_;
  ErrorCode failure_;  // of the address that failed first
};

}  // namespace bg
