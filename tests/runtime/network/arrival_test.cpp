#include "runtime/network/real_network.h"
#include "runtime/world/loop.h"
#include "tests/runtime/network/echo.h"

#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <dlfcn.h>
#include <netdb.h>

#include <array>
#include <chrono>
#include <thread>

namespace {
/// It begins like a local address so that no proxy is asked.
constexpr std::string_view SLOW_NAME = "127.slow.test";
}  // namespace

/// Replaces the system's function: the lookup of that name takes long, and fails.
extern "C" int getaddrinfo(const char* name, const char* service, const addrinfo* hints,
                           addrinfo** found) {
  if (name != nullptr && name == SLOW_NAME) {
    std::this_thread::sleep_for(std::chrono::seconds(2));
    return EAI_AGAIN;
  }
  const auto system = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
  return system(name, service, hints, found);
}

namespace bg {
namespace {

using boost::asio::ip::tcp;

constexpr std::size_t BODY_SIZE = 50'000;

/// A server that is out of reach for a while, and a POST that must not come late.
class ArrivalTest : public testing::Test {
 protected:
  void post(std::string_view host = "127.0.0.1") {
    const std::string port = std::to_string(server_.local_endpoint().port());
    HttpRequest{.url = "http://" + std::string(host) + ":" + port,
                .body = HttpBody::text(std::string(BODY_SIZE, 'x')),
                .arrivesWithin = 300}
        .send({listener_, &Listener::done});
    hasEndedWithin(50);  // connects, if it can
  }
  bool hasEndedWithin(std::int64_t milliseconds) {
    return loop_.runUntil([this] { return !listener_->heard.empty(); }, milliseconds);
  }
  /// All that arrives at a connection, also after the client has closed it.
  std::size_t receive(tcp::socket& socket) {
    std::size_t size = 0;
    boost::system::error_code end;
    for (std::array<char, 4096> part{}; !end;) {
      size += socket.read_some(boost::asio::buffer(part), end);
    }
    return size;
  }

  SystemClock clock_;
  Loop loop_{clock_};
  RealNetwork network_{loop_};
  World world_{{clock_, &network_}};
  World::Entered inside_{world_};
  Ref<Listener> listener_ = make<Listener>();
  tcp::acceptor server_{loop_.io(), {boost::asio::ip::address_v4::loopback(), 0}};
};

TEST_F(ArrivalTest, ConnectsNoMoreOnceItIsTooLate) {
  server_.listen(0);  // the next connection fills its queue
  tcp::socket other(loop_.io());
  other.connect(server_.local_endpoint());
  post();
  ASSERT_TRUE(hasEndedWithin(1000));
  EXPECT_EQ(listener_->failures, 1);

  server_.accept();
  server_.non_blocking(true);
  EXPECT_FALSE(loop_.runUntil(
      [this] {
        boost::system::error_code none;
        server_.accept(none);
        return !none;
      },
      2500));
}

TEST_F(ArrivalTest, DoesNotWaitForTheLookupOfTheServersName) {
  const std::int64_t start = clock_.now();
  post(SLOW_NAME);
  EXPECT_TRUE(hasEndedWithin(1000));
  EXPECT_LT(clock_.now() - start, 1500);
}

TEST_F(ArrivalTest, TakesBackWhatTheServerHasNotConfirmed) {
  server_.set_option(tcp::acceptor::receive_buffer_size(4096));
  post();
  tcp::socket socket = server_.accept();
  ASSERT_TRUE(hasEndedWithin(1000));
  EXPECT_EQ(listener_->failures, 1);
  EXPECT_LT(receive(socket), BODY_SIZE);
}

TEST_F(ArrivalTest, AwaitsTheAnswerOfAServerThatHasTheRequest) {
  post();
  tcp::socket socket = server_.accept();
  EXPECT_FALSE(hasEndedWithin(600));
  socket.send(boost::asio::buffer("HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n", 38));
  ASSERT_TRUE(hasEndedWithin(1000));
  EXPECT_EQ(listener_->failures, 0);
}

}  // namespace
}  // namespace bg
