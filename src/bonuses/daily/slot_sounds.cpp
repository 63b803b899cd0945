/*
 * Registers the daily bonus's sounds under their names and plays or stops them by these; the three
 * ROLL names share the file slot_roll, so that one reel's roll can stop while the others go on.
 */
#include "bonuses/daily/slot_sounds.h"

#include "app/sounds/sound_manager.h"

namespace bg::SlotSounds {

namespace {

struct Effect {
  const char* name;
  const char* file;
};
constexpr Effect EFFECTS[] = {
    {ROLL[0], "slot_roll"},          {ROLL[1], "slot_roll"}, {ROLL[2], "slot_roll"},
    {NUMBERS_UP, "slot_numbers_up"}, {DAY, "slot_day"},      {LAST_DAY, "slot_last_day"},
    {TOTAL_WIN, "slot_total_win"},   {COIN, "slot_coin"},
};

}  // namespace

void attach() {
  for (const auto& [name, file] : EFFECTS) SoundManager::instance()->attachSoundSfx(file, name);
}

void play(const char* name) {
  SoundManager::instance()->playSoundSfx(name);
}

void stopSounds() {
  for (const Effect& effect : EFFECTS) SoundManager::instance()->stopSoundSfx(effect.name);
}

}  // namespace bg::SlotSounds
