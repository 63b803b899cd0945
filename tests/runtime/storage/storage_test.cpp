/*
 * Checks stores of values, secrets and folders of files, mostly against a temporary folder.
 * Several tests look at the files directly or overwrite them, to see what lies on disk and how the
 * same Storage copes with it. Reading a damaged store reports an error, which expectError()
 * collects, and gives null, while a failed write throws.
 */
#include "runtime/storage/storage.h"

#include "runtime/data/bytes.h"
#include "tests/support/temp_folder.h"
#include "tests/support/world_test.h"

#include <sys/stat.h>

#include <filesystem>
#include <fstream>
#include <iterator>

namespace bg {
namespace {

namespace fs = std::filesystem;

class StorageTest : public WorldTest {
 protected:
  const fs::path& folder() const { return folder_.path; }
  std::string fileText(const char* name) const {
    std::ifstream file(folder() / name, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
  }

 private:
  const TempFolder folder_;
};

TEST_F(StorageTest, GivesBackWhatAnEarlierRunWrote) {
  const Value log = List<Value>{Dict{{"id", 0}, {"action", "Start"}}, Dict{{"id", 1}}};
  {
    // The inner scope ends this Storage, so the values read below must come from disk.
    Storage storage(folder());
    storage.store("game").write("7_muteSfx", true);
    storage.store("game").write("crash_log", log);
    storage.store("game").write("poll", 1.5e12);
    storage.secrets().write("token", "s3cret");
  }
  Storage storage(folder());
  EXPECT_EQ(storage.store("game").read("7_muteSfx"), Value(true));
  EXPECT_EQ(storage.store("game").read("crash_log"), log);
  EXPECT_EQ(storage.store("game").read("poll"), Value(1.5e12));
  EXPECT_TRUE(storage.store("other").read("poll").isNull());
  EXPECT_EQ(storage.secrets().read("token"), Value("s3cret"));

  // Writing null makes the key read as if it had not been written.
  storage.store("game").write("crash_log", nullptr);
  EXPECT_TRUE(storage.store("game").read("crash_log").isNull());
}

TEST_F(StorageTest, LetsNobodyElseReadSecrets) {
  Storage storage(folder());
  storage.secrets().write("token", "s3cret");
  // The secret must not stand in the file as plain text, and the key file may be read and written
  // by its owner alone.
  EXPECT_EQ(fileText("secrets/values").find("s3cret"), std::string::npos);
  struct stat key {};
  ASSERT_EQ(::stat((folder() / "secrets/key").c_str(), &key), 0);
  EXPECT_EQ(key.st_mode & 0777, 0600u);
}

TEST_F(StorageTest, KeepsADamagedStoreAsideAndBeginsAnew) {
  Storage storage(folder());
  storage.store("game").write("a", 1);
  storage.secrets().write("token", "s3cret");
  // Empty, cut off, a list, null, and bytes that are not UTF-8: a store has to be a whole JSON
  // object.
  for (const char* broken : {"", "{\"a\": 1", "[1]", "null", "\xFF\xFE"}) {
    // Changes the file behind an open Storage, which must notice this at the next read.
    std::ofstream(folder() / "stores/game") << broken;
    std::ofstream(folder() / "secrets/values") << broken;
    EXPECT_TRUE(storage.store("game").read("a").isNull());
    EXPECT_THAT(expectError(), testing::HasSubstr("game"));
    // The damaged text is kept unchanged, and each round replaces the copy of the round before.
    EXPECT_EQ(fileText("stores/game.damaged"), broken);
    EXPECT_TRUE(storage.secrets().read("token").isNull());
    EXPECT_THAT(expectError(), testing::HasSubstr("values"));

    // The store has to be usable at once after the damage.
    storage.store("game").write("a", 2);
    EXPECT_EQ(storage.store("game").read("a"), Value(2));
  }
  // Sets a length of 1 TiB without writing the data, so the size must be checked before the file
  // is read into memory.
  fs::resize_file(folder() / "stores/game", 1ULL << 40);
  EXPECT_TRUE(storage.store("game").read("a").isNull());
  EXPECT_THAT(expectError(), testing::HasSubstr("too large"));
}

TEST_F(StorageTest, FailsLoudlyWhereItCannotWrite) {
  std::ofstream(folder() / "file") << "in the way";
  // A plain file stands where the folder should be: reading finds nothing, but a lost write must
  // not pass unnoticed.
  Storage storage(folder() / "file");
  EXPECT_TRUE(storage.store("game").read("a").isNull());
  EXPECT_THROW(storage.store("game").write("a", 1), Error);
}

TEST_F(StorageTest, KeepsFilesInItsFolders) {
  Storage disk(folder());
  Storage memory{fs::path()};
  // The storage with an empty path has to behave just like the one on disk.
  for (Storage* storage : {&disk, &memory}) {
    Folder& cache = storage->cache();
    cache.write("assets/board.png", bytesOf("picture"));
    cache.write("assets/board.png", bytesOf("newer"));
    cache.write("assets.json", bytesOf(""));
    EXPECT_EQ(charsOf(cache.read("assets/board.png")), "newer");
    // An empty file is still a file and differs from a missing one, which reads as null.
    EXPECT_FALSE(cache.read("assets.json").isNull());
    EXPECT_TRUE(storage->files().read("assets.json").isNull());
    cache.remove("assets");
    // Removing what is already gone is no error, and "assets.json" stays although its name begins
    // alike.
    cache.remove("assets");
    EXPECT_TRUE(cache.read("assets/board.png").isNull());
    EXPECT_FALSE(cache.read("assets.json").isNull());
    EXPECT_GT(storage->freeSpace(), 0);
    // Names that are absolute, climb with "..", or do not end in a file name are refused for
    // reading as well as for writing.
    for (const char* name : {"", ".", "..", "../x", "a/../../x", "/etc/x", "a/", "a/."}) {
      EXPECT_THROW(cache.write(name, bytesOf("x")), Error) << name;
      EXPECT_THROW(cache.read(name), Error) << name;
    }
  }
}

TEST_F(StorageTest, IsOneForEachWorld) {
  // Shares the clock with the first world but not its stored values.
  World other({clock()});
  world().storage().store("game").write("a", 1);
  EXPECT_EQ(world().storage().store("game").read("a"), Value(1));
  EXPECT_TRUE(other.storage().store("game").read("a").isNull());
}

}  // namespace
}  // namespace bg
