#include "runtime/network/memory_network.h"

#include "runtime/bytes.h"
#include "runtime/network/server.h"
#include "runtime/network/url.h"
#include "tests/world_test.h"

#include <gmock/gmock.h>

#include <chrono>

namespace bg {
namespace {

using testing::ElementsAre;

/// Notes all that a request or a socket tells.
class Listener : public Object {
 public:
  void done(const HttpAnswer& answer) {
    heard.push_back(answer.failure.isNull() ? answer.text() : answer.failure);
  }
  void event(const Event& event) { heard.push_back(event.type()); }
  void data(const SocketEvent& event) { stream += charsOf(event.data); }

  void follow(Socket& socket) {
    for (const char* type : {SocketEvent::CONNECT, SocketEvent::CLOSE, SocketEvent::FAILED}) {
      socket.listen(type, {this, &Listener::event});
    }
    socket.listen(SocketEvent::DATA, {this, &Listener::data});
  }

  std::vector<std::string> heard;
  std::string stream;
};

/// A server in a world of its own: one port answers requests, one keeps the last socket.
class MemoryNetworkTest : public WorldTest {
 protected:
  MemoryNetworkTest() {
    serverWorld_.run([this] {
      web_ =
          HttpServer::open({owner_, [this](const Ref<HttpExchange>& asked) { answer(asked); }}, 80);
      game_ = SocketServer::open({owner_,
                                  [this](const Ref<Socket>& socket) {
                                    guest_ = socket;
                                    visitor_->follow(*socket);
                                  }},
                                 4000);
    });
  }

  void answer(const Ref<HttpExchange>& asked) {
    if (asked->path() == "/held") {
      held_ = asked;
    } else if (asked->path() != "/dropped") {
      asked->answer(HttpBody::text(asked->method() + " " + asked->path() + " " +
                                   formText(asked->query()) + formText(asked->form())),
                    asked->path() == "/bad" ? 500 : 200);
    }
  }

  void get(const Text& url) { HttpRequest{url}.send({listener_, &Listener::done}); }

  World serverWorld_{{clock(), &network().join()}};
  Ref<Listener> owner_ = make<Listener>();
  Ref<HttpServer> web_;
  Ref<SocketServer> game_;
  Ref<HttpExchange> held_;
  Ref<Listener> visitor_ = make<Listener>();
  Ref<Socket> guest_;
  Ref<Listener> listener_ = make<Listener>();
};

TEST_F(MemoryNetworkTest, AnswersRequestsInALaterStep) {
  get("http://host/a%20b?c=d");
  HttpRequest{.url = "http://host/", .body = HttpBody::form({{"x", "ü&"}, {"y", 1}})}.send(
      {listener_, &Listener::done});
  const auto call = HttpRequest{"http://host/bad"}.send();
  for (const char* type : {HttpEvent::STATUS, HttpEvent::PROGRESS, HttpEvent::COMPLETE}) {
    call->listen(type, {listener_, &Listener::event});
  }
  EXPECT_TRUE(listener_->heard.empty());
  clock().wind(10);
  EXPECT_THAT(listener_->heard, ElementsAre("GET /a b c=d", "POST / x=%C3%BC%26&y=1", "httpStatus",
                                            "progress", "complete"));
  EXPECT_EQ(call->answer().status, 500);
}

TEST_F(MemoryNetworkTest, TellsWhyThereIsNoAnswer) {
  get("http://host:81/");
  get("http://host/dropped");
  get("no address");
  HttpRequest{.url = "http://host/long", .limit = 3}.send({listener_, &Listener::done});
  HttpRequest{.url = "http://host/held", .timeout = 500}.send({listener_, &Listener::done});
  clock().wind(499);
  EXPECT_EQ(listener_->heard.size(), 4u);
  clock().wind(1);
  get("http://host/held");
  clock().wind(10);
  world().network().setOnline(false);
  get("http://host/");
  clock().wind(0);
  EXPECT_THAT(listener_->heard,
              ElementsAre("The connection was refused", "The connection was refused",
                          "The server closed the connection without an answer",
                          "The answer is larger than 3 bytes", "Nothing has come for too long",
                          "The connection was lost", "There is no network"));
}

TEST_F(MemoryNetworkTest, KeepsRequestsUntilTheyEndAndIsSilentForThoseWhoLeft) {
  get("http://host/kept");
  HttpRequest{"http://host/cancelled"}.send({listener_, &Listener::done})->cancel();
  auto gone = make<Listener>();
  HttpRequest{"http://host/"}.send({gone, [](const HttpAnswer&) { FAIL(); }});
  gone = nullptr;
  const auto first = HttpRequest{"http://host/first"}.send();
  const auto second = HttpRequest{"http://host/second"}.send({listener_, &Listener::done});
  first->listen(HttpEvent::STATUS, {listener_, [&] { second->cancel(); }});
  clock().wind(10);
  EXPECT_THAT(listener_->heard, ElementsAre("GET /kept "));
}

TEST_F(MemoryNetworkTest, CarriesStreamsInOrderWhateverTheWeather) {
  network().setWeather({.shortest = 1, .longest = 300, .torn = 0.5});
  const auto socket = make<Socket>();
  listener_->follow(*socket);
  socket->connect("tcp://host:4000");
  EXPECT_THROW(socket->send("early"), Error);
  ASSERT_TRUE(clock().windUntil([&] { return socket->connected(); }));
  std::string sent;
  for (int i = 0; i < 100; ++i) {
    const std::string part = std::to_string(i) + ",";
    socket->send(part);
    guest_->send(part);
    sent += part;
  }
  clock().wind(1000);
  EXPECT_EQ(listener_->stream, sent);
  EXPECT_EQ(visitor_->stream, sent);
  guest_ = nullptr;
  clock().wind(1000);
  EXPECT_THAT(listener_->heard, ElementsAre("connect", "close"));
}

TEST_F(MemoryNetworkTest, LosesSocketsAsNetworksDo) {
  const auto socket = make<Socket>();
  listener_->follow(*socket);
  socket->connect("tcp://host:4001");
  clock().wind(10);
  EXPECT_THAT(listener_->heard, ElementsAre("ioError"));
  socket->connect("tcp://host:4000");
  clock().wind(10);
  world().network().setOnline(false);
  clock().wind(10);
  EXPECT_THAT(listener_->heard, ElementsAre("ioError", "connect", "ioError"));
  EXPECT_TRUE(visitor_->heard.empty()) << "a device that goes offline says no goodbye";

  world().network().setOnline(true);
  network().setWeather({.lost = 1});
  socket->connect("tcp://host:4000", {}, 700);
  clock().wind(699);
  EXPECT_EQ(listener_->heard.size(), 3u);
  clock().wind(1);
  EXPECT_EQ(listener_->heard.back(), "ioError");
}

/// Answers after a second, and so on for ever.
class Talker : public Object {
 public:
  explicit Talker(Ref<Socket> socket) : socket_(std::move(socket)) {
    socket_->listen(SocketEvent::DATA, {this, &Talker::heard});
  }
  void heard() {
    ++count;
    Clock& clock = World::current().clock();
    clock.wakeAt(clock.now() + 1000, World::current(), [this] { socket_->send("hello"); });
  }
  int count = 0;

 private:
  Ref<Socket> socket_;
};

TEST_F(MemoryNetworkTest, LetsTwoWorldsTalkForAnHourInUnderASecond) {
  const auto start = std::chrono::steady_clock::now();
  const auto socket = make<Socket>();
  socket->connect("tcp://host:4000");
  clock().wind(10);
  const auto one = make<Talker>(socket);
  const auto other = serverWorld_.run([&] { return make<Talker>(guest_); });
  socket->send("hello");
  guest_->send("hello");
  clock().wind(3600 * 1000);
  EXPECT_GT(one->count, 3500);
  EXPECT_GT(other->count, 3500);
  EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(1));
}

}  // namespace
}  // namespace bg
