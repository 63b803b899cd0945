/*
 * Connects the container and the game through a shared link that holds a weak reference to each
 * end. Sending checks the message, turns it into a tree and calls the peer directly; the peer
 * rebuilds the message, checks it again and hands it to gotMessage. Each end has its own verifier,
 * which sees the traffic in both directions and so can match answers to callbacks.
 */
#include "room/game/local_connection_user.h"

#include "framework/errors/assertions.h"
#include "framework/errors/error_handler.h"
#include "framework/errors/my_error_handler.h"
#include "framework/records/serializable_class.h"
#include "framework/start_up.h"
#include "protocol/catalogue.h"

namespace bg {

namespace {

// A logger lives as long as the app, so the connections of all sessions share these.
const PerWorld<Logger> containerSent{"CONTAINER_SENT_MSG", 50};
const PerWorld<Logger> containerGot{"CONTAINER_GOT_MSG", 50};
const PerWorld<Logger> gameSent{"GAME_SENT_MSG", 50};
const PerWorld<Logger> gameGot{"GAME_GOT_MSG", 50};

}  // namespace

LocalConnectionUser::LocalConnectionUser(End end)
    : end_(end),
      sentMessages_(end == End::Container ? *containerSent : *gameSent),
      gotMessages_(end == End::Container ? *containerGot : *gameGot) {}

void LocalConnectionUser::created() {
  try {
    connect();
  } catch (const Error& error) {
    // The text of the error is extended with the state of this end before it is thrown again.
    MyErrorHandler::throwError(RT3_vs_RT2::error2String(error) + ", this= " + toString());
  }
}

void LocalConnectionUser::connect() {
  StaticFunctions::allowDomains();
  Catalogue::registerAll();
  General::storeTrace("ProtocolVerifier=", verifier_);
  (end_ == End::Container ? link->container : link->game) = this;
  // This end is already in the link here, so its peer can reach it even if it was created second.
  // Only an end that finds no living first one goes on to madeConnection.
  if (!link->first.gone()) return;
  link->first = this;
  madeConnection();
}

void LocalConnectionUser::sendMessage(const Record& message) {
  sentMessages_.log(message);
  RT3_vs_RT2::checkObjectIsSerializable(message);
  // The verifier must record the message before delivery. The peer may answer inside the call
  // below, and that answer is checked against the recorded callback.
  verify(message, end_);
  const Dict tree = SerializableClass::toObject(message);
  // The locked reference keeps the peer alive until the call returns.
  const auto peer = (end_ == End::Container ? link->game : link->container).lock();
  ErrorHandler::catchErrors("trySendMessageUsingRT3",
                            [&] { peer->localconnection_callback(tree); });
}

void LocalConnectionUser::localconnection_callback(const Value& tree) {
  ErrorHandler::catchErrors("GotAPI_Msg", [&] {
    const Value received = SerializableClass::deserialize(tree);
    const bool isRecord = received.kind() == Value::Kind::Record;
    const Record message = isRecord ? received.as<Record>() : Record();
    // A value that is not a record was replaced by an empty one above, so it fails here together
    // with records of type id 0.
    if (!message || message.type().id == 0) {
      StaticFunctions::throwError("msgObj=" + QDRJSON::logText(tree) + " is not an API_Message");
    }
    gotMessages_.log(message);
    // What arrives here was sent by the opposite end, so the sender is the reverse of end_.
    verify(message, end_ == End::Container ? End::Game : End::Container);
    gotMessage(message);
  });
}

void LocalConnectionUser::verify(const Record& message, End sender) {
  if (sender == End::Container) {
    verifier_->msgToGame(message);
  } else {
    verifier_->msgFromGame(message);
  }
}

std::int32_t LocalConnectionUser::getMsgNum(const Record& message) {
  if (message.is<API_GotMatchStarted>()) return message.as<API_GotMatchStarted>().msgNum;
  if (message.is<API_GotMatchEnded>()) return message.as<API_GotMatchEnded>().msgNum;
  if (message.is<API_GotStateChanged>()) return message.as<API_GotStateChanged>().msgNum;
  return -666;
}

void LocalConnectionUser::iOS_Reset() {
  link->first = nullptr;
  // The member is emptied before the verifier is reset, so a second reset finds null and skips it.
  const Ref<ProtocolVerifier> verifier = std::exchange(verifier_, nullptr);
  if (verifier) verifier->iOS_Reset();
}

}  // namespace bg
