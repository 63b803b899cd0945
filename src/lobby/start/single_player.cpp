/*
 * Plays the search for a person while it enters the room and then a game at the player's own
 * table. Room events lead from onRoomEntered() over a random pause to reveal(), and from there to
 * onGameEntered() and the success. One object serves all starts of a world, so start() first
 * clears what an earlier one left waiting.
 */
#include "lobby/start/single_player.h"

#include "app/helpers/utils.h"
#include "app/services/kont_agent.h"
#include "config/locations/level.h"
#include "config/static_config.h"
#include "match/bot/bot_user.h"
#include "room/client/disconnect.h"
#include "room/client/room_logic.h"

namespace bg {

namespace {

constexpr double SHOW_BOT_SECONDS = 2;

const PerWorld<SinglePlayer> theSinglePlayer{};

/// A bot match is played at table 0, which holds only the own player.
Ref<XML_FromTable> ownTable() {
  const auto table = make<XML_FromTable>();
  table->player_ids = List<std::int32_t>{StaticConfig->my_user_id};
  table->play_password = "";
  table->view_password = "";
  table->stakes = Stake::empty();
  return table;
}

}  // namespace

Ref<SinglePlayer> SinglePlayer::getInstance() {
  return &*theSinglePlayer;
}

void SinglePlayer::start(const Ref<PopupManager>& msm, const Callback<bool>& onComplete) {
  stopWaiting();
  popups_ = StartPopups(msm);
  onComplete_ = onComplete;
  const Ref<RoomLogic> room = RoomLogic::SINGLETON();
  room->addGraphics(this);
  // No event is awaited for a room that is already entered, so the next step is called directly.
  if (room->isConnectedToRoom()) return onRoomEntered();
  answer_->begin({this, &SinglePlayer::giveUp});
  room->doEnterRoom(Level::locations->currentLevel->room);
  popups_.showConnecting();
}

void SinglePlayer::passEvent(const Record& event) {
  if (event.is<GotConnectedToRoom>() && event.as<GotConnectedToRoom>().current_room) {
    onRoomEntered();
  } else if (event.is<GotConnectedToGame>() && event.as<GotConnectedToGame>().tableInfo) {
    onGameEntered();
  }
}

void SinglePlayer::onRoomEntered() {
  answer_->end();
  // A search popup that QuickPlay left open stays, and the player sees one unbroken search.
  if (!popups_.isSearchShown()) popups_.showSearch({this, &SinglePlayer::abort});
  KontAgent::trackEvent("Install", "SearchingOpponent", "");
  // A second room event restarts the pause, so that the bot is revealed once. With a pause of 2
  // seconds and a game entered 1 second after the reveal, success comes at second 5.
  pause_.cancel();
  pause_ = callLater(Utils::random(0, 3), {this, &SinglePlayer::reveal});
}

void SinglePlayer::reveal() {
  popups_.showOpponent(BotUser->user);
  answer_->begin({this, &SinglePlayer::giveUp});
  RoomLogic::SINGLETON()->doEnterGame(ownTable());
}

void SinglePlayer::onGameEntered() {
  // Before the new pause, because stopWaiting() cancels pause_. It also unregisters from room
  // events, so the game is not counted twice.
  stopWaiting();
  pause_ = callLater(SHOW_BOT_SECONDS, {this, [this] { complete(true); }});
}

// Room events and timers are stopped first, or the match could still succeed while the
// disconnection is pending.
void SinglePlayer::abort() {
  stopWaiting();
  popups_.showWait("Please wait");
  Disconnect->disconnect({this, &SinglePlayer::fail});
}

/// A server that does not answer is not waited for a second time.
void SinglePlayer::giveUp() {
  stopWaiting();
  popups_.noteFailure();
  Disconnect->disconnect({});
  fail();
}

void SinglePlayer::stopWaiting() {
  // A reset can come when there is no RoomLogic.
  if (const Ref<RoomLogic> room = RoomLogic::SINGLETON()) room->removeGraphics(this);
  pause_.cancel();
  answer_->end();
}

void SinglePlayer::fail() {
  popups_.clear();
  complete(false);
}

// Takes the callback out before calling it, so it cannot be called twice, and a start made inside
// it can store its own.
void SinglePlayer::complete(bool success) {
  std::exchange(onComplete_, {})(success);
}

// Lets go of the popup manager without closing what it shows.
void SinglePlayer::cancel() {
  stopWaiting();
  popups_ = StartPopups();
  onComplete_ = nullptr;
}

}  // namespace bg
