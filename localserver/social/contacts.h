#pragma once

#include "localserver/accounts/accounts.h"

#include <optional>
#include <vector>

namespace bg::local {

/// A friend on the social network or a contact in the messenger.
struct Contact {
  Profile profile;
  bool hasGame = false;

  Text socialId() const { return std::to_string(profile.id); }
};

/// What the order `friends` has set for an account.
struct FriendList {
  bool madeUp = true;     ///< the made-up players are its contacts
  bool permitted = true;  ///< the web edition may read the list without asking first
};
FIELDS(FriendList, madeUp, permitted)

/// Makes an account a contact of all others that have joined. Guests never join.
void joinContacts(const Account& account);
bool hasJoinedContacts(const Account& account);
/// All other accounts that have joined, then the made-up players.
std::vector<Contact> contactsOf(Accounts& accounts, const Account& account);
/// One of them, by social id.
std::optional<Contact> findContact(Accounts& accounts, const Account& account,
                                   const Text& socialId);
/// The profile of an account or of a made-up player, by its social id.
std::optional<Profile> findBySocialId(Accounts& accounts, const Text& socialId);

}  // namespace bg::local
