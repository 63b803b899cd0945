/*
 * Records in order of arrival what a connection tells its room client and its channel, so that
 * tests can read it afterwards.
 */
#pragma once

#include "connection/server_connection_listener.h"
#include "localserver/game/sessions/game_server.h"
#include "localserver/local_server.h"

#include <string>
#include <vector>

namespace bg {

/// A room client that only records its callbacks.
class NotedRoomClient final : public Object, public RoomClient {
 public:
  std::vector<std::string> heard;

  std::int32_t passDisplayMessage(EnumMessage message, const Record&) override {
    heard.push_back("show " + std::string(message.name()));
    // The number is the size after recording, so it is never 0; other callbacks lengthen the list
    // too, so numbers may skip.
    return static_cast<std::int32_t>(heard.size());
  }
  void closeMessage(std::int32_t) override { heard.push_back("close"); }
  void got_could_not_connect() override { heard.push_back("could not connect"); }
  // Conversation::isOver() looks for the prefix "closed" in the last entry.
  void got_connection_closed(const Text& reason) override { heard.push_back("closed: " + reason); }
};

/// A channel that records its messages.
class NotedChannel final : public ServerChannel {
 public:
  std::vector<Record> messages;
  void gotServerCallback(const Record& message) override { messages.push_back(message); }
};

}  // namespace bg
