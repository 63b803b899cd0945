/*
 * Routes the server's messages to the session and its channels, and collects the requests that go
 * back. dataHandler decodes a buffer, the session checks its envelope, and each message is then
 * handled on its own; API messages go on to the channel whose number they carry. Outgoing records
 * are queued by write and flushed by processingDone. Encoding and decoding share one string cache,
 * so buffers have to be sent in the order in which they were encoded.
 */
#include "connection/codec/bytes2object.h"
#include "connection/scheduler.h"
#include "connection/server_connection.h"
#include "framework/errors/assertions.h"
#include "framework/errors/error_handler.h"
#include "framework/errors/my_error_handler.h"
#include "protocol/message_parameters.h"
#include "runtime/world/world.h"

namespace bg {

namespace {

const PerWorld<Logger> messageRoutingLog{"MessageRouting", 50};

// The decoder calls this for each message that it skips, and then goes on with the next one of the
// envelope.
void messageRefused(const Error& error) {
  ErrorLog::log("A message of the server was dropped: ", error.message());
  MyErrorHandler::sendReport("A message of the server was dropped: " + error.message());
}

}  // namespace

// Incoming messages.

void ServerConnection::dataHandler(const Bytes& payload) {
  warnLateTimers();
  if (!isUp_) return;
  networkIsSlow_.close();
  lastGotAlive_.setTime();
  // After a long pause this may be an answer from before it, which says nothing about the link.
  if (!isStale()) lastHeardDate_ = World::current().clock().date().milliseconds;

  Value value;
  try {
    value = Bytes2Object::bytes2object(payload, savedObjectsMap_, &messageRefused);
  } catch (const Error& error) {
    // A buffer that fails as a whole may have carried numbered texts that the cache now lacks, so
    // later buffers might not be readable.
    return linkBroke(error.message());
  }
  if (value.isText()) return disconnected(value.as<Text>());
  const auto message = value.as<Record>();
  if (message.is<MainMessages>()) return handleEnvelope(message.as<MainMessages>());
  if (!message.is<TopAliveMessage>()) throw Error("Illegal message=" + QDRJSON::logText(message));
}

void ServerConnection::handleEnvelope(const MainMessages& main) {
  // Holding the session keeps it alive even if a message replaces valueWriter_ during the loop.
  const Ref<ValueWriter> session = valueWriter_;
  if (session->misses(main)) return linkBroke("messages are missing");
  for (const Record& message : session->received(main)) {
    // Handling one message may throw, or end the session.
    World::current().serve([&] {
      // Once the session has ended or been replaced, the rest of its messages are dropped.
      if (session == valueWriter_) handleMessage(message);
    });
  }
}

void ServerConnection::handleMessage(const Record& message) {
  if (message.is<TopGotConnected>()) {
    General::assert_(!isReconnecting(), "When getting TopGotConnected, it is not a reconnect");
    const std::int32_t sessionId = message.as<TopGotConnected>().sessionId;
    gotConnectMsg(connectedToServerIP_ + "`" + std::to_string(sessionId));
  } else if (message.is<TopGotReconnected>()) {
    General::assert_(isReconnecting(), "When connecting we must get TopGotConnected");
    // Nothing is read from the message: the id is the one that we tried to reconnect to.
    if (!called_got_connected_) gotConnectMsg(try_reconnect_to_connection_id_);
  } else if (message.is<StoreInVexelTraces>()) {
    General::handleStoreInVexelTraces(message.as<StoreInVexelTraces>());
  } else if (message.is<TopGotApiMessage>()) {
    deliver(message.as<TopGotApiMessage>());
  } else {
    throw Error("Illegal message=" + QDRJSON::logText(message));
  }
}

void ServerConnection::deliver(const TopGotApiMessage& message) {
  General::assert_(called_got_connected_, "got API message before GotConnected!");
  const std::int32_t number = message.channelNum;
  const Ref<ServerChannel> channel = channelOf(number);
  if (!channel)
    return messageRoutingLog->info("Ignored message because the channel was already closed");

  // By the time the task runs, the channel may be closed or renumbered.
  const Scheduler::Task task{channel, [channel = channel.get(), number](const Value& msg) {
                               if (channel->callback_channel_id != number) return;
                               channel->gotServerCallback(msg.as<Record>());
                             }};
  const Value msg = message.msg;
  delayFromJava_->delayAction({channel, [task, msg] { Scheduler::submit("JavaMsg", task, msg); }});
}

Ref<ServerChannel> ServerConnection::channelOf(std::int32_t number) const {
  // The result is null for a number out of range, for a cleared slot and for a channel that no
  // longer exists, since the list doesn't keep channels alive.
  const bool isInside = number >= 0 && number < std::ssize(all_channels_);
  return isInside ? all_channels_[static_cast<std::size_t>(number)].lock() : nullptr;
}

// Outgoing messages.

void ServerConnection::do_create_channel(const Ref<ServerChannel>& channel) {
  // A channel's number is its index. clearChannelId empties the slot instead of erasing it, so the
  // other channels keep their numbers: with 0 to 2 in use, clearing 1 still gives the next channel
  // 3.
  channel->callback_channel_id = static_cast<std::int32_t>(all_channels_.size());
  all_channels_.push_back(channel);
}

void ServerConnection::clearChannelId(std::int32_t callback_channel_id) {
  const Ref<ServerChannel> channel = channelOf(callback_channel_id);
  General::assert_(bool(channel), "There is no such channel", callback_channel_id);
  channel->callback_channel_id = -1;
  all_channels_[static_cast<std::size_t>(callback_channel_id)] = nullptr;
}

void ServerConnection::call_api_message(std::int32_t operationId, const Record& message,
                                        std::int32_t callback_channel_id) {
  write(TopDoApiMessage{operationId, callback_channel_id, message});
}

void ServerConnection::write(const Record& message) {
  delayToJava_->delayAction({this, [this, message] {
                               // The session may have gone while the action was delayed; the
                               // record is then dropped.
                               if (!valueWriter_) return;
                               valueWriter_->queueWrite(message);
                               hasQueuedWrites_ = true;
                               World::current().frames().request();
                             }});
}

/// Taps, tweens and delayed calls run in no error zone, so their requests leave here.
void ServerConnection::frameEnded() {
  if (hasQueuedWrites_) processingDone();
}

void ServerConnection::processingDone() {
  // hasQueuedWrites_ stays as it is here, so a later frameEnded can still send what is queued.
  if (Scheduler::holdsMessages()) return;
  // Cleared before doWrite, so that a write queued meanwhile sets it again and isn't forgotten.
  hasQueuedWrites_ = false;
  if (valueWriter_) valueWriter_->doWrite();
  if (isUp_) myConnection_->processingDone();
}

Bytes ServerConnection::encode(const Record& message) {
  return Bytes2Object::object2ByteArray(message, savedObjectsMap_);
}

void ServerConnection::send(const Bytes& payload) {
  debug_lastSentOn_.setTime();
  myConnection_->sendObject(payload);
}

std::int32_t ServerConnection::getWaitingCount() const {
  return myConnection_ ? myConnection_->getWaitingCount() : -1;
}

}  // namespace bg
