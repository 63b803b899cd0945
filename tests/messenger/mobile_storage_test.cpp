/*
 * Checks the storage that keeps downloaded pictures and sounds on the device between starts. Files
 * lie in a cache folder, and an index in assets.json maps each URL to its file and holds the total
 * size. A new storage object on the same folder stands for a new start: it knows only what
 * writeInfo has stored, so changes after the last writeInfo are lost as in a power cut. The last
 * test repeats this with a real clock, loop and network.
 */
#include "messenger/mobile_storage.h"

#include "app/loaders/x_loader.h"
#include "app/services/factory.h"
#include "app/sounds/sound_manager.h"
#include "runtime/display/pixels.h"
#include "runtime/formats/json.h"
#include "runtime/network/real_network.h"
#include "runtime/storage/art_folder.h"
#include "runtime/storage/storage.h"
#include "runtime/world/loop.h"
#include "tests/support/temp_folder.h"
#include "tests/support/web_files.h"
#include "tests/support/world_test.h"

#include <gmock/gmock.h>

namespace bg {
namespace {

using namespace std::string_view_literals;

class StorageFactory : public OfflineFactory {
 public:
  Ref<IStorage> getStorage() override { return MobileStorage::getInstance(); }
};

class DownloadCache : public WorldTest {
 protected:
  Folder& folder() { return world().storage().cache(); }
  /// The index that would be stored if the app went to the background now.
  Value index() {
    storage_->writeInfo();
    const Bytes file = folder().read("assets.json");
    // The JSON text follows two bytes that state its length.
    return parseJson(charsOf(file).substr(2));
  }
  /// Initialises the storage as a new start would.
  void start() {
    // Nothing is saved first, so a test that wants its latest changes in the index calls index()
    // or writeInfo() before this.
    storage_ = make<MobileStorage>();
    storage_->init();
  }

  Ref<MobileStorage> storage_ = make<MobileStorage>();
  const Bytes file_ = bytesOf("picture");
};

TEST_F(DownloadCache, KeepsFilesForTheNextStart) {
  // Before init() a write is ignored, and init() does not make up for it.
  storage_->write("http://a/early.png", file_);
  EXPECT_FALSE(storage_->has("http://a/early.png"));
  storage_->init();
  EXPECT_FALSE(storage_->has("http://a/early.png"));

  // Three of the names are alike. Each file holds its own URL, so reading them back shows that
  // none has overwritten another.
  const std::vector<Text> kept = {"http://a/x/board.png?v=3", "http://a/board.hd.png",
                                  "http://a/y/board.png", "http://a/hat.vxf"};
  for (const Text& url : kept) storage_->write(url, bytesOf(url));
  // Neither a .json file nor a name that merely ends in "png" without a dot is kept.
  storage_->write("http://a/data.json", file_);
  storage_->write("http://a/png", file_);
  EXPECT_EQ(index()["files"].as<Dict>().size(), kept.size());
  EXPECT_EQ(index()["v"], "1");
  // The query is no part of the file name.
  EXPECT_EQ(index()["files"][kept[0]], "assets/board.png");
  EXPECT_EQ(charsOf(folder().read("assets/board.png")), kept[0]);

  start();
  for (const Text& url : kept) EXPECT_EQ(charsOf(storage_->read(url)), url);
}

TEST_F(DownloadCache, DropsDamagedFiles) {
  start();
  storage_->write("http://a/a.png", file_);
  storage_->write("http://a/b.png", file_);
  // The index still lists the file, so reading has to notice that it is gone. A later write must
  // then work as for a new URL.
  folder().remove("assets/a.png");
  EXPECT_TRUE(storage_->read("http://a/a.png").isNull());
  storage_->write("http://a/a.png", file_);
  folder().write("assets/a.png", bytesOf(""));  // as a power cut can leave it
  EXPECT_TRUE(storage_->read("http://a/a.png").isNull());
  storage_->write("http://a/a.png", file_);
  EXPECT_FALSE(storage_->read("http://a/a.png").isNull());
  storage_->remove("http://a/b.png");
  EXPECT_EQ(index()["files"].as<Dict>().size(), 1u);

  // In turn: an empty file, half a length, a length of 4 before 2 bytes, an object without
  // members, and text that is not JSON. The sv suffix keeps the zero bytes, at which a plain C
  // string would end.
  for (const std::string_view broken : {""sv, "\0"sv, "\0\4{}"sv, "\0\2{}"sv, "\0\2no"sv}) {
    folder().write("assets.json", bytesOf(broken));
    start();
    EXPECT_FALSE(storage_->has("http://a/a.png"));
    storage_->write("http://a/a.png", file_);
    EXPECT_TRUE(storage_->has("http://a/a.png"));
  }
}

TEST_F(DownloadCache, ShowsNoOtherPictureAfterAPowerCut) {
  start();
  // The stored index maps this URL to a file, while the other hat comes later and is not in it.
  // Had the second picture taken over the first one's file name, the old index would now show it
  // under the wrong URL.
  storage_->write("http://a/x/hat.png", file_);
  storage_->writeInfo();
  storage_->remove("http://a/x/hat.png");
  storage_->write("http://a/y/hat.png", bytesOf("another"));
  start();
  EXPECT_TRUE(storage_->read("http://a/x/hat.png").isNull());
}

TEST_F(DownloadCache, IsBounded) {
  // 0x48 is the length of the JSON, 72 bytes. No old.png exists in the folder, so has() answers
  // from the index alone.
  folder().write("assets.json", bytesOf("\0\x48"
                                        R"({"v":"1","size":199999993,)"
                                        R"("files":{"http://a/old.png":"assets/old.png"}})"sv));
  start();
  EXPECT_TRUE(storage_->has("http://a/old.png"));
  // Seven more bytes make exactly 200,000,000, which still fits.
  storage_->write("http://a/a.png", file_);
  EXPECT_TRUE(storage_->has("http://a/old.png"));
  // Another seven would exceed the limit, so the whole cache is emptied first, a.png included, and
  // only this file remains.
  storage_->write("http://a/b.png", file_);
  EXPECT_FALSE(storage_->has("http://a/old.png"));
  EXPECT_EQ(index()["size"], 7);
  EXPECT_EQ(index()["files"].as<Dict>().size(), 1u);

  // One byte below 200,000,000 of free space, nothing more is stored.
  world().storage().setFreeSpace(199'999'999);
  storage_->write("http://a/c.png", file_);
  EXPECT_FALSE(storage_->has("http://a/c.png"));
}

TEST_F(DownloadCache, DropsTheOldestWhenItsIndexIsFull) {
  start();
  const auto url = [](int i) {
    // A URL has at least 214 characters, so 200 of them take 42,800 bytes or more before their
    // file paths are added. The two-byte length of the index can state no more than 65,535.
    return Text("http://a/" + std::string(200, 'x') + std::to_string(i) + ".png");
  };
  for (int i = 0; i < 200; ++i) storage_->write(url(i), file_);
  storage_->writeInfo();
  start();
  EXPECT_FALSE(storage_->has(url(0)));
  EXPECT_TRUE(storage_->has(url(199)));
}

TEST_F(DownloadCache, KeepsSoundsThatWereLoadedToBePlayed) {
  // The sound manager gets its storage from the factory, so the test has to look at that shared
  // instance and not at the fixture's own.
  Factory::create(make<StorageFactory>());
  storage_ = MobileStorage::getInstance();
  storage_->init();
  const auto web = make<WebFiles>();
  const Bytes click = DiskFolder(artFolder()).read("sounds/bg_mouse_click.ogg");
  // The sound is OGG data under an .mp3 name and is kept. The page arrives just as well, but is no
  // sound and must not fill the cache.
  web->files = {{"/click.mp3", click}, {"/page.mp3", bytesOf("<html>Not found</html>")}};
  for (const char* name : {"/click.mp3", "/page.mp3", "/none.mp3"}) {
    SoundManager::instance()->loadSoundSfx(web->url(name), name);
  }
  clock().wind(1000);
  EXPECT_EQ(web->asked.size(), 3u);
  EXPECT_EQ(charsOf(storage_->read(web->url("/click.mp3"))), charsOf(click));
  EXPECT_EQ(index()["files"].as<Dict>().size(), 1u);
}

/// Serves over the loopback what it then loads from there.
TEST(DownloadedArt, IsOnTheDeviceAtTheNextStart) {
  const TempFolder device;
  // Outlives both rounds: the second loads the URL of the first round's server, which is gone by
  // then, so the picture can only come from the device.
  Text url;
  for (const bool isFirst : {true, false}) {
    SystemClock clock;
    Loop loop(clock);
    RealNetwork network(loop);
    World world({.clock = clock, .network = &network, .files = device.path});
    world.run([&] {
      Factory::create(make<StorageFactory>());
      MobileStorage::getInstance()->init();
      const auto web = make<WebFiles>();
      if (isFirst) {
        url = web->url("/avatar.png");
        web->files["/avatar.png"] = make<Pixels>(3, 2)->toPng();
      }
      const auto loader = make<XLoader>();
      loader->load(url);
      EXPECT_TRUE(loop.runUntil([&] { return static_cast<bool>(loader->content()); }));
      EXPECT_EQ(web->asked.size(), isFirst ? 1u : 0u);
      // Without this the second round would find the file but no index entry for it.
      MobileStorage::getInstance()->writeInfo();
    });
  }
}

}  // namespace
}  // namespace bg
