/*
 * Provides both ends of a conversation for the network tests: a Listener that writes down what a
 * client hears, and an Echo that answers requests and returns the data of sockets. EchoTest opens
 * both servers in a second world that shares the clock and joins the same network, so winding one
 * clock drives both sides.
 */
#pragma once

#include "runtime/data/bytes.h"
#include "runtime/network/server.h"
#include "runtime/network/url.h"
#include "tests/support/world_test.h"

#include <string>
#include <vector>

namespace bg {

/// Records all events of a request or a socket.
class Listener : public Object {
 public:
  void done(const HttpAnswer& answer) {
    heard.push_back(std::to_string(answer.status) + " " + answer.text());
    // Counts by the failure text, not the status: an answer cut off at its limit has status 200
    // and still counts, a complete one with 500 does not.
    failures += answer.failure.isNull() ? 0 : 1;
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
  int failures = 0;
  std::string stream;
};

/// Answers with a description of the request.
class Echo : public Object {
 public:
  void asked(const Ref<HttpExchange>& exchange) {
    if (exchange->path() == "/held") return held.push_back(exchange);
    // Nobody keeps the exchange, so it ends without an answer.
    if (exchange->path() == "/dropped") return;
    const Text type = exchange->headers().find("content-TYPE");
    // Empty parts keep their separating space: a plain GET of "/call" gives "GET /call" and four
    // spaces.
    const Text note = exchange->method() + " " + exchange->path() + " " +
                      formText(exchange->query()) + " " + type + " " +
                      exchange->headers().find("X-Mark") + " ";
    exchange->answer(HttpBody::text(note + std::string(charsOf(exchange->body()))),
                     exchange->path() == "/bad" ? 500 : 200, {{"X-Mark", "answered"}});
  }
  void accepted(const Ref<Socket>& socket) {
    sockets.push_back(socket);
    // Takes the socket from the event rather than capturing it, so the callback does not keep its
    // own socket alive.
    socket->listen(SocketEvent::DATA, {this, [](SocketEvent& event) {
                                         event.target().as<Socket>()->send(event.data);
                                       }});
  }

  std::vector<Ref<HttpExchange>> held;
  // Keeps accepted sockets open, as one that nobody holds is closed.
  std::vector<Ref<Socket>> sockets;
};

/// A server in a world of its own, on port 80 for requests and 4000 for sockets.
class EchoTest : public WorldTest {
 protected:
  World serverWorld_{{clock(), &network().join()}};
  Ref<Echo> echo_ = make<Echo>();
  Ref<HttpServer> web_ = serverWorld_.run([this] {
    return HttpServer::open({echo_, &Echo::asked}, 80);
  });
  Ref<SocketServer> game_ = serverWorld_.run([this] {
    return SocketServer::open({echo_, &Echo::accepted}, 4000);
  });
};

}  // namespace bg
