// Invitations to a private match. A player has at most one open invitation in each direction.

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
    invited INTEGER PRIMARY KEY, inviter INTEGER NOT NULL, matchString TEXT NOT NULL,
    date INTEGER NOT NULL);
)";

struct Invitation {
  std::int32_t invited = 0;
  std::int32_t inviter = 0;
  Text matchString;
};
FIELDS(Invitation, invited, inviter, matchString)

/// An invitation holds for as long as the inviter waits at the table.
std::optional<Invitation> invitationFor(const Call& call) {
  const auto rows = call.accounts.database().rows("SELECT * FROM invitations WHERE invited = ?",
                                                  {call.account.id()});
  if (rows.empty()) return std::nullopt;
  const auto invitation = fromJson<Invitation>(rows.front());
  const bool isMadeUp = !call.accounts.find(invitation.inviter);
  const double age = dateNow() - rows.front()["date"].as<double>();
  const bool isOpen = age < (isMadeUp ? LIFETIME_MILLISECONDS : WAY_TO_TABLE_MILLISECONDS) ||
                      call.api.isSeatedFor(invitation.inviter, invitation.matchString);
  return isOpen ? std::optional(invitation) : std::nullopt;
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
      "REPLACE INTO invitations VALUES (?, ?, ?, ?)",
      {invitation.invited, invitation.inviter, invitation.matchString, dateNow()});
  if (const auto invited = accounts.find(invitation.invited)) invited->push("upd_invites");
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
  return nullptr;
}

Value getInvites(const Call& call) {
  const auto invitation = invitationFor(call);
  if (!invitation) return Dict{{"invitor", nullptr}};
  const Profile inviter = call.accounts.findProfile(invitation->inviter).value();
  return Dict{{"invitor", inviter.id},
              {"invitorSiteUserId", std::to_string(inviter.id)},
              {"invitorImage", call.config.url(inviter.picture)},
              {"matchString", invitation->matchString}};
}

Value acceptDeclineInvite(const Call& call) {
  const bool accepts = call.get<bool>("accept");
  const auto invitation = invitationFor(call);
  if (!invitation) return Dict{{"success", false}};
  call.accounts.database().run("DELETE FROM invitations WHERE invited = ?", {invitation->invited});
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
  open(call.accounts, {call.account.id(), from, std::to_string(from) + "_ordered"});
}

}  // namespace

void addInvitations(Api& api) {
  api.accounts().database().define(INVITATIONS_SCHEMA);
  api.add("sendInvite", sendInvite);
  api.add("getInvites", getInvites);
  api.add("acceptDeclineInvite", acceptDeclineInvite);
  api.addOrder("invite", inviteOnOrder);
}

}  // namespace bg::local
