/*
 * Runs a hand as a machine of four phases that decide which layer and buttons the player has. A
 * button sends a request and waits; the reply becomes a BJState, and apply has the table animate
 * the step from the state before it. When the cards rest, animationEnded either hands the turn
 * back to the player or plays the dealer, shows the results one after another and returns to
 * betting through finish. The hand on the table lives in state_, id_ ties replies to it, and
 * nextState_ keeps a reply that came during an animation.
 */
#include "minigames/blackjack/black_jack.h"

#include "app/helpers/i18n.h"
#include "app/services/factory.h"
#include "app/services/kont_agent.h"
#include "app/services/mini_game_failures.h"
#include "app/services/purchase_source.h"
#include "framework/records/from_json.h"
#include "minigames/common/mini_game_message.h"
#include "minigames/common/wins_in_row_message.h"
#include "runtime/art/art.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace bg {

namespace {

constexpr const char* BLACKJACK = PurchaseSource::MINIGAME_BLACKJACK;
constexpr const char* GAME_LAYER = "game";
constexpr const char* PLAY_LAYER = "play_popup";
constexpr const char* PLAY_BTN = "play_popup/play_btn";
constexpr const char* HIT_BTN = "game/hit_btn";
constexpr const char* STAND_BTN = "game/stand_btn";
constexpr const char* DOUBLE_BTN = "game/double_btn";
constexpr const char* SPLIT_BTN = "game/split_btn";

constexpr double DEALER_PAUSE_SECONDS = 0.4;
constexpr double RESULT_HOLD_SECONDS = 3;
constexpr double RESULT_GAP = 42;  // from the middle of the result to the hand
// After a split, each result stands above its hand, beside the dealer's cards.
constexpr Point RIGHT_RESULT_PLACE{73, -27};
constexpr Point LEFT_RESULT_PLACE{-74, -27};
constexpr double SPLIT_RESULT_SCALE = 0.78;

/// The bets are percentages.
struct BlackJackConfig {
  double minBet = 0;
  double maxBet = 0;
  double defaultBet = 0;  ///< of the way from the minimum to the maximum
  double step = 0;
  std::int32_t publishWinInRow = 0;
  std::int32_t spins = 0;
};
FIELDS(BlackJackConfig, minBet, maxBet, defaultBet, step, publishWinInRow, spins)

void trackHand(const BJHandState& hand) {
  // A blackjack is reported under its own event names and with one and a half times the bet, cut
  // to a whole number: a bet of 25 gives 37. The return keeps it out of the general events below.
  if (hand.result == BlackJack::BLACK_JACK) {
    KontAgent::trackEvent(BLACKJACK, "Black Jack Win");
    return KontAgent::trackEvent(BLACKJACK, "Win_Amount", "", std::trunc(hand.bet * 1.5));
  }
  // The result itself is the event name. A tie gets no amount event.
  KontAgent::trackEvent(BLACKJACK, hand.result);
  if (hand.result == BlackJack::WIN) KontAgent::trackEvent(BLACKJACK, "Win_Amount", "", hand.bet);
  if (hand.result == BlackJack::LOSE) KontAgent::trackEvent(BLACKJACK, "Lose_Amount", "", hand.bet);
}

}  // namespace

BlackJack::BlackJack()
    : MiniGame(Art::create("blackjack_panel"), "bj"),
      tokensTxt_(ui.get<TextField>("game/tokens_txt")) {
  buildLayers();
  addEvents();
  ui.onService(BGLoaderEvent::BLACK_JACK_START, {this, &BlackJack::gotStart});
  // The four moves share one handler because each reply carries a whole state; gotMove looks at
  // the reply's type only when that state can't be read.
  for (const char* reply : {BGLoaderEvent::HIT_BLACK_JACK, BGLoaderEvent::STAND_BLACK_JACK,
                            BGLoaderEvent::DOUBLE_BLACK_JACK, BGLoaderEvent::SPLIT_BLACK_JACK}) {
    ui.onService(reply, {this, &BlackJack::gotMove});
  }
  ui.onService(MiniGameFailure::BLACK_JACK, {this, &BlackJack::requestFailed});
  enter(Phase::Betting);
}

BlackJack::~BlackJack() = default;

void BlackJack::buildLayers() {
  const auto action = [this](const char* path, const char* id, const char* label, Move move) {
    ui.button(path, id, I18n::getVar(label), {this, [this, move] { send(move); }});
  };
  action(HIT_BTN, "bj.hitBtn", "hit", &IService::hitBlackJack);
  action(STAND_BTN, "bj.standBtn", "stand", &IService::standBlackJack);
  action(DOUBLE_BTN, "bj.doubleBtn", "double", &IService::doubleBlackJack);
  action(SPLIT_BTN, "bj.splitBtn", "split", &IService::splitBlackJack);
  ui.button(PLAY_BTN, "bj.playBtn", I18n::getVar("PLACE BET!"), {this, &BlackJack::startHand});
  ui.get(GAME_LAYER)->add(ui.own(table_));
  messageLayer_ = MiniGamePanel::addWindowLayer(*this);
}

void BlackJack::setConfig(const Value& config) {
  // A later configuration would overwrite the count of free plays, some of which may be used up by
  // then.
  if (std::exchange(isConfigured_, true)) return;
  const auto read = fromJson<BlackJackConfig>(config);
  // Percentages become fractions here, and none may exceed the whole balance.
  minBetPrc = std::min(read.minBet / 100, 1.0);
  maxBetPrc = std::min(read.maxBet / 100, 1.0);
  // With a minimum of 10, a maximum of 50 and a default of 25, this is (0.5 - 0.1) * 25 / 100 +
  // 0.1 = 0.2, a fifth of the balance.
  defaultBetPrc = std::min((maxBetPrc - minBetPrc) * read.defaultBet / 100 + minBetPrc, 1.0);
  stepPrc = std::min(read.step / 100, 0.5);
  publishWinInRow_ = read.publishWinInRow;
  spins = read.spins;
  // The fractions have no effect until the bet range is worked out from them.
  onWalletUpdate();
}

void BlackJack::open() {
  MiniGame::open();
  KontAgent::trackEvent(BLACKJACK, "Display");
}

Text BlackJack::getName() const {
  return BLACKJACK;
}

void BlackJack::lockPlayBtn(bool lock) {
  ui.get<Button>(PLAY_BTN)->setEnabled(!lock);
}

// The base calls this after wallet changes too, and doubling and splitting depend on the balance,
// so the buttons are set again each time.
void BlackJack::updateState() {
  MiniGame::updateState();
  updateActions();
}

// Phase changes go through here, so that phase_, the visible layer and the enabled buttons can't
// disagree.
void BlackJack::enter(Phase phase) {
  phase_ = phase;
  ui.show(PLAY_LAYER, phase == Phase::Betting);
  ui.show(GAME_LAYER, phase != Phase::Betting);
  updateActions();
}

void BlackJack::updateActions() {
  const bool isPlaying = phase_ == Phase::Playing;
  // The phase is tested first because state_ is sure to hold a hand only while playing. Doubling
  // and splitting need a second stake as large as the right hand's bet: with a bet of 100 and a
  // balance of 80 both are off, while hit and stand stay on.
  const bool canStakeAgain = isPlaying && !state_->isSplit && state_->right.bet <= balance();
  ui.get<Button>(HIT_BTN)->setEnabled(isPlaying);
  ui.get<Button>(STAND_BTN)->setEnabled(isPlaying);
  ui.get<Button>(DOUBLE_BTN)->setEnabled(canStakeAgain);
  ui.get<Button>(SPLIT_BTN)->setEnabled(canStakeAgain && state_->canSplit);
}

void BlackJack::clearTable() {
  enter(Phase::Betting);
  // The dealer's turn and the result message both call back into methods that read state_, so both
  // are stopped before it is reset.
  dealerTurn_.cancel();
  removeResult();
  table_->empty();
  id_ = nullptr;
  state_.reset();
  nextState_.reset();
}

// Requests and replies.

void BlackJack::startHand() {
  tokensTxt_.set("$0");
  // This enters the betting phase, so it has to come before awaitReply, which enters the waiting
  // one.
  clearTable();
  awaitReply();
  // The bet is read before reduceSpin, which clamps it anew and may change it.
  service()->blackJackStart(currentBet());
  reduceSpin();  // the server has spent it, even if the reply is lost
}

// Waiting begins before the request goes out, which disables the moves, so a second click can't
// send another one for the same state.
void BlackJack::send(Move move) {
  awaitReply();
  (service().get()->*move)(id_);
}

void BlackJack::awaitReply() {
  enter(Phase::Waiting);
  ui.answer().begin({this, &BlackJack::resume}, {.coinsAtStake = true});
}

/// Without a usable reply the player may try again: the same hand if there is one, else a bet.
void BlackJack::resume() {
  enter(state_ ? Phase::Playing : Phase::Betting);
}

/// A request of an earlier hand may fail only now, which says nothing about this one.
void BlackJack::requestFailed(const BGLoaderEvent& failure) {
  if (fromJson<Text>(failure.request["match_id"]) == id_) ui.answer().giveUp();
}

/// A late reply is taken as well: the server has taken the stake, and waits for a move.
void BlackJack::gotStart(const BGLoaderEvent& reply) {
  const std::optional<BJState> state = BJState::from(reply.data);
  if (!state) return ui.answer().giveUp();
  clearTable();
  // Set after clearTable, which empties it. Each move sends this id, and gotMove compares replies
  // with it.
  id_ = fromJson<Text>(reply.data["id"]);
  apply(*state);
}

void BlackJack::gotMove(const BGLoaderEvent& reply) {
  const std::optional<BJState> state = BJState::from(reply.data);
  // A readable reply names its own hand; a failed one can be matched only through the request that
  // caused it.
  const auto id = fromJson<Text>(state ? reply.data["id"] : reply.request["match_id"]);
  // Drops replies that come when no hand is on the table, when it has ended, or when they belong
  // to another hand.
  if (!state_ || state_->isEnded || id != id_) return;
  if (!state) {
    // A running hand always allows a hit and a stand, so the server's hand is over.
    const bool isOver =
        reply.data["status"] == Value("error") && (reply.type() == BGLoaderEvent::HIT_BLACK_JACK ||
                                                   reply.type() == BGLoaderEvent::STAND_BLACK_JACK);
    // With state_ empty, resume goes to betting instead of back to the hand. This is done only
    // while waiting, since in the animating and playing phases other methods still read state_.
    if (isOver && phase_ == Phase::Waiting) state_.reset();
    return ui.answer().giveUp();
  }
  // An equal count has to pass, because a stand gives the player no card: with 4 cards on the
  // table a reply with 3 is dropped and one with 4 is taken.
  if (state->playerCardCount() < state_->playerCardCount()) return;  // overtaken by a later one
  if (phase_ == Phase::Animating) {
    // Applying it now would start a second animation over the running one. A newer reply replaces
    // the one held.
    nextState_ = state;
  } else {
    apply(*state);
  }
}

// Showing a state.

void BlackJack::apply(const BJState& state) {
  ui.answer().end();
  // For the first deal there is no previous state, and showChange gets an empty one.
  const std::optional<BJState> previous = std::exchange(state_, state);
  tokensTxt_.set(MiniGamePanel::dollars(state.totalBet()), 5);
  // Entered before showChange, so that even a change that ends at once leaves the last word on the
  // phase to animationEnded.
  enter(Phase::Animating);
  table_->showChange(previous, state, {this, &BlackJack::animationEnded});
}

void BlackJack::animationEnded() {
  table_->showPlayerPoints(*state_);
  if (state_->isEnded) {
    const auto playDealer = [this] {
      table_->playDealer(*state_, {this, &BlackJack::showRightResult});
    };
    // Kept in dealerTurn_ so that clearTable can cancel it. The dealer's points wait until his
    // cards have been played, and showRightResult shows them.
    dealerTurn_ = ui.later(DEALER_PAUSE_SECONDS, {this, playDealer});
    return;
  }
  table_->showDealerPoints(*state_);
  enter(Phase::Playing);
  // The slot is emptied before apply, which leads back here; otherwise the same state would be
  // applied again and again.
  if (const std::optional<BJState> next = std::exchange(nextState_, std::nullopt)) apply(*next);
}

void BlackJack::showRightResult() {
  table_->showDealerPoints(*state_);
  // The place follows the width of the hand: if the player's cards begin at x = -20, the result is
  // centred at -62.
  const Point besideHand{table_->playersLeft() - RESULT_GAP, 36};
  showResult(state_->right, state_->isSplit ? RIGHT_RESULT_PLACE : besideHand,
             {this, &BlackJack::showLeftResult});
}

void BlackJack::showLeftResult() {
  // Without a result on the left hand there is no second message, and forResult would throw on
  // NONE.
  if (state_->left.result == NONE) return finish();
  showResult(state_->left, LEFT_RESULT_PLACE, {this, &BlackJack::finish});
}

void BlackJack::showResult(const BJHandState& hand, Point place, const Callback<>& onComplete) {
  removeResult();
  message_ = MiniGameMessage::forResult(hand.result, RESULT_HOLD_SECONDS);
  message_->moveTo(place);
  if (state_->isSplit) message_->setScale(SPLIT_RESULT_SCALE);
  messageLayer_->add(message_);
  message_->play(onComplete);
  // Each hand of a split counts by itself, so two wins take a run of 1 to 3, and a tie or a loss
  // sets it to 0. The message calls back only after its pauses, so the count is settled before
  // finish reads it.
  winsInRow_ = hand.result == WIN || hand.result == BLACK_JACK ? winsInRow_ + 1 : 0;
  trackHand(hand);
}

void BlackJack::removeResult() {
  // message_ is emptied as well, so a second call does nothing.
  if (message_) std::exchange(message_, nullptr)->dispose();
}

// Runs twice when the popup is due: the first call sets the run to 0 and adds the popup, whose
// leaving calls this again, and the run of 0 then leads to clearTable.
void BlackJack::finish() {
  if (!WinsInRowMessage::isDue(winsInRow_, publishWinInRow_)) return clearTable();
  const Callback<> onLeave{this, &BlackJack::finish};
  const auto popup =
      make<WinsInRowMessage>(std::exchange(winsInRow_, 0), onLeave, WinsInRowMessage::BLACK_JACK);
  popup->setY(-1);
  add(popup);
  KontAgent::trackEvent(BLACKJACK, "Share_WinsInRow", "Display");
}

void BlackJack::dispose() {
  // The message keeps its own timer, so it is stopped here before the base clears the panel.
  removeResult();
  MiniGame::dispose();
}

}  // namespace bg
