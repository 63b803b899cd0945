#pragma once

#include "localserver/game/rooms/channel_group.h"

#include <cstdint>
#include <functional>
#include <list>
#include <vector>

namespace bg::local {

/// A room with its tables. A player who opens a table for a match string is seated where another
/// waits with the same string.
class Room final : public ChannelGroup {
 public:
  static constexpr std::int32_t MAX_TABLES = 3;  ///< per user
  static constexpr std::int32_t SEATS = 2;       ///< of every table

  /// Whether a user may sit at a table for a match string.
  using MaySit = std::function<bool(std::int32_t, const Text&)>;

  explicit Room(MaySit maySit);

  /// What admits a user to a table's game. Only a user who is seated learns it, and it outlasts the
  /// table, which may close while the user is on the way.
  Text passwordOf(std::int32_t tableId, std::int32_t userId) const;
  bool isSeatedFor(std::int32_t userId, const Text& matchString) const;
  /// Null once the table has closed.
  Text matchStringOf(std::int32_t tableId);
  /// Closes the tables where the user waits alone, except one.
  void closeLoneTablesOf(std::int32_t userId, std::int32_t exceptTableId);
  /// Seats a player without a client opposite the user, and reports that one as in the game.
  void seatNoShow(std::int32_t userId, const Got_stored_user_data& noShow);

  void enter(const Ref<Participant>& participant) override;
  void asked(const Ref<Participant>& participant, const Record& request) override;

  void do_open(const Do_open& request);
  void do_close(const Do_close& request);
  void do_wish_to_sit(const Do_wish_to_sit& request);
  void do_allow_sit(const Do_allow_sit& request);
  void do_stand(const Do_stand& request);
  void do_store_table_info(const Do_store_table_info& request);

 private:
  struct Mark {
    std::int32_t guestId;
    std::int32_t userId;
    Value info;
  };
  struct Table {
    Got_opened opened;
    std::vector<std::int32_t> seats;  ///< the first is the owner's
    std::vector<std::int32_t> wishes;
    std::vector<Mark> marks;
    std::vector<Weak<Participant>> seekers;  ///< who came here by a search, the owner first

    bool isFull() const { return std::ssize(seats) == SEATS; }
    bool isSeated(std::int32_t userId) const;
    Text matchString() const;
  };

  void entered(const Ref<Participant>& participant) override;
  void leaves(const Ref<Participant>& participant) override;

  /// The message about a player's seat, for one participant. Only the player gets the password.
  Got_sit seatOf(const Table& table, std::int32_t userId, const Participant& hearer) const;
  Table* findTable(std::int32_t id);
  Table& table(std::int32_t id);
  Table* findMatch(const Text& matchString);
  void seat(Table& table, std::int32_t userId);
  void stand(Table& table, std::int32_t userId);
  void close(std::int32_t id);
  void closeTables(const std::function<bool(const Table&)>& isStale);

  const MaySit maySit_;
  const Text secret_;
  Ref<Participant> participant_;  ///< the sender of the current request
  std::list<Table> tables_;
  std::int32_t lastTable_ = 0;
};
HANDLES(Room, do_open, do_close, do_wish_to_sit, do_allow_sit, do_stand, do_store_table_info)

}  // namespace bg::local
