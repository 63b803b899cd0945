/*
 * Checks the simulated network in the time of a hand clock: the lifetime of requests and
 * callbacks, the order of torn and delayed data, lost connections, and the speed of long
 * conversations. Clients run in the test's world and the servers of EchoTest in another. Nothing
 * arrives until the clock is wound.
 */
#include "runtime/network/memory_network.h"

#include "tests/runtime/network/echo.h"

#include <gmock/gmock.h>

#include <ctime>

namespace bg {
namespace {

using testing::ElementsAre;

class MemoryNetworkTest : public EchoTest {
 protected:
  Ref<Listener> listener_ = make<Listener>();
};

TEST_F(MemoryNetworkTest, KeepsRequestsAliveAndSkipsDeadCallbacks) {
  HttpRequest{"http://host/kept"}.send({listener_, &Listener::done});
  HttpRequest{"http://host/cancelled"}.send({listener_, &Listener::done})->cancel();
  auto gone = make<Listener>();
  // The listener is released before the answer comes, so this callback must never run.
  HttpRequest{"http://host/"}.send({gone, [](const HttpAnswer&) { FAIL(); }});
  gone = nullptr;
  const auto first = HttpRequest{"http://host/first"}.send();
  const auto second = HttpRequest{"http://host/second"}.send({listener_, &Listener::done});
  // Cancels the second request while the first is being answered, and below the third cancels
  // itself on completion. Neither may call done after that, so only "/kept" is heard.
  first->listen(HttpEvent::STATUS, {listener_, [&] { second->cancel(); }});
  const auto third = HttpRequest{"http://host/third"}.send({listener_, &Listener::done});
  third->listen(HttpEvent::COMPLETE, {listener_, [&] { third->cancel(); }});
  clock().wind(10);
  EXPECT_THAT(listener_->heard, ElementsAre("200 GET /kept    "));
}

TEST_F(MemoryNetworkTest, KeepsStreamsInOrderUnderAnyConditions) {
  network().setConditions({.shortest = 1, .longest = 300, .torn = 0.5});
  const auto socket = make<Socket>();
  listener_->follow(*socket);
  socket->connect("tcp://host:4000");
  ASSERT_TRUE(clock().windUntil([&] { return socket->connected(); }));
  std::string sent;
  for (int i = 0; i < 100; ++i) {
    const std::string part = std::to_string(i) + ",";
    socket->send(part);
    sent += part;
  }
  // No delay exceeds 300 ms, so after a second every piece has arrived, even if torn.
  clock().wind(1000);
  EXPECT_EQ(listener_->stream, sent);
}

TEST_F(MemoryNetworkTest, LosesConnectionsInSilence) {
  const auto socket = make<Socket>();
  const auto peer = make<Listener>();
  listener_->follow(*socket);
  socket->connect("tcp://host:4000");
  clock().wind(10);
  // The peer is followed only after connecting, so a "connect" cannot be in its list, and any
  // entry would be a goodbye.
  peer->follow(*echo_->sockets[0]);
  world().network().setOnline(false);
  clock().wind(10);
  EXPECT_THAT(listener_->heard, ElementsAre("connect", "ioError"));
  EXPECT_TRUE(peer->heard.empty()) << "a device that goes offline says no goodbye";

  world().network().setOnline(true);
  network().setConditions({.lost = 1});
  socket->connect("tcp://host:4000", {}, 700);
  // With everything lost, only the timeout of 700 ms ends the attempt: nothing is heard at 699,
  // and the failure at 700.
  clock().wind(699);
  EXPECT_EQ(listener_->heard.size(), 2u);
  clock().wind(1);
  EXPECT_EQ(listener_->heard.back(), "ioError");
}

/// Answers every message after a second.
class Talker : public Object {
 public:
  explicit Talker(Ref<Socket> socket) : socket_(std::move(socket)) {
    socket_->listen(SocketEvent::DATA, {this, &Talker::heard});
  }
  void heard() {
    ++count;
    Clock& clock = World::current().clock();
    // The wake-up is bound to the world in which the message was heard, so each side answers from
    // its own.
    clock.wakeAt(clock.now() + 1000, World::current(), [this] { socket_->send("hello"); });
  }
  int count = 0;

 private:
  Ref<Socket> socket_;
};

TEST_F(MemoryNetworkTest, LetsTwoWorldsTalkForAnHourInUnderASecond) {
  const std::clock_t start = std::clock();  // of this process alone, however busy the machine is
  Ref<Talker> other;
  const auto meeting = serverWorld_.run([&] {
    return SocketServer::open(
        {echo_, [&](const Ref<Socket>& socket) { other = make<Talker>(socket); }}, 4001);
  });
  const auto socket = make<Socket>();
  const auto one = make<Talker>(socket);
  socket->connect("tcp://host:4001");
  clock().wind(10);
  socket->send("hello");
  clock().wind(3600 * 1000);
  // A message and its reply take two seconds, so each side hears about 1800 in an hour. The margin
  // of 100 leaves room for the time on the way.
  EXPECT_GT(one->count, 1700);
  EXPECT_GT(other->count, 1700);
  EXPECT_LT(std::clock() - start, CLOCKS_PER_SEC);
}

}  // namespace
}  // namespace bg
