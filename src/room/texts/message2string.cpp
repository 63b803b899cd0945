/*
 * Turns match, agreement, pause, stake and punishment records into translated HTML texts for one
 * player. The helpers in the unnamed namespace each build a phrase or a line, and the public
 * functions put these together in reading order. textOf() picks the public function by the kind of
 * the record. An empty text means that there is nothing to tell.
 */
#include "room/texts/message2string.h"

#include "framework/collections/lists.h"
#include "framework/errors/assertions.h"
#include "framework/t.h"
#include "protocol/requests.h"

#include <algorithm>
#include <functional>

namespace bg {

using StaticFunctions::assert_;
using StaticFunctions::throwError;
using Ids = List<std::int32_t>;

namespace {

constexpr const char* BR = "<br/>";

// Names are escaped here, so callers can put the result straight into HTML.
Text nameOf(std::int32_t userId) {
  return General::escapeHTML(User::staticGet(userId)->name());
}

/// Ann, Ben and Cem
Text namesOf(const Ids& userIds) {
  T names;
  for (std::size_t i = 0; i < userIds.size(); ++i) {
    // Only the last name is preceded by "and"; a single name gets no separator.
    if (i > 0) names.add(i + 1 == userIds.size() ? T::i18n(" and ") : Text(", "));
    names.add(nameOf(userIds[i]));
  }
  return names.join();
}

// Rounds down to whole hours, or to whole minutes below one hour: 7200 gives "2 hours", 5400 gives
// "one hour" and 1800 gives "30 minutes".
Text durationOf(std::int32_t seconds) {
  const std::int32_t hours = seconds / 3600;
  if (hours == 1) return T::i18n("one hour");
  if (hours > 1) return T::i18nReplace("$X$ hours", {{"X", hours}});
  return T::i18nReplace("$X$ minutes", {{"X", seconds / 60}});
}

Text punishmentOf(const GotPunished& punished) {
  // Despite its key, the value is a complete phrase with its unit, so it can also be in minutes.
  const Dict values{{"xHours", durationOf(punished.how_long_seconds)}};
  switch (punished.severity.ordinal()) {
    case EnumSeverity::ThrowOut:
      return T::i18nReplace("You got thrown out for $xHours$.", values);
    case EnumSeverity::AllChatDisabled:
      return T::i18nReplace("You cannot use the chat for $xHours$.", values);
    case EnumSeverity::OnlyGlobalChatDisabled:
      return T::i18nReplace("You cannot use the global chat for $xHours$.", values);
    default:
      throwError("Forgot severity=" + QDRJSON::logText(punished.severity));
  }
}

// The subject of an offer: "... offers to pause for 30 seconds."

Text pauseOffer(std::int32_t seconds) {
  // Zero or less stands for an offer to end the pause. Up to and including 60 the text counts in
  // seconds; above that the division by 60.0 keeps fractions, so 90 becomes 1.5 minutes.
  if (seconds <= 0) return T::i18n("cancel pause");
  if (seconds <= 60) return T::i18nReplace("pause for $seconds$ seconds", {{"seconds", seconds}});
  return T::i18nReplace("pause for $minutes$ minutes", {{"minutes", seconds / 60.0}});
}

// A negative number counts back from the current move and is shifted by one, as -1 cancels the
// move in progress: -2 goes back one move, and -4 gives -(-4 + 1) = 3 moves. Zero and above is an
// absolute move number.
Text rollbackOffer(std::int32_t move) {
  if (move == -1) return T::i18n("cancel this move");
  if (move == -2) return T::i18n("go back one move");
  if (move < 0) return T::i18nReplace("go back $moves$ moves", {{"moves", -(move + 1)}});
  return T::i18nReplace("go to move number $moves$", {{"moves", move}});
}

Text endOffer(const Do_agree_on_players_match_over& offer) {
  // An offer to end the match must carry a score of 0 and a percentage of -1 for each player;
  // other values fail the assertion.
  for (const PlayerMatchOver& player : offer.finishedPlayers) {
    assert_(player.score == 0 && player.potPercentage == -1, "Illegal PlayerMatchOver!", offer);
  }
  if (offer.reason == EnumMatchOver::AGREED) return T::i18n("draw match");
  if (offer.reason == EnumMatchOver::SAVED_GAME) return T::i18n("save match");
  assert_(offer.reason == EnumMatchOver::CANCELED_MATCH, "Illegal reason=", offer.reason);
  return T::i18n("cancel match");
}

Text offer2String(const Record& offer, std::int32_t myUserId) {
  if (offer.is<Do_agree_new_match>()) {
    Ids others = offer.as<Do_agree_new_match>().players_user_id.copy();
    // The reader is taken out of a copy, so the record keeps its full list and Ann reads of a
    // match with Ben, not with herself.
    others.remove(myUserId);
    return T::i18nReplace("new match with $playerNames$", {{"playerNames", namesOf(others)}});
  }
  if (offer.is<Do_agree_load_match>()) {
    // Here the list is used whole, so it can include the reader.
    const Ids& players = offer.as<Do_agree_load_match>().players_user_id;
    return T::i18nReplace("load match with $playerNames$", {{"playerNames", namesOf(players)}});
  }
  if (offer.is<Do_agree_pause>()) return pauseOffer(offer.as<Do_agree_pause>().secondsForPause);
  if (offer.is<Do_agree_rollback_state>()) {
    return rollbackOffer(offer.as<Do_agree_rollback_state>().rollBackToMoveNum);
  }
  if (offer.is<Do_agree_on_stakes>()) {
    // Only the first entry is quoted, so the list of new stakes must not be empty.
    const Stake& stake = offer.as<Do_agree_on_stakes>().newStakes.first().newStake;
    return T::i18nReplace("change stakes to $stake$", {{"stake", stake.encode()}});
  }
  if (offer.is<Do_agree_on_players_match_over>()) {
    return endOffer(offer.as<Do_agree_on_players_match_over>());
  }
  // A new kind of offer needs a branch above, otherwise its text ends in this error.
  throwError("Forgot offer kind=" + QDRJSON::logText(offer));
}

// The parts of the text of an agreement.

Text lastAction(const AgreementData& agreement) {
  Dict values{{"userName", nameOf(agreement.lastUserId)}};
  switch (agreement.lastUserAction.ordinal()) {
    case EnumAgreementAction::connected:
      return T::i18nReplace("$userName$ connected.", values);
    case EnumAgreementAction::disconnected:
      return T::i18nReplace("$userName$ disconnected.", values);
    case EnumAgreementAction::rejected:
      // The refused offer has its own field. The agreement's message may be null here, as
      // getMessageAgreement() checks it only after this call.
      values.set("offerDescription", offer2String(agreement.rejectedMessage, agreement.my_user_id));
      return T::i18nReplace("$userName$ rejected the offer to $offerDescription$.", values);
    default:
      // A null action fails the assertion. The other actions without a text give an empty one, and
      // getMessageAgreement() then adds no line.
      assert_(!agreement.lastUserAction.isNull(),
              "Illegal EnumAgreementAction=", agreement.lastUserAction);
      return "";
  }
}

/// Who offers what, and who has agreed already.
void addOffer(T& text, const AgreementData& agreement, bool startsMatch) {
  const Ids& agreed = agreement.agreedByUserIds;
  Dict values{{"offerDescription", offer2String(agreement.message, agreement.my_user_id)}};
  if (startsMatch) {
    text.add(T::i18nReplace("Starting a $offerDescription$.", values));
  } else {
    // The first user in the agreed list is named as the one who made the offer, so that list must
    // not be empty unless a match is starting.
    values.set("offererName", nameOf(agreed.first()));
    text.add(T::i18nReplace("$offererName$ offers to $offerDescription$.", values));
  }
  text.add(BR);
  // The offerer counts as the first who agreed and is named already, so a second one is needed for
  // this line. A starting match names no offerer: with only Ann in the list it says that she
  // already pressed start.
  if (agreed.size() <= (startsMatch ? 0 : 1)) return;
  text.add(T::i18nReplace(
      startsMatch ? "$playerNames$ already pressed start." : "$playerNames$ already agreed.",
      {{"playerNames", namesOf(agreed)}}));
  text.add(BR);
}

/// What the player is asked, or is waiting for.
Text question(const AgreementData& agreement, bool startsMatch) {
  // A player who still has to answer is asked; one who has answered reads whom the others wait
  // for.
  if (agreement.waitingForUserIds.contains(agreement.my_user_id)) {
    return T::i18n(startsMatch ? "Want to play?" : "Do you accept?");
  }
  return T::i18nReplace("Waiting for $playerNames$.",
                        {{"playerNames", namesOf(agreement.waitingForUserIds)}});
}

// The parts of the summary of a match.

/// The player with the strictly highest score; -1 when there is none.
template <class Better>
std::int32_t soleBest(const List<ContainerMatchOver>& players, const Better& better) {
  // The arguments are swapped for max_element, so std::greater finds the highest score and
  // std::less the lowest. For the scores 5, 3 and 3, std::greater gives the first player, while
  // std::less gives -1 because two share the lowest.
  const auto best = std::max_element(
      players.begin(), players.end(),
      [&](const auto& one, const auto& other) { return better(other.endScore, one.endScore); });
  const auto count = std::count_if(players.begin(), players.end(), [&](const auto& player) {
    return player.endScore == best->endScore;
  });
  return count == 1 ? best->playerId : -1;
}

Text normalFinish(const Got_match_over_info& info, std::int32_t winner, std::int32_t loser) {
  T text;
  text.add(winner == -1 || loser == -1
               ? T::i18n("There was a tie.")
               : T::i18nReplace("$userName$ won!", {{"userName", nameOf(winner)}}));
  text.add("<BR>");
  // The list can be null as well as empty, and in both cases nobody is left playing and the line
  // is left out.
  if (info.ongoingPlayerIds && !info.ongoingPlayerIds.empty()) {
    text.add(
        T::i18nReplace("The game ended for some of the players. There are still $number$ active "
                       "players.",
                       {{"number", info.ongoingPlayerIds.size()}}));
  }
  return text.join();
}

Text reasonOf(const Got_match_over_info& info) {
  const List<ContainerMatchOver>& players = info.finishedPlayers;
  // The reason of the player who finished last decides the text for the whole match, so
  // finishedPlayers must not be empty.
  const ContainerMatchOver& last = players.last();
  // With std::less this is the player with the lowest score, or -1 when several share it.
  const std::int32_t loser = soleBest(players, std::less<>());
  const auto tell = [](const char* text, std::int32_t userId) {
    return T::i18nReplace(text, {{"userName", nameOf(userId)}});
  };
  // If several share the lowest score, the one reported last has resigned.
  const auto tellOfLoser = [&](const char* text) {
    return tell(text, loser == -1 ? last.playerId : loser);
  };
  // One finished player means that he acted alone and is named; several mean a joint decision,
  // which names nobody.
  const auto decided = [&](const char* byOne, const char* byAll) {
    return players.size() == 1 ? tell(byOne, last.playerId) : T::i18n(byAll);
  };
  switch (last.reason.ordinal()) {
    case EnumMatchOver::NORMAL_FINISH:
      return normalFinish(info, soleBest(players, std::greater<>()), loser);
    case EnumMatchOver::DISCONNECTED:
      return tellOfLoser("$userName$ disconnected.");
    case EnumMatchOver::CHOSE_TO_LOSE:
      return tellOfLoser("$userName$ chose to lose.");
    case EnumMatchOver::MOVE_TIMEOUT:
      return tellOfLoser("$userName$ ran out of time for this move.");
    case EnumMatchOver::MATCH_TIMEOUT:
      return tellOfLoser("$userName$ ran out of time for the match.");
    case EnumMatchOver::CANCELED_MATCH: {
      T text;
      text.add(T::i18n("Game Over!"));
      text.add("<BR>");
      text.add(decided("$userName$ canceled the game.", "The players decided to cancel the game."));
      return text.join();
    }
    case EnumMatchOver::SAVED_GAME:
      return decided("$userName$ saved the game.", "The players decided to save the game.");
    case EnumMatchOver::SAVED_ON_TurnBased:
      return T::i18n("The move was saved.");
    case EnumMatchOver::AGREED:
      return decided("$userName$ decided to win the game.",
                     "The players decided to draw the game.");
    default:
      return T::i18n("Error in the game, therefore match is cancelled.");
  }
}

Text scoreOf(const ContainerMatchOver& player) {
  // What the player put in is the reserved stake minus what is left of it, and the change is what
  // he got out minus that. With 10 reserved, 4 left and 12 paid out, he put in 6 and gained 6.
  const Stake stakesIn = player.totalReserved.subtractStake(player.reserveLeft);
  const Stake delta = player.outStake.subtractStake(stakesIn);
  const Dict values{{"userName", nameOf(player.playerId)},
                    {"number", player.endScore},
                    {"deltaStake", delta.encode()}};
  T text;
  text.add(T::i18nReplace("$userName$ scored $number$ points", values));
  // Without a stake, or when the player got back just what he put in, the line ends after the
  // points.
  if (stakesIn.isEmpty() || delta.isEmpty()) {
    text.add(".");
  } else {
    text.add(T::i18nReplace(
        delta.isAllPositive() ? " and gained $deltaStake$." : " and lost $deltaStake$.", values));
  }
  text.add(BR);
  return text.join();
}

}  // namespace

Text Message2String::getMessageGotPaused(const Got_paused& pause) {
  if (pause.currentPause) {
    const auto& now = pause.currentPause.as<PauseInfo>();
    // A total of -1 gives no text, and 0 is a pause without a stated length. Otherwise the rest is
    // told: 30 in total with 10 passed leaves 20 seconds.
    if (now.secondsTotal == -1) return "";
    if (now.secondsTotal == 0) return T::i18n("The game is in pause.");
    return T::i18nReplace("The game will be in pause for $seconds$ more seconds.",
                          {{"seconds", now.secondsTotal - now.secondsPassed}});
  }
  // Without a current pause the text looks back at the one that ended, if there was one.
  if (!pause.oldPause) return "";
  const auto& old = pause.oldPause.as<PauseInfo>();
  if (old.secondsTotal == -1) return "";
  return T::i18nReplace("The game was in pause for $passed$ seconds out of $total$ seconds.",
                        {{"passed", old.secondsPassed}, {"total", old.secondsTotal}});
}

Text Message2String::getMessageBetChangedSucceeded(const BetChanged& change) {
  return T::i18nReplace("The stakes of the game are $stakes$.",
                        {{"stakes", change.potPerPlayer().encode()}});
}

Text Message2String::getMessageBetChangedFailed(const Got_reserved_stakes& failed) {
  return T::i18nReplace(
      "The stakes of the game did <b>not</b> change because $player$ could not reserve $stakes$.",
      {{"player", nameOf(failed.user_id)}, {"stakes", failed.wishToReserveMissing.encode()}});
}

Text Message2String::getMessageGot_Punished(const GotPunished& punished) {
  T text;
  text.add(punishmentOf(punished));
  text.add(BR);
  text.add(T::i18nReplace("You got punished by $adminName$ for the following reason:",
                          {{"adminName", nameOf(punished.adminId)}}));
  text.add(BR);
  // The explanation is inserted as plain text, so it is escaped and cannot break the markup around
  // it.
  text.add(General::escapeHTML(punished.explanation));
  return text.join();
}

// Builds the text in the order of events: the summary of the finished match, the last user's
// action, then the open offer. Each part is optional.
Text Message2String::getMessageAgreement(const AgreementData& agreement) {
  T text;
  if (agreement.matchOverInfo) {
    text.add(gameOver2String(agreement.matchOverInfo.as<Got_match_over_info>()));
  }
  if (agreement.lastUserId != -1) {
    const Text action = lastAction(agreement);
    if (!action.empty()) {
      text.add(action);
      text.add("<br/><br/>");
    }
  }
  const Record& offer = agreement.message;
  // Without an offer the user lists are not needed, so they are checked only after this return.
  if (!offer) return text.join();
  assert_(agreement.agreedByUserIds && agreement.waitingForUserIds,
          "Internal error: When message!=null, we must pass agreed and waiting users");
  const bool startsMatch = OngoingMatch::isStartingGameMsg(offer);
  if (!agreement.waitingForUserIds.empty()) {
    addOffer(text, agreement, startsMatch);
    text.add(question(agreement, startsMatch));
    return text.join();
  }
  // From here on nobody is being waited for. For these offers the result is empty, and a summary
  // or action gathered above is dropped with it.
  if (startsMatch || offer.is<Do_agree_on_players_match_over>() || offer.is<Do_agree_pause>()) {
    return "";
  }
  text.add(T::i18nReplace("Players agreed to $offerDescription$.",
                          {{"offerDescription", offer2String(offer, agreement.my_user_id)}}));
  text.add(BR);
  if (offer.is<Do_agree_on_stakes>()) {
    text.add(
        T::i18n("The server is now attempting to reserve the required tokens for each player..."));
  }
  return text.join();
}

// Gives the reason first and then one line for each finished player; those still playing get no
// score line.
Text Message2String::gameOver2String(const Got_match_over_info& info) {
  T text;
  text.add(reasonOf(info));
  text.add("<BR>");
  for (const ContainerMatchOver& player : info.finishedPlayers) text.add(scoreOf(player));
  return text.join();
}

Text Message2String::textOf(const Record& record) {
  if (record.is<Got_paused>()) return getMessageGotPaused(record.as<Got_paused>());
  if (record.is<GotPunished>()) return getMessageGot_Punished(record.as<GotPunished>());
  if (record.is<AgreementData>()) return getMessageAgreement(record.as<AgreementData>());
  if (record.is<BetChanged>()) return getMessageBetChangedSucceeded(record.as<BetChanged>());
  // The kind is not tested here, so a record of any kind not listed above would be read as
  // Got_reserved_stakes.
  return getMessageBetChangedFailed(record.as<Got_reserved_stakes>());
}

}  // namespace bg
