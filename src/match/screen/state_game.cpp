/*
 * Runs a game screen by joining parts that share one GameSession and passing them the room's
 * events. init fills the session, makes the parts and sends the offer that starts a match.
 * got_new_match then opens the match and got_match_over_info closes it; the two switch
 * isGameInProgress, on which the parts rely. The result comes separately as a web message and
 * leads through MatchResult to resultShown. After that the player goes on to a rematch, double or
 * nothing, or the exit.
 */
#include "match/screen/state_game.h"

#include "app/edition/environment.h"
#include "app/helpers/i18n.h"
#include "app/services/kont_agent.h"
#include "app/shell.h"
#include "app/sounds/sound_manager.h"
#include "config/static_config.h"
#include "framework/records/from_json.h"
#include "match/board/board_container.h"
#include "match/board/ftue.h"
#include "match/result/opponent_left_popup.h"
#include "match/screen/ending/match_result.h"
#include "match/screen/ending/rematch.h"
#include "match/screen/ending/screen_exit.h"
#include "match/screen/features/game_features.h"
#include "match/screen/play/game_chat.h"
#include "match/screen/play/game_clocks.h"
#include "match/screen/play/game_controls.h"
#include "match/screen/play/game_hints.h"
#include "match/screen/play/game_stakes.h"
#include "match/screen/play/xp_awards.h"
#include "model/match/achievements.h"
#include "model/match/game.h"
#include "model/match/game_event.h"
#include "model/player/my_wallet.h"
#include "model/player/my_xp.h"
#include "popups/match_start.h"
#include "popups/notices/java_messages_handler.h"
#include "popups/notices/wait_notice.h"
#include "popups/tutorial/tutorial.h"
#include "room/client/room_logic.h"
#include "runtime/formats/json.h"
#include "runtime/inject/inject.h"
#include "social/shares/share.h"

#include <cmath>

namespace bg {

namespace {

// For the first match.
constexpr double SILENT_WAIT_SECONDS = 0.5;
constexpr double WAIT_SECONDS = 15;
constexpr std::int32_t SPECIAL_BONUS_MESSAGE_TYPE = 12;
/// The reason of the disconnection that follows the player's own leaving of the room.
constexpr const char* LEFT_ROOM = "Called doEnterRoom(null)";

/// In a tournament the opponent looks as in the bracket, and shows a made-up balance.
Ref<User> findOpponent() {
  // The user is shared with Game, so the name, picture and balance set below are seen wherever
  // else this object is used.
  const Ref<User> opponent = Game->opponent;
  const Ref<GameTournament> tournament = GameFeatures->tournament;
  if (const auto match = tournament->currentMatch()) {
    opponent->params.name = match->opponentName;
    opponent->params.avatar_url = match->opponentAvatarUrl;
    // The random number scales twice the prize: with a prize of 1000, a draw of 0.25 shows 500
    // coins and a draw of 0.75 shows 1500.
    const double prize = tournament->currentTournamentLocation()->prizeAmount;
    opponent->setTokensInLeague(
        wrapToInt(std::round(prize * 2 * World::current().random().next())));
  }
  return opponent;
}

void announce(const char* type, const Value& data = {}) {
  Inject<EventDispatcher>()->dispatch(GameEvent(type, data));
}

}  // namespace

StateGame::StateGame() : session_(make<GameSession>()) {}
StateGame::~StateGame() = default;

// The screen's life.

void StateGame::init() {
  StateBase::init();
  // This comes before the rest because showPlayers and the parts read the session's users, level
  // and view.
  createSession();
  // The screen joins the room client's listeners before the start offer goes out, so that the
  // answer finds it.
  RoomLogic::SINGLETON()->addGraphics(this);
  session_->game->init(Environment::isPhone() ? view()->layerGame() : nullptr);
  showPlayers();
  createParts();

  waitNotice_ = ui.later(SILENT_WAIT_SECONDS, {this, &StateGame::showWaitNotice});
  // Both timers count from here, so the notice stands for up to 14.5 seconds before the wait is
  // given up.
  waitTimer_ = ui.later(WAIT_SECONDS, {this, &StateGame::waitedTooLong});
  sendStartOffer();
  Shell::instance()->hideMovedUpNotification();
}

void StateGame::createSession() {
  GameSession& session = *session_;
  session.screen = Ref<GameScreen>(this);
  session.game = BGGame::INSTANCE();
  session.level = Level::locations->currentLevel;
  session.myUser = StaticConfig->my_user;
  session.opUser = findOpponent();
  session.isSingle = isSingle();
  // Against the bot the list holds the player alone. Code that reads playerIds[1] has to rule out
  // a single game first, as GameStakes::changeBet does.
  session.playerIds = isSingle() ? List<std::int32_t>{session.myUser->id} : Game->playerIds;
  session.view = make<GameView>();
  add(session.view);
  session.view->init(session.game);
}

void StateGame::createParts() {
  // The callbacks capture this and read exit_ only when called. They can therefore be handed out
  // now, although exit_ is made last, needing bonus_ and don_ itself.
  const Callback<> goOn{this, [this] { exit_->onCloseEndGamePopup(); }};
  const Rematch::Listeners rematch{
      .sendStartOffer = {this, &StateGame::sendStartOffer},
      .onTooFewCoins = {this, [this] { exit_->showCoinsPopup(view()->msmMeta()); }}};

  clocks_ = ui.own(make<GameClocks>(session_));
  stakes_ = ui.own(make<GameStakes>(session_));
  xp_ = ui.own(make<XpAwards>(session_));
  hints_ = ui.own(make<GameHints>(session_));
  chat_ = ui.own(make<GameChat>(session_));
  // No member keeps the controls, because nothing here calls them after they are made; ui owns
  // them like the other parts.
  ui.own(make<GameControls>(session_));
  result_ = ui.own(make<MatchResult>(
      session_,
      MatchResult::Listeners{.onShown = {this, &StateGame::resultShown}, .onClose = goOn}));
  rematch_ = ui.own(make<Rematch>(session_, rematch));
  bonus_ = ui.own(make<SpecialBonus>(session_));
  // The XP part is handed over here, so it has to be made earlier.
  don_ = ui.own(make<DonRounds>(session_, xp_, goOn));
  exit_ = ui.own(make<ScreenExit>(session_, bonus_, don_));
}

void StateGame::setSize(std::int32_t width, std::int32_t height) {
  if (isSizeSet(width, height)) return;
  StateBase::setSize(width, height);
  view()->setSize(width, height);
  const Ref<BoardContainer> board = session_->game->getBoard();
  // The origin lies in the middle of the screen: 800 by 600 runs from (-400, -300) to (400, 300).
  const Rect screen{-width / 2.0, -height / 2.0, 1.0 * width, 1.0 * height};
  // Read from the right, the product takes the screen's rectangle to the stage and from there into
  // board units, so that the ground covers the whole screen whatever the board's scale.
  board->showGround(board->toStage().inverse() * toStage() * screen);
  // A tip that is showing was placed for the old size, so it is asked for again.
  if (Tutorial::INSTANCE->isShowing()) FTUE::showMoveTipAgain();
}

/// An app reset has already cleared the room client, the wallet, the controller and the locations.
void StateGame::dispose() {
  StateBase::dispose();
  if (const Ref<MyWallet> wallet = MyWallet::instance()) wallet->removeCallbacks();
  if (const Ref<RoomLogic> room = RoomLogic::SINGLETON()) room->removeGraphics(this);
  // A screen disposed of before createSession has no view, and stopMusic would then read a level
  // that is not set.
  if (!view()) return;
  stopMusic();
  Tutorial::INSTANCE->closeCurrentTutorial();
  view()->dispose();
}

GameSession& StateGame::session() const {
  return *session_;
}

const Ref<GameView>& StateGame::view() const {
  return session_->view;
}

void StateGame::showPlayers() {
  const GameSession& session = *session_;
  view()->topBar()->setMyUser(session.myUser);
  view()->topBar()->setOpponent(session.opUser);
  view()->myDetails()->setUser(session.myUser);
  view()->opDetails()->setUser(session.opUser);
  view()->opDetails()->setBalance(session.opUser->tokensInLeague());
}

void StateGame::stopMusic() {
  SoundManager::instance()->stopSoundTrack(session_->level->soundTrack);
}

// The start of a match.

Do_agree_new_match StateGame::usualOffer() const {
  // A tournament match brings its own times. Elsewhere the time per move is the level's, and the
  // time per match is 0.
  const auto match = GameFeatures->tournament->currentMatch();
  return {.shuffle_player_ids = true,
          .players_user_id = session_->playerIds,
          .seconds_per_move = match ? match->secondsPerMove : session_->level->secondsPerMove,
          .seconds_per_match = match ? match->timer : 0,
          .oldBoardGameName = ""};
}

void StateGame::sendOffer(const Do_agree_new_match& offer) {
  getLogger().info("sendStartOffer ", offer);
  // Game gets the offered times before the offer leaves, so they are in place by the time a match
  // answers it.
  Game->secondsPerMove = offer.seconds_per_move;
  Game->secondsPerMatch = offer.seconds_per_match;
  RoomLogic::SINGLETON()->doSendOffer(offer);
}

void StateGame::showWaitNotice() {
  view()->msmGame()->showPopup(
      newWaitNotice(I18n::getVar("Waiting for Opponent"), PopupType::WAIT_FOR_OPPONENT));
}

void StateGame::waitedTooLong() {
  RoomLogic::SINGLETON()->chatChannel()->send(Do_clear_agreement{});
  // An opponent who comes back later would be led to this table. That of a tournament is kept,
  // because its players search for each other again.
  if (isMulti() && !session_->isTournamentLocation()) Game->table->sendClose();
  // The notice sits in msmGame while the next popup opens in msmMeta, so it has to be closed by
  // name.
  view()->msmGame()->closePopup(PopupType::WAIT_FOR_OPPONENT);
  showOpponentLeft();
  KontAgent::trackEvent("Opponent Left", "Waited Too Long in Game");
}

void StateGame::showOpponentLeft() {
  if (Environment::isPhone()) {
    view()->msmMeta()->showPopup(make<OpponentLeftPopup>(this), {.background = true});
  } else {
    view()->msmMeta()->showGeneralPopup(
        {.texts = {{"txt", I18n::getVar("Opponent has left the game")}},
         .onAccept = {this, &StateGame::exitGame},
         .acceptLabel = I18n::getVar("Go back")},
        {.background = true, .type = PopupType::OPPONENT_LEFT});
  }
}

void StateGame::got_new_match(const Got_new_match&) {
  // The opponent may accept a rematch after the player has begun to seek another opponent: too late
  // if the player is leaving already, otherwise in place of the search.
  if (!RoomLogic::SINGLETON()->isConnectedToGame()) return;
  // Ends the search for another opponent, which could otherwise go on during the match.
  MatchStart::instance()->cancel();
  GameSession& session = *session_;
  // The flag must be up before stakes_->newMatch asks for the first stake, because GameStakes
  // ignores entries while it is down.
  session.isGameInProgress = true;
  view()->layerLevelUpPopup()->setChildrenEnabled(false);  // taps move the checkers below
  // Turns are counted anew in each match, so that the next one is number 1 and brings the notice
  // of who starts. totalMatches runs on through rematches.
  session.turnNumber = 0;
  ++session.totalMatches;
  getLogger().info("new match ", session.totalMatches);
  waitNotice_.cancel();
  // Left running, this timer would declare the opponent gone 15 seconds after init, in the middle
  // of play.
  waitTimer_.cancel();
  bonus_->clear();
  rematch_->newMatch();
  clocks_->newMatch();
  Share::clearShares();

  view()->resignBtn()->setEnabled(true);
  view()->msmGame()->clear();
  view()->msmMeta()->clear();  // its popups lead on to another opponent, or off the screen
  showPlayers();
  view()->topBar()->setScore(session.opUser, result_->scores());
  // The room is left once, at the first match on this screen. Rematches find it left already.
  if (session.totalMatches == 1) {
    if (session.myUser->isFirstMatch()) Achievements::publish(Achievements::FIRST_MATCH_STARTED);
    leaveRoom();
  }
  // showPlayers has just set the opponent's shown balance, from which changeBet takes the bot's
  // first stake.
  stakes_->newMatch();
  matchStarted();
  announce(GameEvent::GOT_NEW_MATCH);
  SoundManager::instance()->playSoundTrack(session.level->soundTrack, 0.5, 0, 100);
}

/// The game's channel stays.
void StateGame::leaveRoom() {
  // Only the table's first owner closes it, so the two clients do not both send the request.
  if (isMulti() && Game->table->getFirstOwner() == session_->myUser) Game->table->sendClose();
  RoomLogic::SINGLETON()->doEnterRoom(nullptr);
}

void StateGame::trackMatch(const Text& category) const {
  KontAgent::trackEvent(category, "Match " + std::to_string(session_->totalMatches));
}

// During a match.

void StateGame::passEvent(const Record& event) {
  deliver(*this, event);
}

void StateGame::got_match_start_turn_of(const Got_match_start_turn_of& event) {
  GameSession& session = *session_;
  const bool isMine = session.isMe(event.user_id);
  clocks_->startTurn(event);
  announce(GameEvent::USER_TURN, event.user_id);
  if (GameFeatures->tournament->tournamentIsRunning()) {
    const Ref<BoardContainer> board = session.game->getBoard();
    // The count belongs to the user whose turn begins: the player's own collected pieces, or else
    // the opponent's.
    GameFeatures->tournament->setUserTurn(event.user_id, isMine
                                                             ? board->getMyCollectedPieces()
                                                             : board->getOpponentCollectedPieces());
  }

  // The increment has to run at every turn, whoever plays, since the double tip below depends on
  // the number as well.
  if (++session.turnNumber == 1) hints_->firstTurn(event.user_id);
  if (isMine) {
    hints_->showRollTip();
    // The opening turn of a match brings no double tip. If the opponent starts, the player's first
    // turn is number 2 and may bring it.
    if (stakes_->enableBets() && session.turnNumber > 1) hints_->showDoubleTip();
  } else if (isSingle()) {
    chat_->botTurnStarted();
  }
}

void StateGame::got_match_end_turn_of(const Got_match_end_turn_of&) {
  clocks_->stopGameTimer();
}

void StateGame::got_paused(const Got_paused& event) {
  // An event without a current pause changes nothing here.
  if (event.currentPause) clocks_->pause();
}

void StateGame::got_reserved_stakes(const Got_reserved_stakes& event) {
  stakes_->got_reserved_stakes(event);
}

void StateGame::got_stakes_changed(const Got_stakes_changed& event) {
  stakes_->got_stakes_changed(event);
}

void StateGame::got_agreement_change(const Got_agreement_change& event) {
  // Both parts get each change and pick out their own. GameStakes drops it unless a match is in
  // progress and the rejected message is a stake offer.
  stakes_->got_agreement_change(event);
  rematch_->got_agreement_change(event);
}

void StateGame::got_chat(const Got_chat& event) {
  chat_->got_chat(event);
}

void StateGame::gotDisplayMessage(const GotDisplayMessage& event) {
  JavaMessagesHandler::gotDisplayMessage(view()->msmJava(), event);
}

void StateGame::gotCloseDisplayMessage(const GotCloseDisplayMessage& event) {
  JavaMessagesHandler::gotCloseDisplayMessage(view()->msmJava(), event);
}

void StateGame::gotUserChanged(const GotUserChanged& event) {
  if (session_->isMe(event.user->id)) {
    view()->myDetails()->setUser(event.user);
    // The player's own balance is asked of the wallet, while the opponent's is taken from the
    // event. Changes to other users are ignored.
    MyWallet::instance()->getCoins();
  } else if (event.user->id == session_->opUser->id) {
    view()->opDetails()->setUser(event.user);
    view()->opDetails()->setBalance(event.user->tokensInLeague());
  }
}

void StateGame::got_user_disconnected(const Got_user_disconnected& event) {
  // Clients leave the room at the first match while the game goes on, so a disconnection with that
  // message does not mean that the opponent has gone.
  if (event.message != LEFT_ROOM && event.user_id == session_->opUser->id) rematch_->opponentLeft();
}

// The end of a match.

void StateGame::got_match_over_info(const Got_match_over_info& event) {
  // Lets one event through for each match started; a repeat would close the same match twice.
  if (!session_->isGameInProgress) return;
  getLogger().info("match over ", event.finishedPlayers);
  // From here on GameStakes drops entries and rejected offers that still arrive from the finished
  // match.
  session_->isGameInProgress = false;
  view()->layerLevelUpPopup()->setChildrenEnabled(true);
  view()->resignBtn()->setEnabled(false);
  clocks_->stopGameTimer();
  stakes_->matchOver();
  stopMusic();
  Tutorial::INSTANCE->closeCurrentTutorial(Tutorial::GAME);
  view()->layerTutorial()->setVisible(true);  // the question whether to resign may have hidden it
  // The first player's reason stands for the whole match, so the list must have an entry.
  const EnumMatchOver reason = event.finishedPlayers.first().reason;
  // This return and the one for a tournament without a winner bypass result_->gotMatchOver, so the
  // match goes no further there.
  if (result_->isForNothing() && reason == EnumMatchOver::DISCONNECTED) return showOpponentLeft();
  // End scores of 2 and 0 have a winner; 0 and 0 have none.
  const bool hasWinner = std::ranges::any_of(
      event.finishedPlayers, [](const ContainerMatchOver& each) { return each.endScore > 0; });
  // Who goes on then is for the tournament to say.
  if (isMulti() && !hasWinner && session_->isTournamentLocation()) return exitGame();
  result_->gotMatchOver(event);
}

void StateGame::gotMatchOverAnimationsFinished(const GotMatchOverAnimationsFinished&) {
  // result_ is fed by three separate events: the end of the match, the end of its animations and
  // the result from the web message. Nothing here fixes the order in which they come.
  result_->animationsFinished();
}

void StateGame::got_web_message(const Got_web_message& event) {
  const Value message = parseJson(event.web_message);
  // The type decides how the rest of the JSON is read, so it is taken first. Messages of types
  // other than the two below have no effect.
  const auto type = fromJson<std::int32_t>(message["msgTypeId"]);
  if (type == EndGameDto::MESSAGE_TYPE) result_->gotResult(fromJson<EndGameDto>(message));
  if (type == SPECIAL_BONUS_MESSAGE_TYPE)
    bonus_->gotBonusOfTheDay(fromJson<double>(message["bonus"]));
}

void StateGame::resultShown(const EndGameDto& result) {
  // The bet is still that of the finished match, because matchOver leaves it alone and newMatch is
  // what clears it.
  don_->resultShown(result, currentBet());
  xp_->showResultXp(result.deltaXP);
  // The result carries the finished totals, so deltaXP is only shown above and not added to them.
  MyXp::instance()->setXp(result.xp, result.nextLevelXP, result.level);
  rematch_->resultShown();
}

// What popups and the match controller ask.

Ref<User> StateGame::getOpponent() const {
  return session_->opUser;
}

bool StateGame::isGameInProgress() const {
  return session_->isGameInProgress;
}

void StateGame::stopGameTimer() {
  clocks_->stopGameTimer();
}

bool StateGame::botAutoAcceptDouble() const {
  return stakes_->botAutoAcceptDouble();
}

std::int32_t StateGame::currentBet() const {
  // The part exists only after createParts, so this and the other questions passed on to parts
  // need init to have run.
  return stakes_->currentBet();
}

bool StateGame::isChangeBetRequestPending() const {
  return stakes_->isChangeBetRequestPending();
}

void StateGame::sendRematchOffer() {
  // A pending bonus goes first. Its popup gets this same method as its callback, and the offer is
  // sent on the call that finds no bonus pending.
  if (bonus_->isPending())
    return bonus_->showSpecialBonusPopup({this, &StateGame::sendRematchOffer});
  // The offer refers to the first match of the series, whose id result_ keeps.
  rematch_->offer(result_->firstGameMatchId());
}

void StateGame::playAgain() {
  exit_->playAgain();
}

void StateGame::playDoubleOrNothing() {
  don_->play();
}

void StateGame::exitGame() {
  exit_->exitGame();
}

}  // namespace bg
