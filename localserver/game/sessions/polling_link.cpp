/*
 * Makes a two-way link out of numbered HTTP requests. asked() sorts them by number, delivers their
 * payloads in that order and holds them open. Outgoing payloads gather in the outbox until
 * answer() spends the oldest held request on them.
 */
#include "localserver/game/sessions/polling_link.h"

#include "protocol/session.h"
#include "runtime/data/number.h"
#include "runtime/formats/base64.h"
#include "runtime/network/url.h"
#include "runtime/world/world.h"

namespace bg::local {

namespace {
constexpr std::size_t KEPT_ANSWERS = 20;
}

void PollingLink::asked(const Ref<HttpExchange>& exchange) {
  if (isClosed_) return exchange->answer(HttpBody::text("This connection is closed"));
  const Dict form = exchange->form();
  const auto number = parseNumber(form["num"].as<Text>());
  if (!number) return gotNonsense("A client numbers its requests");
  const std::int32_t num = wrapToInt(*number);
  const auto answered = answers_.find(num);
  // A repeated request gets the same text again, and its payload is not delivered twice.
  if (answered != answers_.end()) return exchange->answer(HttpBody::text(answered->second));
  if (num < nextRequest_) {
    // Already delivered but not answered: the repetition takes the place of the earlier exchange.
    held_[num] = exchange;
    return;
  }
  early_[num] = exchange;
  // If 3 is due and 4 comes first, 4 waits; when 3 arrives, both are delivered in order. A close()
  // during delivery empties early_, which ends the loop.
  while (const auto next = takeNext()) {
    gotPayload(base64Bytes(next->form()["msg"].as<Text>()));
  }
  answerSoon();
}

Ref<HttpExchange> PollingLink::takeNext() {
  const auto next = early_.extract(nextRequest_);
  if (next.empty()) return nullptr;
  held_[nextRequest_++] = next.mapped();
  return next.mapped();
}

void PollingLink::close() {
  ClientLink::close();
  isClosed_ = true;
  early_.clear();
  held_.clear();
}

void PollingLink::sendPayload(const Bytes& payload) {
  outbox_.push_back(base64Text(payload));
  answerSoon();
}

/// Messages of one step go out in one answer.
void PollingLink::answerSoon() {
  World& world = World::current();
  // The wake-up holds a Ref, so the link lives until it has run.
  world.clock().wakeAt(world.clock().now(), world,
                       [self = Ref<PollingLink>(this)] { self->answer(); });
}

void PollingLink::answer() {
  // One held request is enough to send through. While more are held, the client sends no new one,
  // and would be taken for gone.
  if (held_.size() > 1 && outbox_.empty()) return send(TopAliveMessage{});
  if (held_.empty() || outbox_.empty()) return;
  const auto oldest = held_.extract(held_.begin());
  Dict reply{{"id", key_}, {"num", nextReply_++}};
  for (std::size_t i = 0; i < outbox_.size(); ++i) reply.set("m" + std::to_string(i), outbox_[i]);
  outbox_.clear();
  const Text text = formText(reply);
  answers_[oldest.key()] = text;
  // The map is sorted by number, so its first entry is the oldest.
  if (answers_.size() > KEPT_ANSWERS) answers_.erase(answers_.begin());
  oldest.mapped()->answer(HttpBody::text(text));
  // More requests may still be held than the one that should remain.
  answerSoon();
}

}  // namespace bg::local
