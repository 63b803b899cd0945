#include "runtime/network/memory_network.h"
#include "runtime/network/real_network.h"
#include "runtime/network/server.h"
#include "runtime/world/loop.h"
#include "runtime/world/world.h"

#include <benchmark/benchmark.h>

namespace bg {
namespace {

/// Answers requests, and each message after a second.
class Service : public Object {
 public:
  void asked(const Ref<HttpExchange>& exchange) { exchange->answer(HttpBody::text("hello")); }
  void talk(const Ref<Socket>& socket) {
    socket_ = socket;
    socket->listen(SocketEvent::DATA, {this, &Service::answerLater});
  }

 private:
  void answerLater() {
    Clock& clock = World::current().clock();
    clock.wakeAt(clock.now() + 1000, World::current(), [this] { socket_->send("hello"); });
  }
  Ref<Socket> socket_;
};

/// A small request over loopback, from sending to the answer: at most 5 ms.
void httpOverLoopback(benchmark::State& state) {
  SystemClock clock;
  Loop loop(clock);
  RealNetwork network(loop);
  World world({.clock = clock, .network = &network});
  const World::Entered inside(world);
  const auto service = make<Service>();
  const auto server = HttpServer::open({service, &Service::asked});
  const std::string url = "http://127.0.0.1:" + std::to_string(server->port());
  for (auto _ : state) {
    const auto call = HttpRequest{url}.send();
    loop.runUntil([&] { return !call->running(); });
    if (call->answer().status != 200) state.SkipWithError("no answer");
  }
}
BENCHMARK(httpOverLoopback)->Unit(benchmark::kMillisecond);

/// Two worlds that talk over the network in memory for an hour of wound clock: under a second.
void hourInMemory(benchmark::State& state) {
  for (auto _ : state) {
    HandClock clock;
    MemoryNetwork network(clock);
    World host({.clock = clock, .network = &network.join()});
    World guest({.clock = clock, .network = &network.join()});
    const auto there = make<Service>();
    const auto server = host.run([&] { return SocketServer::open({there, &Service::talk}, 4000); });
    guest.run([&] {
      const auto socket = make<Socket>();
      const auto here = make<Service>();
      here->talk(socket);
      socket->connect("tcp://host:4000");
      clock.wind(10);
      socket->send("hello");
      clock.wind(3600 * 1000);
    });
  }
}
BENCHMARK(hourInMemory)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace bg
