/*
 * Folds the server's messages about one table into its players, owners and wait queue, and derives
 * the actions offered to the own user. Most got_ paths end in calcActions(), which recomputes
 * those actions and tells the host. didAction() works the other way: it sends requests through the
 * host, and the lists stay as they are until the server's message arrives. Two flags and a counter
 * keep the own user's earlier attempts and steer what is offered next.
 */
#include "room/channel/table.h"

#include "config/static_config.h"
#include "framework/collections/lists.h"
#include "framework/errors/assertions.h"
#include "protocol/requests.h"

#include <algorithm>

namespace bg {

namespace {

const PerWorld<Logger> tableLog{"TableLogger", 100};

// Keeps the order, so an index in getPlayerIds() is still a seat.
List<std::int32_t> idsOf(const List<Ref<User>>& users) {
  List<std::int32_t> ids = List<std::int32_t>::make();
  for (const Ref<User>& user : users) ids.add(user->id);
  return ids;
}

/// "CONN" or "CLICK"; "" when a user removes the mark.
Text markOf(const Value& info) {
  if (info.isNull() || info == Value("")) return "";
  // The mark is the first element of a list, as in ["CONN"]. A value that is not a list becomes
  // null here and fails the check below.
  const Value mark = info.isList() ? info[0] : Value();
  StaticFunctions::assert_(mark == Value(Table::CONNECTED_table_user_info) ||
                               mark == Value(Table::CLICKED_TABLE_table_user_info),
                           "Illegal table_user_info=", info);
  return mark.as<Text>();
}

TableInfo tableInfoOf(const Got_opened& opened) {
  StaticFunctions::assert_(!opened.extra_table_info.isNull(), "Table.tableInfo");
  return opened.extra_table_info.as<TableInfo>();
}

}  // namespace

Table::Table(const Got_opened& opened, const Ref<XML_room>& inRoom, const Ref<TableHost>& host)
    : IdEquality(opened.table_id),
      tableInfo(tableInfoOf(opened)),
      room(inRoom),
      host_(host),
      max_users_(opened.max_users),
      view_password_(opened.view_password),
      play_password_(opened.play_password),
      infoIds_(opened.infoIds) {}

Ref<XML_FromTable> Table::getFromTableXML() const {
  const auto entry = make<XML_FromTable>();
  entry->table_id = id;
  entry->view_password = view_password_;
  entry->play_password = play_password_;
  entry->player_ids = getPlayerIds();
  entry->stakes = tableInfo.minStakes;
  return entry;
}

// Players and viewers.

List<std::int32_t> Table::getPlayerIds() const {
  return idsOf(players_);
}

// Seats are list positions and shift when someone stands: with players 7 and 9, once 7 leaves, 9
// moves from seat 1 to seat 0. Don't keep the result across server messages.
std::int32_t Table::player2Pos(std::int32_t userId) const {
  return static_cast<std::int32_t>(General::equality_findIndex(players_, userId));
}

Ref<User> Table::pos2Player(std::int32_t seat) const {
  return seat >= 0 && seat < playersNum() ? players_[static_cast<std::size_t>(seat)] : nullptr;
}

Ref<User> Table::getOpponent() const {
  const auto opponent = std::find_if(players_.begin(), players_.end(),
                                     [](const Ref<User>& player) { return !player->isMe(); });
  return opponent == players_.end() ? nullptr : *opponent;
}

Ref<User> Table::firstOf(const List<Ref<User>>& users) {
  return users.empty() ? nullptr : users.first();
}

std::int32_t Table::connectedPlayersNum() const {
  return static_cast<std::int32_t>(
      std::count_if(players_.begin(), players_.end(),
                    [this](const Ref<User>& player) { return isIdConnected(player->id); }));
}

std::int32_t Table::getConnectedPlayersNum() const {
  return isMaxPlaying() ? connectedPlayersNum() : 0;
}

// Once all players are in, max_users_ of the entries are theirs and the rest are viewers: 5
// entries at a table for 2 make 3. Without the guards, a single entry there would give -1.
std::int32_t Table::getViewersNum() const {
  return isMaxPlaying() && isAllPlayersConnected() ? uid2ConnectedCount_.size() - max_users_ : 0;
}

List<std::int32_t> Table::getOwnersIds() const {
  return idsOf(owners_);
}

bool Table::isPlayerOwner(std::int32_t userId) const {
  return General::equality_contains(owners_, userId);
}

std::int32_t Table::getWishQueueLength() const {
  return static_cast<std::int32_t>(wishToPlayQueue_.size());
}

bool Table::isUserWishToPlay(const Ref<User>& user) const {
  return General::equality_contains(wishToPlayQueue_, user->id);
}

bool Table::isPlayerInvited(std::int32_t userId) const {
  return infoIds_ && std::any_of(infoIds_.begin(), infoIds_.end(), [=](const InfoUserId& invited) {
           return invited.userId == userId;
         });
}

Ref<User> Table::getInviteUser() const {
  return getInviteUserNum() == 0 ? nullptr : User::staticGet(infoIds_.first().userId);
}

std::int32_t Table::getInviteUserNum() const {
  return infoIds_ ? static_cast<std::int32_t>(infoIds_.size()) : 0;
}

// Server messages.

void Table::got_sit(const Got_sit& sit) {
  const Ref<User> user = User::staticGet(sit.user_id);
  if (hasUser(user->id)) {
    StaticFunctions::throwError("Player " + user->toString() +
                                " already exists in table=" + toString());
  }
  user->assertHasParams();
  if (sit.is_wish) {
    wishToPlayQueue_.add(user);
  } else {
    General::equality_remove(wishToPlayQueue_, user->id);
    if (sit.is_owner) owners_.add(user);
    players_.add(user);
    // Passwords must be stored before calcActions() runs, because it asserts a play password once
    // the table is full and the own user is seated. A message without one keeps the earlier value.
    if (!sit.play_password.isNull()) play_password_ = sit.play_password;
    if (!sit.view_password.isNull()) view_password_ = sit.view_password;
  }
  // The host can hear this twice for one table: when the own user starts to wait and again when
  // the seat is given.
  if (user->isMe()) host_.lock()->changeMyInvolvedNum(true, id);
  calcActions();
}

void Table::got_stand(const Got_stand& stand) {
  if (stand.is_wish) {
    General::equality_remove(wishToPlayQueue_, stand.user_id);
  } else {
    // The removal itself happens inside this check's argument, so taking the check out would leave
    // the user seated.
    StaticFunctions::assert_(
        General::equality_remove(players_, stand.user_id) != nullptr,
        "user " + std::to_string(stand.user_id) + " is not in table " + std::to_string(id));
    General::equality_remove(owners_, stand.user_id);
  }
  if (stand.user_id == StaticConfig->my_user_id) {
    host_.lock()->changeMyInvolvedNum(false, id);
    // Tells leaving from being turned away. After the own STAND the flag is set, so it is used up
    // here and nothing else changes. Without it, someone else ended the stay, and
    // actionOfStranger() answers SIT_WAS_REJECTED from then on.
    if (!std::exchange(did_cancel_wish_sit_, false)) was_rejected_ = true;
  }
  calcActions();
}

void Table::got_stored_table_info(const Got_stored_table_info& stored) {
  const Text mark = markOf(stored.table_user_info);
  if (mark == CONNECTED_table_user_info) {
    uid2ConnectedCount_.change(stored.from_user_id, 1);
  } else if (mark == CLICKED_TABLE_table_user_info) {
    usersClicked_.insert(stored.from_user_id);
  } else {
    uid2ConnectedCount_.change(stored.from_user_id, -1);
    // When a mark is cleared while the own user is seated, the table is asked to close. The
    // actions are not recomputed on this path.
    if (hasUser(StaticConfig->my_user_id)) {
      tableLog->info("got_stored_table_info -> delta < 0, call to sendClose()");
      return sendClose();
    }
  }
  calcActions();
}

void Table::got_closed() {
  // Actions are cleared first, so the host finds none when told of the removal. REMOVED goes out
  // only if calcActions() has announced the table before.
  disposed();
  const Ref<TableHost> host = host_.lock();
  host->changeMyInvolvedNum(false, id);
  if (didAddedToGraphics_) host->tableChanged(this, EnumChangeType::REMOVED);
}

// The player's actions.

void Table::calcActions() {
  actions_ = calcActionsWithoutTableChanged();
  const bool isKnown = std::exchange(didAddedToGraphics_, true);
  host_.lock()->tableChanged(this, isKnown ? EnumChangeType::UPDATED : EnumChangeType::ADDED);
}

// For a table of two with the own user seated alone, the result is STAND. When user 9 starts to
// wait it becomes ACCEPT and REJECT, when 9 is seated START, and once the own user's CONN mark
// arrives, nothing.
List<EnumTableAction> Table::calcActionsWithoutTableChanged() const {
  const std::int32_t me = StaticConfig->my_user_id;
  if (tableInfo.isSentInvitation) return List<EnumTableAction>::make();
  if (isMaxPlaying()) {
    if (!hasUser(me)) return List<EnumTableAction>::make();
    StaticFunctions::assert_(!play_password_.isNull(), "play_password not null=", play_password_);
    return isIdConnected(me) ? List<EnumTableAction>::make()
                             : List<EnumTableAction>{EnumTableAction::START};
  }
  if (!hasUser(me)) return {actionOfStranger()};
  if (wishToPlayQueue_.empty()) return {EnumTableAction::STAND};
  return {EnumTableAction::ACCEPT, EnumTableAction::REJECT};
}

// The order of the checks decides which reason is shown when several apply. The result is a
// snapshot: a change in the token balance or in the host's limit shows only after the next
// calcActions().
EnumTableAction Table::actionOfStranger() const {
  if (!wishToPlayQueue_.empty()) return EnumTableAction::STAND;
  if (was_rejected_) return EnumTableAction::SIT_WAS_REJECTED;
  // Counts SIT requests sent, whatever came of them, so after the third this table no longer
  // offers a seat.
  if (did_wish_to_sit_count_ >= MAX_wish_to_sit) return EnumTableAction::ALREADY_SAT_BEFORE;
  if (!host_.lock()->canOpenOrSit()) return EnumTableAction::SIT_TOO_INVOLVED;
  const bool canPay =
      tableInfo.minStakes.tokensInLeague() <= StaticConfig->my_user->tokensInLeague();
  return canPay ? EnumTableAction::SIT : EnumTableAction::SIT_NOT_ENOUGH_TOKENS;
}

bool Table::is_SIT_Or_SIT_TOO_INVOLVED() const {
  return canSit() || offers(EnumTableAction::SIT_TOO_INVOLVED);
}

std::int32_t Table::showTablePriority() const {
  const auto matters = [](EnumTableAction action) {
    return action == EnumTableAction::ACCEPT || action == EnumTableAction::REJECT ||
           action == EnumTableAction::STAND || action == EnumTableAction::SIT ||
           action == EnumTableAction::START;
  };
  if (isPlayerOwner(StaticConfig->my_user_id) ||
      std::any_of(actions_.begin(), actions_.end(), matters)) {
    return 1;
  }
  if (offers(EnumTableAction::VIEW)) return 2;
  return tableInfo.isSentInvitation && !isAllPlayersConnected() ? 4 : 3;
}

void Table::didAction(EnumTableAction action) {
  const bool isAlwaysDone = action == EnumTableAction::STAND || action == EnumTableAction::SIT;
  // STAND and SIT pass without being offered. Other actions must still be in actions_, so an
  // ACCEPT tapped after the last waiting user has gone does nothing.
  if (!isAlwaysDone && !offers(action)) return;
  switch (action.ordinal()) {
    case EnumTableAction::ACCEPT:
    case EnumTableAction::REJECT:
      return answerWish(action == EnumTableAction::ACCEPT);
    case EnumTableAction::STAND:
      // Must be set before the server's answer comes, since got_stand() reads it to see that the
      // own user asked for this.
      did_cancel_wish_sit_ = true;
      return host_.lock()->send(Do_stand{id, StaticConfig->my_user_id});
    case EnumTableAction::SIT:
      tableLog->info("do_wish_to_sit: table_id= ", id);
      ++did_wish_to_sit_count_;
      return host_.lock()->send(Do_wish_to_sit{id, Dict::make()});
    case EnumTableAction::START:
    case EnumTableAction::VIEW:
      return calcActions();
    default:
      return;
  }
}

void Table::answerWish(bool accept) {
  const List<std::int32_t> playerIds = getPlayerIds();
  // Wishes are answered only while the own user sits alone. The head of the queue is taken, so
  // further users wait for a later answer.
  StaticFunctions::assert_(playerIds.size() == 1 && playerIds.first() == StaticConfig->my_user_id,
                           "Table.didAction player_ids=", playerIds);
  const Ref<User> user = getTopWishToPlay();
  if (!user) return;
  if (accept) {
    acceptUser(user);
  } else {
    // Rejecting is a stand request in the other user's name. The queue shrinks when got_stand()
    // reports it.
    host_.lock()->send(Do_stand{id, user->id});
  }
}

bool Table::acceptUser(const Ref<User>& user) {
  if (!isUserWishToPlay(user)) return false;
  host_.lock()->send(Do_allow_sit{id, user->id, Dict::make(), false});
  return true;
}

void Table::sendClose() {
  tableLog->info("sendClose(" + std::to_string(id) + ")");
  // The table stays in place until got_closed() is called.
  host_.lock()->send(Do_close{id});
}

Text Table::toString() const {
  Dict counts = Dict::make();
  for (const std::int32_t userId : uid2ConnectedCount_.getKeys()) {
    counts.set(std::to_string(userId), uid2ConnectedCount_.getData(userId));
  }
  return "Table " + std::to_string(id) + " max_players=" + std::to_string(max_users_) +
         " owners=" + QDRJSON::logText(owners_) + " players=" + QDRJSON::logText(players_) +
         " infoIds=" + QDRJSON::logText(infoIds_) + " tableInfo=" + QDRJSON::logText(tableInfo) +
         " actions=" + QDRJSON::logText(actions_) +
         " uid2ConnectedCount=" + QDRJSON::logText(counts);
}

}  // namespace bg
