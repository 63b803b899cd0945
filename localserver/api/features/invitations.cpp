// Invitations to a private match. A player invites one friend at a time, and is shown the latest
// invitation.

#include "localserver/api/features/invitations.h"

#include "localserver/api/api.h"
#include "localserver/api/features/features.h"
#include "localserver/social/contacts.h"
#include "localserver/social/invitation_bonus.h"
#include "runtime/world/world.h"

namespace bg::local {

namespace {

/// Until the inviter has reached the table.
constexpr double WAY_TO_TABLE_MILLISECONDS = 10'000;
/// Of an invitation from a made-up player, who sits at no table.
constexpr double LIFETIME_MILLISECONDS = 5 * 60 * 1000;
constexpr std::size_t LONGEST_MATCH_STRING = 200;

constexpr const char* INVITATIONS_SCHEMA = R"(
  CREATE TEMP TABLE invitations (
    inviter INTEGER PRIMARY KEY, invited INTEGER NOT NULL, matchString TEXT NOT NULL,
    date INTEGER NOT NULL);
  CREATE TEMP TABLE private_matches (
    matchString TEXT PRIMARY KEY, inviter INTEGER NOT NULL, invited INTEGER NOT NULL);
)";

struct Invitation {
  std::int32_t invited = 0;
  std::int32_t inviter = 0;
  Text matchString;
};
FIELDS(Invitation, invited, inviter, matchString)

/// Whose invitation the player sees.
struct ShownInviter {
  std::int32_t id = 0;
};
FIELDS(ShownInviter, id)

/// An invitation holds for as long as the inviter waits at the table.
bool isOpen(const Call& call, const Dict& row) {
  const auto invitation = fromJson<Invitation>(row);
  const bool isMadeUp = !call.accounts.find(invitation.inviter);
  const double age = dateNow() - row["date"].as<double>();
  return age < (isMadeUp ? LIFETIME_MILLISECONDS : WAY_TO_TABLE_MILLISECONDS) ||
         call.api.isSeatedFor(invitation.inviter, invitation.matchString);
}

/// The first of the rows that is open.
std::optional<Invitation> firstOpen(const Call& call, const std::vector<Dict>& rows) {
  for (const Dict& row : rows) {
    if (isOpen(call, row)) return fromJson<Invitation>(row);
  }
  return std::nullopt;
}

/// Made-up players hear nothing.
void tell(Accounts& accounts, std::int32_t playerId, const Invitation& invitation,
          const char* status) {
  if (const auto player = accounts.find(playerId)) {
    player->push("upd_inv_status",
                 Dict{{"match_string", invitation.matchString}, {"status", status}});
  }
}

void withdrawAnyOf(Accounts& accounts, std::int32_t inviter) {
  for (const Dict& row : accounts.database().rows(
           "DELETE FROM invitations WHERE inviter = ? RETURNING *", {inviter})) {
    const auto withdrawn = fromJson<Invitation>(row);
    tell(accounts, withdrawn.invited, withdrawn, "withdrawn");
  }
}

void open(Accounts& accounts, const Invitation& invitation) {
  withdrawAnyOf(accounts, invitation.inviter);
  accounts.database().run(
      "INSERT INTO invitations VALUES (?, ?, ?, ?)",
      {invitation.inviter, invitation.invited, invitation.matchString, dateNow()});
  // The clients begin the string with the inviter's id, so nobody can claim one of another player.
  if (invitation.matchString.starts_with(std::to_string(invitation.inviter) + "_")) {
    accounts.database().run("INSERT OR IGNORE INTO private_matches VALUES (?, ?, ?)",
                            {invitation.matchString, invitation.inviter, invitation.invited});
  }
  if (const auto invited = accounts.find(invitation.invited)) invited->push("upd_invites");
}

/// Of two who invite each other, one goes to the other's table, and needs that invitation for it.
/// So a friend's invitation is shown again, even if it was closed, while the friend still waits.
void showAgain(const Call& call, std::int32_t friendId) {
  Database& database = call.accounts.database();
  const Value matchString = database.value(
      "SELECT matchString FROM private_matches WHERE inviter = ? AND invited = ? "
      "ORDER BY rowid DESC",
      {friendId, call.account.id()});
  if (matchString.isNull() || !call.api.isSeatedFor(friendId, matchString.as<Text>())) return;
  database.run("REPLACE INTO invitations VALUES (?, ?, ?, ?)",
               {friendId, call.account.id(), matchString, dateNow()});
  call.account.push("upd_invites");
}

/// The local edition names the friend in "fbUserId".
Value sendInvite(const Call& call) {
  const auto invited =
      findContact(call.accounts, call.account,
                  call.get<Text>(call.has("fbUserId") ? "fbUserId" : "thirdPartyId"));
  const auto matchString = call.get<Text>("matchString");
  demand(invited.has_value(), "Only a contact is invited");
  demand(!matchString.empty() && matchString.size() <= LONGEST_MATCH_STRING,
         "An invitation has a match string");
  open(call.accounts, {invited->profile.id, call.account.id(), matchString});
  showAgain(call, invited->profile.id);
  return nullptr;
}

Value getInvites(const Call& call) {
  const auto invitation = firstOpen(
      call,
      call.accounts.database().rows(
          "SELECT * FROM invitations WHERE invited = ? ORDER BY date DESC", {call.account.id()}));
  if (!invitation) return Dict{{"invitor", nullptr}};
  call.account.save(ShownInviter{invitation->inviter});
  const Profile inviter = call.accounts.findProfile(invitation->inviter).value();
  return Dict{{"invitor", inviter.id},
              {"invitorSiteUserId", std::to_string(inviter.id)},
              {"invitorImage", call.config.url(inviter.picture)},
              {"matchString", invitation->matchString}};
}

/// The answer is to the invitation that the player sees, although another may have come meanwhile.
Value acceptDeclineInvite(const Call& call) {
  const bool accepts = call.get<bool>("accept");
  Database& database = call.accounts.database();
  const auto invitation =
      firstOpen(call, database.rows("SELECT * FROM invitations WHERE invited = ? AND inviter = ?",
                                    {call.account.id(), call.account.load<ShownInviter>().id}));
  if (!invitation) return Dict{{"success", false}};
  database.run("DELETE FROM invitations WHERE inviter = ?", {invitation->inviter});
  tell(call.accounts, invitation->inviter, *invitation, accepts ? "accepted" : "declined");
  if (!accepts) return nullptr;

  withdrawAnyOf(call.accounts, invitation->invited);  // who plays waits for nobody else
  tell(call.accounts, invitation->invited, *invitation, "accepted");
  if (const auto inviter = call.accounts.find(invitation->inviter)) {
    expectFriend(*inviter, invitation->invited, invitation->matchString);
  }
  return nullptr;
}

/// invite?from=101
void inviteOnOrder(const Call& call) {
  const auto from = call.get<std::int32_t>("from");
  demand(call.accounts.findProfile(from).has_value(), "The inviter is a player");
  const std::int32_t invited = call.account.id();
  open(call.accounts, {invited, from, std::to_string(from) + "_" + std::to_string(invited)});
}

}  // namespace

bool isInvitedTo(Accounts& accounts, std::int32_t userId, const Text& matchString) {
  const Value isFor = accounts.database().value(
      "SELECT ? IN (inviter, invited) FROM private_matches WHERE matchString = ?",
      {userId, matchString});
  return isFor.isNull() || isFor == Value(1);
}

void addInvitations(Api& api) {
  api.accounts().database().define(INVITATIONS_SCHEMA);
  api.add("sendInvite", sendInvite);
  api.add("getInvites", getInvites);
  api.add("acceptDeclineInvite", acceptDeclineInvite);
  api.addOrder("invite", inviteOnOrder);
}

}  // namespace bg::local
