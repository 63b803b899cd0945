// Friends and their free gifts: one a day for each friend, credited when it is collected.

#include "localserver/api/api.h"
#include "localserver/api/features/features.h"
#include "localserver/items/inventory.h"
#include "localserver/social/contacts.h"
#include "runtime/world/world.h"

#include <set>

namespace bg::local {

namespace {

/// The item id of a gift of coins.
constexpr std::int32_t COINS = -1;
// Shared by describeGift, which shows the amount, and acceptUserGift, which credits it, so that
// the two agree.
constexpr std::int32_t COINS_IN_GIFT = 100;

// A row of gifts lives until it is collected. AUTOINCREMENT does not reuse ids, so a stale giftId
// cannot collect a later gift. In recipients the key is the pair, so there is one row for each
// sender and receiver, with the date of the last sending.
constexpr const char* GIFTS_SCHEMA = R"(
  CREATE TABLE IF NOT EXISTS gifts (
    id INTEGER PRIMARY KEY AUTOINCREMENT, sender INTEGER NOT NULL, receiver INTEGER NOT NULL,
    itemId INTEGER NOT NULL, isInvite INTEGER NOT NULL);
  CREATE TABLE IF NOT EXISTS recipients (
    sender INTEGER, receiver INTEGER, date INTEGER NOT NULL, PRIMARY KEY (sender, receiver));
)";

struct Gift {
  std::int32_t id = 0;
  std::int32_t sender = 0;
  std::int32_t receiver = 0;
  // A gift stored without an item is one of coins, as the answers of made-up players are.
  std::int32_t itemId = COINS;
  bool isInvite = false;  ///< rewards the receiver for bringing the sender into the game
};
FIELDS(Gift, id, sender, receiver, itemId, isInvite)

void store(Accounts& accounts, const Gift& gift) {
  // The id is left to the database, so whatever gift.id holds is ignored here.
  accounts.database().run(
      "INSERT INTO gifts (sender, receiver, itemId, isInvite) VALUES (?, ?, ?, ?)",
      {gift.sender, gift.receiver, gift.itemId, gift.isInvite});
}

/// The social ids of those to whom the player has sent something today, by the player's calendar.
List<Text> getRecentRecipients(const Call& call) {
  auto ids = List<Text>::make();
  for (const Dict& row : call.accounts.database().rows(
           "SELECT receiver, date FROM recipients WHERE sender = ?", {call.account.id()})) {
    // Calendar days are compared, not a span of 24 hours: after a gift at 23:50 the same friend
    // can have another at 00:10. The stored id is a number and becomes text here, to be comparable
    // with Contact::socialId().
    if (localDay(row["date"].as<double>()) == localDay()) ids.add(fromJson<Text>(row["receiver"]));
  }
  return ids;
}

/// The contacts named in the request who have had nothing from the player today. From now on they
/// count as recent recipients.
std::vector<Contact> takeRecipients(const Call& call) {
  const auto named = call.get<List<Text>>("thirdPartyIds");
  const std::set<Text> ids(named.begin(), named.end());
  const List<Text> recent = getRecentRecipients(call);
  std::vector<Contact> recipients = contactsOf(call.accounts, call.account);
  // Starting from the contacts means that a named id which is no contact is dropped silently, and
  // that an id named twice yields one recipient.
  std::erase_if(recipients, [&](const Contact& contact) {
    return !ids.contains(contact.socialId()) || recent.contains(contact.socialId());
  });
  // The date is written before the callers store any gift. Both sendGiftToUsers and
  // sendAppRequests come through here, so an invitation also uses up the day's gift to that
  // friend, and the other way round. REPLACE overwrites the pair's older date, where a plain
  // INSERT would fail on the primary key.
  for (const Contact& contact : recipients) {
    call.accounts.database().run("REPLACE INTO recipients VALUES (?, ?, ?)",
                                 {call.account.id(), contact.profile.id, dateNow()});
  }
  return recipients;
}

/// Some made-up players answer at once, so that a lone player also has gifts to collect.
bool answers(const Contact& contact) {
  // Of the ids below FIRST_ID, every fourth answers: 104 would, since 104 % 4 is 0, but 101 would
  // not.
  return contact.profile.id < Accounts::FIRST_ID && contact.profile.id % 4 == 0;
}

Value sendGiftToUsers(const Call& call) {
  const auto itemId = call.get<std::int32_t>("itemId");
  // The item id comes from the client, so anything but coins or the one configured item is refused
  // before a recipient is marked.
  demand(itemId == COINS || itemId == fromJson<std::int32_t>(call.config["gifts"]["item"]),
         "A gift is the configured one");
  const std::int32_t me = call.account.id();
  for (const Contact& contact : takeRecipients(call)) {
    const std::int32_t other = contact.profile.id;
    // A made-up receiver has no account to collect with, so no row is stored for it, though it
    // still counts as a recent recipient.
    if (call.accounts.find(other))
      store(call.accounts, {.sender = me, .receiver = other, .itemId = itemId});
    // The answer goes the other way, from the contact to the player, and is of coins by default.
    // From a contact without the game it counts as an accepted invitation.
    if (answers(contact))
      store(call.accounts, {.sender = other, .receiver = me, .isInvite = !contact.hasGame});
  }
  return nullptr;
}

/// The hosting page's invitations to the game.
Value sendAppRequests(const Call& call) {
  for (const Contact& contact : takeRecipients(call)) {
    // Those skipped here have already been marked as today's recipients by takeRecipients.
    if (!answers(contact) || contact.hasGame) continue;
    store(call.accounts,
          {.sender = contact.profile.id, .receiver = call.account.id(), .isInvite = true});
  }
  return nullptr;
}

Dict describeGift(const Call& call, const Gift& gift) {
  // No catalogue item means coins, so COINS must stay an id that the catalogue does not use.
  // acceptUserGift decides in the same way.
  const CatalogueItem* item = findItem(gift.itemId);
  const std::string picture = item ? "items/" + std::string(item->art) : "store/pouch";
  Dict record{{"id", gift.id},
              {"itemId", gift.itemId},
              {"name", item ? item->name : "Free coins"},
              {"amount", item ? 1 : COINS_IN_GIFT},
              {"image", call.config.url("/client/" + picture + ".png?width=96")},
              {"senderSiteId", std::to_string(gift.sender)},
              {"isInvite", gift.isInvite}};
  if (gift.isInvite) {
    // The value() throws if the sender has no profile, so a gift must be stored with a sender that
    // findProfile knows. That is why giveOnOrder checks it.
    const Profile invited = call.accounts.findProfile(gift.sender).value();
    record.set("invitedUserName", invited.name);
    record.set("invitedUserPicture", call.config.url(invited.picture));
  }
  return record;
}

Value getUserGifts(const Call& call) {
  auto gifts = List<Value>::make();
  for (const Dict& row : call.accounts.database().rows(
           "SELECT * FROM gifts WHERE receiver = ? ORDER BY id", {call.account.id()})) {
    gifts.add(describeGift(call, fromJson<Gift>(row)));
  }
  return Dict{{"gifts", gifts}};
}

Value acceptUserGift(const Call& call) {
  // Deleting and reading in one statement means that a second request for the same gift finds no
  // row and is declined. The condition on the receiver keeps a player from collecting a gift meant
  // for somebody else.
  const auto rows =
      call.accounts.database().rows("DELETE FROM gifts WHERE id = ? AND receiver = ? RETURNING *",
                                    {call.get<std::int32_t>("giftId"), call.account.id()});
  if (rows.empty()) throw Declined("There is no such gift");
  if (const CatalogueItem* item = findItem(fromJson<Gift>(rows.front()).itemId)) {
    Inventory(call.account).give(*item);
  } else {
    call.account.credit(COINS_IN_GIFT, "gift");
  }
  return nullptr;
}

Value getFriends(const Call& call) {
  const auto ids = call.get<List<Value>>("ids");
  auto details = List<Value>::make();
  for (const Contact& contact : contactsOf(call.accounts, call.account)) {
    // Ids that belong to no contact, or to one without the game, are left out of the reply without
    // an error.
    if (!contact.hasGame || !ids.contains(Value(contact.socialId()))) continue;
    const Profile& player = contact.profile;
    details.add(Dict{{"id", player.id},
                     {"fbid", contact.socialId()},
                     {"tokens", player.coins},
                     {"level", player.level}});
  }
  return details;
}

/// gift?from=101, with itemId=1 for an item in place of coins, and isInvite=true
void giveOnOrder(const Call& call) {
  const auto from = call.get<std::int32_t>("from");
  // Made-up players may send too, so this asks for a profile and not for an account, which they
  // lack.
  demand(call.accounts.findProfile(from).has_value(), "The sender is a player");
  store(call.accounts, {.sender = from,
                        .receiver = call.account.id(),
                        .itemId = call.get<std::int32_t>("itemId", COINS),
                        .isInvite = call.get<bool>("isInvite", false)});
}

}  // namespace

void addGifts(Api& api) {
  // The tables must exist before an operation queries them. IF NOT EXISTS lets this run again on a
  // database that already holds gifts.
  api.accounts().database().define(GIFTS_SCHEMA);
  api.add("getFriends", getFriends, REPLY_NOT_READ);
  api.add("getRecentRecipients", getRecentRecipients);
  api.add("sendGiftToUsers", sendGiftToUsers);
  api.add("sendAppRequests", sendAppRequests);
  api.add("getUserGifts", getUserGifts);
  api.add("acceptUserGift", acceptUserGift);
  api.addOrder("gift", giveOnOrder);
}

}  // namespace bg::local
