/*
 * Follows files from a simulated web server through the loaders, the memory cache and the files
 * kept on the device. Each load is checked by its events and by the requests that reached the
 * server, and nothing arrives until the clock is wound. Further tests cover the cache's size limit
 * and plain requests, including closed ones and what they leave in the traces.
 */
#include "app/loaders/cache.h"
#include "app/loaders/my_url_loader.h"
#include "app/loaders/x_loader.h"
#include "framework/logs/logger.h"
#include "runtime/display/clip.h"
#include "runtime/display/pixels.h"
#include "tests/support/kept_files.h"
#include "tests/support/web_files.h"
#include "tests/support/world_test.h"

#include <gmock/gmock.h>

namespace bg {
namespace {

using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::Not;

class RemoteArt : public WorldTest {
 protected:
  RemoteArt() {
    // The first factory stays in force, so this one is created before a test can trigger another.
    Factory::create(factory_);
    for (const char* type : {XLoader::COMPLETE, XLoader::ERROR}) {
      loader_->listen(type, {web_, [this](const Event& event) { heard_ += event.type() + " "; }});
    }
  }

  /// The events of a load, followed by the requests that it made.
  std::string load(const Text& url) {
    heard_.clear();
    web_->asked.clear();
    loader_->load(url);
    // Even a picture that is already cached must be announced later, so that callers can rely on
    // the same order in either case.
    EXPECT_EQ(heard_, "") << "before the call returned";
    clock().wind(1000);
    for (const std::string& address : web_->asked) heard_ += address + " ";
    return heard_;
  }

  const Ref<WebFiles> web_ = make<WebFiles>();
  const Ref<KeepingFactory> factory_ = make<KeepingFactory>();
  // Refers into factory_ and must therefore be declared after it.
  std::map<Text, Bytes>& kept_ = factory_->kept->files;
  const Ref<XLoader> loader_ = make<XLoader>();
  const Bytes picture_ = make<Pixels>(3, 2)->toPng();
  std::string heard_;
};

TEST_F(RemoteArt, ComesOverTheNetworkOnce) {
  const Text url = web_->url("/board.png?v=3");
  web_->files["/board.png"] = picture_;
  EXPECT_EQ(load(url), "complete /board.png v ");
  EXPECT_EQ(loader_->content()->width(), 3);
  // No path follows the event: the second load made no request.
  EXPECT_EQ(load(url), "complete ");
  EXPECT_EQ(Cache::getSize(), 2 * picture_.size());

  // Together with the pictures this goes over the limit and empties the cache. The next load finds
  // the file on the device, makes no request and puts it back.
  Cache::write("full", Bytes(std::vector<std::uint8_t>(Cache::MAX_SIZE)));
  EXPECT_FALSE(Cache::has(url));
  EXPECT_EQ(load(url), "complete ") << "from the device";
  EXPECT_TRUE(Cache::has(url));

  web_->files["/mascot.vxf"] =
      bytesOf(R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9">)"
              R"(<rect data-name="hat" width="9" height="9"/></svg>)");
  load(web_->url("/mascot.vxf"));
  // The data-name of the drawing's element has become the name of a child.
  EXPECT_TRUE(loader_->content().as<Clip>()->child("hat"));
}

TEST_F(RemoteArt, IsRetriedOnce) {
  const Text url = web_->url("/a.png");
  // The second request carries the extra parameter nocache. An empty file counts as a failure just
  // like a missing one.
  EXPECT_EQ(load(url), "error /a.png /a.png nocache ");
  web_->files["/a.png"] = Bytes::make();
  EXPECT_EQ(load(url), "error /a.png /a.png nocache ");

  const auto repair = [this] { web_->files["/a.png"] = picture_; };
  // Replaces the empty file 3 ms after the start, so the first request still gets it and the retry
  // gets the picture.
  clock().wakeAt(clock().now() + 3, world(), repair);
  EXPECT_EQ(load(url), "complete /a.png /a.png nocache ");
  EXPECT_TRUE(kept_.contains(url));
}

TEST_F(RemoteArt, ReplacesADamagedCacheFile) {
  const Text url = web_->url("/a.png");
  web_->files["/a.png"] = picture_;
  kept_[url] = bytesOf("half a pic");
  // The unreadable file counts as the first attempt, so the only request is the one with nocache,
  // and its answer overwrites the file.
  EXPECT_EQ(load(url), "complete /a.png nocache ");
  EXPECT_EQ(charsOf(kept_[url]), charsOf(picture_));
}

TEST_F(RemoteArt, IsCachedEvenIfTheLoaderIsDropped) {
  web_->files["/a.png"] = web_->files["/b.png"] = web_->files["/c.png"] = picture_;
  // The only reference to this loader is gone at the end of the statement, yet its picture still
  // reaches the cache.
  make<XLoader>()->load(web_->url("/a.png"));
  loader_->load(web_->url("/b.png"));
  loader_->load(web_->url("/c.png"));
  clock().wind(1000);
  // One event for two loads: the second load on the same loader supersedes the first.
  EXPECT_EQ(heard_, "complete ");
  EXPECT_TRUE(Cache::has(web_->url("/a.png")));

  loader_->load(web_->url("/c.png"));
  loader_->close();
  clock().wind(1000);
  EXPECT_EQ(heard_, "complete ");
}

TEST(CacheTest, EmptiesTheCacheBeyondItsLimit) {
  HandClock clock;
  World world({clock});
  world.run([] {
    const Bytes half(std::vector<std::uint8_t>(Cache::MAX_SIZE / 2));
    Cache::write("a", half);
    Cache::write("b", half);
    // Two halves reach the limit exactly and are kept; one more byte goes over it.
    EXPECT_TRUE(Cache::has("a") && Cache::has("b"));
    Cache::write("c", {1});
    // Nothing is spared, not even the entry whose writing caused the overflow.
    EXPECT_FALSE(Cache::has("a") || Cache::has("b") || Cache::has("c"));
    EXPECT_EQ(Cache::getSize(), 0u);
  });
}

class Requests : public WorldTest {
 protected:
  // Keeps the pointer and not a copy, so pass a literal or another text that outlives the request.
  MyURLLoader::Handler noted(const char* as) {
    return {web_, [=, this](const HttpAnswer& answer) { heard_ += as + answer.text() + " "; }};
  }
  const Ref<WebFiles> web_ = make<WebFiles>();
  std::string heard_;
};

TEST_F(Requests, EndIndependently) {
  web_->files["/hub"] = bytesOf("ok");
  // Declared on its own because the callback below closes the loader from within its own answer;
  // it must stay alive until the clock is wound.
  Ref<MyURLLoader> first;
  first = MyURLLoader::load({}, "POST", web_->url("/hub"),
                            {web_, [&](const HttpAnswer&) { first->close(); }});
  MyURLLoader::load({{"connectionToken", "s3cret"}}, "GET", web_->url("/hub?id=s3cret"),
                    noted("got:"), noted("failed:"));
  MyURLLoader::load({}, "GET", web_->url("/none"), noted("got:"), noted("failed:"));
  // Without a failure handler the error passes silently; only the request before it notes
  // "failed:".
  MyURLLoader::load({}, "GET", web_->url("/none"), noted("got:"));
  // Closed before the clock moves, so it never reaches the server: five loads, four requests.
  MyURLLoader::load({}, "GET", web_->url("/hub"), noted("got:"))->close();
  clock().wind(1000);
  EXPECT_EQ(heard_, "got:ok failed:No such file ");
  EXPECT_THAT(web_->asked, ElementsAre("/hub", "/hub id connectionToken", "/none", "/none"));
  // The secret was both in the address and among the parameters, and neither may show up in the
  // traces, although the failed loads are logged with their address.
  EXPECT_THAT(StaticFunctions::getTraces(), Not(HasSubstr("s3cret")));
  EXPECT_THAT(StaticFunctions::getTraces(), HasSubstr("failed to load url="));
}

}  // namespace
}  // namespace bg
