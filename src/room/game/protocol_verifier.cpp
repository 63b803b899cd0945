/*
 * Checks that the container and the game keep to their protocol. A callback to the game is
 * remembered until a transaction names it as answered, and a second one before that is an error.
 * The remembered callback also decides what the transaction may contain, and whether a match
 * counts as running. A timer watches for answers that take too long. The rules for single messages
 * are handler structs, and a type without a handler is rejected.
 */
#include "room/game/protocol_verifier.h"

#include "framework/errors/assertions.h"
#include "framework/errors/error_handler.h"
#include "framework/t.h"
#include "protocol/catalogue.h"
#include "runtime/data/handles.h"

#include <algorithm>

namespace bg {

namespace {

template <class... Args>
void check(bool holds, const char* rule, const Args&... values) {
  StaticFunctions::assert_(holds, "ProtocolVerifier found an error: ", rule, values...);
}

template <class Item>
bool isFilled(const List<Item>& list) {
  // The list itself may be null, so that is tested before its length.
  return list && !list.empty();
}

void checkUserEntries(const List<UserEntry>& entries) {
  check(isFilled(entries), "userEntries must have at least one UserEntry!");
  for (const UserEntry& entry : entries) {
    check(!entry.key.isNull(), "UserEntry.key cannot be null ! userEntry=", entry);
  }
}

void checkDeletions(const List<UserEntry>& entries) {
  for (const UserEntry& entry : entries) {
    // A null value deletes the key, and such an entry must not be secret. A secret entry with a
    // value passes, as does a public one without.
    check(!entry.value.isNull() || !entry.isSecret,
          "key deletion must be public! userEntry=", entry);
  }
}

void checkRevealEntries(const List<RevealEntry>& entries, const CurrentPlayers& players) {
  // Revealing is optional, so a null list passes, unlike the user entries above.
  if (!entries) return;
  for (const RevealEntry& entry : entries) {
    check((!entry.userIds || players.isAllInPlayers(entry.userIds)) && !entry.key.isNull(),
          "RevealEntry.key cannot be null, userIds must either be null or contain only players. "
          "revealEntry=",
          entry);
  }
}

void checkKeys(const List<Value>& keys) {
  check(isFilled(keys), "keys must have at leasy one key!");
  // A default Value is null, so this searches the list for a null key.
  check(!keys.contains(Value()), "key cannot be null ! keys=", keys);
}

void checkServerEntries(const List<ServerEntry>& entries) {
  for (const ServerEntry& entry : entries) {
    check(!entry.key.isNull(), "Found a null key in serverEntry=", entry);
  }
}

/// The rules for each callback.
struct CallbackRules {
  // This refers to the verifier's own players, so the rules see them as they are after the current
  // callback.
  const CurrentPlayers& players;

  void gotStateChanged(const API_GotStateChanged& message) {
    // State can change only during a match; the start of one carries its entries in its own
    // callback.
    players.assertInProgress(true, message);
    checkServerEntries(message.serverEntries);
  }
  void gotMatchStarted(const API_GotMatchStarted& message) {
    checkServerEntries(message.serverEntries);
  }
  // The empty handlers are needed: without one, deliver would fail and msgToGame would report the
  // callback as illegal.
  void gotMatchEnded(const API_GotMatchEnded&) {}
  void gotCustomInfo(const API_GotCustomInfo&) {}
  void gotKeyboardEvent(const API_GotKeyboardEvent&) {}
  void gotUserInfo(const API_GotUserInfo&) {}
  void gotUserDisconnected(const API_GotUserDisconnected&) {}
  void gotRequestStateCalculation(const API_GotRequestStateCalculation&) {}
};
HANDLES(CallbackRules, gotStateChanged, gotMatchStarted, gotMatchEnded, gotCustomInfo,
        gotKeyboardEvent, gotUserInfo, gotUserDisconnected, gotRequestStateCalculation)

/// The rules for each message in a transaction.
struct DoAllRules {
  const CurrentPlayers& players;

  // Messages with nothing to check still need a handler, or verifyAnswer would call them unknown.
  void doAllFoundHacker(const API_DoAllFoundHacker&) {}
  void doAllStoreStateCalculation(const API_DoAllStoreStateCalculation& message) {
    checkUserEntries(message.userEntries);
    checkDeletions(message.userEntries);
  }
  void doAllStoreState(const API_DoAllStoreState& message) {
    checkUserEntries(message.userEntries);
    checkDeletions(message.userEntries);
  }
  void doAllEndMatch(const API_DoAllEndMatch& message) {
    List<std::int32_t> ids = List<std::int32_t>::make();
    for (const PlayerMatchOver& player : message.finishedPlayers) ids.add(player.playerId);
    players.isAllInPlayers(ids);  // the list may include players who have finished
  }
  void doAllRevealState(const API_DoAllRevealState& message) {
    checkRevealEntries(message.revealEntries, players);
  }
  void doAllRequestStateCalculation(const API_DoAllRequestStateCalculation& message) {
    checkKeys(message.keys);
  }
  void doAllRequestRandomState(const API_DoAllRequestRandomState& message) {
    check(!message.key.isNull(), "You have to call doAllRequestRandomState with a non null key !");
  }
  void doAllSetTurn(const API_DoAllSetTurn&) {}
  void doAllSetMove(const API_DoAllSetMove&) {}
  void doAllShuffleState(const API_DoAllShuffleState& message) { checkKeys(message.keys); }
};
HANDLES(DoAllRules, doAllFoundHacker, doAllStoreStateCalculation, doAllStoreState, doAllEndMatch,
        doAllRevealState, doAllRequestStateCalculation, doAllRequestRandomState, doAllSetTurn,
        doAllSetMove, doAllShuffleState)

bool isOldBoard(const Record& message) {
  // The underscore makes the difference: a name such as gotMatchStarted does not begin with got_
  // and is checked by the rules.
  const Text name = handlerName(message.type());
  return name.starts_with("do_") || name.starts_with("got_");
}

/// Whether all clients may change the match in the answer.
bool changesMatch(const Record& callback) {
  return callback.is<API_GotMatchStarted>() || callback.is<API_GotMatchEnded>() ||
         callback.is<API_GotStateChanged>() || callback.is<API_GotRequestStateCalculation>();
}

bool hasFrozen() {
  // After a recorded freeze, the time limits are not applied, since the delay may not be the
  // game's doing.
  return ErrorHandler::shared->LAST_FROZE_ON != 0;
}

}  // namespace

ProtocolVerifier::ProtocolVerifier() {
  // The check runs once per MAX_ANIMATION_MILLISECONDS, not from the start of a callback, so an
  // overrun can go unnoticed for nearly twice that time.
  interval_.start({this, &ProtocolVerifier::checkAnimationInterval}, MAX_ANIMATION_MILLISECONDS);
}

bool ProtocolVerifier::isPassThrough(const Record& message) {
  return message.is<API_DoAllFoundHacker>() || message.is<API_DoRegisterOnServer>() ||
         message.is<API_DoTrace>() || isOldBoard(message);
}

void ProtocolVerifier::msgToGame(const Record& message) {
  check(!message.isNull(), "Got a null message!");
  // The field is emptied only by a verified transaction, so the container has to wait for the
  // answer before it sends again.
  check(currentCallback_.isNull(),
        "Container sent two messages without waiting! oldCallback=", currentCallback_,
        " newCallback=", message);
  currentCallback_ = message;
  transactionStartedOn_.setTime();
  // The players are updated before the rules run, because those rules ask whether a match is in
  // progress.
  currentPlayers_.gotMessage(message);
  // These messages skip the rules but have already been stored above, so they too must be answered
  // by a transaction.
  if (isOldBoard(message)) return;
  CallbackRules rules{currentPlayers_};
  check(deliver(rules, message), "Illegal gotMsg=", message);
}

void ProtocolVerifier::msgFromGame(const Record& message) {
  check(!message.isNull(), "Send a null message!");
  // This comes before the pass-through test, which also accepts the registration and would let a
  // second one by.
  if (message.is<API_DoRegisterOnServer>()) {
    check(!didRegisterOnServer_, "Call DoRegisterOnServer only once!");
    didRegisterOnServer_ = true;
    return;
  }
  // Pass-through messages are accepted even before the game has registered, and they do not answer
  // a callback.
  if (isPassThrough(message)) return;
  check(didRegisterOnServer_, "The first call must be DoRegisterOnServer!");
  // A store is a request of its own, so the callback in progress stays unanswered.
  if (message.is<API_DoStoreState>()) return verifyStore(message);
  check(message.is<API_Transaction>(), "Forgot to verify message type=", message.type().name,
        " doMsg=", message);
  verifyTransaction(message.as<API_Transaction>());
}

void ProtocolVerifier::verifyStore(const Record& message) const {
  // The flag changes when the start or end of a match has been answered, not when it is sent.
  // Setting strictMode to false lifts this rule, but the entry checks below still apply.
  StaticFunctions::assert_(isMatchRunning_ || !T::custom("strictMode", true).as<bool>(),
                           "doStoreState can't be called before gotMatchStarted has finished,or "
                           "after gotMatchEnded has finished",
                           "failed msg=", message);
  const auto& store = message.as<API_DoStoreState>();
  checkUserEntries(store.userEntries);
  checkRevealEntries(store.revealEntries, currentPlayers_);
  checkDeletions(store.userEntries);
}

void ProtocolVerifier::verifyTransaction(const API_Transaction& transaction) {
  const auto& answered = transaction.callback.as<API_DoFinishedCallback>();
  // The answer must name the callback in progress, so an answer when none is waiting fails as
  // well.
  check(currentCallback_ && handlerName(currentCallback_.type()) == answered.callbackName,
        "Illegal callbackName!");
  if (currentCallback_.is<API_GotMatchStarted>()) isMatchRunning_ = true;
  if (currentCallback_.is<API_GotMatchEnded>()) isMatchRunning_ = false;
  // This needs the current callback, so it runs before the field is emptied.
  verifyAnswer(transaction);

  // From here on the container may send the next callback, which it can do as soon as this message
  // is handed on.
  currentCallback_ = nullptr;
  // A slow but finished answer is reported and still accepted. The start time is cleared last
  // because the report includes it.
  if (transactionStartedOn_.milliPassed() > WARN_ANIMATION_MILLISECONDS && !hasFrozen()) {
    ErrorHandler::alwaysTraceAndSendReport(
        "A transaction finished after WARN_ANIMATION_MILLISECONDS",
        transactionStartedOn_.toString());
  }
  transactionStartedOn_.clearTime();
}

void ProtocolVerifier::verifyAnswer(const API_Transaction& transaction) const {
  const bool isCalculation = currentCallback_.is<API_GotRequestStateCalculation>();
  bool isCalculated = false;
  DoAllRules rules{currentPlayers_};
  for (const Record& message : transaction.messages) {
    check(deliver(rules, message), "Unknown doAll message=", message);
    if (!isCalculation) continue;
    const bool isResult = message.is<API_DoAllStoreStateCalculation>();
    // A calculation may be answered with its result or with API_DoAllFoundHacker, and nothing
    // else.
    check(isResult || message.is<API_DoAllFoundHacker>(), "Illegal msg=", message,
          " when processing ", currentCallback_);
    isCalculated = isCalculated || isResult;
  }
  // An empty transaction is a valid answer to callbacks that leave the match alone, such as
  // gotCustomInfo; one with messages is not.
  if (!transaction.messages.empty()) {
    check(changesMatch(currentCallback_),
          "You can change the state with a doAll message only in a transaction that corresponds to "
          "GotMatchStarted, GotMatchEnded or GotStateChanged. doAllMsg=",
          transaction.messages.last(), " currentCallback=", currentCallback_);
  }
  // For a calculation, an empty answer or API_DoAllFoundHacker alone fails, while a result
  // followed by API_DoAllFoundHacker passes. Other callbacks pass here without a result.
  check(isCalculated || !isCalculation,
        "When the server calls gotRequestStateCalculation, you must call "
        "doAllStoreStateCalculation");
}

void ProtocolVerifier::checkAnimationInterval() {
  // The time is set only while a callback waits for its answer, so an idle link never triggers the
  // error.
  if (!transactionStartedOn_.isTimeSet() || hasFrozen() ||
      !transactionStartedOn_.havePassed(MAX_ANIMATION_MILLISECONDS)) {
    return;
  }
  StaticFunctions::throwError(
      "An transaction is running for more than MAX_ANIMATION_MILLISECONDS=" +
      std::to_string(MAX_ANIMATION_MILLISECONDS));
}

void ProtocolVerifier::iOS_Reset() {
  // The timer is stopped first, so no check can fire once the link is closed.
  interval_.clear();
  transactionStartedOn_.clearTime();
  currentPlayers_ = {};
}

Text ProtocolVerifier::toString() const {
  return "ProtocolVerifier: transactionStartedOn=" + transactionStartedOn_.toString() +
         " currentCallback=" + QDRJSON::logText(currentCallback_) +
         " didRegisterOnServer=" + (didRegisterOnServer_ ? "true" : "false") +
         " currentPlayers=" + currentPlayers_.toString();
}

}  // namespace bg
