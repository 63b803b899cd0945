/*
 * Registers sounds with the SoundManager under the names by which they are played later. The
 * app-wide effects are registered once, while each location brings its own piece sound, roll
 * sounds and music. loadLocationSounds() picks the set by the location's name and keeps it in
 * `current`, from which pieceSound() and rollSounds() answer.
 */
#include "model/sounds.h"

#include "app/edition/globals.h"
#include "app/sounds/sound_manager.h"
#include "config/locations/level.h"

#include <string>
#include <utility>

namespace bg {

namespace {

constexpr const char* BUILT_IN_EFFECTS[] = {"bg_drum_roll_loop", "bg_drum_roll_ending"};

constexpr const char* DOWNLOADED_EFFECTS[] = {
    // Controls and the lobby.
    "bg_search_counter", "bg_mouse_over", "bg_mouse_click", "bg_mouse_over_woodbox",
    "bg_swipe_levels", "bg_zero_coins", "bg_unlock_level_cue", "bg_xp_level_up",
    // Matches.
    "bg_invite_bonus_cue", "bg_chat_cue", "bg_cup_shake", "bg_lose_cue", "bg_win_cue",
    "bg_win_applause", "bg_turn_message", "bg_clock_tick", "bg_piece_captured", "bg_no_moves",
    "bg_dice_roll_1", "lightning_dice_01",
    // Mini-games and bonuses.
    "minigame_big_win", "minigame_win", "minigame_tie", "minigame_lose", "slots_win",
    "slots_big_win", "coin_magic_06", "coin_silver_in_hands_06", "success_playful_13",
    // Tournaments.
    Sounds::TOURNAMENT_NEXT_ROUND, Sounds::TOURNAMENT_WIN_MATCH, Sounds::TOURNAMENT_WIN};

struct BoardSounds {
  Text piece = "";
  List<Text> rolls = List<Text>::make();
};
const PerWorld<BoardSounds> current;

// Numbers start at 1 and include the count: "bg_dice_roll_" with 8 gives "bg_dice_roll_1" to
// "bg_dice_roll_8".
List<Text> numbered(const std::string& prefix, int count) {
  auto names = List<Text>::make();
  for (int number = 1; number <= count; ++number) names.add(prefix + std::to_string(number));
  return names;
}

BoardSounds soundsOf(const Text& location) {
  if (location == "Vegas")
    return {"bg_piece_dropped_leather", numbered("bg_dice_roll_leather_", 5)};
  if (location == "Brazil") return {"bg_piece_dropped", {"bg_dice_roll_grass"}};
  // Every location other than the two above shares this set, so a new one needs no entry here.
  return {"bg_piece_dropped", numbered("bg_dice_roll_", 8)};
}

Text addressOf(const Text& name) {
  return Globals->getSoundsUrl() + name + ".mp3";
}

void loadEffect(const Text& name) {
  SoundManager::instance()->loadSoundSfx(addressOf(name), name);
}

}  // namespace

void Sounds::loadAppSounds() {
  static const PerWorld<bool> isLoaded;
  // The flag is set before the loading starts, so a repeated call returns here even if the first
  // did not finish.
  if (std::exchange(*isLoaded, true)) return;
  SoundManager::instance()->loadSoundTrack(addressOf(SEARCH_CUE), SEARCH_CUE);
  for (const char* name : BUILT_IN_EFFECTS) SoundManager::instance()->attachSoundSfx(name, name);
  for (const char* name : DOWNLOADED_EFFECTS) loadEffect(name);
}

void Sounds::loadLocationSounds(const Ref<Level>& location) {
  if (!location) return;
  *current = soundsOf(location->name);
  loadEffect(current->piece);
  for (const Text& name : current->rolls) loadEffect(name);
  // The track's address serves as its name too, so it has to be played by the value of soundTrack.
  const Text& music = location->soundTrack;
  if (!music.empty()) SoundManager::instance()->loadSoundTrack(music, music);
}

// The reference points into `current`, so its text changes when the next location is loaded.
const Text& Sounds::pieceSound() {
  return current->piece;
}

const List<Text>& Sounds::rollSounds() {
  return current->rolls;
}

}  // namespace bg
