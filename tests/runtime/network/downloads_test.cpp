/*
 * Checks how downloads that may queue share a limited number of places, and which one starts when
 * a place is free. The server holds every request to "/held" until the test answers it, and
 * asked() lists the numbers that have newly arrived, in order of arrival. Indices into held
 * therefore follow the order of arrival, not the numbers of the downloads.
 */
#include "tests/runtime/network/echo.h"

#include <gmock/gmock.h>

namespace bg {
namespace {

using testing::ElementsAre;

/// The server answers these downloads when the test says so.
class DownloadsTest : public EchoTest {
 protected:
  Ref<HttpCall> download(int number, std::int64_t timeout = 120'000) {
    return HttpRequest{.url = "http://host/held",
                       .query = {{"number", number}},
                       .timeout = timeout,
                       .mayQueue = true}
        .send({listener_, &Listener::done});
  }
  /// The numbers that the server has been asked for since the last call.
  std::vector<std::string> asked() {
    clock().wind(10);
    std::vector<std::string> numbers;
    for (; seen_ < echo_->held.size(); ++seen_) {
      numbers.emplace_back(echo_->held[seen_]->query()["number"].as<Text>());
    }
    return numbers;
  }

  Ref<Listener> listener_ = make<Listener>();
  std::size_t seen_ = 0;
};

TEST_F(DownloadsTest, LeaveRoomForCallsAndStartTheLatestFirst) {
  for (int i = 1; i <= 9; ++i) download(i);
  const auto cancelled = download(10);
  EXPECT_THAT(asked(), ElementsAre("1", "2", "3", "4"));
  HttpRequest{"http://host/call"}.send({listener_, &Listener::done});
  clock().wind(10);
  EXPECT_THAT(listener_->heard, ElementsAre("200 GET /call    "));

  cancelled->cancel();
  // This is download 3. Number 10 has been cancelled, so the latest one waiting is 9.
  echo_->held[2]->answer({});
  EXPECT_THAT(asked(), ElementsAre("9"));
  // The fifth to arrive was download 9.
  echo_->held[4]->answer({});
  EXPECT_THAT(asked(), ElementsAre("8"));

  world().network().setOnline(false);
  clock().wind(10);
  // Of the nine, 3 and 9 have been answered. The running 1, 2, 4 and 8 fail, and so do the waiting
  // 5, 6 and 7.
  EXPECT_EQ(listener_->failures, 7);
  world().network().setOnline(true);
  for (int i = 11; i <= 15; ++i) download(i);
  EXPECT_THAT(asked(), ElementsAre("11", "12", "13", "14"));
}  // the world ends while one waits

TEST_F(DownloadsTest, WaitSomeSecondsForDeadOnesAtMost) {
  for (int i = 1; i <= 4; ++i) download(i);
  download(5, /*timeout=*/1000);
  EXPECT_EQ(asked().size(), 4u);
  clock().wind(4500);
  // The first four give up their places long before their timeout of 120 seconds. Had the fifth's
  // 1000 ms run since it was sent, it would have failed by now.
  EXPECT_THAT(asked(), ElementsAre("5")) << "its own time begins when it starts";
  echo_->held[4]->answer({});
  clock().wind(10);
  EXPECT_EQ(listener_->heard.size(), 1u);
  EXPECT_EQ(listener_->failures, 0);
}

}  // namespace
}  // namespace bg
