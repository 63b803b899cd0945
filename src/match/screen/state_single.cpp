/*
 * Runs the game screen's matches against the bot. It adjusts the usual offer's seconds per move
 * before sending it, and once a match has started it copies the bot's identity and coins from the
 * session into the game's store, then tells the bot's chat.
 */
#include "match/screen/state_single.h"

#include "app/debug/test_unit.h"
#include "app/edition/globals.h"
#include "config/static_config.h"
#include "match/bot/bot_chat.h"
#include "match/bot/bot_user.h"
#include "match/bot/matching_type.h"
#include "match/controller/entry_event.h"
#include "match/screen/features/game_features.h"
#include "match/screen/game_session.h"

namespace bg {

namespace {

const PerWorld<Logger> stateSingleLog{"StateSingle", 100};

// Seconds per move.
constexpr std::int32_t WELCOME_SECONDS = 400;
constexpr std::int32_t FAST_SECONDS = 15;

}  // namespace

Logger& StateSingle::getLogger() const {
  return *stateSingleLog;
}

void StateSingle::sendStartOffer() {
  const bool isWelcome =
      BotUser->matchingType == MatchingType::WELCOME && session().totalMatches == 0;
  // Written only during the user's first match; otherwise the flag keeps its former value.
  if (StaticConfig->isUserFirstMatch()) Globals->isFirstBot = isWelcome;
  Do_agree_new_match offer = usualOffer();
  if (isWelcome && !GameFeatures->tournament->currentMatch())
    offer.seconds_per_move = WELCOME_SECONDS;
  // Comes last so that it wins: a welcome offer of 400 seconds goes out with 15.
  if (TestUnit::isActive(TestUnitsEnum::FAST_SINGLE_PLAYER)) offer.seconds_per_move = FAST_SECONDS;
  sendOffer(offer);
}

/// The server learns who the bot is from the shared state.
void StateSingle::matchStarted() {
  BGGame& game = *session().game;
  const User& bot = *session().opUser;
  game.doStore(MatchKey::OPPONENT_ID, bot.id);
  game.doStore(MatchKey::OP_NAME, bot.name());
  game.doStore(MatchKey::MATCHING_TYPE, BotUser->matchingType);
  game.doStore(MatchKey::BOT_COINS, bot.tokensInLeague());
  BotChat::getInstance()->gotNewMatch();
  trackMatch("Bot");
}

}  // namespace bg
