/*
 * Plays a client against the backend without a socket: requests go straight to a session's two
 * participants, and what the server sends back is decoded by Link and collected in its heard list.
 * The other methods read their answers from that list through last(), newest first. The
 * constructor greets the session and prepares both channels before it enters the room, so a new
 * object can search for a seat at once.
 */
#pragma once

#include "app/edition/globals.h"
#include "connection/codec/bytes2object.h"
#include "localserver/backend.h"
#include "room/channel/table_info.h"
#include "runtime/formats/json.h"

#include <optional>

namespace bg::local {

/// A client of the game server that says exactly what a test tells it to, and keeps what it hears.
class WirePlayer final {
 public:
  static constexpr std::int32_t ROOM = 1;

  // Members are initialised in the order of their declaration, not of this list: id and link_ come
  // before session_, and session_ before the two channels that are built from it.
  WirePlayer(Backend& server, const Account& itsAccount)
      : account(itsAccount),
        id(itsAccount.id()),
        session_(make<GameSession>(id, TopDoConnect{.userId = id}, GameSession::Asked())),
        room_{make<Participant>(session_, 1, server.rooms)},
        game_{make<Participant>(session_, 2, server.rooms)} {
    session_->greet(link_, {.msgs = {session_->hello}});
    // Pointers rather than copies, so that the operation counters advance in the members
    // themselves.
    for (Channel* channel : {&room_, &game_}) {
      send(*channel, Do_set_room{.room_id = ROOM});
      send(*channel, Do_store_user_data{{{"tokens", "1:999999:"}}, Globals->USER_DATA_KEY});
    }
    toRoom(Do_connect_to_room{});
  }

  // Each returns the server's refusal, or null.
  EnumOperationAnswer toRoom(const Record& request) { return send(room_, request); }
  EnumOperationAnswer toGame(const Record& request) { return send(game_, request); }

  /// Returns the own seat.
  Got_sit search(const Text& matchString = TableInfo::RANDOM) {
    toRoom(Do_open{.max_users = 2, .extra_table_info = TableInfo{.autoMatch = matchString}});
    return last<Got_sit>().value();
  }
  void enterGame(const Got_sit& seat = {}) {
    toGame(Do_connect_to_game{.table_id = seat.table_id, .play_password = seat.play_password});
  }
  void store(const Text& key, const Value& value) { toGame(API_DoStoreState{{{key, value}}}); }
  /// Answers the oldest open callback.
  void answer(const List<Record>& requests = List<Record>::make()) {
    // The counter never falls behind the newest match. With match_id 5 and nothing answered yet,
    // it is raised to 4 and callback 5 is answered; the next call answers 6. A Got_new_match must
    // have been heard, or value() throws.
    answered_ = std::max(answered_, last<Got_new_match>().value().match_id - 1);
    toGame(API_Transaction{API_DoFinishedCallback{"callback", ++answered_}, requests});
  }
  void loseLink() { session_->drop(); }

  // Gives the newest message of this type, or nothing if none was heard; callers that use value()
  // then throw.
  template <class Message>
  std::optional<Message> last() const {
    for (auto next = link_->heard.rbegin(); next != link_->heard.rend(); ++next) {
      if (next->is<Message>()) return next->as<Message>();
    }
    return {};
  }
  /// The result message.
  Value result() const { return parseJson(last<Got_web_message>().value().web_message); }

  const Account account;
  const std::int32_t id;

 private:
  class Link final : public ClientLink {
   public:
    Link() : ClientLink(make<Faults>()) {}
    std::vector<Record> heard;

   private:
    void sendPayload(const Bytes& payload) override {
      const auto envelope = Bytes2Object::bytes2object(payload, saved_).as<Record>();
      for (const Record& each : envelope.as<MainMessages>().msgs) {
        if (each.is<TopGotApiMessage>()) heard.push_back(each.as<TopGotApiMessage>().msg);
      }
    }
    // Lives as long as the link, so one map serves the decoding of all its payloads.
    Ref<SavedObjectsMap> saved_ = make<SavedObjectsMap>(SavedObjectsMap::End::Client);
  };
  struct Channel {
    Ref<Participant> participant;
    std::int32_t operations = 0;
  };

  EnumOperationAnswer send(Channel& channel, const Record& request) {
    // Numbers start at 1 in each channel. The answer is read right after asked() with no winding
    // of the clock, so the server has to reply within that call.
    channel.participant->asked({.operationId = ++channel.operations, .msg = request});
    return last<Got_operation_done>().value().operation_answer;
  }

  const Ref<Link> link_ = make<Link>();
  const Ref<GameSession> session_;
  Channel room_;
  Channel game_;
  std::int32_t answered_ = 0;
};

}  // namespace bg::local
