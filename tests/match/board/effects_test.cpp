/*
 * Tests which dice rolls play a location's effect and how loud that effect is when sounds are
 * muted. The set-up serves one effect from a test web server and leaves the other missing, asks
 * for both, and each roll is then judged by whether the effects container holds anything.
 */
#include "app/sounds/sound_manager.h"
#include "config/locations/level.h"
#include "match/board/effects/effects_container.h"
#include "rules/dice/dices.h"
#include "runtime/display/stage.h"
#include "runtime/sound/sound.h"
#include "runtime/storage/folder.h"
#include "tests/support/view_test.h"
#include "tests/support/web_files.h"

#include <set>

namespace bg {
namespace {

using ::testing::ElementsAre;

/// A location whose first effect cannot be loaded.
class EffectsTest : public ViewTest {
 protected:
  EffectsTest() {
    web_->files["/second.vxf"] = DiskFolder("art").read("effects/jackpot.vxf");
    const auto level = make<Level>();
    level->name = "Vegas";
    level->effects = {{1, web_->url("/missing.vxf")}, {2, web_->url("/second.vxf")}};
    effects_ = make<EffectsContainer>(level);
    world().stage().add(effects_);
    effects_->loadEffects();
    clock().wind(5000);
  }

  /// Whether the roll shows an effect. Lets the effect play to its end.
  bool shows(std::int32_t one, std::int32_t other) {
    // Dices numbers the rolls from 0 to 35: 6 and 5 give 5 * 6 + 4 = 34.
    effects_->checkDicesForDouble(Dices((one - 1) * 6 + other - 1));
    const bool isShown = effects_->size() > 0;
    clock().wind(3000);
    return isShown;
  }

  const Ref<WebFiles> web_ = make<WebFiles>();
  Ref<EffectsContainer> effects_;
};

TEST_F(EffectsTest, DoubleSixAlwaysShowsOneAndOtherDoublesEveryThirdOrFourthTime) {
  EXPECT_TRUE(shows(6, 6));
  EXPECT_THAT(takeAnalytics(), ElementsAre("Vegas/Number events of VXF 2 was shown/1"));
  std::set<std::int32_t> waits;
  // The double six shown above counts as the first of the next wait, hence the 1; after a shown
  // effect the count restarts at 0. The rolls of 6 and 5 in between do not add to it.
  for (std::int32_t i = 0, counted = 1; i < 40; ++i) {
    EXPECT_FALSE(shows(6, 5));
    ++counted;
    if (shows(2, 2)) waits.insert(std::exchange(counted, 0));
  }
  EXPECT_THAT(waits, ElementsAre(3, 4));
}

TEST_F(EffectsTest, MutedEffectLeavesTheMusicAlone) {
  const Ref<SoundManager> sounds = SoundManager::instance();
  sounds->listenToClips();
  sounds->attachSoundTrack("music_vegas", "music");
  sounds->playSoundTrack("music");
  sounds->muteSoundSfxs(true);
  effects_->showRandomEffect();
  clock().wind(200);
  std::vector<double> volumes;
  for (const Ref<Playback>& each : world().sound().playing()) volumes.push_back(each->volume());
  // The music keeps its full volume while the effect plays on at 0.
  EXPECT_THAT(volumes, ElementsAre(1, 0));
}

}  // namespace
}  // namespace bg
