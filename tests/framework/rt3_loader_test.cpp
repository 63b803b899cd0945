/*
 * Tests loading of texts, pictures and XML over HTTP, with retries, caching and pausing. The Loads
 * fixture runs a local server that answers from a queue and notes each request, while the handlers
 * from noted() collect the results. Time is wound by hand, so the waits between tries take no real
 * time. The last test swaps the server for a network that never finishes, which a real one could
 * not show on demand.
 */
#include "framework/loading/rt3_loader.h"

#include "framework/loading/load_base64_text.h"
#include "runtime/data/bytes.h"
#include "runtime/display/clip.h"
#include "runtime/display/pixels.h"
#include "runtime/formats/base64.h"
#include "runtime/formats/xml.h"
#include "runtime/network/server.h"
#include "tests/support/report_test.h"

#include <gmock/gmock.h>

#include <deque>

namespace bg {
namespace {

using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::MatchesRegex;
using ::testing::Not;

class Loads : public ReportTest {
 protected:
  Loads() {
    // The server is a member and already open when this body runs, so its port is known here.
    RT3_Loader::settings->domainURL =
        "http://localhost:" + std::to_string(server_->port()) + "/app/";
  }

  /// Records a load's result: "text:..." or the type of its failure.
  RT3_Loader::Handlers noted() {
    // Adds a picture entry for a text load too, so pictures and successful loads stay in step.
    const RT3_Loader::Handler success{owner_, [this](const LoadEvent& event) {
                                        heard.push_back("text:" + event.text());
                                        pictures.push_back(event.picture);
                                      }};
    const RT3_Loader::Handler failure{
        owner_, [this](const LoadEvent& event) { heard.push_back(event.type); }};
    return {success, failure, {}};
  }

  std::deque<Text> answers;  // one for each request that comes; then 404
  std::vector<std::string> asked;
  std::vector<std::string> heard;
  std::vector<Ref<DisplayObject>> pictures;

 private:
  void answer(const Ref<HttpExchange>& exchange) {
    std::string address = exchange->path();
    // Only the names of the parameters are noted, a "+" marking those from the form, so the
    // expectations do not depend on values such as that of preventCache.
    for (const auto& [name, value] : exchange->query()) address += " " + name;
    for (const auto& [name, value] : exchange->form()) address += " +" + name;
    asked.push_back(address);
    if (answers.empty()) return exchange->answer(HttpBody::text("not found"), 404);
    exchange->answer(HttpBody::text(answers.front()));
    answers.pop_front();
  }

  // Must be declared before the server, whose handler is bound to it.
  const Ref<EventDispatcher> owner_ = make<EventDispatcher>();
  const Ref<HttpServer> server_ =
      HttpServer::open({owner_, [this](const Ref<HttpExchange>& exchange) { answer(exchange); }});
};

TEST_F(Loads, AreTriedThreeTimes) {
  // The loader does not accept the two answers of three characters and tries again; the one of
  // four succeeds.
  answers = {"123", "123", "1234"};
  RT3_Loader::sendToURL({{"a", 1}}, "POST", "/state", noted());
  // The tries start at about 0, 3000 and 6000 ms, so 5900 falls just before the third.
  clock().wind(5900);
  EXPECT_EQ(asked.size(), 2u) << "each retry waits for three seconds";
  clock().wind(1000);
  EXPECT_THAT(heard, ElementsAre("text:1234"));
  EXPECT_THAT(asked, ElementsAre("/state +a", "/state preventCache +a", "/state preventCache +a"));

  RT3_Loader::sendToURL({{"a", 1}}, "GET", "state", noted());
  clock().wind(10000);
  // The queue is empty now, so three answers of 404 follow before the failure is passed on once.
  EXPECT_THAT(heard, ElementsAre("text:1234", "ioError"));
  EXPECT_EQ(asked[3], "/app/state a");
  EXPECT_EQ(asked.size(), 6u);
  EXPECT_THAT(StaticFunctions::getTraces(), Not(HasSubstr("not found")));

  // Without a failure handler the error is not swallowed but reported as critical, with its
  // address.
  RT3_Loader::sendToURL({}, "GET", "state", {});
  clock().wind(10000);
  EXPECT_THAT(expectReport(), MatchesRegex("\\[Throw\\] critical IOErrorEvent.*status 404.*"
                                           ", url=http://localhost:[0-9]+/app/state"));
}

TEST_F(Loads, OfOnePictureAreOneDownload) {
  const Text png = std::string(charsOf(make<Pixels>(2, 2)->toPng()));
  answers = {png};
  RT3_Loader::loadImage("a.png", noted());
  // The second call comes while the first download is still under way and joins it. The third,
  // after the download, is served at once from the cache. Each caller gets a display object of its
  // own, since one object could not stand in several places.
  RT3_Loader::loadImage("a.png", noted());
  clock().wind(1000);
  RT3_Loader::loadImage("a.png", noted());
  ASSERT_EQ(pictures.size(), 3u);
  EXPECT_EQ(asked.size(), 1u);
  EXPECT_NE(pictures[0], pictures[1]);
  EXPECT_NE(pictures[1], pictures[2]);

  RT3_Loader::loadImage("lost.png", noted());
  // Long enough for all three tries, so that the failure is final and remembered.
  clock().wind(10000);
  const std::size_t before = asked.size();
  RT3_Loader::loadImage("lost.png", noted());
  EXPECT_EQ(asked.size(), before) << "a failure stays";
  EXPECT_EQ(heard.back(), "ioError");
  // Three pictures and two failures. The failed address also counts among the two cached images.
  EXPECT_EQ(heard.size(), 5u);
  EXPECT_THAT(StaticFunctions::getTraces(), HasSubstr("2 images cached:"));
}

TEST_F(Loads, OfPicturesWaitForThePauseToEnd) {
  // The second answer arrives properly but is not an image, so the failure comes from decoding it.
  answers = {std::string(charsOf(make<Pixels>(1, 1)->toPng())), "no picture"};
  RT3_Loader::cacheImage("known.png");
  clock().wind(1000);
  RT3_Loader::enterPause();
  // Pauses are not counted: a single exitPause() below ends both.
  RT3_Loader::enterPause();
  RT3_Loader::loadImage("broken.png", noted());
  RT3_Loader::loadImage("known.png", noted());
  clock().wind(1000);
  // During the pause the cached picture is still delivered, while the unknown one is not even
  // requested.
  EXPECT_EQ(pictures.size(), 1u);
  EXPECT_EQ(asked.size(), 1u);
  RT3_Loader::exitPause();
  // One second is less than the wait before a retry, so a broken picture fails without being asked
  // for again.
  clock().wind(1000);
  EXPECT_EQ(heard.back(), "ioError") << "what is no picture has failed";
}

TEST_F(Loads, BringArtAsWell) {
  // The answer is SVG markup, which becomes a Clip whose child is found by its data-name.
  answers = {R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9">)"
             R"(<rect data-name="box" width="9" height="9"/></svg>)"};
  RT3_Loader::loadImage("gift.vxf", noted());
  clock().wind(1000);
  ASSERT_EQ(pictures.size(), 1u);
  EXPECT_TRUE(pictures[0].as<Clip>()->child("box"));
}

TEST_F(Loads, GoThroughBase64WhenTheTextIsBroken) {
  const auto owner = make<EventDispatcher>();
  std::vector<Value> results;
  const LoadBase64Text::Listener listener{owner,
                                          [&](const Value& value) { results.push_back(value); }};
  // Served in order to three loads. The first XML is cut off, so the loader asks a second address
  // for the same file, which sends it as base64 behind a "BASE64" mark. The variables take one
  // answer. In the last load the fallback lacks the mark as well, and the listener receives null.
  answers = {"<half", "BASE64" + base64Text(bytesOf("<a>\u05D0</a>")), "a=1&b=x%20y", "<half",
             "none"};
  make<LoadBase64Text>("config.xml", true, listener);
  clock().wind(1000);
  General::loadURLVariables("variables", listener);
  clock().wind(1000);
  make<LoadBase64Text>("config.xml", true, listener);
  clock().wind(1000);
  ASSERT_EQ(results.size(), 3u);
  EXPECT_EQ(results[0].as<Ref<XML>>()->simpleContent(), "\u05D0");
  EXPECT_EQ(results[1], (Value(Dict{{"a", "1"}, {"b", "x y"}})));
  EXPECT_TRUE(results[2].isNull());
  EXPECT_EQ(asked[1], "/app//shared/config/configXMLBase64.asp url");
}

TEST_F(Loads, FindTheirAddress) {
  RT3_Loader::settings->domainURL = "https://host/app/";
  // A leading slash starts from the host, a plain name continues the domain's path, and a full
  // address is left alone. With no domain set, "/x" has nothing to start from and throws.
  EXPECT_EQ(RT3_Loader::getURL("/x"), "https://host/x");
  EXPECT_EQ(RT3_Loader::getURL("x"), "https://host/app/x");
  EXPECT_EQ(RT3_Loader::getURL("http://other/x"), "http://other/x");
  RT3_Loader::settings->domainURL = "";
  EXPECT_THROW(RT3_Loader::getURL("/x"), Error);
  EXPECT_THROW(RT3_Loader::loadImage("", {}), Error);
}

/// Begins each answer and never ends it.
class SlowNetwork final : public Network {
 public:
  std::unique_ptr<Transfer> fetch(const HttpRequest&, Transfer::Events events) override {
    ++requests;
    World& world = World::current();
    // The bytes arrive only after fetch has returned, once the caller holds its transfer. No event
    // for the end ever follows.
    world.clock().wakeAt(0, world, [events] { events.arrived(bytesOf("12345")); });
    return std::make_unique<Transfer>();
  }
  std::shared_ptr<Link> connect(const Text&, const HttpHeaders&) override { return nullptr; }
  std::unique_ptr<Port> accept(std::int32_t, Protocol, LinkHandler) override { return nullptr; }
  std::unique_ptr<Port> acceptHttp(std::int32_t, HttpHandler) override { return nullptr; }
  int requests = 0;
};

TEST(Load, ThatStallsIsTriedAnew) {
  SlowNetwork network;
  HandClock clock;
  // Declared after the clock and the network it uses, so it is destroyed before them.
  World world({clock, &network});
  world.run([&] {
    const auto owner = make<EventDispatcher>();
    std::string heard;
    RT3_Loader::sendToURL({}, "GET", "http://localhost/",
                          {{}, {owner, [&](const LoadEvent& event) { heard = event.type; }}, {}});
    // A try is given up after 30000 ms without progress, and the next one starts 3000 ms later.
    // The tries thus begin at about 0, 33000 and 66000, and the last one stalls at 96000, within
    // the 103000 wound in total.
    clock.wind(29999);
    EXPECT_EQ(network.requests, 1);
    clock.wind(1 + 3000);
    EXPECT_EQ(network.requests, 2);
    clock.wind(70000);
    EXPECT_EQ(network.requests, 3);
    EXPECT_EQ(heard, LoadEvent::STALLED);
  });
}

}  // namespace
}  // namespace bg
