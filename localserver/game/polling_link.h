#pragma once

#include "localserver/game/client_link.h"
#include "runtime/network/server.h"

#include <cstdint>
#include <map>
#include <vector>

namespace bg::local {

/// A client that asks again and again. Each request is held until there is something to say; its
/// number puts it in order, and tells when it is only asked anew because the answer was lost.
class PollingLink final : public ClientLink {
 public:
  PollingLink(const Text& key, const Ref<Faults>& faults) : ClientLink(faults), key_(key) {}

  void asked(const Ref<HttpExchange>& exchange);
  void close() override;
  /// It was closed so long ago that the client does not ask any more.
  bool isForgotten() const { return isClosed_ && unheardFor() > 120000; }

 protected:
  void sendPayload(const Bytes& payload) override;

 private:
  Ref<HttpExchange> takeNext();
  void answerSoon();
  void answer();

  Text key_;
  std::map<std::int32_t, Ref<HttpExchange>> early_;  ///< what comes before them is on its way
  std::map<std::int32_t, Ref<HttpExchange>> held_;
  std::map<std::int32_t, Text> answers_;  ///< by request; the last ones
  std::vector<Text> outbox_;
  bool isClosed_ = false;
  std::int32_t nextRequest_ = 0;
  std::int32_t nextReply_ = 0;
};

}  // namespace bg::local
