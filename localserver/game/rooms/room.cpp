/*
 * Runs the tables of a room, where players find each other by match string or by asking an owner
 * for a seat. Requests pass from asked() to the do_ methods, which check them, change the tables
 * and tell everybody. Searches also leave their connections in a table's seekers, by which later
 * steps recognize abandoned tables and pairs that a search made. Tables go away through close(),
 * alone or by way of closeTables(), and passwords are computed when needed instead of being kept
 * with the table.
 */
#include "localserver/game/rooms/room.h"

#include "app/helpers/utils.h"
#include "room/channel/table_info.h"
#include "runtime/formats/md5.h"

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

Text Room::Table::matchString() const {
  return opened.extra_table_info.as<TableInfo>().autoMatch;
}

Room::Room(MaySit maySit) : maySit_(std::move(maySit)), secret_(Utils::generateRandomString(24)) {}

// The same table and user give the same password for as long as the room exists, so a player who
// comes back is told the one from before. The colons keep the numbers apart: table 1 with user 23
// and table 12 with user 3 would otherwise both begin with 123.
Text Room::passwordOf(std::int32_t tableId, std::int32_t userId) const {
  return md5(std::to_string(tableId) + ":" + std::to_string(userId) + ":" + secret_);
}

Got_sit Room::seatOf(const Table& table, std::int32_t userId, const Participant& hearer) const {
  const std::int32_t tableId = table.opened.table_id;
  return {.table_id = tableId,
          .user_id = userId,
          .is_owner = userId == table.seats.front(),
          .play_password = userId == hearer.userId ? passwordOf(tableId, userId) : Text()};
}

void Room::enter(const Ref<Participant>& participant) {
  // Of a pair that has lost both links, the first to come back would be led to an empty table.
  const auto hasLink = [](const Weak<Participant>& each) {
    // A seeker whose participant is gone locks to null and counts as one without a link.
    const Ref<Participant> seeker = each.lock();
    return seeker && seeker->hasLink();
  };
  // This must come before the participant is added, so that entered() does not list these tables
  // to it.
  closeTables([&](const Table& table) {
    return table.isFull() && table.isSeated(participant->userId) &&
           std::ranges::none_of(table.seekers, hasLink);
  });
  ChannelGroup::enter(participant);
}

void Room::asked(const Ref<Participant>& participant, const Record& request) {
  // Besides naming the sender to the handlers, this is the connection that do_open() records as a
  // seeker.
  participant_ = participant;
  allow(deliver(*this, request), EnumOperationAnswer::IllegalParameter);
}

void Room::entered(const Ref<Participant>& participant) {
  participant->tell(Got_configuration{MAX_TABLES});
  for (const Table& table : tables_) {
    // This can be sent as it is, because no password is ever put into it; seatOf() adds the
    // hearer's own to the seat message.
    const Got_opened& opened = table.opened;
    participant->tell(opened);
    for (const std::int32_t userId : table.seats)
      participant->tell(seatOf(table, userId, *participant));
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
    // Standing up may close this table, so the iterator has to be past it by then.
    Table& table = *next++;
    std::erase_if(table.marks, [&](const Mark& mark) { return mark.guestId == participant->id; });
    if (!isBack(*participant)) stand(table, participant->userId);
  }
}

// Tables. Closing, leaving or unmarking one that is gone is no error: it may have closed while the
// request was on its way.

void Room::do_open(const Do_open& request) {
  const std::int32_t userId = participant_->userId;
  allow(request.max_users == SEATS, EnumOperationAnswer::IllegalParameter);
  const auto info = request.extra_table_info.as<TableInfo>();
  // Checked before any table is closed, so a search refused here leaves the user's tables as they
  // were.
  allow(maySit_(userId, info.autoMatch), EnumOperationAnswer::IllegalSitter);
  // A new search ends the last one; whoever still sits there searches again as well.
  closeTables([&](const Table& table) {
    // Compares connections, not users: a shared table found through another connection of the same
    // user stays open.
    const auto isAsker = [&](const Weak<Participant>& each) { return each.lock() == participant_; };
    return table.seats == std::vector{userId} ||
           (table.isSeated(userId) && std::ranges::any_of(table.seekers, isAsker));
  });
  // A friend's table waits for its owner, who may only have switched to another app.
  closeTables([](const Table& table) {
    if (table.seats.size() != 1 || table.matchString() != TableInfo::RANDOM) return false;
    // There is a first seeker at each table, since do_open() adds one right after creating it.
    const Ref<Participant> owner = table.seekers.front().lock();
    return !owner || !owner->hasLink();
  });
  const auto involved = std::count_if(tables_.begin(), tables_.end(),
                                      [&](const Table& table) { return table.isSeated(userId); });
  // Tables closed above stay closed even if this refuses the request. Only shared tables are left
  // to count, so a user who sits at three of them cannot open or join another.
  allow(involved < MAX_TABLES, EnumOperationAnswer::Room_UserIsTooInvolved);

  Table* table = findMatch(info.autoMatch);
  if (!table) {
    // The pointer stays valid while other tables come and go, as a std::list does not move its
    // elements.
    table = &tables_.emplace_back(Table{.opened = {.table_id = ++lastTable_,
                                                   .max_users = request.max_users,
                                                   .can_sit_freely = request.can_sit_freely,
                                                   .extra_table_info = info,
                                                   .infoIds = request.infoIds}});
    tellAll(table->opened);
  }
  // Recorded for the opener and for whoever is matched later, but not for a guest who sits down by
  // a wish. More than one seeker thus marks a pair made by a search, which stand() relies on.
  table->seekers.push_back(participant_);
  seat(*table, userId);
}

Room::Table* Room::findMatch(const Text& matchString) {
  // Tables without a match string are never joined by a search, only by a wish to sit.
  if (matchString.empty()) return nullptr;
  const auto match = std::find_if(tables_.begin(), tables_.end(), [&](const Table& table) {
    return !table.isFull() && table.marks.empty() && table.matchString() == matchString;
  });
  return match == tables_.end() ? nullptr : &*match;
}

// Null for a table that is gone, for requests that may come too late. Where the table must exist,
// table() refuses the request instead.
Room::Table* Room::findTable(std::int32_t id) {
  const auto found = std::find_if(tables_.begin(), tables_.end(),
                                  [=](const Table& table) { return table.opened.table_id == id; });
  return found == tables_.end() ? nullptr : &*found;
}

Room::Table& Room::table(std::int32_t id) {
  Table* found = findTable(id);
  allow(found != nullptr, EnumOperationAnswer::IllegalTableId);
  return *found;
}

void Room::seat(Table& table, std::int32_t userId) {
  std::erase(table.wishes, userId);
  // Added before the announcement, because seatOf() reads the owner from the first seat.
  table.seats.push_back(userId);
  for (const Ref<Participant>& participant : participants())
    participant->tell(seatOf(table, userId, *participant));
}

// Two players who both came through do_open() make two seekers, so the table closes as soon as one
// stands up. With a guest whom the owner let in there is one seeker, and the table stays until the
// last player has left. A withdrawn wish closes nothing.
void Room::stand(Table& table, std::int32_t userId) {
  const std::int32_t id = table.opened.table_id;
  if (std::erase(table.wishes, userId) > 0) return tellAll(Got_stand{id, userId, true});
  if (std::erase(table.seats, userId) == 0) return;
  tellAll(Got_stand{id, userId, false});
  // A pair that a search brought together is not refilled: the other player searches again.
  if (table.seats.empty() || table.seekers.size() > 1) close(id);
}

// The id is passed by value because the table it was read from is destroyed here. References to
// that table are invalid afterwards.
void Room::close(std::int32_t id) {
  tellAll(Got_closed{id});
  tables_.remove_if([=](const Table& table) { return table.opened.table_id == id; });
}

void Room::closeTables(const std::function<bool(const Table&)>& isStale) {
  for (auto next = tables_.begin(); next != tables_.end();) {
    // Closing removes this table from the list, so the next one is fetched beforehand.
    const Table& table = *next++;
    if (isStale(table)) close(table.opened.table_id);
  }
}

bool Room::isSeatedFor(std::int32_t userId, const Text& matchString) const {
  return std::ranges::any_of(tables_, [&](const Table& table) {
    return table.isSeated(userId) && table.matchString() == matchString;
  });
}

Text Room::matchStringOf(std::int32_t tableId) {
  const Table* table = findTable(tableId);
  return table ? table->matchString() : Text();
}

void Room::closeLoneTablesOf(std::int32_t userId, std::int32_t exceptTableId) {
  closeTables([=](const Table& table) {
    return table.seats == std::vector{userId} && table.opened.table_id != exceptTableId;
  });
}

void Room::seatNoShow(std::int32_t userId, const Got_stored_user_data& noShow) {
  // Only a table where the user sits alone will do; without one nothing happens.
  const auto table = std::ranges::find(tables_, std::vector{userId}, &Table::seats);
  if (table == tables_.end()) return;
  // Participants are numbered from 1 upwards, so this cannot be the id of a real connection.
  constexpr std::int32_t NO_CONNECTION = -1;
  tellAll(Got_user_connected{noShow.user_id, NO_CONNECTION});
  tellAll(noShow);
  // An empty seeker stands for the missing connection. It never counts as linked, and it makes two
  // seekers, so the table closes when the user stands up.
  table->seekers.emplace_back();
  seat(*table, noShow.user_id);
  tellAll(Got_stored_table_info{table->opened.table_id, NO_CONNECTION, noShow.user_id,
                                List<Value>{"CONN"}});
}

void Room::do_close(const Do_close& request) {
  if (!findTable(request.table_id)) return;
  // Whoever sits at the table may close it, not just the owner.
  allow(table(request.table_id).isSeated(participant_->userId), EnumOperationAnswer::OnlyForOwners);
  close(request.table_id);
}

void Room::do_wish_to_sit(const Do_wish_to_sit& request) {
  Table& wanted = table(request.table_id);
  const std::int32_t userId = participant_->userId;
  allow(maySit_(userId, wanted.matchString()), EnumOperationAnswer::IllegalSitter);
  allow(!wanted.isFull(), EnumOperationAnswer::MaxUsersSitting);
  allow(!wanted.isSeated(userId), EnumOperationAnswer::AlreadySittingInTable);
  allow(!has(wanted.wishes, userId), EnumOperationAnswer::AlreadyWishedToSit);
  // Without free seating the wish only waits in the list until the owner answers it with
  // do_allow_sit().
  if (wanted.opened.can_sit_freely) return seat(wanted, userId);
  wanted.wishes.push_back(userId);
  tellAll(Got_sit{.table_id = request.table_id, .user_id = userId, .is_wish = true});
}

void Room::do_allow_sit(const Do_allow_sit& request) {
  Table& own = table(request.table_id);
  allow(participant_->userId == own.seats.front(), EnumOperationAnswer::OnlyForOwners);
  allow(has(own.wishes, request.user_id), EnumOperationAnswer::DidNotWishToSit);
  // Checked again, since the last seat may have been taken after the wish was made.
  allow(!own.isFull(), EnumOperationAnswer::MaxUsersSitting);
  seat(own, request.user_id);
}

void Room::do_stand(const Do_stand& request) {
  if (!findTable(request.table_id)) return;
  Table& left = table(request.table_id);
  // Players may remove themselves, and the owner may remove anybody, which also turns down a wish.
  allow(participant_->userId == request.user_id || participant_->userId == left.seats.front(),
        EnumOperationAnswer::OnlyForOwners);
  stand(left, request.user_id);
}

void Room::do_store_table_info(const Do_store_table_info& request) {
  if (!findTable(request.table_id)) return;
  Table& marked = table(request.table_id);
  const bool isRemoval = request.table_user_info.isNull();
  // The old mark goes in either case. The count, 0 or 1, tells whether a removal had anything to
  // remove; if not, nobody is told.
  const auto hadMark = std::erase_if(
      marked.marks, [&](const Mark& mark) { return mark.guestId == participant_->id; });
  // A stranger's mark would keep seekers away, and its removal would make the owner close the
  // table.
  if (isRemoval ? hadMark == 0 : !marked.isSeated(participant_->userId)) return;
  // A mark kept here is also shown to later newcomers, and findMatch() passes the table over until
  // it is removed.
  if (!isRemoval) {
    marked.marks.push_back({participant_->id, participant_->userId, request.table_user_info});
  }
  tellAll(Got_stored_table_info{request.table_id, participant_->id, participant_->userId,
                                request.table_user_info});
}

}  // namespace bg::local
