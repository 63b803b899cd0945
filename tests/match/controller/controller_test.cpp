/*
 * Plays the server's end of the link and sets up a match for the controller to run. What the
 * server tells is queued and passed on one callback at a time; the controller replies with a
 * transaction, whose requests are recorded and may queue further confirmations. The fixture's
 * helpers start a match, make moves and then wind the clock until the expected entries have been
 * stored.
 */
#include "tests/match/controller/controller_test.h"

#include "app/app.h"
#include "app/display/layers.h"
#include "config/locations/level.h"
#include "framework/t.h"
#include "match/board/board_container.h"
#include "match/board/move_event.h"
#include "match/bot/bot_user.h"
#include "model/match/game.h"
#include "room/referee/turn_trial.h"
#include "runtime/art/art_symbol.h"
#include "runtime/display/stage.h"

#include <fstream>
#include <sstream>

namespace bg {

void ScriptedServer::tell(const Record& callback) {
  waiting_.push_back(callback);
  callLater(0, {this, &ScriptedServer::passNext});
}

void ScriptedServer::confirm(std::int32_t userId, const Text& key, const Value& value) {
  tell(API_GotStateChanged{0, {ServerEntry{key, value, userId}}});
}

// Values come in the order of storing, with repeats, and those of earlier matches stay. A caller
// that waits for a new one must therefore count from the present size.
std::vector<Value> ScriptedServer::stored(const Text& key) const {
  std::vector<Value> values;
  for (const UserEntry& entry : entries_) {
    if (entry.key == Value(key)) values.push_back(entry.value);
  }
  return values;
}

// One callback is under way at a time: the next waits until the controller's transaction clears
// the flag. The flag is set before sending, because an answer that came during the call would
// otherwise be overwritten and the queue would stall.
void ScriptedServer::passNext() {
  if (isAnswerDue_ || waiting_.empty()) return;
  isAnswerDue_ = true;
  const Record callback = waiting_.front();
  waiting_.pop_front();
  sendMessage(callback);
}

void ScriptedServer::gotMessage(const Record& message) {
  // A state stored outside a transaction leaves the flag alone, since the callback under way still
  // has its transaction to come.
  if (message.is<API_DoStoreState>()) {
    const UserEntry& entry = message.as<API_DoStoreState>().userEntries.first();
    entries_.push_back(entry);
    confirm(StaticConfig->my_user_id, entry.key.as<Text>(), entry.value);
  } else if (message.is<API_Transaction>()) {
    transactions.push_back(message.as<API_Transaction>());
    for (const Record& request : transactions.back().messages) carryOut(request);
    isAnswerDue_ = false;
    callLater(0, {this, &ScriptedServer::passNext});
  }
}

void ScriptedServer::carryOut(const Record& request) {
  if (request.is<API_DoAllRequestRandomState>()) confirm(-1, "seed", seed);
  if (request.is<API_DoAllSetTurn>()) turns.push_back(request.as<API_DoAllSetTurn>());
  if (request.is<API_DoAllEndMatch>()) result = request.as<API_DoAllEndMatch>().finishedPlayers;
  if (!request.is<API_DoAllStoreState>()) return;
  const List<UserEntry>& entries = request.as<API_DoAllStoreState>().userEntries;
  entries_.insert(entries_.end(), entries.begin(), entries.end());
  // All entries are kept, but the first alone is confirmed, and under -1 instead of a player's id.
  confirm(-1, entries.first().key.as<Text>(), entries.first().value);
}

// The session, level and bot user are in place before the game is built, and the board art is
// dispatched before init. The art path is relative, so the tests must run from the directory that
// holds it.
ControllerTest::ControllerTest() {
  loadSession();
  Level::locations->currentLevel = Level::getFirst();
  Game->secondsPerMove = Level::getFirst()->secondsPerMove;
  BotUser->user = User::staticGet(77);
  BotUser->matchingType = "MatchingTimeOut";
  T::getCustom().set(API_Message::CUSTOM_INFO_KEY_myUserId, ME);

  game_ = make<BGGame>(&world().stage());
  Layers::get(Layers::STATES)->add(game_);
  game_->constructGame();
  std::ostringstream art;
  art << std::ifstream("art/boards/royal_palace.vxf").rdbuf();
  App::dispatchEvent(AppEvent::BOARD_LOADED,
                     ArtSymbol::read(bytesOf(art.str()), "board.vxf")->create());
  game_->init();
}

ControllerTest::~ControllerTest() {
  game_->iOS_Reset();
  server_->iOS_Reset();
}

void ControllerTest::start(const List<std::int32_t>& players, std::int32_t seed) {
  players_ = players;
  // The seed must be set before the match is announced, as the controller asks for it during the
  // set-up.
  server_->seed = seed;
  server_->tell(
      API_GotMatchStarted{0, players, List<std::int32_t>::make(), List<ServerEntry>::make()});
  waitFor("boardState", server_->stored("boardState").size() + 1);
  game_->setEnableBets(true);
}

void ControllerTest::endMatch() {
  server_->tell(API_GotMatchEnded{0, players_});
  ASSERT_TRUE(clock().windUntil([&] { return !game_->isGameInProgress; }));
}

// The limit is 60 seconds of the test's own clock. A failed assertion leaves this helper but not
// the test that called it, so later checks may fail as well.
void ControllerTest::waitFor(const Text& key, std::size_t count) {
  ASSERT_TRUE(clock().windUntil([&] { return server_->stored(key).size() >= count; }, 60000))
      << key;
}

void ControllerTest::playMyTurn() {
  const Ref<BoardContainer> board = game_->getBoard();
  const std::size_t states = server_->stored("boardState").size();
  // The number of states was read before this tap, so that a confirmation cannot slip in
  // uncounted. A turn that starts without the button goes straight on to the moves.
  if (canTap("game.rollBtn")) tap("game.rollBtn");
  ASSERT_TRUE(clock().windUntil([&] { return board->takesMoves(); }, 10000));
  const List<std::int32_t> columns = TurnTrial::randomTurn(*game_->getLogic());
  // The finished event follows when the pieces have been moved, and it hands the turn's columns to
  // the controller.
  board->movePieces(columns,
                    {board, [&] { board->dispatch(MoveEvent(MoveEvent::FINISHED, columns)); }});
  waitFor("boardState", states + 1);
}

}  // namespace bg
