/*
 * Builds an account's contacts from the other accounts that carry a saved membership flag,
 * followed by the made-up players if its friend list allows them. The list is computed anew at
 * each call, so a join shows at the next one. findContact searches that list, while findBySocialId
 * asks the accounts directly and is not limited to contacts.
 */
#include "localserver/social/contacts.h"

namespace bg::local {

namespace {

struct Membership {
  bool hasJoined = false;
};
FIELDS(Membership, hasJoined)

}  // namespace

void joinContacts(const Account& account) {
  account.save(Membership{.hasJoined = true});
}

bool hasJoinedContacts(const Account& account) {
  return account.load<Membership>().hasJoined;
}

std::vector<Contact> contactsOf(Accounts& accounts, const Account& account) {
  std::vector<Contact> contacts;
  for (const Dict& row : accounts.database().rows(
           "SELECT id FROM accounts WHERE id != ? ORDER BY id", {account.id()})) {
    const Account other = accounts.get(row["id"].as<std::int32_t>());
    if (hasJoinedContacts(other)) contacts.push_back({other.profile(), true});
  }
  if (!account.load<FriendList>().madeUp) return contacts;
  for (const Profile& profile : madeUpPlayers()) {
    // Made-up players whose id divides by 3 lack the game: 111 lacks it, 109 has it.
    contacts.push_back({.profile = profile, .hasGame = profile.id % 3 != 0});
  }
  return contacts;
}

std::optional<Contact> findContact(Accounts& accounts, const Account& account,
                                   const Text& socialId) {
  for (const Contact& contact : contactsOf(accounts, account)) {
    if (contact.socialId() == socialId) return contact;
  }
  return std::nullopt;
}

std::optional<Profile> findBySocialId(Accounts& accounts, const Text& socialId) {
  return accounts.findProfile(fromJson<std::int32_t>(socialId));
}

}  // namespace bg::local
