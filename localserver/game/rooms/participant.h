#pragma once

#include "localserver/game/sessions/game_session.h"
#include "protocol/requests.h"
#include "runtime/data/handles.h"

namespace bg::local {

class ChannelGroup;

/// Finds the group that a client wants to enter, creating it for the first one.
class GroupDirectory : public Object {
 public:
  virtual Ref<ChannelGroup> room(std::int32_t roomId) = 0;
  /// The game at a table. That of table 0 is each player's own. Other tables refuse a user without
  /// their password.
  virtual Ref<ChannelGroup> game(std::int32_t roomId, std::int32_t userId,
                                 const Do_connect_to_game& request) = 0;
  /// What the server itself knows of a user; null for one without an account.
  virtual List<StringEntry> profileOf(std::int32_t userId) = 0;
};

/// The reason why a request is refused.
struct Refusal {
  EnumOperationAnswer answer;
};
/// Refuses the request, unless it is allowed.
void allow(bool isAllowed, EnumOperationAnswer otherwise);

/// A client on one of its channels: it identifies itself, enters a room or a game, and sends
/// requests there until it leaves.
class Participant final : public Object {
 public:
  Participant(const Ref<GameSession>& session, std::int32_t channelNum,
              const Ref<GroupDirectory>& directory);

  const std::int32_t id;  ///< the connection's id, as others see it
  const std::int32_t userId;
  /// What the client declared, with the name, picture and coins of its account.
  List<StringEntry> profile() const;
  bool hasLink() const { return session_->hasLink(); }
  bool isOnline = false;  ///< has announced itself as online

  void tell(const Record& message) const { session_->say(channelNum_, message); }
  /// Carries the request out, and answers it. One that breaks a rule is a violation, and refused.
  void asked(const TopDoApiMessage& request);
  void leave(const Text& message);

  void do_set_configuration(const Do_set_configuration&) {}
  void do_store_user_channel_info(const Do_store_user_channel_info&) {}
  void do_set_room(const Do_set_room& room) { roomId_ = room.room_id; }
  void do_store_user_data(const Do_store_user_data& data);
  void do_connect_to_room(const Do_connect_to_room&);
  void do_connect_to_game(const Do_connect_to_game& game);
  void do_disconnect(const Do_disconnect& disconnect) { leave(disconnect.message); }

 private:
  void enter(const Ref<ChannelGroup>& group);

  Ref<GameSession> session_;
  std::int32_t channelNum_;
  Weak<GroupDirectory> directory_;
  std::int32_t operations_ = 0;
  std::int32_t roomId_ = 0;
  List<StringEntry> profile_;
  Weak<ChannelGroup> group_;
};
HANDLES(Participant, do_set_configuration, do_store_user_channel_info, do_set_room,
        do_store_user_data, do_connect_to_room, do_connect_to_game, do_disconnect)

}  // namespace bg::local
