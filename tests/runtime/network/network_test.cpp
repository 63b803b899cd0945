/*
 * Runs the same tests over the simulated network and over real sockets, so that both keep one
 * behaviour. Place hides the difference: it supplies the clock, a network for each world and a way
 * to wait, by winding a hand clock or by running a loop. The client's world is the current one,
 * and servers are opened inside server_.run. Results gather in listener_, and heard(n) waits until
 * at least n entries are there. The tests of SocketNetworkTest run over sockets only.
 */
#include "runtime/formats/compression.h"
#include "runtime/network/memory_network.h"
#include "runtime/network/real_network.h"
#include "runtime/world/loop.h"
#include "runtime/world/world.h"
#include "tests/runtime/network/echo.h"

#include <gmock/gmock.h>

namespace bg {
namespace {

using testing::ElementsAre;

/// The network over which a client and a server talk.
struct Place {
  virtual ~Place() = default;
  virtual Clock& clock() = 0;
  // Called once for each world. The network stays owned by the place, which must therefore outlive
  // the worlds.
  virtual Network& join() = 0;
  virtual bool until(const std::function<bool()>& condition) = 0;
};

struct InMemory final : Place {
  Clock& clock() override { return time; }
  Network& join() override { return network.join(); }
  bool until(const std::function<bool()>& condition) override { return time.windUntil(condition); }
  HandClock time;
  MemoryNetwork network{time};
};

struct OverSockets final : Place {
  Clock& clock() override { return time; }
  // Held by pointer, so that the reference given to the first world stays valid when the vector
  // grows for the second.
  Network& join() override { return *networks.emplace_back(std::make_unique<RealNetwork>(loop)); }
  bool until(const std::function<bool()>& condition) override { return loop.runUntil(condition); }
  // The order of these members matters: the networks go first, then the loop they use, then its
  // clock.
  SystemClock time;
  Loop loop{time};
  std::vector<std::unique_ptr<Network>> networks;
};

/// Behaviour that must be the same in memory and over real sockets.
class NetworkTest : public testing::TestWithParam<bool> {
 protected:
  NetworkTest() {
    for (World* world : {&client_, &server_}) {
      // An error that nobody catches in either world fails the test instead of passing unnoticed.
      world->onError([](const Error& error) { ADD_FAILURE() << "Uncaught: " << error.message(); });
    }
  }

  bool heard(std::size_t count) {
    // Reads listener_ anew at each check, so it also works after a test has replaced the listener.
    return place_->until([&] { return listener_->heard.size() >= count; });
  }

  // Declared before the worlds, which take their clock and networks from it and are destroyed
  // before it.
  std::unique_ptr<Place> place_ = GetParam() ? std::unique_ptr<Place>(std::make_unique<InMemory>())
                                             : std::make_unique<OverSockets>();
  World server_{{place_->clock(), &place_->join()}};
  World client_{{place_->clock(), &place_->join()}};
  World::Entered inside_{client_};
  Ref<Listener> listener_ = make<Listener>();
};

INSTANTIATE_TEST_SUITE_P(InMemory, NetworkTest, testing::Values(true));
INSTANTIATE_TEST_SUITE_P(OverSockets, NetworkTest, testing::Values(false));

TEST_P(NetworkTest, AnswersRequests) {
  const auto echo = make<Echo>();
  const auto server = server_.run([&] { return HttpServer::open({echo, &Echo::asked}); });
  const std::string url = "http://127.0.0.1:" + std::to_string(server->port());
  const Callback<const HttpAnswer&> done{listener_, &Listener::done};

  HttpRequest{.url = url + "/a%20b?c=d", .query = {{"e", "ü"}}, .headers = {{"X-Mark", "1"}}}.send(
      done);
  // Even in memory, an answer never comes during send itself.
  EXPECT_TRUE(listener_->heard.empty());
  ASSERT_TRUE(heard(1));
  HttpRequest{.url = url, .body = HttpBody::form({{"x", "&"}, {"y", 1}})}.send(done);
  ASSERT_TRUE(heard(2));
  HttpRequest{.url = url, .body = HttpBody::json(List<Value>{1})}.send(done);
  ASSERT_TRUE(heard(3));
  EXPECT_THAT(listener_->heard,
              ElementsAre("200 GET /a b c=d&e=%C3%BC  1 ",
                          "200 POST /  application/x-www-form-urlencoded  x=%26&y=1",
                          "200 POST /  application/json  [1]"));
  EXPECT_EQ(listener_->failures, 0);

  listener_->heard.clear();
  const std::string large(1'000'000, 'x');
  const auto call = HttpRequest{.url = url + "/bad", .body = HttpBody::text(large)}.send();
  for (const char* type : {HttpEvent::STATUS, HttpEvent::COMPLETE, HttpEvent::FAILED}) {
    call->listen(type, {listener_, &Listener::event});
  }
  ASSERT_TRUE(heard(2));
  // A status of 500 is still a complete answer: there is no failure event.
  EXPECT_THAT(listener_->heard, ElementsAre("httpStatus", "complete"));
  EXPECT_EQ(call->answer().status, 500);
  EXPECT_EQ(call->answer().headers.find("x-mark"), "answered");
  EXPECT_TRUE(call->answer().text().ends_with(large));
}

TEST_P(NetworkTest, TellsFailuresApartFromBadAnswers) {
  const auto echo = make<Echo>();
  auto server = server_.run([&] { return HttpServer::open({echo, &Echo::asked}); });
  const std::string url = "http://127.0.0.1:" + std::to_string(server->port());
  const Callback<const HttpAnswer&> done{listener_, &Listener::done};

  const auto cancelled = HttpRequest{url + "/held"}.send(done);
  ASSERT_TRUE(place_->until([&] { return !echo->held.empty(); }));
  cancelled->cancel();
  // The answer to a cancelled request is ignored. The list stays empty, and the counts below start
  // at 1.
  echo->held[0]->answer(HttpBody::text("too late"));

  HttpRequest{url + "/dropped"}.send(done);
  ASSERT_TRUE(heard(1));
  HttpRequest{"no address"}.send(done);
  ASSERT_TRUE(heard(2));
  HttpRequest{.url = url + "/held", .timeout = 20}.send(done);
  ASSERT_TRUE(heard(3));
  // The body exceeds 5 bytes, so this fails although the status has arrived: the entry is "200 "
  // with no text, where the others have status 0.
  HttpRequest{.url = url, .body = HttpBody::text("too long"), .limit = 5}.send(done);
  ASSERT_TRUE(heard(4));
  // Going offline ends a request that is under way. The next one is sent while offline and fails
  // as well.
  HttpRequest{url + "/held"}.send(done);
  client_.network().setOnline(false);
  ASSERT_TRUE(heard(5));
  HttpRequest{url}.send(done);
  ASSERT_TRUE(heard(6));
  client_.network().setOnline(true);
  // Releasing the server closes its port, so the last request finds nobody there.
  server = nullptr;
  HttpRequest{url}.send(done);
  ASSERT_TRUE(heard(7));
  EXPECT_THAT(listener_->heard, ElementsAre("0 ", "0 ", "0 ", "200 ", "0 ", "0 ", "0 "));
  EXPECT_EQ(listener_->failures, 7);
}

/// The server may have carried a request out although its answer was lost.
TEST_P(NetworkTest, SendsAPostOnce) {
  int posts = 0;
  const auto server = server_.run([&] {
    return HttpServer::open({listener_, [&](const Ref<HttpExchange>& exchange) {
                               if (exchange->method() == "GET") return exchange->answer({});
                               // Returns without answering, which drops the exchange.
                               ++posts;  // and closes the connection
                             }});
  });
  const std::string url = "http://127.0.0.1:" + std::to_string(server->port());
  HttpRequest{url}.send({listener_, &Listener::done});
  ASSERT_TRUE(heard(1)) << "leaves an open connection behind";
  // The POST could go over the connection that the GET left open. When that closes without an
  // answer, the client must not try again, so the server counts one POST and the listener one
  // failure.
  HttpRequest{.url = url, .body = HttpBody::text("buy")}.send({listener_, &Listener::done});
  ASSERT_TRUE(heard(2));
  EXPECT_EQ(listener_->failures, 1);
  EXPECT_EQ(posts, 1);
}

/// The network in memory has no connections to share, and compresses nothing.
class SocketNetworkTest : public NetworkTest {};
INSTANTIATE_TEST_SUITE_P(OverSockets, SocketNetworkTest, testing::Values(false));

TEST_P(SocketNetworkTest, SharesAConnectionForAPostThatMayArriveTwice) {
  int posts = 0;
  const auto server = server_.run([&] {
    return HttpServer::open({listener_, [&](const Ref<HttpExchange>& exchange) {
                               // The first POST is answered, and the second is dropped without an
                               // answer. As it is repeatable, the client sends it again as the
                               // third: two answers, three posts, no failure.
                               if (++posts != 2) exchange->answer({});  // or closes the connection
                             }});
  });
  const HttpRequest request{.url = "http://127.0.0.1:" + std::to_string(server->port()),
                            .body = HttpBody::text("read"),
                            .isRepeatable = true};
  for (const std::size_t count : {1u, 2u}) {
    request.send({listener_, &Listener::done});
    ASSERT_TRUE(heard(count));
  }
  EXPECT_EQ(posts, 3);
  EXPECT_EQ(listener_->failures, 0);
}

/// Each connection of this server answers one request, and closes without an answer to the next.
TEST_P(SocketNetworkTest, PassesAnyNumberOfDeadConnections) {
  constexpr std::size_t COUNT = 10;
  std::vector<Ref<Socket>> open;
  std::size_t requests = 0;
  const auto asked = [&](SocketEvent& event) {
    const auto answer = [](const Ref<Socket>& socket) {
      socket->send("HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n");
    };
    // Holds back all answers until ten requests are there, which forces the client to open ten
    // connections. Answering them together leaves all ten open for reuse.
    if (++requests < COUNT) return;
    if (requests == COUNT) {
      for (const auto& socket : open) answer(socket);
    } else if (open.size() == COUNT) {
      event.target().as<Socket>()->close();
    } else {
      answer(open.back());
    }
  };
  const auto server = server_.run([&] {
    return SocketServer::open({listener_, [&](const Ref<Socket>& socket) {
                                 open.push_back(socket);
                                 socket->listen(SocketEvent::DATA, {listener_, asked});
                               }});
  });
  const HttpRequest request{"http://127.0.0.1:" + std::to_string(server->port())};
  for (std::size_t i = 0; i < COUNT; ++i) request.send({listener_, &Listener::done});
  ASSERT_TRUE(heard(COUNT));
  // May run into all ten dead connections in turn, and must still succeed without the caller
  // noticing.
  request.send({listener_, &Listener::done});
  ASSERT_TRUE(heard(COUNT + 1));
  EXPECT_EQ(listener_->failures, 0);
}

TEST_P(SocketNetworkTest, UnpacksNoAnswerBeyondTheLimit) {
  // Four million zeros, which pack into a tiny fraction of that. The limit must therefore apply to
  // the unpacked size.
  const Bytes bomb(compress(std::vector<std::uint8_t>(4'000'000)));
  const auto server = server_.run([&] {
    return HttpServer::open(
        {listener_, [&](const Ref<HttpExchange>& exchange) {
           exchange->answer({.bytes = bomb}, 200, {{"Content-Encoding", "deflate"}});
         }});
  });
  std::size_t unpacked = 0;
  Text failure;
  const auto transfer = client_.network().fetch(
      {.url = "http://127.0.0.1:" + std::to_string(server->port()), .limit = 100'000},
      {.arrived = {listener_, [&](const Bytes& part) { unpacked += part.size(); }},
       .ended = {listener_, [&](const Text& why) { failure = why.isNull() ? "none" : why; }}});
  ASSERT_TRUE(place_->until([&] { return !failure.isNull(); }));
  EXPECT_NE(failure, "none");
  // The last part may go beyond the limit of 100,000, but unpacking has to stop soon after it.
  EXPECT_LT(unpacked, 200'000u);
}

TEST_P(NetworkTest, CarriesStreamsAndMessages) {
  for (const auto protocol : {Network::Protocol::Tcp, Network::Protocol::WebSocket}) {
    const auto echo = make<Echo>();
    const auto server = server_.run([&] {
      return SocketServer::open({echo, &Echo::accepted}, 0, protocol);
    });
    const bool isTcp = protocol == Network::Protocol::Tcp;
    const auto socket = make<Socket>();
    // A new listener for each protocol, so that the counts start at zero again.
    listener_ = make<Listener>();
    listener_->follow(*socket);
    socket->connect((isTcp ? "tcp://127.0.0.1:" : "ws://127.0.0.1:") +
                    std::to_string(server->port()));
    // Before the connection stands, send throws instead of keeping the data for later.
    EXPECT_THROW(socket->send("early"), Error);
    ASSERT_TRUE(heard(1));

    std::string sent;
    // A hundred parts of 10,000 equal characters, where neighbours differ, so that swapped or
    // missing parts show. The characters run from '0' to 'u' and are plain ASCII.
    for (int i = 0; i < 100; ++i) sent += std::string(10000, static_cast<char>('0' + i % 70));
    for (std::size_t at = 0; at < sent.size(); at += 10000) socket->send(sent.substr(at, 10000));
    // The network awaits something while the echo is outstanding, and nothing more once all of it
    // is back.
    EXPECT_TRUE(client_.network().awaits());
    ASSERT_TRUE(place_->until([&] { return listener_->stream.size() >= sent.size(); }));
    EXPECT_FALSE(client_.network().awaits());
    EXPECT_EQ(listener_->stream, sent);

    echo->sockets[0]->send("bye");
    // Drops the reference that kept the server's socket open. The client must still receive "bye"
    // before it hears the close.
    echo->sockets.clear();
    ASSERT_TRUE(heard(2));
    EXPECT_EQ(listener_->stream, sent + "bye");
    EXPECT_THAT(listener_->heard, ElementsAre("connect", "close"));
  }
}

TEST_P(NetworkTest, ReportsAFailedConnection) {
  // The empty callback keeps no accepted socket, so a client is connected and then closed at once.
  const auto server = server_.run([] { return SocketServer::open({}); });
  const std::string url = "tcp://127.0.0.1:" + std::to_string(server->port());
  // The port is already taken by the first server, so opening a second one there throws.
  EXPECT_THROW(server_.run([&] { SocketServer::open({}, server->port()); }), Error);
  const auto socket = make<Socket>();
  listener_->follow(*socket);
  socket->connect(url);
  ASSERT_TRUE(heard(2)) << "nobody keeps it";
  socket->connect("tcp://127.0.0.1:1");
  ASSERT_TRUE(heard(3));
  // An encrypted address must fail with the same event as a plain one, in memory too.
  socket->connect("wss://127.0.0.1:1");
  ASSERT_TRUE(heard(4));
  EXPECT_THAT(listener_->heard, ElementsAre("connect", "close", "ioError", "ioError"));
}

}  // namespace
}  // namespace bg
