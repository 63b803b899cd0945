/*
 * Checks how Connecting picks one of several addresses, using three local ports: one that accepts,
 * one that stays silent and one that refuses. A test starts an attempt with reach and runs the
 * loop until the callback has set ended_ or the time is up. Real time passes, so the limits leave
 * room for the delays between attempts.
 */
#include "runtime/network/connecting.h"

#include "runtime/world/loop.h"

#include <boost/asio/io_context.hpp>
#include <gtest/gtest.h>

#include <optional>
#include <vector>

namespace bg {
namespace {

using boost::asio::ip::tcp;

/// A listening port on this machine.
struct Host {
  explicit Host(boost::asio::io_context& io)
      : acceptor(io, {boost::asio::ip::address_v4::loopback(), 0}),
        place(acceptor.local_endpoint()) {}

  /// Answers no further connection, until the one that fills its queue has been accepted.
  void fallSilent() {
    acceptor.listen(0);
    // This connection takes the only place in a queue of length 0, so later callers get no answer.
    caller.emplace(acceptor.get_executor()).connect(place);
  }

  tcp::acceptor acceptor;
  // Kept apart, since a closed acceptor can no longer be asked for its address.
  tcp::endpoint place;
  std::optional<tcp::socket> caller;
};

class ConnectingTest : public testing::Test {
 protected:
  ConnectingTest() {
    silent_.fallSilent();
    refusing_.acceptor.close();
  }

  void reach(const std::vector<tcp::endpoint>& places) {
    const auto done = [this](const auto& failure, const tcp::socket& socket) {
      // A failure is stored as an empty endpoint, so that it differs from not having ended at all.
      ended_ = failure ? tcp::endpoint() : socket.remote_endpoint();
    };
    const auto made = std::make_shared<Connecting>(silent_.acceptor.get_executor(), done);
    made->reach(Connecting::Places::create(places.begin(), places.end(), "name", "port"));
    // Only a weak pointer is kept, so the object lives by its own pending work. Once it has
    // expired, no attempt is left.
    connecting_ = made;
  }
  bool hasEndedWithin(std::int64_t milliseconds) {
    return loop_.runUntil([this] { return ended_.has_value(); }, milliseconds);
  }

  SystemClock clock_;
  Loop loop_{clock_};
  Host living_{loop_.io()};
  Host silent_{loop_.io()};
  Host refusing_{loop_.io()};
  std::weak_ptr<Connecting> connecting_;
  std::optional<tcp::endpoint> ended_;  ///< with the place reached, if any
};

TEST_F(ConnectingTest, PassesAddressesThatLeadNowhere) {
  reach({refusing_.place, silent_.place, silent_.place, living_.place});
  ASSERT_TRUE(hasEndedWithin(4000));
  EXPECT_EQ(ended_, living_.place);
  EXPECT_TRUE(connecting_.expired()) << "the other attempts go on";
}

TEST_F(ConnectingTest, KeepsWaitingForASlowAddress) {
  reach({silent_.place, refusing_.place});
  EXPECT_FALSE(hasEndedWithin(1500));
  // Frees the queue, so that the system's next repeated try gets through. Repeats come at growing
  // intervals, hence the long limit.
  silent_.acceptor.accept();
  ASSERT_TRUE(hasEndedWithin(5000));
  EXPECT_EQ(ended_, silent_.place);
}

TEST_F(ConnectingTest, FailsWhenAllAddressesDo) {
  reach({refusing_.place, refusing_.place});
  ASSERT_TRUE(hasEndedWithin(500));
  EXPECT_EQ(ended_, tcp::endpoint());
}

TEST_F(ConnectingTest, EndsSilentlyWhenCancelled) {
  reach({silent_.place, living_.place});
  EXPECT_FALSE(hasEndedWithin(100));
  connecting_.lock()->cancel();
  EXPECT_FALSE(hasEndedWithin(1200));
  EXPECT_TRUE(connecting_.expired());
}

}  // namespace
}  // namespace bg
