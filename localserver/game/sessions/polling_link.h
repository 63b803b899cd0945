#pragma once

#include "localserver/game/sessions/client_link.h"
#include "runtime/network/server.h"

#include <cstdint>
#include <map>
#include <vector>

namespace bg::local {

/// A long-polling client. Each request is held until there is data; its number orders it, and
/// identifies a repetition after a lost answer.
class PollingLink final : public ClientLink {
 public:
  PollingLink(const Text& key, const Ref<Faults>& faults) : ClientLink(faults), key_(key) {}

  void asked(const Ref<HttpExchange>& exchange);
  void close() override;
  /// Whether it was closed so long ago that the client no longer polls.
  bool isForgotten() const { return isClosed_ && unheardFor() > 120000; }

 protected:
  void sendPayload(const Bytes& payload) override;

 private:
  Ref<HttpExchange> takeNext();
  void answerSoon();
  void answer();

  Text key_;
  std::map<std::int32_t, Ref<HttpExchange>>
      early_;  ///< requests that arrived before their predecessors
  std::map<std::int32_t, Ref<HttpExchange>> held_;
  std::map<std::int32_t, Text> answers_;  ///< the latest answers, by request number
  std::vector<Text> outbox_;
  bool isClosed_ = false;
  std::int32_t nextRequest_ = 0;
  std::int32_t nextReply_ = 0;
};

}  // namespace bg::local
