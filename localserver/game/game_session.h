#pragma once

#include "localserver/game/client_link.h"
#include "protocol/session.h"

#include <cstdint>
#include <deque>
#include <vector>

namespace bg::local {

/// A client's session as the game server keeps it. It counts and keeps what it says until the
/// client has it, over one link or the next, and holds the client to the rules.
class GameSession final : public Object {
 public:
  /// Hears of every request.
  using Asked = Callback<const Ref<GameSession>&, const TopDoApiMessage&>;

  GameSession(std::int32_t number, const TopDoConnect& introduction, const Asked& asked);

  const std::int32_t id;
  const TopDoConnect hello;  ///< how the client introduced itself

  /// Speaks to the client's channel of that number.
  void say(std::int32_t channelNum, const Record& message);
  /// Tells the client why, and ends.
  void close(const Text& reason);
  bool isOver() const { return isOver_; }
  bool hasLink() const { return link_ != nullptr; }

  /// The client opens or resumes it, over a link that has brought this envelope.
  void greet(const Ref<ClientLink>& link, const MainMessages& main, std::int64_t delay = 0);
  /// The link is lost; the client may come back.
  void drop();
  /// Once a second: breaks the silence, and notices when the client is gone.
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
  std::int64_t closesOn_ = 0;  ///< unless the client comes back
  bool isOver_ = false;

  std::int32_t said_ = 0;   ///< messages so far
  std::int32_t heard_ = 0;  ///< the same of the client
  std::int32_t acknowledged_ = 0;
  std::deque<MainMessages> unheard_;  ///< what the client has not acknowledged
  std::int64_t start_;
  std::int32_t theirTime_ = 0;
  std::int64_t theirTimeOn_ = 0;
};

}  // namespace bg::local
