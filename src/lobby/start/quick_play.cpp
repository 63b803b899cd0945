/*
 * Searches for an opponent as a state machine that is driven by room events and timers. start()
 * registers for the events and enters the room; openTable() leaves an old game if need be and asks
 * for a table; a table change with two players leads into the game, and once both are connected
 * succeed() fills Game and reports. A table that is removed or loses its opponent leads back to
 * openTable(). The other ways out are abort() and giveUp(), which report false, and onBotTimer(),
 * which hands over to BotFallback. All of them pass through end(), which unregisters and stops the
 * timers.
 */
#include "lobby/start/quick_play.h"

#include "app/debug/bg_console.h"
#include "app/helpers/utils.h"
#include "app/screens/screens.h"
#include "app/services/kont_agent.h"
#include "config/locations/level.h"
#include "config/static_config.h"
#include "lobby/start/single_player.h"
#include "match/bot/bot_user.h"
#include "match/bot/matching_type.h"
#include "model/match/game.h"
#include "room/client/disconnect.h"
#include "room/client/invite.h"
#include "room/client/room_logic.h"
#include "runtime/device/device.h"

#include <algorithm>

namespace bg {

namespace {

constexpr double REMATCH_SECONDS = 10;
constexpr double SHOW_OPPONENT_SECONDS = 2;
constexpr std::int32_t SEATS = 2;
constexpr std::int32_t MOST_OPENINGS = 5;  ///< of a table in one search, before a bot steps in

/// An invited friend may come late, and a phone that falls asleep would end the search. So the
/// screen stays on, but not all night: for these minutes, and for two after the last.
constexpr double MINUTE = 60'000;
constexpr std::int32_t MINUTES_KEPT_ON = 8;

constexpr Utils::Bucket SEARCH_TIMES[] = {{0, "0-5"},       {5000, "5-10"},   {10000, "10-15"},
                                          {15000, "15-20"}, {20000, "20-25"}, {25000, "25+"}};

/// The current and the next state as the log names them, in the order of `State`.
constexpr std::pair<const char*, const char*> STATE_NAMES[] = {
    {"EnterRoom", "OpenTable"}, {"ExitGame", "OpenTable"},
    {"OpenTable", "EnterGame"}, {"WaitForAllToConnect", "Finish"},
    {"Finish", "null"},         {"PlayBot", "PlayBot"},
    {"Abort", "null"}};

const PerWorld<Logger> quickPlayLog{"QuickPlay", 100};
const PerWorld<Ref<QuickPlay>> theQuickPlay{};

// Needs a live RoomLogic, which is why end() checks for one before it calls this.
RoomLogic& room() {
  return *RoomLogic::SINGLETON();
}

// Anything but NOT_CONNECTED counts as still being in a game, which has to be left before a table
// is opened.
bool isOutOfGames() {
  return room().getGameChannelState() == EnumConnection::NOT_CONNECTED;
}

}  // namespace

/// Leaves the search's game and starts a bot match. Dropping it cancels what is pending.
class QuickPlay::BotFallback final : public Object {
 public:
  BotFallback(const StartPopups& popups, const Callback<>& noAnswer)
      : popups_(popups), noAnswer_(noAnswer) {}

  // Leaves the game but stays in the room, so that SinglePlayer can go on at once without entering
  // it again.
  void begin() { Disconnect->disconnect({this, &BotFallback::askForBot}, /*fromRoom=*/false); }

 private:
  void askForBot() {
    if (!Disconnect->isConfirmed()) return noAnswer_();
    room().leaveAllTables();  // so that an opponent who is still seated searches on
    answer_->begin(noAnswer_);
    BotUser->tryGetOpponent({.force = true,
                             .onComplete = {this, &BotFallback::onMatchBot},
                             .onFail = {this, &BotFallback::onMatchBotFail},
                             .matchingType = MatchingType::MATCHING_TIME_OUT});
  }

  void onMatchBot() {
    answer_->end();
    SinglePlayer::getInstance()->start(popups_.manager(), {this, &BotFallback::onComplete});
  }

  void onMatchBotFail() {
    answer_->end();
    BgConsole::print("QuickPlay onMatchBotFail");
    popups_.noteFailure();
    onComplete(false);
  }

  // The search has already ended without a report, so the screen is set here, for failure as well.
  void onComplete(bool success) {
    Screens::setState(success ? Screens::SINGLE : Screens::LOBBY, /*fadeOut=*/true);
  }

  const StartPopups popups_;
  const Callback<> noAnswer_;
  const Ref<AnswerWait> answer_ = make<AnswerWait>();
};

QuickPlay::QuickPlay() : screenTimer_(make<Timer>(MINUTE, MINUTES_KEPT_ON)) {
  screenTimer_->listen(Timer::TICK, {this, [] { World::current().device().keepScreenOn(); }});
  const std::int32_t configured = StaticConfig->config->opponent.timer_delay;
  // Zero keeps the default of 26 seconds. A negative value turns the bot timer off, since
  // openTable() arms it only above zero.
  if (configured != 0) *BOT_TIMER_DELAY = configured;
}

QuickPlay::~QuickPlay() = default;

Ref<QuickPlay> QuickPlay::getInstance() {
  if (!*theQuickPlay) *theQuickPlay = make<QuickPlay>();
  return *theQuickPlay;
}

// The callback is cleared as well, so the dropped search cannot report to its caller any more.
void QuickPlay::iOS_Reset() {
  const Ref<QuickPlay> last = std::exchange(*theQuickPlay, nullptr);
  if (!last) return;
  last->end();
  last->callback_ = nullptr;
}

// The search.

void QuickPlay::start(const Ref<PopupManager>& msm, const Callback<bool>& callback,
                      const MatchRequest& request) {
  KontAgent::trackEvent("SearchingOpponent", "Start", Level::locations->currentLevel->name);
  // These three are stored before the check for a running search, because onAborted() restarts
  // from them once the old search has been left.
  popups_ = StartPopups(msm);
  callback_ = callback;
  request_ = request;
  if (request_.matchString.empty()) request_.matchString = TableInfo::RANDOM;
  if (isRunning_) {
    restartsAfterAbort_ = true;
    return abort();
  }
  isRunning_ = true;
  // A bot fallback may still be pending although isRunning_ is false, and it must not start its
  // match beside this search.
  botFallback_ = nullptr;
  room().addGraphics(this);
  popups_.showConnecting();
  startTime_ = World::now();
  openings_ = 0;
  screenTimer_->reset();
  screenTimer_->start();
  setState(State::EnterRoom);
  // State and wait are set before the request: passEvent() accepts the room only in EnterRoom, and
  // openTable() ends the wait through stopTimers().
  roomEntry_->begin({this, &QuickPlay::giveUp});
  room().doEnterRoom(request_.isTournament ? request_.room : Level::locations->currentLevel->room);
}

// The state is the index into STATE_NAMES, so a new state needs its pair at the same position. The
// next state is only text for the log: EnterRoom names OpenTable even when ExitGame comes between.
void QuickPlay::setState(State state) {
  state_ = state;
  const auto& [current, next] = STATE_NAMES[static_cast<std::size_t>(state)];
  quickPlayLog->info("currentState = ", current, ", nextState= ", next);
}

// Begins every round of the search, the first as well as the repeated ones. Stopping the timers
// restarts the bot delay: a table reopened after 20 seconds gets a full 26 again. Openings 1 to 5
// arm the timer; the sixth raises the count above MOST_OPENINGS and calls the bot at once.
void QuickPlay::openTable() {
  table_ = nullptr;
  stopTimers();
  popups_.showSearch({this, &QuickPlay::abort});
  KontAgent::trackEvent("Install", "SearchingOpponent", "");
  if (*BOT_TIMER_DELAY > 0) {
    // Who sits down and leaves over and over must not keep the player searching.
    if (++openings_ > MOST_OPENINGS && !waitsWithoutLimit()) return onBotTimer();
    botTimer_ = callLater(*BOT_TIMER_DELAY / 1000.0, {this, &QuickPlay::onBotTimer});
  }
  // If a stalled match is still open, requestTable() has to wait until passEvent() sees a game
  // connection without a table.
  if (isOutOfGames()) return requestTable();
  setState(State::ExitGame);
  room().doEnterGame(nullptr);
}

void QuickPlay::requestTable() {
  setState(State::OpenTable);
  // Whatever is not RANDOM, a tournament's match string included, is sent as an invitation.
  const TableInfo info{.autoMatch = request_.matchString,
                       .isSentInvitation = request_.matchString != TableInfo::RANDOM};
  room().doOpenTable(info, {.position = 0}, SEATS, /*canSitFreely=*/true, /*isVisible=*/true);
}

// Works only while a table is being waited for; in the other states a switch would cut into a room
// entry or a match. The new match string has to be set before openTable(), which sends it, and the
// openings are counted afresh.
bool QuickPlay::joinFriend(const Text& matchString) {
  if (!isRunning_ || state_ != State::OpenTable) return false;
  const List<Ref<Table>>& tables = room().getTableList();
  const bool isFriendThere = std::ranges::any_of(
      tables, [&](const Ref<Table>& table) { return table->tableInfo.autoMatch == matchString; });
  if (!isFriendThere) return false;
  Invite->start(/*invited=*/true, matchString, nullptr, nullptr);
  request_.matchString = matchString;
  openings_ = 0;
  openTable();
  return true;
}

// Table changes are handled in more than one state, the connection events only in the state that
// waits for them. A room event without a current room and a game event that still names a table
// are ignored.
void QuickPlay::passEvent(const Record& event) {
  if (event.is<GotTableChanged>()) {
    onTableChanged(event.as<GotTableChanged>());
  } else if (state_ == State::EnterRoom && event.is<GotConnectedToRoom>()) {
    if (event.as<GotConnectedToRoom>().current_room) openTable();
  } else if (state_ == State::ExitGame && event.is<GotConnectedToGame>()) {
    if (!event.as<GotConnectedToGame>().tableInfo) requestTable();
  }
}

void QuickPlay::onTableChanged(const GotTableChanged& change) {
  const bool isUpdated = change.changeType == EnumChangeType::UPDATED;
  if (state_ == State::OpenTable && isUpdated && isMatch(*change.table)) {
    return enterGame(change.table);
  }
  // From here on only the table of the found match counts. This also holds in Finish: an opponent
  // who leaves during the two seconds sends the search back to openTable(), which cancels
  // success_.
  if (!table_ || table_->id != change.table->id) return;
  if (change.changeType == EnumChangeType::REMOVED) {
    quickPlayLog->info("Table is Removed: Open table again");
    openTable();
  } else if (isUpdated && !table_->getOpponent()) {
    quickPlayLog->info("Opponent is disconnected: Open table again");
    openTable();
  } else if (state_ == State::WaitForAllToConnect && table_->isAllPlayersConnected()) {
    stopTimers();
    setState(State::Finish);
    success_ = callLater(SHOW_OPPONENT_SECONDS, {this, &QuickPlay::succeed});
  }
}

// Nobody may be connected to the table's game yet, so a match that has already begun is not taken
// for a new one.
bool QuickPlay::isMatch(const Table& table) const {
  return table.hasUser(StaticConfig->my_user_id) && table.playersNum() == SEATS &&
         table.tableInfo.autoMatch == request_.matchString && table.connectedPlayersNum() == 0;
}

void QuickPlay::enterGame(const Ref<Table>& table) {
  if (!isOutOfGames()) return openTable();
  table_ = table;
  popups_.showOpponent(table->getOpponent());
  // The bot timer keeps running beside this one. With an opponent seated at second 20, the bot
  // comes at second 26, before the rematch at second 30, unless all have connected by then.
  rematchTimer_ = callLater(REMATCH_SECONDS, {this, &QuickPlay::onRematchTimer});
  setState(State::WaitForAllToConnect);
  room().doEnterGame(table->getFromTableXML());
}

// The timers.

bool QuickPlay::waitsWithoutLimit() const {
  return Invite->isInvitor || request_.isTournament;
}

void QuickPlay::onRematchTimer() {
  if (waitsWithoutLimit()) return;
  quickPlayLog->info("onTimerComplete: open Table again");
  openTable();
}

void QuickPlay::onBotTimer() {
  if (waitsWithoutLimit()) return;
  setState(State::PlayBot);
  // The table where the player still waits alone counts as well: the next seeker would be seated
  // there.
  for (const Ref<Table>& table : room().getTableList()) {
    const Ref<User> owner = table->getFirstOwner();
    if (owner && owner->isMe()) table->sendClose();
  }
  // Has to come before the fallback is made, since end() clears botFallback_.
  end();
  botFallback_ = make<BotFallback>(popups_, Callback<>(this, &QuickPlay::giveUp));
  // The temporary reference keeps the fallback alive if giveUp() drops it during the call.
  Ref(botFallback_)->begin();
}

void QuickPlay::stopTimers() {
  roomEntry_->end();
  botTimer_.cancel();
  rematchTimer_.cancel();
  success_.cancel();
}

// The ends.

void QuickPlay::succeed() {
  // Game is filled before end() clears table_, and before the report, after which the game screen
  // may open.
  Game->table = table_;
  Game->playerIds = table_->getPlayerIds();
  Game->opponent = table_->getOpponent();
  const auto searchTime = static_cast<double>(World::now() - startTime_);
  KontAgent::trackEvent("SearchingOpponent",
                        Utils::getCloserValueAndLabel(searchTime, SEARCH_TIMES).label, "");
  end();
  report(true);
}

// Timers, table and state are reset first, so that nothing moves the search on while the
// disconnection is pending.
void QuickPlay::abort() {
  stopTimers();
  table_ = nullptr;
  popups_.showWait("Please wait...");
  setState(State::Abort);
  Disconnect->disconnect({this, &QuickPlay::onAborted});
}

void QuickPlay::onAborted() {
  popups_.clear();
  end();
  report(false);
  // The flag is cleared before the restart, or the next abort would start yet another search.
  if (std::exchange(restartsAfterAbort_, false)) start(popups_.manager(), callback_, request_);
}

/// A server that does not answer is not waited for a second time.
void QuickPlay::giveUp() {
  setState(State::Abort);
  popups_.noteFailure();
  Disconnect->disconnect({});
  onAborted();
}

/// The callback may start the next search, which replaces it.
void QuickPlay::report(bool success) {
  const Callback<bool> callback = callback_;
  callback(success);
}

// May run more than once for a search, for example when the bot fallback gets no answer. It leaves
// the callback and the request alone, which onAborted() still needs.
void QuickPlay::end() {
  isRunning_ = false;
  table_ = nullptr;
  botFallback_ = nullptr;
  stopTimers();
  screenTimer_->stop();
  if (RoomLogic::SINGLETON()) room().removeGraphics(this);
}

}  // namespace bg
