/*
 * Takes a match from its match-over message to a filled end popup. `gotMatchOver` settles the
 * winner, updates both users and opens the popup without amounts. `gotResult` and
 * `animationsFinished` then each record their part and call `tryShowEndWebMsg`, which counts the
 * score, fills the popup and tells the listener, in that order. The wins, losses and winning
 * streak carry over from match to match for as long as this object lives.
 */
#include "match/screen/ending/match_result.h"

#include "app/edition/environment.h"
#include "app/services/factory.h"
#include "app/services/java_script.h"
#include "app/services/kont_agent.h"
#include "app/services/social_event.h"
#include "framework/errors/my_error_handler.h"
#include "match/controller/game_play.h"
#include "match/result/end_game_popup.h"
#include "match/screen/features/game_features.h"
#include "model/match/game.h"
#include "model/match/game_event.h"
#include "model/match/my_tracker.h"
#include "model/player/my_messages.h"
#include "model/special_reports.h"
#include "model/stats.h"
#include "room/client/invite.h"
#include "runtime/inject/inject.h"

namespace bg {

MatchResult::MatchResult(Ref<GameSession> shared, Listeners listeners)
    : ScreenPart(std::move(shared)), listeners_(std::move(listeners)) {}

// Bot and tournament matches count even at a bet of 0; only a match between people outside a
// tournament can be for nothing.
bool MatchResult::isForNothing() const {
  return !session->isSingle && !session->isTournamentLocation() &&
         session->screen.lock()->currentBet() == 0;
}

// Match over.

void MatchResult::gotMatchOver(const Got_match_over_info& info) {
  // Opens the gate for `gotResult`, which drops a result that arrives before this.
  waitForWebMsg_ = true;
  const auto [mine, opponent] = recordsOf(info);
  // Equal scores count as a loss for the player.
  isWin_ = mine.endScore > opponent.endScore;
  // Shared with `DonRounds`, which updates its stake only after a win.
  Stats->isWinner = isWin_;
  const Ref<User> winner = isWin_ ? session->myUser : session->opUser;
  const Ref<User> loser = isWin_ ? session->opUser : session->myUser;
  // The same test guards `countScore`, so the users' totals and the score of the series leave out
  // the same matches.
  if (!isForNothing()) {
    winner->addWin();
    loser->addLose();
  }

  const Ref<Popup> popup = newEndPopup(opponent);
  Inject<EventDispatcher>()->dispatch(GameEvent(GameEvent::GAME_OVER, isWin_));
  view().msmGame()->showPopup(popup, dimAndPopIn());
  MyTracker::moveCoinsStarted();
  MyTracker::gameEnded();
  readInviteBonus();
  Invite->clear("gotMatchOver");
  GamePlay::logEndMatch(winner->id, loser->id,
                        mine.reason.isNull() ? Text() : Text(mine.reason.name()));
  if (session->isSingle) reportBrokenBotMatch(mine.reason);
}

/// The server does not know the bot, whose record mirrors the player's.
MatchResult::Records MatchResult::recordsOf(const Got_match_over_info& info) const {
  Records records;
  for (const ContainerMatchOver& record : info.finishedPlayers) {
    (session->isMe(record.playerId) ? records.mine : records.opponent) = record;
  }
  // The two end scores add up to 100: a player with 100 leaves the bot 0 and wins, while one with
  // 0 leaves it 100 and loses. The reason is copied, and the stakes are empty.
  if (session->isSingle) {
    records.opponent = {.playerId = session->opUser->id,
                        .reason = records.mine.reason,
                        .totalReserved = Stake::empty(),
                        .reserveLeft = Stake::empty(),
                        .outStake = Stake::empty(),
                        .potPercentage = 100 - records.mine.potPercentage,
                        .endScore = 100 - records.mine.endScore};
  }
  return records;
}

// A tournament returns early with its own popup, so nothing is shared or tracked as played for it.
Ref<Popup> MatchResult::newEndPopup(const ContainerMatchOver& opponent) const {
  if (session->isTournamentLocation()) {
    return GameFeatures->tournament->newEndGamePopup(isWin_, opponent, listeners_.onClose);
  }
  social()->sharePlayedIn(session->level->id);
  if (!Environment::isMirvo()) {
    service()->trackEvent("social", "Open Graph", ShareSource::PLAYED_IN, 1,
                          Dict{{"userId", session->myUser->id}});
  }
  return make<EndGamePopup>(session->screen.lock(), isWin_, opponent, listeners_.onClose);
}

void MatchResult::readInviteBonus() const {
  // The table is tested before its info is read, as there may be none. Only a match with a person
  // that came from a sent invitation goes on to read the bonus message.
  if (session->isSingle || !Game->table || !Game->table->tableInfo.isSentInvitation) return;
  MyMessages::INSTANCE()->readBonusMessage({"BonusMessage"}, Game->table->tableInfo.autoMatch);
}

void MatchResult::reportBrokenBotMatch(EnumMatchOver reason) {
  // This case clears the end popup just opened and sets a flag that nothing resets, so this object
  // fills in no further result. The other reasons leave both the popup and the flag alone and only
  // raise the error.
  if (reason == EnumMatchOver::HACKER_IN_SET_TURN) {  // the bot did not move in time
    gameEndedWithBug_ = true;
    view().msmGame()->clear();
    constexpr bool NEEDS_RELOAD = false;
    MyErrorHandler::throwError("Hacker in set turn", NEEDS_RELOAD);
  } else if (reason == EnumMatchOver::HACKER_IN_QUEUE_TIMEOUT ||
             reason == EnumMatchOver::FOUND_HACKER) {
    MyErrorHandler::throwError("Hacker Error");
  }
}

// The result.

void MatchResult::gotResult(const EndGameDto& result) {
  // Also drops a repeated result once the first has been shown. One that comes earlier, while the
  // animations still run, replaces the stored one.
  if (!waitForWebMsg_) return;
  endWebMsg_ = result;
  tryShowEndWebMsg();
}

void MatchResult::animationsFinished() {
  // Remembered even when no match is over yet, unlike a result: the gate is tested only in
  // `tryShowEndWebMsg`.
  lastAnimationIsOver_ = true;
  tryShowEndWebMsg();
}

void MatchResult::tryShowEndWebMsg() {
  if (!waitForWebMsg_ || !lastAnimationIsOver_ || !endWebMsg_ || gameEndedWithBug_) return;
  // The result is taken out and the flags are reset before anything else is called, so a call that
  // comes back here stops at the check above and the match is not counted twice.
  const EndGameDto result = *std::exchange(endWebMsg_, std::nullopt);
  waitForWebMsg_ = lastAnimationIsOver_ = false;

  matchId_ = result.matchId;
  // Set once, by the first result shown, and kept through later matches.
  if (firstGameMatchId_.empty()) firstGameMatchId_ = matchId_;
  countScore();
  fillPopup(result);
  MyTracker::moveCoinsFinished();
  listeners_.onShown(result);
  if (session->isSingle) reportBotResult();
}

void MatchResult::countScore() {
  // A match for nothing leaves the streak as it is, too: it neither extends nor breaks it.
  if (isForNothing()) return;
  ++(isWin_ ? wins_ : losses_);
  numWinsInRow_ = isWin_ ? numWinsInRow_ + 1 : 0;
  // Each counted match adds one, so the sum is 2 just once, at 2-0, 1-1 or 0-2. The streak is 3 at
  // the third win in a row but not at the fourth, and can get there again after a loss.
  if (wins_ + losses_ == 2) JavaScript::call("qdr.facebook.events.publishScorePlay");
  if (numWinsInRow_ == 3) JavaScript::call("qdr.facebook.events.publishScoreWin");
  view().topBar()->setScore(session->opUser, scores());
}

void MatchResult::fillPopup(const EndGameDto& result) const {
  // Something else may have replaced the end popup by now. The cast then gives null and the
  // amounts are not shown, though the score has already been counted.
  const Ref<Popup> current = view().msmGame()->getCurrentPopup();
  if (session->isTournamentLocation()) {
    GameFeatures->tournament->showResult(current, result.winType);
  } else if (const auto popup = current.as<EndGamePopup>()) {
    popup->setScore(scores());
    popup->showResult(result.winType, session->screen.lock()->currentBet(), result.delta,
                      result.tip, result.walletBalance, result.isDon);
  }
}

void MatchResult::reportBotResult() const {
  KontAgent::trackEvent("Install", "Match", "End");
  // Every bot match is tracked as ended, but only the player's wins go on to the report. That
  // report needs `matchId_`, which `tryShowEndWebMsg` sets beforehand.
  if (!isWin_) return;
  SpecialReports::log("isWinner=", isWin_);
  SpecialReports::userSusepectedOfCheatingBot(matchId_,
                                              session->game->getServerStateMirrorAsArray());
}

}  // namespace bg
