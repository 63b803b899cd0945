/*
 * Runs a client and a local game server in two worlds that share one clock, and lets them exchange
 * numbered messages while faults are injected. The constructor starts the server first, because
 * the client's address needs its port; once the server reports a session, scheduleTalk() plans
 * turns and faults as timed steps. The steps count what was sent in requests_ and said_, and
 * callbacks record what arrived. The caller turns the clock until isOver() and then reads
 * verdict(), which compares both sides.
 */
#include "tests/connection/conversation.h"

#include "framework/errors/error_handler.h"
#include "framework/loading/rt3_loader.h"
#include "localserver/server_log.h"
#include "protocol/catalogue.h"

namespace bg {

namespace {

constexpr int TURNS = 30;

/// Whether these are 1, 2, 3 and so on up to the last.
template <class Numbers>
bool isWhole(const Numbers& numbers, std::int32_t last) {
  std::int32_t expected = 0;
  for (const std::int32_t number : numbers) {
    // A lost, repeated or swapped number fails here: 1, 3 stops at 3, where 2 was expected, and 1,
    // 2, 2 stops at the second 2.
    if (number != ++expected) return false;
  }
  // A missing tail shows only here: 1, 2 with last 3 leaves expected at 2. No numbers at all pass
  // when last is 0.
  return expected == last;
}

}  // namespace

Conversation::Conversation(const Setup& setup)
    : setup_(setup),
      random_(setup.seed),
      client_({.clock = setup.clock, .network = &setup.client, .seed = setup.seed}),
      server_({.clock = setup.clock, .network = &setup.server, .seed = setup.seed}) {
  const auto note = [this](const Error& error) { errors_.push_back(error.message()); };
  client_.onError(note);
  server_.onError(note);

  const std::int32_t port = server_.run([&] {
    game_ = make<local::GameServer>();
    const auto asked = [this](const Ref<local::GameSession>& session,
                              const TopDoApiMessage& request) {
      requestsHeard_.push_back(request.operationId);
      if (request.operationId % 3 == 0) {
        session->say(request.channelNum, Got_operation_done{.operation_id = request.operationId});
      }
    };
    const auto opened = [this](const Ref<local::GameSession>& session) {
      session_ = session;
      scheduleTalk();
    };
    game_->serve({.opened = {game_, opened}, .asked = {game_, asked}});
    http_ = make<local::LocalServer>(local::LocalServer::Setup{.port = 0});
    game_->addTo(*http_);
    return setup.isPolling ? http_->port() : game_->port();
  });
  client_.run([&] {
    Catalogue::registerAll();
    if (setup.isShort) RT3_Loader::settings->RETRY_DELAY_MILLI = 300;
    room_ = make<NotedRoomClient>();
    channel_ = make<NotedChannel>();
    const Text address =
        "127.0.0.1:" + std::to_string(port) + (setup.isPolling ? ":polling" : ":socket");
    listener_ = make<ServerConnectionListenerImpl>(
        ServerConnectionListenerImpl::Target{
            address,
            {.user_id = 7, .can_reconnect_after_seconds = 1, .wait_before_close_seconds = 600}},
        room_);
    listener_->serverConnection()->do_create_channel(channel_);
  });
}

Conversation::~Conversation() {
  // The references are released inside the world that made them, as the destruction of the members
  // would happen outside run().
  client_.run([&] {
    listener_->AppReset();
    listener_ = nullptr;
    channel_ = nullptr;
    room_ = nullptr;
  });
  server_.run([&] {
    session_ = nullptr;
    http_ = nullptr;
    game_ = nullptr;
  });
}

void Conversation::at(std::int64_t time, World& world, const std::function<void()>& step) {
  setup_.clock.wakeAt(setup_.clock.now() + time, world, step);
}

void Conversation::scheduleTalk() {
  // A session that is lost within its first second cannot be resumed.
  constexpr std::int64_t START = 1500;
  const std::int32_t talk = setup_.isShort ? 3000 : 8000;
  // Turns and faults start from 1500 ms up to 9500 ms from now, or up to 4500 in a short talk, so
  // isOver() cannot take the talk for complete before the last has begun. A nonzero end_ also
  // marks that a session was opened.
  end_ = setup_.clock.now() + START + talk;
  for (int i = 0; i < TURNS; ++i) {
    at(START + random_.below(talk), client_, [this] { request(); });
    at(START + random_.below(talk), server_, [this] { say(); });
  }
  // A short talk gets exactly one fault: a broken frame for one draw in four, else one from
  // scheduleFault(). A long talk gets a broken frame and one to four others.
  const bool breaksFrame = !setup_.isShort || random_.below(4) == 0;
  const int others = setup_.isShort ? !breaksFrame : 1 + random_.below(4);
  for (int i = 0; i < others; ++i) scheduleFault(START + random_.below(talk));
  if (!breaksFrame) return;
  at(START + random_.below(talk), server_, [this] { game_->faults().brokenFrames = 1; });
}

void Conversation::scheduleFault(std::int64_t time) {
  // Short talks draw from the first three cases, which leaves out the silence of 45 s and the slow
  // stretch.
  switch (random_.below(setup_.isShort ? 3 : 5)) {
    case 0:
      return at(time, server_, [this] { game_->dropLinks(); });
    case 1:
      return at(time, client_, [this] { setup_.client.drop(); });
    case 2:
      return at(time, server_, [this] {
        game_->faults().lateResumption = 2000;
        game_->dropLinks();
      });
    case 3:
      at(time, server_, [this] { game_->faults().silent = true; });
      return at(time + 45000, server_, [this] { game_->faults().silent = false; });
    default:
      at(time, server_, [this] { game_->faults().delay = 700; });
      return at(time + 3000, server_, [this] { game_->faults().delay = 0; });
  }
}

void Conversation::request() {
  ErrorHandler::catchErrors("request", [&] {
    for (int left = 1 + random_.below(8); left > 0; --left) {
      // Counting before the call makes the first operation number 1, as isWhole() expects. The
      // text repeats after five requests, so only the number identifies one.
      ++requests_;
      listener_->serverConnection()->call_api_message(
          requests_, Do_chat{{}, "request " + std::to_string(requests_ % 5)},
          channel_->callback_channel_id);
    }
  });
}

void Conversation::say() {
  for (int left = 1 + random_.below(15); left > 0; --left) {
    // The sender's id carries the number of the notice. Braced initializers are evaluated left to
    // right, so the text already uses the raised said_.
    session_->say(
        0, Got_chat{.from_user_id = ++said_, .chat_line = "notice " + std::to_string(said_ % 7)});
  }
}

std::vector<std::int32_t> Conversation::heardByClient() const {
  std::vector<std::int32_t> numbers;
  for (const Record& message : channel_->messages) {
    if (message.is<Got_chat>()) numbers.push_back(message.as<Got_chat>().from_user_id);
  }
  return numbers;
}

bool Conversation::isOver() const {
  // A closed connection ends the wait early; verdict() then reports what is missing.
  if (!room_->heard.empty() && room_->heard.back().starts_with("closed")) return true;
  // Repeats count too, so these sizes can be reached with wrong contents; verdict() checks the
  // order.
  return end_ > 0 && setup_.clock.now() > end_ && std::ssize(requestsHeard_) >= requests_ &&
         std::ssize(heardByClient()) >= said_;
}

std::string Conversation::verdict() {
  std::string wrong;
  for (const std::string& error : errors_) wrong += "error: " + error + "\n";
  for (const Text& violation : server_.run([] { return local::violations(); }))
    wrong += violation + "\n";
  if (!isWhole(requestsHeard_, requests_)) {
    wrong += "The server heard " + std::to_string(requestsHeard_.size()) + " of " +
             std::to_string(requests_) + " requests\n";
  }
  const auto heard = heardByClient();
  if (!isWhole(heard, said_)) {
    wrong += "The client heard " + std::to_string(heard.size()) + " of " + std::to_string(said_) +
             " notices\n";
  }
  if (wrong.empty()) return wrong;
  for (const std::string& shown : room_->heard) wrong += "the player saw: " + shown + "\n";
  return wrong;
}

}  // namespace bg
