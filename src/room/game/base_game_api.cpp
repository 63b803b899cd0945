/*
 * Runs the game's side of the link as a series of transactions. gotMessage opens one for an
 * incoming callback, updates the mirrored state and dispatches the callback; send() collects the
 * game's answers meanwhile. The handling itself counts as a running animation, so the transaction
 * goes out when both the handler and the animations it started have ended. A non-null
 * messagesInTransaction_ marks the open transaction, and a second callback must not arrive before
 * it is sent.
 */
#include "room/game/base_game_api.h"

#include "framework/errors/assertions.h"
#include "framework/errors/my_error_handler.h"
#include "framework/rt3_vs_rt2.h"
#include "framework/start_up.h"
#include "framework/t.h"
#include "protocol/catalogue.h"

#include <algorithm>

namespace bg {

using StaticFunctions::throwError;

namespace {

const PerWorld<Logger> animationsLog{"ANIMATIONS", 20};

/// Keeps the transaction open while the callback is being handled.
constexpr const char* HANDLING = "BaseGameAPI.gotMessage";

void showError(const Text& message) {
  MyErrorHandler::throwError(message, /*needReload=*/false);
}

// Turning the message or the error into text can fail too, so a second catch reports that failure
// instead.
void showErrorOf(const Record& message, const std::exception& error) {
  try {
    showError("Error occurred when passing " + QDRJSON::logText(message) + ", the error is=\n\t\t" +
              RT3_vs_RT2::error2String(error));
  } catch (const std::exception& another) {
    showError("Another error occurred when calling gotError. The new error is=" +
              RT3_vs_RT2::error2String(another));
  }
}

Dict toDict(const List<InfoEntry>& entries) {
  Dict values = Dict::make();
  for (const InfoEntry& entry : entries) values.set(entry.key, entry.value);
  return values;
}

// Sorts the entries into translations, reflection settings, which are applied on the spot, and
// ordinary settings. The last go to T together with the translations, after the loop; an error
// thrown within it means that none of them arrive.
void applyCustomInfo(const List<InfoEntry>& entries) {
  Dict translations;
  Dict settings = Dict::make();
  for (const auto& [key, value] : entries) {
    if (key == API_Message::CUSTOM_INFO_KEY_i18n) {
      translations = value.as<Dict>();
    } else if (key == API_Message::CUSTOM_INFO_KEY_reflection) {
      for (const auto& [name, setting] : value.as<Dict>()) {
        StaticFunctions::performReflectionObject(name, setting);
      }
    } else if (key == API_Message::CUSTOM_INFO_KEY_checkThrowingAnError && value == Value(true)) {
      throwError("We check throwing an error.");
    } else {
      settings.set(key, value);
    }
  }
  T::initI18n(translations, settings);
}

}  // namespace

BaseGameAPI::BaseGameAPI(const Ref<Container>& view) : LocalConnectionUser(End::Game) {
  StaticFunctions::setRootContainer(view);
  // An error report shows the game's state at the time of the report.
  static const PerWorld<Logger> log{"BaseGameAPI", 10};
  // The game is looked up at the time of the report, so the logger does not keep it alive. Without
  // a game the text is empty.
  log->live([] {
    const Ref<LocalConnectionUser> game = link->game.lock();
    return game ? game->toString() : Text();
  });
}

void BaseGameAPI::gotMessage(const Record& message) {
  if (isInTransaction()) {
    throwError("The container sent an API message without waiting for DoFinishedCallback");
  }
  // With no transaction open, both must have been cleared by the previous one.
  if (!runningAnimations_.empty() || currentCallback_) {
    throwError("Internal error! " + toString());
  }
  try {
    handle(message);
  } catch (const std::exception& error) {
    showErrorOf(message, error);
  }
  // Also reached after a reported error, because the container waits for an answer. If animations
  // still run, the end of the last one sends it.
  animationEnded(HANDLING);
}

void BaseGameAPI::handle(const Record& message) {
  // The transaction must be open before animationStarted, which asserts it. The entry for the
  // handling then stops a short animation that ends within the handler from sending the answer too
  // early.
  messagesInTransaction_ = List<Record>::make();
  animationStarted(HANDLING);
  currentCallback_ = message;
  // Updated before the dispatch, so that the handler already reads the new state from the mirror.
  updateState(message);
  dispatchMessage(message);
}

void BaseGameAPI::updateState(const Record& message) {
  if (message.is<API_GotStateChanged>()) {
    serverStateMirror_.updateState(message.as<API_GotStateChanged>().serverEntries);
  } else if (message.is<API_GotMatchStarted>()) {
    // A new match starts from an empty state; keys of the previous match would otherwise survive.
    serverStateMirror_ = {};
    serverStateMirror_.updateState(message.as<API_GotMatchStarted>().serverEntries);
  } else if (message.is<API_GotCustomInfo>()) {
    applyCustomInfo(message.as<API_GotCustomInfo>().infoEntries);
  } else if (message.is<API_GotUserInfo>()) {
    const auto& user = message.as<API_GotUserInfo>();
    T::updateUser(user.userId, toDict(user.infoEntries));
  }
}

void BaseGameAPI::send(const Record& request) {
  if (ProtocolVerifier::isPassThrough(request) || request.is<API_DoStoreState>()) {
    return sendMessage(request);
  }
  // The transaction stays open while animations run, so such a message can still be added after
  // the handler has returned.
  if (!isInTransaction()) {
    throwError(
        "You can only call a doAll* message when the server calls gotStateChanged, "
        "gotMatchStarted, gotMatchEnded, or gotRequestStateCalculation.");
  }
  messagesInTransaction_.add(request);
}

void BaseGameAPI::animationStarted(const Text& name) {
  assertInTransaction();
  animationsLog->info("Started:", name);
  runningAnimations_.push_back(name);
}

void BaseGameAPI::animationEnded(const Text& name) {
  assertInTransaction();
  animationsLog->info("Ended:", name);
  const auto ended = std::find(runningAnimations_.begin(), runningAnimations_.end(), name);
  if (ended == runningAnimations_.end()) {
    throwError("Called animationEnded with animationName=" + name +
               " that is not a running animation!");
  }
  // Removes one entry only. If "move" was started twice, the first end leaves one "move" and the
  // answer keeps waiting.
  runningAnimations_.erase(ended);
  if (runningAnimations_.empty()) sendFinishedTransaction();
}

void BaseGameAPI::sendFinishedTransaction() {
  // Built before the fields are cleared, as it names the callback being answered and carries its
  // message number.
  const API_Transaction transaction{
      API_DoFinishedCallback{handlerName(currentCallback_.type()), getMsgNum(currentCallback_)},
      messagesInTransaction_};
  // The next callback can arrive while this one's answer is being sent.
  messagesInTransaction_ = nullptr;
  currentCallback_ = nullptr;
  sendMessage(transaction);
}

void BaseGameAPI::assertInTransaction() const {
  if (isInTransaction()) return;
  throwError("You can start/end an animation only when the server called some 'got' callback");
}

void BaseGameAPI::iOS_Reset() {
  LocalConnectionUser::iOS_Reset();
  // The open transaction is dropped without an answer.
  messagesInTransaction_ = nullptr;
  currentCallback_ = nullptr;
  runningAnimations_.clear();
  serverStateMirror_ = {};
}

Text BaseGameAPI::toString() const {
  return "runningAnimations=" + QDRJSON::logText(List<Text>(runningAnimations_)) +
         " msgsInTransaction=" + QDRJSON::logText(messagesInTransaction_) +
         " currentCallback=" + QDRJSON::logText(currentCallback_);
}

}  // namespace bg
