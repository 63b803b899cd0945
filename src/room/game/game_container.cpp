/*
 * Feeds the game one callback at a time and takes its answers. Server messages enter through
 * gotServerCallback, sendCallback queues them, and sendToLocalConnection sends the front one,
 * which stays queued until gotTransaction receives its answer and moves on. Jumps through the
 * match history use the same queue: the match is ended and started again with the state of the
 * chosen move. currentPlayers_ follows what has been queued, not what the game has already
 * handled. Answers go on to the unverified mirror, but those to moves replayed in review are
 * dropped.
 */
#include "room/game/game_container.h"

#include "config/static_config.h"
#include "framework/errors/assertions.h"
#include "framework/errors/error_handler.h"
#include "framework/errors/my_error_handler.h"
#include "framework/t.h"
#include "protocol/requests.h"
#include "room/client/events.h"
#include "room/game/agreement_data.h"
#include "room/game/game_main.h"

#include <algorithm>

namespace bg {

namespace {

// Message numbers for messages that the server did not send.
constexpr std::int32_t OWN_END_MSG_NUM = -111;
constexpr std::int32_t FAKE_MSG_NUM = -333;

const PerWorld<Logger> gameContainerLog{"BACK_FORWARD", 10};

/// Marks the start or end of a review in the queue.
struct ReviewMark {
  bool inReview = false;
};
FIELDS(ReviewMark, inReview)

/// Converts a message to the form that the game receives.
Record gameForm(const Record& message) {
  if (!message.is<Got_match_over_info>()) return message;
  const auto& info = message.as<Got_match_over_info>();
  return API_GotMatchEnded{info.msgNum, GameMain::containerMatchOver2Ids(info.finishedPlayers)};
}

// These callbacks need a running match, except for the start itself, and only they may be answered
// with doAll messages.
bool mayChangeState(const Record& callback) {
  return callback.is<API_GotMatchStarted>() || callback.is<Got_match_over_info>() ||
         callback.is<API_GotStateChanged>() || callback.is<API_GotRequestStateCalculation>();
}

bool endsOwnMatch(const Record& message) {
  if (!message.is<API_DoAllEndMatch>()) return false;
  const auto& finished = message.as<API_DoAllEndMatch>().finishedPlayers;
  return std::any_of(finished.begin(), finished.end(), [](const PlayerMatchOver& player) {
    return player.playerId == StaticConfig->my_user_id;
  });
}

/// Drops the messages of a player who has finished.
void dropAfterOwnEnd(List<Record> messages) {
  std::vector<Record>& all = messages.edit();
  const auto end = std::find_if(all.begin(), all.end(), endsOwnMatch);
  // The message that ends the own match is kept and what follows is cut: turn, own end, turn
  // becomes turn, own end.
  if (end != all.end()) all.erase(end + 1, all.end());
}

}  // namespace

GameContainer::GameContainer(const Ref<GameMain>& logic, const Ref<RoomDisplay>& display,
                             const Ref<Channel>& gameChannel)
    : LocalConnectionUser(End::Container),
      logic_(logic),
      display_(display),
      unverifiedServerMirror_(make<UnverifiedServerMirror>(gameChannel, display)) {}

void GameContainer::madeConnection() {
  display_.lock()->passToRoomGraphics(GotLocalConnectionEstablished{});
}

void GameContainer::gotServerCallback(const Record& message) {
  // Others may be playing at the player's table. The game would refuse what belongs to their match,
  // and all later callbacks would wait for its answer.
  if (mayChangeState(message) && !currentPlayers_.isInProgress()) return;
  unverifiedServerMirror_->gotServerCallback(message);
  // A message that has a handler in this class ends here, and the handler queues whatever the game
  // needs. Of the rest, only callbacks that may change the state are passed on.
  if (deliver(*this, message)) return;
  // Only Got_new_match starts a match.
  if (mayChangeState(message) && !message.is<API_GotMatchStarted>()) sendCallback(message);
}

void GameContainer::got_new_match(const Got_new_match& match) {
  // The old match is brought to its present and ended first, since a start is refused while
  // players are still in a match.
  if (matchHistory_) {
    showPresent();
    endMatch();
  }
  const auto& started = match.startedMsg.as<API_GotMatchStarted>();
  allPlayerIds_ = started.allPlayerIds;
  matchHistory_ = match.history ? make<MatchHistory>(match.history) : nullptr;
  MatchState state;
  if (matchHistory_) {
    // With a history, the state is rebuilt from all its moves; otherwise the start message's own
    // entries are the state.
    state = matchHistory_->getStateUntilMove(matchHistory_->size());
  } else {
    state.updateState(started.serverEntries);
  }
  reportMove(matchHistory_ ? matchHistory_->size() : -1);
  sendCallback(API_GotMatchStarted{started.msgNum, allPlayerIds_, started.finishedPlayerIds,
                                   state.getEntries()});
}

void GameContainer::got_paused(const Got_paused& paused) {
  // A null currentPause means that the match goes on, so the game gets false.
  sendCallback(GameMain::createGotCustomInfo(
      {{API_Message::CUSTOM_INFO_KEY_isPause, !paused.currentPause.isNull()}}));
  display_.lock()->passDisplayMessage(EnumMessage::GotPaused_message, paused);
}

void GameContainer::got_history_added(const Got_history_added& added) {
  if (!matchHistory_) return;
  // Must come before the addition: it jumps to the history's size, which is still the old last
  // move here.
  showPresent();
  matchHistory_->addHistory(added);
  reportMove(matchHistory_->size());
}

void GameContainer::got_agreement_change(const Got_agreement_change& change) {
  // Only an agreed rollback concerns the container, and only once nobody is awaited.
  if (!matchHistory_ || !isAgreementReached(change) ||
      !change.message.is<Do_agree_rollback_state>()) {
    return;
  }
  unverifiedServerMirror_->rolledBack();
  // The order matters. The present is shown from the full history, the match is ended, and only
  // then is the history cut, so that the restart and the reported move use the shortened size.
  showPresent();
  endMatch();
  matchHistory_->removeFromHistory(change.message.as<Do_agree_rollback_state>().rollBackToMoveNum);
  restartMatch(matchHistory_->size());
  reportMove(matchHistory_->size());
}

void GameContainer::sendCallback(const Record& message) {
  General::msgTrace("Container->Game: ", message);
  // Updated when the message is queued, so that checks on later messages already count this one.
  // The converted form is needed because CurrentPlayers does not know Got_match_over_info.
  currentPlayers_.gotMessage(gameForm(message));
  waitingQueue_.push_back(message);
  // With more than one entry, an earlier one is still at the front, and its answer will bring this
  // one forward.
  if (waitingQueue_.size() == 1) sendToLocalConnection();
}

void GameContainer::sendToLocalConnection() {
  while (!waitingQueue_.empty() && !isWaitingForAnswer_) {
    const Record callback = callbackOf(waitingQueue_.front());
    if (callback) {
      General::msgTrace("Passing to game: ", callback);
      // Set before sending, so that an answer arriving during sendMessage finds it set and can
      // clear it.
      isWaitingForAnswer_ = true;
      return sendMessage(callback);
    }
    // Nothing to tell the game, so no answer will come and the entry is removed here.
    waitingQueue_.pop_front();
  }
}

/// Null when the game need not be told.
Record GameContainer::callbackOf(const Record& waiting) {
  if (waiting.is<ReviewMark>()) {
    const bool inReview = waiting.as<ReviewMark>().inReview;
    // The mode changes when the mark reaches the front, not when the player jumps, so callbacks
    // queued earlier keep their mode. A mark that repeats the current mode tells the game nothing.
    if (std::exchange(inReview_, inReview) == inReview) return {};
    gameContainerLog->info("inReview=", inReview);
    return GameMain::createGotCustomInfo({{API_Message::CUSTOM_INFO_KEY_isInReview, inReview}});
  }
  const Record callback = gameForm(waiting);
  return callback && callback.type().name.starts_with("API_") ? callback : Record();
}

void GameContainer::gotMessage(const Record& message) {
  ErrorHandler::catchErrors("GameContainer.gotMessage", [&] {
    General::msgTrace("Game->Container: ", message);
    handle(message);
  });
}

void GameContainer::handle(const Record& message) {
  if (message.is<API_DoTrace>()) return;
  if (message.is<API_DoRegisterOnServer>()) return logic_.lock()->boardCalledDoRegister();
  if (message.is<API_Transaction>()) return gotTransaction(message.as<API_Transaction>());
  // While a past move is shown, the game's state to store is not that of the present match.
  if (message.is<API_DoStoreState>() && inReview_) return;
  unverifiedServerMirror_->calledMessage(message);
  if (!message.is<API_DoAllFoundHacker>()) return;
  MyErrorHandler::throwError(
      "Got DoAllFoundHacker: " + message.as<API_DoAllFoundHacker>().errorDescription +
      ", msg=" + QDRJSON::logText(message));
}

void GameContainer::gotTransaction(const API_Transaction& transaction) {
  // The front entry is the one being answered, because it is removed only here.
  const Record answered = waitingQueue_.front();
  waitingQueue_.pop_front();
  isWaitingForAnswer_ = false;
  General::msgTrace("Finished with ", answered);
  if (answered.is<Got_match_over_info>()) {
    display_.lock()->passToRoomGraphics(
        GotMatchOverAnimationsFinished{answered.as<Got_match_over_info>()});
  }
  // Handled before the next entry is sent: that entry may be a review mark, and this answer must
  // be judged by the mode its callback was played in.
  handleTransaction(answered, transaction);
  sendToLocalConnection();
}

void GameContainer::handleTransaction(const Record& answered, const API_Transaction& transaction) {
  // Callbacks such as custom info must be answered with an empty transaction.
  if (!mayChangeState(answered)) {
    return StaticFunctions::assert_(transaction.messages.empty(),
                                    "Cannot send doAll messages for callback=", answered);
  }
  // A state calculation is answered even during a review, and its messages are not cut.
  if (!answered.is<API_GotRequestStateCalculation>()) {
    if (inReview_) return;
    dropAfterOwnEnd(transaction.messages);
  }
  unverifiedServerMirror_->calledMessage(transaction);
}

void GameContainer::doJumpToMove(std::int32_t currentMove, std::int32_t move) {
  gameContainerLog->info("jumping from move ", currentMove, " to move ", move);
  const bool isBack = move < matchHistory_->size();
  // One step forward within the past replays that move's messages. Other jumps restart the match.
  // With a history of 5, going from 2 to 3 replays the messages at 2, while going to 1 or to 5
  // restarts.
  if (isBack && move == currentMove + 1) {
    for (const Record& message : matchHistory_->getMessages(currentMove)) sendCallback(message);
  } else {
    endMatch();
    if (isBack) sendCallback(ReviewMark{true});
    sendCallback(GameMain::createGotCustomInfo({{API_Message::CUSTOM_INFO_KEY_isBack, isBack}}));
    restartMatch(move);
    // Queued after the restart, so that the game's answer to the restarted match is still dropped
    // as part of the review.
    if (!isBack) sendCallback(ReviewMark{false});
  }
  reportMove(move);
}

std::int32_t GameContainer::getNextUpdateTime(std::int32_t move) const {
  return matchHistory_->getNextUpdateTime(move);
}

void GameContainer::showPresent() {
  // Needs a history; the callers check for one first.
  logic_.lock()->jumpToMove(matchHistory_->size());
}

void GameContainer::endMatch() {
  if (!currentPlayers_.isInProgress()) return;
  // Names all who still play, so currentPlayers_ is cleared at once and a restart can be queued
  // right behind.
  sendCallback(API_GotMatchEnded{OWN_END_MSG_NUM, currentPlayers_.getCurrentPlayerIds()});
}

void GameContainer::restartMatch(std::int32_t move) {
  // The match must have been ended before. Players who had finished by the given move are passed
  // as finished, so the rest count as playing again.
  sendCallback(API_GotMatchStarted{FAKE_MSG_NUM, allPlayerIds_,
                                   matchHistory_->getFinishedIdsUntilMove(move),
                                   matchHistory_->getStateUntilMove(move).getEntries()});
}

void GameContainer::reportMove(std::int32_t move) {
  const bool canReview = matchHistory_ && !T::custom("disableBackAndForward", false).as<bool>();
  // A history of 5 moves has 6 positions, 0 to 5. A total of -1 says that moves cannot be
  // reviewed, for want of a history or because a setting disables it.
  logic_.lock()->gotMoveNumber(move, canReview ? matchHistory_->size() + 1 : -1);
}

void GameContainer::iOS_Reset() {
  LocalConnectionUser::iOS_Reset();
  unverifiedServerMirror_->dispose();
  waitingQueue_.clear();
  matchHistory_ = nullptr;
  logic_ = nullptr;
}

Text GameContainer::toString() const {
  return QDRJSON::instanceToString(
      "GameContainer",
      {{"unverifiedServerMirror", unverifiedServerMirror_->toString()},
       {"waitingQueue",
        List<Value>(std::vector<Value>(waitingQueue_.begin(), waitingQueue_.end()))},
       {"matchHistory", matchHistory_ ? Value(matchHistory_->toString()) : Value()},
       {"inReview", inReview_},
       {"all_players_user_id", allPlayerIds_},
       {"currentPlayers", currentPlayers_.toString()}});
}

}  // namespace bg
