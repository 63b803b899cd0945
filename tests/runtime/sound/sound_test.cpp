/*
 * Checks sounds at three levels: the samples a stream yields, the moments at which playbacks end
 * by the world's clock, and what really reaches an OpenAL device. The sounds are ramps in which a
 * sample's value tells its place, so a test can see from one sample where playing stands.
 * SoundTest winds its clock by hand and gathers the names of ended recordings. SpeakersTest lets
 * OpenAL write into a file behind a symbolic link, which the tests point elsewhere to change the
 * device.
 */
#include "runtime/sound/sound.h"

#include "runtime/data/bytes.h"
#include "runtime/device/device.h"
#include "runtime/network/server.h"
#include "runtime/sound/sound_stream.h"
#include "runtime/world/loop.h"
#include "tests/support/temp_folder.h"
#include "tests/support/world_test.h"

#include <SDL2/SDL_events.h>

#include <chrono>
#include <cstdlib>
#include <fstream>
#include <thread>

namespace bg {
namespace {

// Gives the lowest bytes first: 1000 in two bytes is E8 03. Higher bytes that do not fit are cut
// off.
std::string littleEndian(std::uint32_t number, int size) {
  std::string bytes;
  for (int i = 0; i < size; ++i) bytes.push_back(static_cast<char>(number >> (8 * i) & 0xFF));
  return bytes;
}

/// A WAV file of one channel with 1000 samples a second, each higher than the last.
Bytes ramp(std::uint32_t milliseconds, std::uint32_t step = 32) {
  std::string samples;
  // The product has to stay below 32768 to remain a positive 16-bit sample; 500 ms at step 32 end
  // at 499 * 32 = 15968.
  for (std::uint32_t i = 0; i < milliseconds; ++i) samples += littleEndian(i * step, 2);
  // Uncompressed samples, one channel, 1000 samples and so 2000 bytes a second, 2 bytes and 16
  // bits a sample.
  const std::string format = littleEndian(1, 2) + littleEndian(1, 2) + littleEndian(1000, 4) +
                             littleEndian(2000, 4) + littleEndian(2, 2) + littleEndian(16, 2);
  const std::string body = "WAVEfmt " + littleEndian(16, 4) + format + "data" +
                           littleEndian(2 * milliseconds, 4) + samples;
  return bytesOf("RIFF" + littleEndian(static_cast<std::uint32_t>(body.size()), 4) + body);
}

TEST(SoundStream, RepeatsFromItsStart) {
  // Starts at 400 of 500 ms and repeats twice, which makes three passes of 100 ms. Each pass
  // begins at 400 again, not at 0.
  SoundStream stream(ramp(500), "ramp", 400, 2);
  EXPECT_EQ(stream.milliseconds(), 300);
  const auto first = stream.read(250);
  ASSERT_EQ(first.size(), 250u);
  const auto at = [](int sample) { return static_cast<float>(sample) * 32 / 32768; };
  EXPECT_EQ(first[0], at(400));
  EXPECT_EQ(first[99], at(499));
  EXPECT_EQ(first[100], at(400));
  EXPECT_EQ(stream.read(250).size(), 50u);
  EXPECT_TRUE(stream.read(250).empty());
  // A start behind the end leaves nothing to repeat.
  EXPECT_TRUE(SoundStream(ramp(500), "ramp", 900, 5).read(250).empty());

  const auto samplesAfter = [](std::int64_t skipped) {
    SoundStream later(ramp(500), "ramp", 400, 2);
    later.skip(skipped);
    return later.read(500);
  };
  // 130 skipped samples are one pass of 100 and 30 of the next, so 170 of the 300 remain and the
  // first is number 430.
  ASSERT_EQ(samplesAfter(130).size(), 170u);
  EXPECT_EQ(samplesAfter(130)[0], at(430));
  EXPECT_TRUE(samplesAfter(301).empty()) << "it is over";
}

class SoundTest : public WorldTest {
 protected:
  Ref<Playback> play(const Ref<Recording>& recording, Playback::Wishes wishes = {}) {
    const auto playback = world().sound().play(recording, wishes);
    // The listener is added after play() has returned, so even an empty sound must not report its
    // end before that.
    playback->listen(Playback::COMPLETE,
                     {playback, [this, recording] { ended += recording->name(); }});
    return playback;
  }
  std::string ended;
};

TEST_F(SoundTest, EndsByTheClockOfTheWorld) {
  // One repeat means two passes, so this ends at 600 ms.
  play(make<Recording>("a", ramp(300)), {.repeats = 1});
  // Starting at 100 leaves 300 ms; the volume has no part in it.
  play(make<Recording>("b", ramp(400)), {.volume = 3, .start = 100});
  // A stopped sound does not report an end.
  play(make<Recording>("c", ramp(100)))->stop();
  // About 2^31 passes of 500 ms outlast the 100,000,000 ms wound below, and their total does not
  // fit into 32 bits.
  play(make<Recording>("d", ramp(500)), {.repeats = 2147483647});
  play(make<Recording>("e", ramp(0)));
  EXPECT_EQ(ended, "");
  clock().wind(299);
  EXPECT_EQ(ended, "e");
  clock().wind(1);
  EXPECT_EQ(ended, "eb");
  clock().wind(100'000'000);
  EXPECT_EQ(ended, "eba");
}

TEST_F(SoundTest, PlaysAnAddressAsSoonAsItArrives) {
  HttpBody answer{ramp(300)};
  int asked = 0;
  const auto owner = make<EventDispatcher>();
  const auto server = HttpServer::open({owner, [&](const Ref<HttpExchange>& exchange) {
                                          // Refuses the first request and answers later ones. The
                                          // body is captured by reference, so a later change to it
                                          // shows in the next answer.
                                          exchange->answer(answer, ++asked == 1 ? 503 : 200);
                                        }});
  const auto url = "http://localhost:" + std::to_string(server->port()) + "/a";
  const auto recording = Recording::ofAddress(url);
  // A failed download still ends the playback, so nobody waits for it forever, and leaves no file
  // behind.
  play(recording);
  EXPECT_TRUE(clock().windUntil([&] { return ended == url; }));
  EXPECT_TRUE(recording->file().isNull());

  ended.clear();
  // The earlier failure is not final: playing asks again. Both playbacks share that one request,
  // which is why asked ends at 2, and stopping the first does not stop the second.
  play(recording)->stop();
  play(recording);
  EXPECT_TRUE(clock().windUntil([&] { return !recording->file().isNull(); }));
  // The 300 ms count from the arrival of the file, not from the call to play().
  clock().wind(299);
  EXPECT_EQ(ended, "");
  clock().wind(1);
  EXPECT_EQ(ended, url);
  EXPECT_EQ(asked, 2);

  answer.bytes = bytesOf("no sound");
  ended.clear();
  play(Recording::ofAddress(url));
  EXPECT_TRUE(clock().windUntil([&] { return ended == url; })) << "as one that never arrives";
}

TEST_F(SoundTest, NamesWhatItCannotPlay) {
  // Nothing at all, a header that breaks off, and bytes that are no sound.
  for (const Bytes& broken : {Bytes::make(), bytesOf("RIFF"), bytesOf(std::string(5000, 'x'))}) {
    try {
      world().sound().play(make<Recording>("dice", broken));
      ADD_FAILURE() << "played";
    } catch (const Error& error) {
      EXPECT_THAT(error.message(), testing::HasSubstr("dice"));
    }
  }
}

/// Plays into a file through OpenAL's wave driver, which loses its device when it cannot write.
class SpeakersTest : public testing::Test {
 protected:
  /// OpenAL reads its settings once.
  static void SetUpTestSuite() {
    // Static, so that the settings and the link stay in place for each test of the suite.
    static const TempFolder folder;
    device_ = folder.path / "device";
    const std::string settings = folder.path / "openal.conf";
    std::ofstream(settings) << "[wave]\nfile = " << device_.string() << "\n";
    ::setenv("ALSOFT_CONF", settings.c_str(), 1);
    ::setenv("ALSOFT_DRIVERS", "wave", 1);
    ::setenv("ALSOFT_LOGLEVEL", "0", 1);
  }
  /// The device that opens from now on.
  static void plugIn(const std::filesystem::path& file) {
    // OpenAL keeps the same path in its settings; replacing the link changes what an opening of
    // that path leads to.
    std::filesystem::remove(device_);
    std::filesystem::create_symlink(file, device_);
  }
  /// A world opens its device on another thread.
  static void openSound(const std::filesystem::path& device) {
    World::current().sound();
    const auto isOpen = [&] {
      std::error_code closed;
      for (const auto& file : std::filesystem::directory_iterator("/proc/self/fd")) {
        // A descriptor may be closed between listing and reading it, so the error is taken as a
        // value instead of being thrown.
        if (read_symlink(file, closed) == device) return true;
      }
      return false;
    };
    bool opened = false;
    for (int i = 0; i < 100 && !opened; ++i) {
      opened = isOpen();
      // Also sleeps once after the file was found, which gives the other thread time to finish
      // opening.
      std::this_thread::sleep_for(std::chrono::milliseconds(50));
    }
  }
  /// Lets time pass until the file holds a sound, and returns its first sample.
  static double firstHeard(HandClock& clock, const std::filesystem::path& heard) {
    float sample = 0;
    // Each round moves the world by 100 ms and gives the writing thread 20 ms of real time. After
    // 250 rounds, 25 s by the clock, it gives up and returns 0.
    for (int i = 0; i < 250 && sample == 0; ++i) {
      clock.wind(100);
      std::this_thread::sleep_for(std::chrono::milliseconds(20));
      std::ifstream file(heard, std::ios::binary);
      file.seekg(1024);  // behind the header, and what fades out for 1 ms after a pause
      // Passes over silence, as a sample of 0 does not tell a place.
      while (sample == 0 && file.read(reinterpret_cast<char*>(&sample), sizeof sample)) {
      }
    }
    return static_cast<double>(sample);
  }

 private:
  static inline std::filesystem::path device_;
};

TEST_F(SpeakersTest, PlayInRealTime) {
  // Accepts whatever is written and keeps nothing.
  plugIn("/dev/zero");
  SystemClock clock;
  Loop loop(clock);
  World world({.clock = clock, .visible = true});
  const World::Entered inside(world);
  openSound("/dev/zero");
  bool ended = false;
  const auto playback = world.sound().play(make<Recording>("a", ramp(200)), {.repeats = 1});
  playback->listen(Playback::COMPLETE, {playback, [&] { ended = true; }});
  playback->setVolume(3);
  // More sounds at once than can be mixed must not keep the first one from ending.
  for (int i = 0; i < 300; ++i)
    world.sound().play(make<Recording>("more than it can mix", ramp(9)));
  EXPECT_TRUE(loop.runUntil([&] { return ended; }, 5000));
  EXPECT_TRUE(loop.runUntil([&] { return !clock.next(); }, 5000)) << "the device still plays";
  // Two passes of 200 ms cannot end sooner in real time.
  EXPECT_GE(clock.now(), 400);
}

TEST_F(SpeakersTest, GoOnWithANewDeviceWhenTheirsIsLost) {
  const TempFolder folder;
  HandClock clock;
  World world({.clock = clock, .visible = true});
  const World::Entered inside(world);
  // Each write to this device fails as if the disk were full, so OpenAL loses it and has to open
  // the next one.
  plugIn("/dev/full");
  openSound("/dev/full");
  world.sound().setVolume(0.25);
  world.sound().play(make<Recording>("music", ramp(30'000, 1)), {.volume = 0.25});
  plugIn(folder.path / "heard");
  // Each of two speakers plays a single channel at 0.6 of its volume.
  const double place = firstHeard(clock, folder.path / "heard") * 32768 / (0.25 * 0.25);
  EXPECT_GE(place, 500) << "it began again";
  EXPECT_LE(place, clock.now()) << "it is louder than before";
}

TEST_F(SpeakersTest, StandStillInTheBackgroundAndThenPlayOnlyWhatGoesOn) {
  const TempFolder folder;
  const std::filesystem::path heard = folder.path / "heard";
  HandClock clock;
  World world({.clock = clock, .visible = true});
  const World::Entered inside(world);
  const auto tell = [&](std::uint32_t type) {
    SDL_Event event{};
    event.type = type;
    world.device().take(event);
  };
  plugIn(heard);
  openSound(heard);
  tell(SDL_APP_DIDENTERFOREGROUND);
  world.sound().play(make<Recording>("music", ramp(30'000, 1)));
  EXPECT_GT(firstHeard(clock, heard), 0);

  const auto playEffect = [&] {
    // Lasts 1000 ms with samples from 24000 up, far above the music, so any rest of it would be
    // noticed.
    world.sound().play(make<Recording>("effect", ramp(4000, 8)), {.start = 3000});
  };
  for (int i = 0; i < 3; ++i) {
    playEffect();
    tell(SDL_APP_WILLENTERBACKGROUND);
    tell(SDL_APP_DIDENTERBACKGROUND);
    // Emptied, so that any sound written in the background shows in the size.
    resize_file(heard, 0);
    playEffect();
    // Leaves 100 ms of both effects, the one begun before the pause and the one begun during it.
    // Neither may be heard on return.
    clock.wind(900);
    std::this_thread::sleep_for(std::chrono::milliseconds(100));
    EXPECT_EQ(file_size(heard), 0u);
    tell(SDL_APP_DIDENTERFOREGROUND);
    const auto returned = static_cast<double>(clock.now());
    // The music has moved on with the clock during the pause, so its place is the time of return.
    EXPECT_NEAR(firstHeard(clock, heard) * 32768 / 0.6, returned, 100);
  }
}

}  // namespace
}  // namespace bg
