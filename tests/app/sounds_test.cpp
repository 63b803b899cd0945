/*
 * Checks how sounds are muted, faded, started by clips and loaded, by reading the volumes of the
 * playbacks that run in the test world. Sounds are first attached or loaded under an id and then
 * played by that id, with music and effects as separate groups. The tests wind the clock to let
 * fades, loads and playbacks go on.
 */
#include "app/sounds/sound_manager.h"
#include "framework/logs/logger.h"
#include "runtime/art/art_symbol.h"
#include "runtime/display/stage.h"
#include "runtime/storage/art_folder.h"
#include "runtime/storage/folder.h"
#include "tests/support/kept_files.h"
#include "tests/support/web_files.h"
#include "tests/support/world_test.h"

#include <gmock/gmock.h>

namespace bg {
namespace {

using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::IsEmpty;

class Sounds : public WorldTest {
 protected:
  /// The volumes of the current playbacks.
  std::vector<double> heard() {
    // A muted playback stays in this list with the volume 0. An empty list therefore means that
    // nothing runs, which is not the same as silence.
    std::vector<double> volumes;
    for (const auto& playback : world().sound().playing()) volumes.push_back(playback->volume());
    return volumes;
  }

  const Ref<SoundManager> sounds_ = SoundManager::instance();
};

TEST_F(Sounds, AreMutedByGroup) {
  EXPECT_TRUE(sounds_->attachSoundTrack("music_harbour", "same"));
  EXPECT_TRUE(sounds_->attachSoundSfx("bg_clock_tick", "same"));
  // The id "same" may be used once for a track and once for an effect, but a second effect under
  // it is refused.
  EXPECT_FALSE(sounds_->attachSoundSfx("bg_mouse_click", "same"));
  sounds_->muteSoundSfxs(true);
  EXPECT_TRUE(sounds_->attachSoundSfx("bg_clock_tick", "late"));
  sounds_->playSoundTrack("same", 0.5, 0, 100);
  sounds_->playSoundSfx("same", 3, 0, 100);
  sounds_->playSoundSfx("late", 1, 0, 100);
  // An unknown id is ignored: four play calls leave three playbacks.
  sounds_->playSoundSfx("unknown");
  EXPECT_THAT(heard(), ElementsAre(0.5, 0, 0));

  sounds_->stopSoundSfx("late");
  // The effect was started while muted, yet it comes back with the 3 it was asked to have, not
  // with a default.
  sounds_->muteSoundSfxs(false);
  sounds_->muteSoundTracks(true);
  EXPECT_THAT(heard(), ElementsAre(0, 3));
  // The track runs on for a minute while muted, so it can return at 0.5 without being played
  // again.
  clock().wind(60'000);
  sounds_->muteSoundTracks(false);
  EXPECT_THAT(heard(), ElementsAre(0.5, 3));
  sounds_->stopAllSounds();
  EXPECT_THAT(heard(), IsEmpty());
}

TEST_F(Sounds, OfClipsAreMutedWithTheEffects) {
  sounds_->listenToClips();
  // The sound belongs to frames 2 to 5, so it starts when the clip enters frame 2 and not when the
  // clip is put on the stage.
  const Ref<Clip> clip = ArtSymbol::read(bytesOf("<svg viewBox='0 0 9 9'>"
                                                 "<g data-frames='2-5' data-sound='bg_win_cue'/>"
                                                 "</svg>"),
                                         "effect.vxf")
                             ->create();
  world().stage().add(clip);
  EXPECT_THAT(heard(), IsEmpty());
  clip->stopAt(2);
  EXPECT_THAT(heard(), ElementsAre(1));
  sounds_->muteSoundSfxs(true);
  EXPECT_THAT(heard(), ElementsAre(0));
  // Leaving the frames and entering them again starts a second playback beside the first, and it
  // is born muted.
  clip->stopAt(1);
  clip->stopAt(2);
  EXPECT_THAT(heard(), ElementsAre(0, 0));
}

TEST_F(Sounds, FadeUntilTheyArePlayedAgain) {
  sounds_->attachSoundTrack("bg_search_cue", "cue");
  sounds_->playSoundTrack("cue");
  // The fade lasts 2 seconds, so after 1000 ms about half of the volume is left.
  sounds_->stopSoundTrack("cue", 2);
  clock().wind(1000);
  ASSERT_EQ(heard().size(), 1u);
  EXPECT_NEAR(heard()[0], 0.5, 0.05);
  // Playing during a fade gives one playback at the new volume. The 3000 ms that follow go past
  // the end of the old fade, which must no longer stop it.
  sounds_->playSoundTrack("cue", 0.8);
  EXPECT_THAT(heard(), ElementsAre(0.8));
  clock().wind(3000);
  EXPECT_THAT(heard(), ElementsAre(0.8));

  sounds_->stopSoundTrack("cue", 2);
  // Once the fade has run out the playback is gone, not merely at volume 0.
  clock().wind(2100);
  EXPECT_THAT(heard(), IsEmpty());
}

TEST_F(Sounds, ComeFromTheServerAndThenFromTheDevice) {
  const auto factory = make<KeepingFactory>();
  // Must come before the load, so that the downloaded file goes to a store that the test can read
  // and spoil.
  Factory::create(factory);
  const auto web = make<WebFiles>();
  const Bytes file = DiskFolder(artFolder()).read("sounds/bg_chat_cue.ogg");
  web->files["/bg_chat_cue.mp3"] = file;
  const Text url = web->url("/bg_chat_cue.mp3");
  sounds_->loadSoundSfx(url, "chat");
  sounds_->playSoundSfx("chat");
  EXPECT_THAT(heard(), ElementsAre(1)) << "as soon as it has arrived";
  clock().wind(1000);
  EXPECT_THAT(heard(), IsEmpty());
  EXPECT_EQ(charsOf(factory->kept->files[url]), charsOf(file));

  // Spoils the kept copy. The id "chat" is taken and is refused, while the new id "again" finds
  // the bad copy and fetches the file anew.
  factory->kept->files[url] = bytesOf("half a sound");
  EXPECT_FALSE(sounds_->loadSoundSfx(url, "chat"));
  EXPECT_TRUE(sounds_->loadSoundSfx(url, "again"));
  clock().wind(1000);
  EXPECT_EQ(charsOf(factory->kept->files[url]), charsOf(file));
  // One request for the first load and one to replace the spoilt copy.
  EXPECT_EQ(web->asked.size(), 2u);
}

TEST_F(Sounds, ThatAreMissingAreOnlyLogged) {
  const auto web = make<WebFiles>();
  web->files["/broken.mp3"] = bytesOf("no sound");
  // The first name is not served at all, the second is served with bytes that are not a sound.
  // Playing either must be harmless.
  for (const char* name : {"/none.mp3", "/broken.mp3"}) {
    sounds_->loadSoundSfx(web->url(name), name);
    sounds_->playSoundSfx(name);
  }
  EXPECT_FALSE(sounds_->attachSoundSfx("no_such_file", "file"));
  clock().wind(1000);
  EXPECT_THAT(heard(), IsEmpty());
  // The log is where such a failure shows, so each file must be named there. For the attached
  // sound that is the file and not its id "file".
  for (const char* name : {"none.mp3", "broken.mp3", "no_such_file"}) {
    EXPECT_THAT(StaticFunctions::getTraces(), HasSubstr(name));
  }
}

}  // namespace
}  // namespace bg
