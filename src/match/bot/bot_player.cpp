/*
 * Runs the bot's side as a chain of delayed steps. A turn starts with a request to the bot
 * service; its reply gives the winning chance, which decides between doubling and rolling, and the
 * move, which stays in bot_ until the dice have stopped. So startTurn has to come before botMove.
 * A double offered by the player makes a request of its own, and the new chance decides the
 * answer. Every wait drawn here goes through randomDelayCall, so that the bot does not react at
 * once.
 */
#include "match/bot/bot_player.h"

#include "app/debug/test_unit.h"
#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "config/locations/level.h"
#include "config/static_config.h"
#include "match/board/board_container.h"
#include "match/controller/bg_game.h"
#include "match/controller/entry_event.h"
#include "match/controller/game_play.h"
#include "match/doubling/doubling.h"
#include "match/items/match_items.h"
#include "model/special_reports.h"
#include "popups/game_screen.h"
#include "room/referee/turn_trial.h"

#include <cmath>

namespace bg {

namespace {

// The bot's winning chance must be above these.
constexpr double CHANCE_TO_OFFER = 0.7;
constexpr double CHANCE_TO_ACCEPT = 0.3;

constexpr double SWAP_STEPS_CHANCE = 0.75;
/// A random-move bot takes new dice when so many turns have been played.
constexpr std::int32_t TURNS_BEFORE_NEW_DICE = 5;
/// Locations with fewer seconds a move get a bot that rolls sooner.
constexpr std::int32_t FAST_LOCATION_SECONDS = 20;

}  // namespace

void BotPlayer::matchSetUp() {
  bot_->setColor(game_.players().firstPlayerId == MatchPlayers::BOT);
  hasSentGift_ = false;
  if (!game_.players().isSinglePlayer) return;
  if (bot_->useDice()) botUseItem(ItemCategory::DICE);
  if (!Environment::isPhone() && bot_->useMascot()) botUseItem(ItemCategory::MASCOTS);
}

void BotPlayer::startTurn() {
  bot_->getBotMove(game_.getBoardState(), {this, &BotPlayer::botNewTurn});
}

void BotPlayer::botNewTurn() {
  if (wantsToDouble()) return randomDelayCall({this, &BotPlayer::botOfferDouble}, {1, 6});
  // The test is for equality, so later turns with a higher count go straight to the delayed roll.
  if (Bot::isStupidBot() && game_.logic_->getTotalMovesMade() == TURNS_BEFORE_NEW_DICE) {
    // The roll is handed over as the callback, so it waits for the new dice. botUseItem runs it at
    // once when the bot may not use items.
    return botUseItem(ItemCategory::DICE, {this, &BotPlayer::roll});
  }
  // A location with 15 seconds a move gives a wait of 0.5 to 1.5 seconds; one with exactly 20
  // counts as slow and gives 1 to 4.
  const bool isFast = Level::locations->currentLevel->secondsPerMove < FAST_LOCATION_SECONDS;
  randomDelayCall({this, &BotPlayer::roll}, isFast ? Delay{0.5, 1.5} : Delay{1, 4});
}

bool BotPlayer::wantsToDouble() const {
  const Ref<DoublingCube>& cube = game_.board_->doublingCube();
  // Without a reply the chance is UNKNOWN, which is -1 and never above 0.7, so the bot does not
  // offer a double blindly.
  return !StaticConfig->isUserFirstMatch() && cube->getSide() != DoublingCube::DOWN &&
         game_.enableBets_ && cube->getScore() < DoublingCube::MAX_SCORE &&
         bot_->getWinProbability() > CHANCE_TO_OFFER;
}

void BotPlayer::botOfferDouble() {
  // The offer carries the new value, not the present one: with the cube at 2 the bot offers 4.
  const std::int32_t value = 2 * game_.doubling_->doubleCube();
  GamePlay::log("bot offers to double value=", value);
  game_.doStore(MatchKey::OFFER_DOUBLE_BOT, value);
}

void BotPlayer::roll() {
  game_.autoRollDice();
}

void BotPlayer::botMove() {
  const List<std::int32_t> move = chooseMove();
  // The move is chosen now and copied into the callback, so the delay only postpones the sending.
  // An empty move is sent too, after a fixed second, as there is nothing to think about.
  const Callback<> store{this, [this, move] { game_.sendMove(move); }};
  if (move.empty()) {
    callLater(1, store);
  } else {
    randomDelayCall(store, {2, 5});
  }
}

/// The service always lists its steps in the same order; swapping them looks more like a person.
List<std::int32_t> BotPlayer::chooseMove() const {
  BackGammonBoard& logic = *game_.logic_;
  const List<std::int32_t>& move = bot_->getMove();
  if (!move) return TurnTrial::randomTurn(logic);
  if (!TurnTrial::isLegal(logic, move)) {
    GamePlay::log("illegal bot move ", move);
    return TurnTrial::randomTurn(logic);
  }
  // Four numbers are two steps, the only case that is swapped: 12, 8, 6, 5 becomes 6, 5, 12, 8.
  if (move.size() != 4) return move;
  const List<std::int32_t> swapped{move[2], move[3], move[0], move[1]};
  const bool isSame = game_.boardAnalyzer_->canScrambleMove(move);
  // The swapped order needs its own check, because the second step may continue the first: after
  // 12 to 8, a step from 8 to 5 may have no checker to move if it comes first.
  const bool canSwap = TurnTrial::isLegal(logic, swapped) && isSame;
  return canSwap && World::current().random().next() < SWAP_STEPS_CHANCE ? swapped : move;
}

void BotPlayer::considerDouble() {
  // Asks again, so that the answer rests on the present board and not on the chance left from the
  // bot's last turn.
  bot_->getBotMove(game_.getBoardState(), {this, &BotPlayer::botResponseToDouble});
}

void BotPlayer::botResponseToDouble() {
  // The decision is taken here, before the delay, while the cube's value is read when the answer
  // is sent.
  const auto answer = [this, accepts = acceptsDouble()] {
    Doubling& doubling = *game_.doubling_;
    if (!accepts) return doubling.sendRejectDouble();
    doubling.sendAcceptDouble(MatchKey::DOUBLE_BOT, doubling.doubleCube());
  };
  randomDelayCall({this, answer}, {1, 4});
}

bool BotPlayer::acceptsDouble() const {
  if (TestUnit::isActive(TestUnitsEnum::BOT_ACCEPTS_DOUBLE)) return true;
  if (TestUnit::isActive(TestUnitsEnum::BOT_REJECTS_DOUBLE)) return false;
  const Ref<GameScreen> screen = GameScreen::current();
  const bool autoAccept = screen && screen->botAutoAcceptDouble();
  const double chance = bot_->getWinProbability();
  const PlayerColor mine = game_.players().myColor();
  const std::int32_t myScore = game_.logic_->getPlayerScore(mine);
  const std::int32_t opScore = game_.logic_->getPlayerScore(mine.oppositeColor());
  const double step = StaticConfig->config->opponent.double_cube_offer_step;
  if (chance > CHANCE_TO_ACCEPT || autoAccept) return true;
  // Only a missing reply gets here with a chance of -1, and then the score gap decides. With a
  // step of 10, 95 against 88 is accepted and 99 against 88 is not. A known chance of 0.3 or less
  // is rejected whatever the gap.
  if (chance == Bot::UNKNOWN && opScore - myScore <= step) return true;

  SpecialReports::log("bot rejected offer to double");
  SpecialReports::log("botWinProbability=", chance);
  SpecialReports::log("autoAcceptDouble=", autoAccept);
  SpecialReports::log("opScore=", opScore);
  SpecialReports::log("myScore=", myScore);
  SpecialReports::log("double_cube_offer_step=", step);
  return false;
}

void BotPlayer::maybeSendGift() {
  if (!bot_->sendGift() || hasSentGift_ || StaticConfig->isUserFirstMatch()) return;
  hasSentGift_ = true;
  botUseItem(ItemCategory::GIFTS);
}

void BotPlayer::botUseItem(const char* category, const Callback<>& onLoad) {
  const bool isFirstBot = StaticConfig->my_user->params.is_new && Globals->isFirstBot;
  // The callback runs even when the item is skipped, because a turn may depend on it for its roll.
  if (StaticConfig->isUserFirstMatch() || isFirstBot) return onLoad();
  game_.items_->loadBotItem(category, onLoad);
}

void BotPlayer::stop() {
  // Both calls are needed: the first stops steps already scheduled, the second keeps a late reply
  // from scheduling new ones.
  cancelCalls(this);
  bot_->dispose();
}

Dict BotPlayer::serviceCounters() const {
  return {{"callsCounter", bot_->serviceCallsCounter()},
          {"successCounter", bot_->serviceSuccessCounter()}};
}

void BotPlayer::randomDelayCall(const Callback<>& action, Delay delay) {
  const double drawn = delay.from + World::current().random().next() * (delay.to - delay.from);
  const bool isHurried = TestUnit::isActive(TestUnitsEnum::BOT_NO_DELAY);
  // Cuts the delay to hundredths of a second: a draw of 0.4567 between 1 and 4 gives 2.3701, so
  // 2.37.
  callLater(isHurried ? 0.1 : std::trunc(drawn * 100) / 100, action);
}

}  // namespace bg
