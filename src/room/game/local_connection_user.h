#pragma once

#include "framework/logs/logger.h"
#include "room/game/protocol_verifier.h"
#include "runtime/display/container.h"

#include <cstdint>

namespace bg {

/// One end of the link between the match container and the game, which communicate like separate
/// programs. A message is copied, reaches the other end within the sending call, and is verified at
/// both ends.
class LocalConnectionUser : public Container, public Printable {
 public:
  /// Closes the link permanently.
  virtual void iOS_Reset();

  /// The number that an answer to the message must name; -666 when it has none.
  static std::int32_t getMsgNum(const Record& message);

 protected:
  enum class End { Container, Game };
  struct Link {
    Weak<LocalConnectionUser> container;
    Weak<LocalConnectionUser> game;
    Weak<LocalConnectionUser> first;
  };
  static inline const PerWorld<Link> link{};

  explicit LocalConnectionUser(End end);
  void created() override;
  /// Called on the end that is created first.
  virtual void madeConnection() {}

  /// Re-entrant: the next message may arrive before this returns.
  void sendMessage(const Record& message);
  virtual void gotMessage(const Record& message) = 0;

 private:
  void connect();
  void localconnection_callback(const Value& tree);
  void verify(const Record& message, End sender);

  End end_;
  Ref<ProtocolVerifier> verifier_ = make<ProtocolVerifier>();
  Logger sentMessages_;
  Logger gotMessages_;
};

}  // namespace bg
