#pragma once

#include "config/document/xml_room.h"
#include "config/user.h"
#include "framework/collections/small_dictionary.h"
#include "protocol/notifications.h"
#include "room/channel/channel.h"
#include "room/channel/table_info.h"
#include "room/enumerations.h"

#include <set>

namespace bg {

class Table;

/// The room's channel, as its tables need it.
class TableHost : public Channel {
 public:
  /// The player has started or stopped sitting at, or waiting for, that table.
  virtual void changeMyInvolvedNum(bool isAdd, std::int32_t tableId) = 0;
  /// Whether the player may take part in one more table.
  virtual bool canOpenOrSit() const = 0;
  virtual void tableChanged(const Ref<Table>& table, EnumChangeType changeType) = 0;
};

/// A table of the room: its players, those who wait for a seat, and the actions that it offers. It
/// changes only on server messages, never on the player's request.
class Table final : public IdEquality {
 public:
  /// The marks that users set on a table: they have entered its game, or tapped it.
  static constexpr const char* CONNECTED_table_user_info = "CONN";
  static constexpr const char* CLICKED_TABLE_table_user_info = "CLICK";
  static constexpr std::int32_t MAX_wish_to_sit = 3;

  Table(const Got_opened& opened, const Ref<XML_room>& room, const Ref<TableHost>& host);

  const TableInfo tableInfo;
  const Ref<XML_room> room;
  /// The argument for entering this table's game.
  Ref<XML_FromTable> getFromTableXML() const;

  // The seated players; the index is the seat.

  const List<Ref<User>>& getPlayers() const { return players_; }
  List<std::int32_t> getPlayerIds() const;
  std::int32_t playersNum() const { return static_cast<std::int32_t>(players_.size()); }
  std::int32_t MAX_PLAYERS() const { return max_users_; }
  bool isMaxPlaying() const { return playersNum() == max_users_; }
  bool isFull() const { return isMaxPlaying(); }
  bool hasUser(std::int32_t userId) const { return player2Pos(userId) >= 0; }
  /// -1 when the user has no seat.
  std::int32_t player2Pos(std::int32_t userId) const;
  /// Null when the seat is free.
  Ref<User> pos2Player(std::int32_t seat) const;
  /// The first player who is not the own user; null when there is none.
  Ref<User> getOpponent() const;

  // The users who have entered its game.

  bool isIdConnected(std::int32_t userId) const { return uid2ConnectedCount_.contains(userId); }
  std::int32_t connectedPlayersNum() const;
  bool isAllPlayersConnected() const { return connectedPlayersNum() == max_users_; }
  std::int32_t getConnectedPlayersNum() const;  ///< 0 until all seats are taken
  std::int32_t getViewersNum() const;           ///< 0 until all players are there

  // Its owner, and the users who wait for a seat.

  Ref<User> getFirstOwner() const { return firstOf(owners_); }
  List<std::int32_t> getOwnersIds() const;
  bool isPlayerOwner(std::int32_t userId) const;
  Ref<User> getTopWishToPlay() const { return firstOf(wishToPlayQueue_); }
  std::int32_t getWishQueueLength() const;
  bool isUserWishToPlay(const Ref<User>& user) const;
  bool isPlayerInvited(std::int32_t userId) const;
  Ref<User> getInviteUser() const;
  std::int32_t getInviteUserNum() const;

  // The player's actions.

  const List<EnumTableAction>& getActions() const { return actions_; }
  bool canSit() const { return offers(EnumTableAction::SIT); }
  bool is_SIT_Or_SIT_TOO_INVOLVED() const;
  /// The table's rank in lists, from 1 for those most relevant to the player to 4.
  std::int32_t showTablePriority() const;
  void didAction(EnumTableAction action);
  /// False when that user does not wait.
  bool acceptUser(const Ref<User>& user);
  void sendClose();

  // From the room's channel.

  void got_sit(const Got_sit& sit);
  void got_stand(const Got_stand& stand);
  void got_stored_table_info(const Got_stored_table_info& stored);
  void got_closed();
  /// Recomputes the table's actions, and notifies the screens.
  void calcActions();
  /// Clears the actions without notifying the screens.
  void disposed() { actions_ = List<EnumTableAction>::make(); }

  Text toString() const override;

 private:
  static Ref<User> firstOf(const List<Ref<User>>& users);
  bool offers(EnumTableAction action) const { return actions_.contains(action); }
  List<EnumTableAction> calcActionsWithoutTableChanged() const;
  EnumTableAction actionOfStranger() const;
  void answerWish(bool accept);

  Weak<TableHost> host_;
  std::int32_t max_users_;
  Text view_password_;
  Text play_password_;
  List<InfoUserId> infoIds_;
  List<Ref<User>> owners_ = List<Ref<User>>::make();
  List<Ref<User>> players_ = List<Ref<User>>::make();
  List<Ref<User>> wishToPlayQueue_ = List<Ref<User>>::make();
  SmallDictionary uid2ConnectedCount_;
  std::set<std::int32_t> usersClicked_;
  List<EnumTableAction> actions_ = List<EnumTableAction>::make();
  bool didAddedToGraphics_ = false;

  // The player's earlier attempts at this table.
  std::int32_t did_wish_to_sit_count_ = 0;
  bool did_cancel_wish_sit_ = false;
  bool was_rejected_ = false;
};

}  // namespace bg
