#pragma once

#include "runtime/network/network.h"
#include "runtime/world/world.h"

#include <boost/system/error_code.hpp>

#include <deque>
#include <memory>

namespace bg {

/// One end of a connection over real sockets. It outlives its link until all has been sent.
class Session : public std::enable_shared_from_this<Session> {
 public:
  virtual ~Session() = default;
  Session(const Session&) = delete;
  Session& operator=(const Session&) = delete;

  /// The handle through which its user owns it.
  std::shared_ptr<Network::Link> link();
  /// Starts delivering incoming data.
  void start() {
    if (isHeld_) read();
  }

 protected:
  using ErrorCode = boost::system::error_code;

  Session() = default;

  // Implemented by each protocol; a finished write calls sent().
  virtual void read() = 0;
  virtual void write(const Bytes& data, bool isText) = 0;
  virtual void close() = 0;

  void opened();
  void arrived(Bytes data);
  void sent(const ErrorCode& failure);
  void failed(const ErrorCode& failure);

 private:
  class Held;
  struct Message {
    Bytes data;
    bool isText;
  };

  template <class Function>
  void tell(const Function& function) {
    if (isHeld_) world_.serve(function);
  }
  void send(Message message);
  void drop();

  World& world_ = World::current();
  Network::Link::Events events_;
  std::deque<Message> waiting_;  // the first one is being sent
  bool isHeld_ = true;
};

}  // namespace bg
