/*
 * Carries out what clients ask for at a room's tables and tells the participants what has changed.
 * A request comes in through asked(), which remembers its sender and delivers it to one of the do_
 * methods; these apply the rules with allow(), change the table and broadcast the result. Players
 * come and go through seat(), stand() and close(), so a table disappears when its last player
 * leaves. A newcomer is sent the present state by entered().
 */
#include "localserver/game/room.h"

#include "room/table_info.h"
#include "runtime/world/world.h"

#include <algorithm>

namespace bg::local {

namespace {

template <class Items, class Item>
bool has(const Items& items, const Item& item) {
  return std::find(items.begin(), items.end(), item) != items.end();
}

}  // namespace

bool Room::Table::isSeated(std::int32_t userId) const {
  return has(seats, userId);
}

// The table needs at least one seat here, since front() decides who is the owner. That is why
// seat() adds the player before it announces the seat.
Got_sit Room::Table::seatOf(std::int32_t userId, const Participant& hearer) const {
  return {.table_id = opened.table_id,
          .user_id = userId,
          .is_owner = userId == seats.front(),
          .play_password = userId == hearer.userId ? opened.play_password : Text()};
}

// The handlers receive only the request and read its sender from participant_, so that is set
// before delivery. What none of them takes is refused.
void Room::asked(const Ref<Participant>& participant, const Record& request) {
  participant_ = participant;
  allow(deliver(*this, request), EnumOperationAnswer::IllegalParameter);
}

void Room::entered(const Ref<Participant>& participant) {
  participant->tell(Got_configuration{MAX_TABLES});
  for (const Table& table : tables_) {
    // The stored message holds the table's password, so a copy without it is sent. A newcomer who
    // already sits there gets it back through seatOf().
    Got_opened opened = table.opened;
    opened.play_password = nullptr;
    participant->tell(opened);
    for (const std::int32_t userId : table.seats)
      participant->tell(table.seatOf(userId, *participant));
    for (const std::int32_t userId : table.wishes) {
      participant->tell(Got_sit{.table_id = opened.table_id, .user_id = userId, .is_wish = true});
    }
    for (const Mark& mark : table.marks) {
      participant->tell(
          Got_stored_table_info{opened.table_id, mark.guestId, mark.userId, mark.info});
    }
  }
}

void Room::leaves(const Ref<Participant>& participant) {
  for (auto next = tables_.begin(); next != tables_.end();) {
    // The iterator moves on first, because stand() may close the table and erase its list element.
    Table& table = *next++;
    std::erase_if(table.marks, [&](const Mark& mark) { return mark.guestId == participant->id; });
    // A user with a later connection in the room keeps seats and wishes; only the marks of the
    // ending connection go.
    if (!isBack(*participant)) stand(table, participant->userId);
  }
}

// Tables.

void Room::do_open(const Do_open& request) {
  const std::int32_t userId = participant_->userId;
  const auto info = request.extra_table_info.as<TableInfo>();
  // A new search ends the last one.
  for (auto next = tables_.begin(); next != tables_.end();) {
    const Table& table = *next++;
    if (table.seats == std::vector{userId}) close(table.opened.table_id);
  }
  // Counted after the user's lone tables are closed; wishes do not count. A user at two shared
  // tables and a lone one passes with 2 < 3, one at three shared tables is refused.
  const auto involved = std::count_if(tables_.begin(), tables_.end(),
                                      [&](const Table& table) { return table.isSeated(userId); });
  allow(involved < MAX_TABLES, EnumOperationAnswer::Room_UserIsTooInvolved);

  if (Table* waiting = findMatch(info.autoMatch)) return seat(*waiting, userId);
  Got_opened opened{.table_id = ++lastTable_,
                    .max_users = request.max_users,
                    .can_sit_freely = request.can_sit_freely,
                    .extra_table_info = info,
                    .infoIds = request.infoIds};
  tellAll(opened);
  // Set only after the broadcast, so that the room hears of the table without its password.
  opened.play_password = std::to_string(World::current().random().below(1000000));
  tables_.push_back({opened, {}, {}, {}});
  seat(tables_.back(), userId);
}

Room::Table* Room::findMatch(const Text& matchString) {
  if (matchString.empty()) return nullptr;
  const auto match = std::find_if(tables_.begin(), tables_.end(), [&](const Table& table) {
    // A single mark, whoever left it, takes the table out of the search.
    return !table.isFull() && table.marks.empty() &&
           table.opened.extra_table_info.as<TableInfo>().autoMatch == matchString;
  });
  return match == tables_.end() ? nullptr : &*match;
}

Room::Table& Room::table(std::int32_t id) {
  const auto found = std::find_if(tables_.begin(), tables_.end(),
                                  [=](const Table& table) { return table.opened.table_id == id; });
  allow(found != tables_.end(), EnumOperationAnswer::IllegalTableId);
  return *found;
}

void Room::seat(Table& table, std::int32_t userId) {
  std::erase(table.wishes, userId);
  table.seats.push_back(userId);
  for (const Ref<Participant>& participant : participants())
    participant->tell(table.seatOf(userId, *participant));
}

void Room::stand(Table& table, std::int32_t userId) {
  const std::int32_t id = table.opened.table_id;
  // A user has either a wish or a seat at a table, since seat() deletes the wish. So nothing is
  // left to do once a wish was withdrawn.
  if (std::erase(table.wishes, userId) > 0) return tellAll(Got_stand{id, userId, true});
  // If the owner leaves, the next seat moves up: with seats 7 and 9, 7 stands up and 9 passes the
  // owner checks from then on.
  if (std::erase(table.seats, userId) == 0) return;
  tellAll(Got_stand{id, userId, false});
  if (table.seats.empty()) close(id);
}

void Room::close(std::int32_t id) {
  tellAll(Got_closed{id});
  // This destroys the table, so a caller must not use its reference to it afterwards.
  tables_.remove_if([=](const Table& table) { return table.opened.table_id == id; });
}

void Room::do_close(const Do_close& request) {
  allow(table(request.table_id).isSeated(participant_->userId), EnumOperationAnswer::OnlyForOwners);
  close(request.table_id);
}

void Room::do_wish_to_sit(const Do_wish_to_sit& request) {
  Table& wanted = table(request.table_id);
  const std::int32_t userId = participant_->userId;
  allow(!wanted.isFull(), EnumOperationAnswer::MaxUsersSitting);
  allow(!wanted.isSeated(userId), EnumOperationAnswer::AlreadySittingInTable);
  allow(!has(wanted.wishes, userId), EnumOperationAnswer::AlreadyWishedToSit);
  if (wanted.opened.can_sit_freely) return seat(wanted, userId);
  wanted.wishes.push_back(userId);
  tellAll(Got_sit{.table_id = request.table_id, .user_id = userId, .is_wish = true});
}

void Room::do_allow_sit(const Do_allow_sit& request) {
  Table& own = table(request.table_id);
  allow(participant_->userId == own.seats.front(), EnumOperationAnswer::OnlyForOwners);
  allow(has(own.wishes, request.user_id), EnumOperationAnswer::DidNotWishToSit);
  // Several wishes may wait for one seat. At a table for two, the owner can allow the first guest,
  // and the second is refused here.
  allow(!own.isFull(), EnumOperationAnswer::MaxUsersSitting);
  seat(own, request.user_id);
}

void Room::do_stand(const Do_stand& request) {
  Table& left = table(request.table_id);
  allow(participant_->userId == request.user_id || participant_->userId == left.seats.front(),
        EnumOperationAnswer::OnlyForOwners);
  stand(left, request.user_id);
}

void Room::do_store_table_info(const Do_store_table_info& request) {
  Table& marked = table(request.table_id);
  // A connection has at most one mark at a table: a new one replaces the old, and null just
  // removes it.
  std::erase_if(marked.marks, [&](const Mark& mark) { return mark.guestId == participant_->id; });
  if (!request.table_user_info.isNull()) {
    marked.marks.push_back({participant_->id, participant_->userId, request.table_user_info});
  }
  tellAll(Got_stored_table_info{request.table_id, participant_->id, participant_->userId,
                                request.table_user_info});
}

}  // namespace bg::local
