#pragma once

#include "localserver/game/channel_group.h"

#include <cstdint>
#include <list>
#include <vector>

namespace bg::local {

/// A room with its tables. Who opens a table for a match string is seated at the one where somebody
/// waits for the same.
class Room final : public ChannelGroup {
 public:
  static constexpr std::int32_t MAX_TABLES = 3;  ///< of a user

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
    Got_opened opened;                ///< with the password of those who sit there
    std::vector<std::int32_t> seats;  ///< the first is the owner's
    std::vector<std::int32_t> wishes;
    std::vector<Mark> marks;

    bool isFull() const { return std::ssize(seats) == opened.max_users; }
    bool isSeated(std::int32_t userId) const;
    /// What a participant hears of a player's seat. Only the player learns the password.
    Got_sit seatOf(std::int32_t userId, const Participant& hearer) const;
  };

  void entered(const Ref<Participant>& participant) override;
  void leaves(const Ref<Participant>& participant) override;

  Table& table(std::int32_t id);
  Table* findMatch(const Text& matchString);
  void seat(Table& table, std::int32_t userId);
  void stand(Table& table, std::int32_t userId);
  void close(std::int32_t id);

  Ref<Participant> participant_;  ///< whose request is being carried out
  std::list<Table> tables_;
  std::int32_t lastTable_ = 0;
};
HANDLES(Room, do_open, do_close, do_wish_to_sit, do_allow_sit, do_stand, do_store_table_info)

}  // namespace bg::local
