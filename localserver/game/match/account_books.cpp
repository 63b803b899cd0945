/*
 * Keeps the accounts in step with the matches: who may connect, what is staked, who pays whom and
 * what each player is told. A match gets its id first, then the stakes are reserved under that id,
 * and settle releases them by the same id. Settling works out one payment for the whole match, by
 * one of two ways that share paymentOf, and then concludes the match for each player with that
 * payment. The OfferedBot record, with the bot's coins, is kept in the account of the player it
 * faces.
 */
#include "localserver/game/match/account_books.h"

#include "config/document/xml_records.h"
#include "localserver/api/api.h"
#include "localserver/game/match/match_states.h"
#include "localserver/random_secret.h"
#include "localserver/social/invitation_bonus.h"
#include "localserver/social/rankings.h"
#include "runtime/formats/json.h"
#include "runtime/formats/md5.h"
#include "runtime/world/world.h"

#include <algorithm>
#include <bit>

namespace bg::local {

namespace {

constexpr std::int32_t MATCH_RESULT = 11;  ///< the type of the result message

/// Grows with each doubling of the stake from 200 coins on.
std::int32_t xpOf(const MatchOutcome& outcome, std::int32_t userId, std::int32_t stake) {
  if (outcome.isCancelled()) return 0;
  // A stake of 800 gives 800 / 200 = 4, which is 3 bits wide. With win level 2 the winner gets 30
  // + 20 + 30 = 80, and a loser who played to the end 15 + 15 = 30. Below 200 the quotient is 0
  // and adds nothing.
  const auto doublings =
      static_cast<std::int32_t>(std::bit_width(static_cast<unsigned>(stake / 200)));
  if (userId == outcome.winnerId) return 30 + 10 * outcome.winLevel + 10 * doublings;
  // Resigning over and over earns nothing.
  return outcome.reason == EnumMatchOver::NORMAL_FINISH ? 15 + 5 * doublings : 0;
}

// The same id and secret give the same text, so admits can compute it again and nothing has to be
// stored for each user.
Text signatureOf(std::int32_t userId, const Text& secret) {
  return md5(std::to_string(userId) + ":" + secret);
}

// The gain and the tip are booked separately, each under its own label. The loser's side has no
// part in the tip.
void payIn(const Account& winner, std::int32_t delta, std::int32_t tip) {
  winner.credit(delta, "match");
  winner.settle(nullptr, -tip, "tip");
}

}  // namespace

AccountBooks::AccountBooks(Api& api) : accounts_(&api.accounts()), secret_(randomSecret()) {
  // The function holds its own copy of the secret and does not reach back into this object.
  api.addToConfig([secret = secret_](const Account& account, const Dict& config) {
    config["extra_args"].as<Dict>().set("md5", signatureOf(account.id(), secret));
  });
}

bool AccountBooks::admits(const TopDoConnect& hello) {
  return accounts_->find(hello.userId) && hello.md5 == signatureOf(hello.userId, secret_);
}

List<StringEntry> AccountBooks::profileOf(std::int32_t userId) {
  const Dict params = accounts_->get(userId).profile().params(accounts_->config());
  return {
      {"name", params["name"]}, {"avatar_url", params["avatar_url"]}, {"tokens", params["tokens"]}};
}

Text AccountBooks::newMatchId(const List<std::int32_t>& players) {
  const Account first = accounts_->get(players.first());
  auto counts = first.load<MatchCounts>();
  // The count is kept with the first player and saved before the id is used, so no two matches
  // with the same first player share an id. After two earlier ones, account 7 gives "7-3".
  ++counts.idsIssued;
  first.save(counts);
  return std::to_string(first.id()) + "-" + std::to_string(counts.idsIssued);
}

void AccountBooks::reserve(const Text& matchId, std::int32_t userId, std::int32_t stake) {
  demand(accounts_->get(userId).reserve(matchId, stake), "A stake is covered by coins");
}

void AccountBooks::noteRoll(std::int32_t userId, const Roll& roll) {
  const Account player = accounts_->get(userId);
  auto recent = player.load<RecentRolls>();
  std::vector<Roll>& rolls = recent.rolls.edit();
  // The oldest roll makes room only when the list is full, so the newest is last and there are
  // never more than KEPT.
  if (rolls.size() == RecentRolls::KEPT) rolls.erase(rolls.begin());
  rolls.push_back(roll);
  // The server's clock sets the date, whatever date the roll came with.
  rolls.back().date = World::current().clock().date().milliseconds;
  player.save(recent);
}

std::map<std::int32_t, Text> AccountBooks::settle(const MatchOutcome& outcome) {
  std::map<std::int32_t, Text> results;
  accounts_->transaction([&] {
    // The stakes are released before anything is paid, because the payments are limited by the
    // coins that can be spent.
    for (const std::int32_t id : outcome.players) accounts_->get(id).release(outcome.matchId);
    Payment payment;
    if (!outcome.isCancelled()) {
      payment = outcome.isAgainstBot()
                    ? payAgainstBot(outcome, accounts_->get(outcome.players.first()))
                    : payBetweenPeople(outcome);
    }
    // A cancelled match comes here too, with the empty payment, so that its players also get a
    // result.
    for (const std::int32_t id : outcome.players) {
      results[id] = conclude(outcome, accounts_->get(id), payment);
    }
  });
  logEvent("Match " + outcome.matchId + " ended: " + Text(outcome.reason.name()) + ", winner " +
           std::to_string(outcome.winnerId));
  if (!outcome.matchString.empty()) onTournamentMatch(outcome);
  return results;
}

AccountBooks::Payment AccountBooks::payBetweenPeople(const MatchOutcome& outcome) {
  const Account winner = accounts_->get(outcome.winnerId);
  const Account loser = accounts_->get(outcome.loserId);
  // This has to come before the debit: the loser's present coins are the limit of the payment.
  const Payment payment = paymentOf(outcome.stake, outcome.winLevel, loser.coins().spendable(),
                                    winner.experience().level);
  loser.debit(payment.delta, "match");
  payIn(winner, payment.delta, payment.tip);
  return payment;
}

AccountBooks::Payment AccountBooks::payAgainstBot(const MatchOutcome& outcome,
                                                  const Account& player) {
  auto bot = player.load<OfferedBot>();
  const std::int32_t coins = player.coins().spendable();
  // The client alone names this stake, so it is held to what the location and the player allow.
  const std::int32_t stake = std::min({outcome.stake, bot.maxBet, coins});
  Payment payment;
  // Either side loses no more than it has: the player's limit is the coins of the account, the
  // bot's limit is bot.coins.
  if (outcome.winnerId == BOT) {
    payment = paymentOf(stake, outcome.winLevel, coins, bot.level);
    player.debit(payment.delta, "match");
    // The bot is treated like a person: it gains what is left after the tip, and further down it
    // loses the whole delta.
    bot.coins += payment.delta - payment.tip;
  } else {
    payment = paymentOf(stake, outcome.winLevel, bot.coins, player.experience().level);
    payIn(player, payment.delta, payment.tip);
    bot.coins -= payment.delta;
  }
  player.save(bot);
  return payment;
}

AccountBooks::Payment AccountBooks::paymentOf(std::int32_t stake, std::int32_t winLevel,
                                              std::int32_t losersCoins,
                                              std::int32_t winnersLevel) const {
  // With a stake of 200, win level 3 and a loser who has 500 coins, 600 is cut to 500. The product
  // is made in 64 bits, so it cannot overflow before it is cut.
  const auto delta = static_cast<std::int32_t>(
      std::min<std::int64_t>(std::int64_t{stake} * winLevel, losersCoins));
  const auto rule = fromJson<XML_tip_to_dealer>(accounts_->config()["tip_to_dealer"]);
  const bool isTipped = winnersLevel >= rule.min_xp_level && stake >= rule.min_bet;
  // The tip is a share of the gain and the winner's own stake together: a delta of 500, a stake of
  // 200 and a percentage of 0.05 make 35. Fractions of a coin are dropped below.
  const double tip = isTipped ? rule.percentage * (static_cast<double>(delta) + stake) : 0;
  return {stake, delta, static_cast<std::int32_t>(tip)};
}

/// Counts the match for a player, and returns that player's result message.
Text AccountBooks::conclude(const MatchOutcome& outcome, const Account& player,
                            const Payment& payment) {
  const bool hasWon = player.id() == outcome.winnerId;
  const std::int32_t xp = xpOf(outcome, player.id(), payment.stake);
  const std::int32_t balance = player.coins().wallet;  // the bonuses are announced after the result
  if (!outcome.isCancelled()) {
    payInvitationBonus(player, hasWon ? outcome.loserId : outcome.winnerId);
    player.countMatches(hasWon ? 1 : 0, hasWon ? 0 : 1);
    auto counts = player.load<MatchCounts>();
    // A win starts the count again, and a cancelled match leaves it as it was.
    counts.lossesInRow = hasWon ? 0 : counts.lossesInRow + 1;
    player.save(counts);
  }
  if (hasWon) announceRise(*accounts_, player);
  // The experience is added before it is read for the message, so the level and xp told there
  // include this match.
  player.addXp(xp);
  player.push("upd_coins");
  player.push("upd_xp");

  const bool mayDraw = hasWon && payment.delta > 0;
  // What the winner has in play is the stake and the gain without the tip: 200 + 500 - 35 = 665.
  // It is 0 for a loser, and for a winner who gained nothing.
  const std::int32_t drawStake = mayDraw ? payment.stake + payment.delta - payment.tip : 0;
  // A cancelled match takes nobody's double or nothing away.
  if (!outcome.isCancelled()) player.save(LastMatch{.id = outcome.matchId, .drawStake = drawStake});
  const Experience experience = player.experience();
  // Both players' messages come from the same payment: the winner reads the delta as a gain and
  // sees the tip, the loser reads it as negative, with a tip of 0.
  return jsonText(Dict{{"msgTypeId", MATCH_RESULT},
                       {"match_id", outcome.matchId},
                       {"win_type", outcome.winLevel},
                       {"delta", hasWon ? payment.delta : -payment.delta},
                       {"tip", hasWon ? payment.tip : 0},
                       {"wallet_balance", balance},
                       {"delta_xp", xp},
                       {"level", experience.level},
                       {"xp", experience.xp},
                       {"next_level_xp", experience.next_level_xp},
                       {"is_don", mayDraw}});
}

}  // namespace bg::local
