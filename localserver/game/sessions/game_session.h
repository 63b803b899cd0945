#pragma once

#include "localserver/game/sessions/client_link.h"
#include "protocol/session.h"

#include <cstdint>
#include <deque>
#include <vector>

namespace bg::local {

/// The server's side of a client's session. It numbers and keeps its messages until the client has
/// acknowledged them, across links, and checks the client against the protocol.
class GameSession final : public Object {
 public:
  /// Receives every request.
  using Asked = Callback<const Ref<GameSession>&, const TopDoApiMessage&>;

  GameSession(std::int32_t number, const TopDoConnect& introduction, const Asked& asked);

  const std::int32_t id;
  const TopDoConnect hello;  ///< the client's handshake

  /// Sends a message to the client's channel of that number.
  void say(std::int32_t channelNum, const Record& message);
  /// Sends the reason to the client, and ends the session.
  void close(const Text& reason);
  bool isOver() const { return isOver_; }
  bool hasLink() const { return link_ != nullptr; }

  /// Opens or resumes the session over the link that brought this envelope.
  void greet(const Ref<ClientLink>& link, const MainMessages& main, std::int64_t delay = 0);
  /// The link is lost; the client may resume.
  void drop();
  /// Called once a second: sends keep-alives, and detects a vanished client.
  void tick();

 private:
  void hear(const Value& value);
  void hearEnvelope(const MainMessages& main);
  void heardAck(std::int32_t ack);
  void resume(std::int32_t ack, std::int64_t delay);
  void speak(std::vector<Record> messages, std::int64_t delay = 0);
  void broke(const Text& rule);

  Asked asked_;
  Ref<ClientLink> link_;
  std::int64_t closesOn_ = 0;  ///< the closing time, unless the client resumes
  bool isOver_ = false;

  std::int32_t said_ = 0;   ///< messages sent so far
  std::int32_t heard_ = 0;  ///< messages received so far
  std::int32_t acknowledged_ = 0;
  std::deque<MainMessages> unheard_;  ///< what the client has not acknowledged
  std::int64_t start_;
  std::int32_t theirTime_ = 0;
  std::int64_t theirTimeOn_ = 0;
};

}  // namespace bg::local
