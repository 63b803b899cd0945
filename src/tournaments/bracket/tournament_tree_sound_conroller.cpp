/*
 * Turns tournament events into the sounds of the bracket screen. Two lasting listeners follow the
 * screen coming and going, and the other handlers are bound only in between. Each update compares
 * the highest round that lists the own user with the one seen before, and a sound plays only when
 * it has risen. That number outlives a visit to the screen, so coming back does not repeat a
 * sound.
 */
#include "tournaments/bracket/tournament_tree_sound_conroller.h"

#include "app/edition/globals.h"
#include "app/sounds/sound_manager.h"
#include "model/sounds.h"
#include "tournaments/flow/tournament_event.h"
#include "tournaments/flow/tournaments_controller.h"

#include <algorithm>

namespace bg {

namespace {

constexpr std::int32_t SEARCH_LOOPS = 100;
constexpr std::int32_t FADE_SECONDS = 2;

std::int32_t highestOwnRound(const TournamentData& data) {
  std::int32_t highest = 0;
  for (const TournamentRound& round : data.rounds) {
    for (const TournamentMatch& match : round.matches) {
      if (match.has(Globals->userId)) highest = std::max(highest, round.id);
    }
  }
  return highest;
}

// The search music fades out here, whereas left() stops it without a fade time.
void fadeSearchOut() {
  SoundManager::instance()->stopSoundTrack(Sounds::SEARCH_CUE, FADE_SECONDS);
}

}  // namespace

void TournamentTreeSoundConroller::postConstruct() {
  const Inject<EventDispatcher> dispatcher;
  dispatcher->listen(TournamentEvent::TREE_ADDED, {this, &TournamentTreeSoundConroller::treeAdded});
  dispatcher->listen(TournamentEvent::TREE_REMOVED, {this, [this] { bindings_.dispose(); }});
}

/// LEAVE changes the screen before it arrives here; the dispatcher still delivers it.
void TournamentTreeSoundConroller::treeAdded() {
  bindings_.onDispatcher(TournamentEvent::START_MATCH, {this, [] { fadeSearchOut(); }});
  bindings_.onDispatcher(TournamentEvent::PLAYER_LOSE, {this, [] { fadeSearchOut(); }});
  bindings_.onDispatcher(TournamentEvent::UPDATE_TREE,
                         {this, &TournamentTreeSoundConroller::evaluateRound});
  bindings_.onDispatcher(TournamentEvent::LEAVE, {this, &TournamentTreeSoundConroller::left});
  bindings_.onDispatcher(
      TournamentEvent::PLAYER_WIN,
      {this, [] { SoundManager::instance()->playSoundSfx(Sounds::TOURNAMENT_WIN); }});
  // The data may already hold a round when the screen appears, so it is checked without waiting
  // for an update.
  evaluateRound();
}

void TournamentTreeSoundConroller::evaluateRound() {
  const Ref<TournamentData> data = tournaments_->currentTournamentData();
  const std::int32_t round = data ? highestOwnRound(*data) : 0;
  // The new round is stored even when it is not higher. Going from 1 to 1 is silent and from 1 to
  // 2 plays a sound; missing data stores 0, after which round 1 counts as new again.
  if (round <= std::exchange(lastRound_, round)) return;
  if (round == 1) {
    SoundManager::instance()->playSoundTrack(Sounds::SEARCH_CUE, 1, 0, SEARCH_LOOPS);
  } else {
    SoundManager::instance()->playSoundSfx(Sounds::TOURNAMENT_NEXT_ROUND);
  }
}

void TournamentTreeSoundConroller::left() {
  SoundManager::instance()->stopSoundTrack(Sounds::SEARCH_CUE);
  // The next tournament starts from 0, so that its round 1 starts the search music.
  lastRound_ = 0;
}

}  // namespace bg
