/*
 * Leads a match from loading the board to clearing up. constructGame() has to run first, as the
 * server callbacks use what it makes. gotMatchStarted() prepares the players and the board and
 * asks for a seed; the seed's entry then starts play. Every later step arrives the same way:
 * gotStateChanged() lets the referee admit an entry, act() passes it on by its key, and listeners
 * hear of it afterwards. stopPlay() ends both a finished match and an app reset.
 */
#include "match/controller/bg_game.h"

#include "app/app.h"
#include "app/debug/test_unit.h"
#include "app/edition/environment.h"
#include "config/locations/level.h"
#include "config/locations/tournament_location.h"
#include "config/static_config.h"
#include "framework/errors/my_error_handler.h"
#include "framework/t.h"
#include "match/board/board_container.h"
#include "match/board/effects/effects_container.h"
#include "match/board/move_event.h"
#include "match/board/roll_dice_event.h"
#include "match/bot/bot_player.h"
#include "match/bot/bot_user.h"
#include "match/bot/matching_type.h"
#include "match/controller/entry_event.h"
#include "match/controller/first_match_guide.h"
#include "match/controller/game_play.h"
#include "match/controller/side_bets.h"
#include "match/doubling/double_event.h"
#include "match/doubling/doubling.h"
#include "match/items/match_items.h"
#include "popups/popup_manager.h"

#include <algorithm>

namespace bg {

namespace {

const PerWorld<Ref<BGGame>> instance{};
const PerWorld<Logger> lastBoardState{"BoardState", 1};

// Opposite signs are opposite sides, with 15 pieces each: 2 + 5 + 3 + 5 and 5 + 3 + 5 + 2.
constexpr BoardState STANDARD_OPENING{
    .points = {2, 0, 0, 0, 0, -5, 0, -3, 0, 0, 0, 5, -5, 0, 0, 0, 3, 0, 5, 0, 0, 0, 0, -2}};

const char* nameOf(PlayerColor color) {
  return color.isWhite() ? "white" : "black";
}

}  // namespace

Ref<BGGame> BGGame::INSTANCE() {
  return *instance;
}

BGGame::BGGame(const Ref<Container>& view) : ClientGameAPI(view) {
  *instance = this;
}

BGGame::~BGGame() = default;

void BGGame::constructGame() {
  BackGammonBoard::setCustomOpen(STANDARD_OPENING);
  logic_ =
      make<BackGammonBoard>(OpeningType::Custom, [] { return StaticConfig->isUserFirstMatch(); });
  boardAnalyzer_ = make<BoardAnalyzer>(logic_);
  board_ = make<BoardContainer>(logic_, boardAnalyzer_);
  add(board_);
  popups_ = make<PopupManager>(this);
  // These three receive the controller itself, so they are made once the engine, the board and the
  // popups exist.
  items_ = make<MatchItems>(*this);
  doubling_ = make<Doubling>(*this);
  bot_ = make<BotPlayer>(*this);

  board_->listen(MoveEvent::FINISHED, {this, &BGGame::onMoveFinished});
  board_->listen(RollDiceEvent::ROLL, {this, &BGGame::onRoll});
  board_->listen(BoardContainer::MOVE_PIECE, {this, &BGGame::onMovePiece});
  board_->listen(DoubleEvent::DOUBLE, {doubling_, &Doubling::onBoardOffer});
  board_->listen(DoubleEvent::HIDE_BUTTON, {doubling_, &Doubling::closeHint});
  dispatcher_->listen(DoubleEvent::DOUBLE, {doubling_, &Doubling::onDeveloperOffer});
  App::addEventListener(AppEvent::BOARD_LOADED, {this, &BGGame::onBoardLoaded});
  // Sent last, when the board and its listeners are in place for the server's answers.
  send(API_DoRegisterOnServer{});
}

void BGGame::init(const Ref<Container>& layerGame) {
  // With the count at zero, the next seed picks the first player afresh instead of alternating.
  totalMatches_ = 0;
  if (!Environment::isPhone() || !layerGame) return;
  // The manager from constructGame() is replaced, so that call must come before this one on
  // phones.
  popups_->dispose();
  popups_ = make<PopupManager>(layerGame);
}

void BGGame::iOS_Reset() {
  // Keeps the controller alive to the end of this method, since clearing `instance` may drop the
  // last other reference.
  const Ref<BGGame> self = this;
  ClientGameAPI::iOS_Reset();
  *instance = nullptr;
  // Cleared ahead of stopPlay(), which reaches closeMoveCallback() through finishBoard().
  isMoveCallbackOpen_ = false;
  stopPlay();
  App::removeEventListener(AppEvent::BOARD_LOADED, {this, &BGGame::onBoardLoaded});
  dispatcher_->unlisten(DoubleEvent::DOUBLE, {doubling_, &Doubling::onDeveloperOffer});
  popups_->dispose();
  items_ = nullptr;
  removeAll();
  // `board_` is null before the disposal starts, so methods that check it, such as showDices(), do
  // nothing from then on.
  std::exchange(board_, nullptr)->dispose();
}

void BGGame::setEnableBets(bool enableBets) {
  enableBets_ = enableBets;
  if (board_) board_->setEnableBets(enableBets);
}

void BGGame::doStore(const Text& key, const Value& value) {
  if (isGameInProgress) send(API_DoStoreState{{UserEntry{key, value}}});
}

void BGGame::showDices(bool show) {
  if (board_) board_->showDices(show);
}

/// A replay that is cut off never completes, so its callback is closed here.
void BGGame::finishBoard() {
  if (board_) board_->finish();
  closeMoveCallback();
}

void BGGame::disableBoard() {
  if (board_) board_->disableBoard();
}

Ref<Button> BGGame::getDoubleButton() const {
  return board_->doubleBtn();
}

Ref<Button> BGGame::getRollButton() const {
  return board_->rollBtn();
}

Ref<Button> BGGame::getAcceptDoubleButton() const {
  return doubling_->acceptButton();
}

Ref<BoardContainer> BGGame::getBoard() const {
  return board_;
}

Ref<BackGammonBoard> BGGame::getLogic() const {
  return logic_;
}

Ref<BoardAnalyzer> BGGame::boardAnalyzer() const {
  return boardAnalyzer_;
}

Dict BGGame::getBoardState() const {
  const auto userIdOf = [this](PlayerColor color) {
    const std::int32_t id = players_.idOf(color);
    // The bot's fixed id is internal to the match; the state carries the id of the bot's user
    // instead.
    return id == MatchPlayers::BOT ? BotUser->user->id : id;
  };
  const BoardState position = BoardState::createFromLogic(*logic_);
  // After the winning move, a loser who is shut out on the bar has no dice.
  const Ref<const CurrMove> move = logic_->currBgMove();
  // Red means white and green means black, except for the dice, which are split by size: a roll of
  // 6 and 3 gives red_dice 3 and green_dice 6 whoever is on turn. Without a current move both are
  // 0.
  return {
      {"red_user_id", userIdOf(PlayerColor::White)},
      {"green_user_id", userIdOf(PlayerColor::Black)},
      {"move_number", logic_->currMoveNum()},
      {"whosOn", logic_->getCurrColor().isWhite() ? "red" : "green"},
      {"red_dice", move ? move->dices.smallerDice : 0},
      {"green_dice", move ? move->dices.biggerDice : 0},
      {"bar_red", position.whiteBar},
      {"bar_green", position.blackBar},
      {"off_red", position.whiteOff},
      {"off_green", position.blackOff},
      {"points", List<Value>(std::vector<Value>(position.points.begin(), position.points.end()))},
  };
}

List<ServerEntry> BGGame::getServerStateMirrorAsArray() const {
  List<ServerEntry> entries = getServerStateMirror().getEntries();
  // The stable sort keeps entries with equal times in the mirror's order.
  std::ranges::stable_sort(entries.edit(), {}, &ServerEntry::changedTimeInMilliSeconds);
  return entries;
}

// The start of a match.

void BGGame::onBoardLoaded(Event& event) {
  board_->setAsset(dynamic_cast<AppEvent&>(event).data.as<Ref<Container>>());
  resetBoard();
}

void BGGame::resetBoard() {
  // Ends a running replay and closes its callback before the position under it is reset.
  finishBoard();
  board_->reset();
  board_->showBoard(false);
}

void BGGame::gotMatchStarted(const API_GotMatchStarted& match) {
  isGameInProgress = true;
  allPlayerIds_ = match.allPlayerIds;
  // A client that is not among the players is reported, but the setup goes on.
  if (!allPlayerIds_.contains(StaticConfig->my_user_id)) {
    MyErrorHandler::sendReport("viewer bug match started");
  }
  players_.isSinglePlayer = allPlayerIds_.size() == 1;
  players_.mayDouble = !Level::locations->currentLevel.is<TournamentLocation>();
  players_.myUserId = T::custom(CUSTOM_INFO_KEY_myUserId, -1).as<std::int32_t>();
  // The opponent is the other of the two ids: with 7 and 9, player 7 gets index 1 and player 9
  // gets index 0.
  players_.opUserId = players_.isSinglePlayer
                          ? MatchPlayers::BOT
                          : allPlayerIds_[allPlayerIds_[0] == players_.myUserId ? 1 : 0];
  referee_ = Referee(players_);
  turn_ = {};

  sideBets_ = SideBets::start({popups_, board_->rollBtn(), {this, &BGGame::onSideBetAnswered}});
  doubling_->matchStarted();
  startEffects();
  items_->matchStarted();
  resetBoard();
  // Requested last, because the entry it brings starts play in gotSeed() with the players, referee
  // and board set up above.
  send(API_DoAllRequestRandomState{MatchKey::SEED});
}

void BGGame::startEffects() {
  const Ref<Level> level = Level::locations->currentLevel;
  // Effects that are already running are kept, not loaded a second time.
  if (boardEffects_ || !EffectsContainer::isEffectsAvailable(level)) return;
  boardEffects_ = make<EffectsContainer>(level);
  boardEffects_->moveTo({BoardContainer::BOARD_CENTER_X, BoardContainer::BOARD_CENTER_Y});
  board_->add(boardEffects_);
  boardEffects_->loadEffects();
}

void BGGame::gotStateChanged(const API_GotStateChanged& change) {
  if (change.serverEntries.empty()) return;
  // Just the first entry of a change is judged and acted on. If the referee refuses it, nothing
  // changes and no event is raised.
  const ServerEntry& entry = change.serverEntries.first();
  if (!referee_.admit(entry)) return GamePlay::log("refused entry ", entry);
  EntryEvent accepted(entry);
  // Acting comes before dispatching, so listeners find the controller already updated.
  act(accepted);
  dispatch(accepted);
}

void BGGame::act(const EntryEvent& entry) {
  using namespace MatchKey;
  const Text& key = entry.key;
  if (key == SEED) return gotSeed(entry.value.as<std::int32_t>());
  if (key == ROLL) return gotRoll(entry);
  if (key == MOVE) return gotMove(entry.value);
  if (key == OFFER_DOUBLE || key == OFFER_DOUBLE_BOT) return doubling_->gotOffer(entry);
  if (key == DOUBLE || key == DOUBLE_BOT || key == BEAVER) return doubling_->gotAcceptance(entry);
  if (key == REJECT) return doubling_->gotRejection();
  // The winner comes from the engine's own result, not from the entry's value.
  if (key == WIN_TYPE) return endMatch(players_.idOf(logic_->getGameResult().winningColor()));
  if (key == BOT_LOSE) return endMatch(players_.myUserId);
  // Keys not handled above end here, among them the BOARD_STATE that storeBoardState() writes;
  // outside a match they are ignored.
  if (isGameInProgress) items_->gotEntry(entry);
}

void BGGame::gotSeed(std::int32_t seed) {
  // Counted before the choice below, which treats a count of 1 as the first match of the run.
  ++totalMatches_;
  players_.firstPlayerId = chooseFirstPlayer(seed);
  const PlayerColor mine = players_.myColor();
  board_->setColor(mine.isWhite());
  board_->load(seed);
  board_->showBoard(true);
  beginTurn();
  board_->setDoublingCube(DoublingCube::CENTER, 1);
  board_->updatePipCount();
  doubling_->tryToShowDoublePrompt();
  bot_->matchSetUp();
  storeBoardState();
  items_->announce();

  GamePlay::log("game start (", players_.isSinglePlayer ? "single" : "multi", ")");
  GamePlay::log("me: ", players_.myUserId, ", ", nameOf(mine));
  GamePlay::log("op: ", players_.opUserId, ", ", nameOf(mine.oppositeColor()));
  // The bot starts last, when the opening position has been stored and the items announced.
  if (players_.firstPlayerId == MatchPlayers::BOT) bot_->startTurn();
}

std::int32_t BGGame::chooseFirstPlayer(std::int32_t seed) const {
  // `firstPlayerId` still holds the previous match's choice, as gotMatchStarted() leaves it alone.
  // Later matches therefore alternate: 7, then 9, then 7.
  if (totalMatches_ > 1) return players_.other(players_.firstPlayerId);
  // Both clients have to name the same player, so the choice rests on the shared list and not on
  // who is asking.
  if (!players_.isSinglePlayer) return allPlayerIds_.first();
  if (TestUnit::isActive(TestUnitsEnum::BLACK_BOT)) return players_.myUserId;
  if (TestUnit::isActive(TestUnitsEnum::WHITE_BOT)) return MatchPlayers::BOT;
  const bool isWelcome =
      BotUser->matchingType == MatchingType::WELCOME || StaticConfig->isNewUserFirstMatch();
  // Reads as (isWelcome or odd seed): seed 7 lets the player begin, seed 8 the bot, unless it is a
  // welcome match. Comparing with 0 also counts negative odd seeds, whose remainder is -1.
  return isWelcome || seed % 2 != 0 ? players_.myUserId : MatchPlayers::BOT;
}

void BGGame::storeBoardState() {
  const Dict state = getBoardState();
  lastBoardState->info(state);
  List<UserEntry> entries{UserEntry{MatchKey::BOARD_STATE, state}};
  if (players_.isSinglePlayer) {
    // The bot's counters exist only in a match against it, and are marked secret, unlike the
    // position.
    entries.add({.key = MatchKey::OP_SERVICE, .value = bot_->serviceCounters(), .isSecret = true});
  }
  send(API_DoAllStoreState{entries});
}

// The end of a match.

void BGGame::endMatch(std::int32_t winnerId) {
  const PlayerMatchOver winner{winnerId, 100, 100};
  const PlayerMatchOver loser{players_.other(winnerId), 0, 0};
  if (!players_.isSinglePlayer) return send(API_DoAllEndMatch{{winner, loser}});
  // Against the bot only the player's own result is sent. If the bot wins, that is `loser`, which
  // carries the player's id.
  send(API_DoAllEndMatch{{winnerId == players_.myUserId ? winner : loser}});
}

void BGGame::gotMatchEnded(const API_GotMatchEnded& match) {
  stopPlay();
  if (!match.finishedPlayerIds.contains(players_.myUserId)) {
    MyErrorHandler::sendReport("viewer bug match ended");
  }
  FirstMatchGuide::matchEnded(*board_);
}

// Needs constructGame() to have run, since the items, bot, popups and doubling are used unchecked.
void BGGame::stopPlay() {
  // Comes while `isGameInProgress` is still true, so doStore() would still send at this point.
  items_->matchEnded();
  isGameInProgress = false;
  turn_ = {};
  // Delayed calls left from this match would otherwise run on the cleared turn.
  cancelCalls(this);
  bot_->stop();
  popups_->clear();
  finishBoard();
  doubling_->dropHint();
  if (sideBets_) std::exchange(sideBets_, nullptr)->dispose();
  // Clearing the member lets startEffects() load new effects for the next match, whose location
  // may differ.
  if (const Ref<EffectsContainer> effects = std::exchange(boardEffects_, nullptr)) {
    effects->dispose();
    effects->detach();
  }
}

}  // namespace bg
