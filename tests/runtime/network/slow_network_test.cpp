/*
 * Checks that a network wrapper holds each message back for a time within its bounds, using calls
 * and a socket that go through slow_ to an echo server. The tests wind the clock to just below the
 * shortest delay and then past the longest one. awaits() is false while the clock alone can bring
 * the next message, and true once the server holds a request.
 */
#include "runtime/network/slow_network.h"

#include "runtime/network/memory_network.h"
#include "tests/runtime/network/echo.h"

#include <gmock/gmock.h>

namespace bg {
namespace {

using testing::ElementsAre;

/// A client whose messages take 100 to 300 ms each way, and a server that hears at once.
class SlowNetworkTest : public EchoTest {
 protected:
  SlowNetwork slow_{network().join(), {100, 300}, 1};
  World client_{{clock(), &slow_}};
  const World::Entered inside_{client_};
  Ref<Listener> listener_ = make<Listener>();
};

TEST_F(SlowNetworkTest, DelaysRequestsAndAnswers) {
  const Ref<HttpCall> call = HttpRequest{"http://host/held"}.send({listener_, &Listener::done});
  clock().wind(99);
  EXPECT_TRUE(echo_->held.empty());
  EXPECT_FALSE(slow_.awaits()) << "only the clock can bring the request to the server";
  // 99 + 210 makes 309 ms, past the longest delay of 300, so the request must have arrived
  // whatever delay it got.
  clock().wind(210);
  ASSERT_EQ(echo_->held.size(), 1u);
  EXPECT_TRUE(slow_.awaits());

  echo_->held[0]->answer(HttpBody::text("here"));
  clock().wind(90);
  EXPECT_TRUE(listener_->heard.empty());
  EXPECT_FALSE(slow_.awaits());
  clock().wind(220);
  EXPECT_THAT(listener_->heard, ElementsAre("200 here"));

  // A call cancelled right after sending must stay silent, however long the clock runs.
  HttpRequest{"http://host/held"}.send({listener_, &Listener::done})->cancel();
  clock().wind(1000);
  EXPECT_EQ(listener_->heard.size(), 1u);
  EXPECT_FALSE(slow_.awaits());
}

TEST_F(SlowNetworkTest, KeepsTheOrderOfASocketToItsEnd) {
  const auto socket = make<Socket>();
  listener_->follow(*socket);
  socket->connect("tcp://host:4000");
  ASSERT_TRUE(clock().windUntil([&] { return socket->connected(); }));
  std::string sent;
  // Messages leave 5 ms apart while their delays may differ by almost 200 ms, so without ordering
  // one could overtake dozens of earlier ones.
  for (int i = 0; i < 100; ++i) {
    const std::string part = std::to_string(i) + ",";
    socket->send(part);
    sent += part;
    clock().wind(5);
  }
  // 700 ms cover the longest way there and back, 300 ms each.
  clock().wind(700);
  EXPECT_EQ(listener_->stream, sent);

  const auto peer = make<Listener>();
  peer->follow(*echo_->sockets[0]);
  // Both leave at the same moment, so the close must not overtake the text.
  socket->send("bye");
  socket->close();
  clock().wind(700);
  EXPECT_EQ(peer->stream, "bye");
  EXPECT_THAT(peer->heard, ElementsAre("close"));
  EXPECT_FALSE(slow_.awaits());
}

}  // namespace
}  // namespace bg
