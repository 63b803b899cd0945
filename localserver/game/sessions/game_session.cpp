/*
 * Keeps a numbered conversation going across links. Numbers count messages, not envelopes: an
 * envelope carries the number of its first message and the number expected next from the other
 * side. speak() numbers and stores what goes out, heardAck() discards what has arrived, and
 * resume() sends the rest again over a new link. Incoming envelopes pass through hear() to the
 * request handler, except the first one on each link, which greet() takes.
 */
#include "localserver/game/sessions/game_session.h"

#include "localserver/server_log.h"
#include "protocol/requests.h"
#include "runtime/world/world.h"

namespace bg::local {

namespace {

constexpr std::int64_t QUIET = 15000;
/// A conforming client is never silent for that long.
constexpr std::int64_t SILENT = 47000;

}  // namespace

GameSession::GameSession(std::int32_t number, const TopDoConnect& introduction, const Asked& asked)
    : id(number), hello(introduction), asked_(asked), start_(World::now()) {}

void GameSession::greet(const Ref<ClientLink>& link, const MainMessages& main, std::int64_t delay) {
  // An old link may still look alive when its client returns over a new one; it is closed first so
  // that the session has one link at most.
  drop();
  link_ = link;
  link->listen({.arrived = {this, &GameSession::hear},
                .broke = {this, &GameSession::broke},
                .ended = {this, &GameSession::drop}});
  const auto& greeting = main.msgs.first().as<TopDoConnect>();
  theirTime_ = main.mySentTime;
  theirTimeOn_ = World::now();
  if (greeting.isReconnecting) {
    demand(main.seqNum >= heard_, "Who resumes a session has said no less than was heard");
    demand(main.ackNum == greeting.ackNum, "Envelope and greeting acknowledge the same");
    resume(greeting.ackNum, delay);
  } else {
    demand(main.seqNum == 0 && main.ackNum == 0, "A session begins at 0");
    // The greeting was message 0, so the next envelope must begin at 1.
    heard_ = 1;
    speak({TopGotConnected{id, "local"}});
  }
}

void GameSession::resume(std::int32_t ack, std::int64_t delay) {
  heardAck(ack);
  // The queue is emptied because speak() fills it again under new numbers. With envelopes at 5
  // (two messages) and 7 (one) and an ack of 5, the answer takes 5, and the others move to 6 and
  // 8.
  const auto again = std::exchange(unheard_, {});
  said_ = ack;
  speak({TopGotReconnected{}}, delay);
  for (const MainMessages& main : again) {
    // This answer supersedes an earlier one that never arrived.
    if (!main.msgs.first().is<TopGotReconnected>()) speak(main.msgs.items());
  }
}

void GameSession::hear(const Value& value) {
  const auto message = value.as<Record>();
  if (message.is<TopAliveMessage>()) return;
  demand(message.is<MainMessages>(), "A client sends envelopes, and signs of life");
  hearEnvelope(message.as<MainMessages>());
}

void GameSession::hearEnvelope(const MainMessages& main) {
  demand(main.seqNum == heard_, "An envelope goes on where the last one ended");
  theirTime_ = main.mySentTime;
  theirTimeOn_ = World::now();
  heardAck(main.ackNum);
  // An answer to a message acknowledges its whole envelope.
  heard_ += static_cast<std::int32_t>(main.msgs.size());
  // Keeps the session alive while the handlers run.
  const Ref<GameSession> self(this);
  for (const Record& message : main.msgs) {
    if (message.is<TopDoApiMessage>()) {
      // A failure in the handler is not the client's fault.
      World::current().serve([&] { asked_(self, message.as<TopDoApiMessage>()); });
    } else if (message.is<TopDoSendUnloadEvent>()) {
      isOver_ = true;
    } else {
      demand(message.is<TopAliveMessage>() || message.is<TopDoSendBugReport>(),
             "A client sends no " + Text(message.type().name));
    }
  }
  // If no handler has spoken, an empty envelope carries the acknowledgement. One without messages
  // gets no such reply, or both sides would acknowledge each other without end.
  if (!main.msgs.empty() && acknowledged_ < heard_) speak({});
}

// An ack names the next message the client expects. With envelopes at 5 (two messages) and 7
// (one), 7 removes the first and 8 both, while 6 would split an envelope, and 4 or 9 fail the last
// check.
void GameSession::heardAck(std::int32_t ack) {
  while (!unheard_.empty() && unheard_.front().seqNum < ack) {
    const MainMessages& oldest = unheard_.front();
    demand(ack >= oldest.seqNum + static_cast<std::int32_t>(oldest.msgs.size()),
           "Envelopes are acknowledged whole");
    unheard_.pop_front();
  }
  demand(ack == (unheard_.empty() ? said_ : unheard_.front().seqNum),
         "What is acknowledged was said, and not acknowledged before");
}

void GameSession::say(std::int32_t channelNum, const Record& message) {
  speak({TopGotApiMessage{channelNum, message}});
}

void GameSession::speak(std::vector<Record> messages, std::int64_t delay) {
  const auto myTime = static_cast<std::int32_t>(World::now() - start_);
  // The client's clock, carried on from its last envelope: 2000 received 300 ms ago gives 2300.
  const auto yourTime = static_cast<std::int32_t>(theirTime_ + World::now() - theirTimeOn_);
  const MainMessages main{said_, heard_, myTime, yourTime, List<Record>(std::move(messages))};
  // Stored even without a link, so that a resumption delivers it. Empty envelopes take no number
  // and need no repetition.
  if (!main.msgs.empty()) unheard_.push_back(main);
  said_ += static_cast<std::int32_t>(main.msgs.size());
  if (!link_) return;
  acknowledged_ = heard_;
  link_->send(main, delay);
}

void GameSession::close(const Text& reason) {
  isOver_ = true;
  // The link is cleared first, so that an end reported during the goodbye finds nothing left to
  // drop.
  if (link_) std::exchange(link_, nullptr)->sayGoodbye(reason);
}

void GameSession::broke(const Text& rule) {
  reportViolation("Client " + std::to_string(hello.userId) + " broke a rule: " + rule);
  close("You broke a rule: " + rule);
}

void GameSession::drop() {
  // A repeated call must not put off the closing time.
  if (!link_) return;
  std::exchange(link_, nullptr)->close();
  closesOn_ = World::now() + std::int64_t{hello.wait_before_close_seconds} * 1000;
}

void GameSession::tick() {
  if (!link_) {
    // Without a link the session just waits for a resumption until its closing time.
    isOver_ = isOver_ || World::now() > closesOn_;
    return;
  }
  if (link_->unheardFor() > SILENT) return drop();
  if (link_->quietFor() >= QUIET) link_->send(TopAliveMessage{});
}

}  // namespace bg::local
