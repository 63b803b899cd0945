/*
 * Hands out users from a map by id and keeps their profiles and match counts. A new user starts
 * with the configuration's template, so staticGet needs a loaded configuration; updateParams or
 * updateFromPairs then brings real data and clears isUnknownUserTemplate.
 */
#include "config/user.h"

#include "config/static_config.h"
#include "framework/logs/logger.h"
#include "framework/records/qdrjson.h"

#include <algorithm>
#include <unordered_map>

namespace bg {

namespace {

const PerWorld<std::unordered_map<std::int32_t, Ref<User>>> users{};

/// A peer can claim any statistics.
std::int32_t saturatedSum(std::int64_t one, std::int64_t other) {
  // The sum is made in 64 bits and then clamped, so 2147483647 + 1 stays 2147483647 instead of
  // turning negative.
  return static_cast<std::int32_t>(std::clamp<std::int64_t>(one + other, INT32_MIN, INT32_MAX));
}

}  // namespace

Ref<User> User::staticGet(std::int32_t userId) {
  const auto known = users->find(userId);
  if (known != users->end()) return known->second;
  const auto user = make<User>(userId);
  // Id -1 is not stored and keeps the default profile instead of the template.
  if (userId != -1) {
    // A copy, so that changes to this user do not reach the template.
    user->params = StaticConfig->config->unknown_user_template.params.copy();
    users->emplace(userId, user);
  }
  return user;
}

void User::updateParams(const XML_params& profile) {
  params = profile.copy();
  isUnknownUserTemplate = false;
}

void User::updateFromPairs(const List<StringEntry>& pairs) {
  params.updateFromPairs(pairs);
  // Not reached when the pairs are refused with an Error, so the user then stays marked as
  // unknown.
  isUnknownUserTemplate = false;
}

void User::assertHasParams() const {
  if (!isUnknownUserTemplate) return;
  General::tmpTrace("ERROR!!! The user doesn't have params! user_id=", id, "Wrong user params",
                    params);
}

bool User::isMe() const {
  return id == StaticConfig->my_user_id;
}

void User::setTokensInLeague(std::int32_t tokens) {
  params.tokens = Stake::createStakeFromStakeAndTokens(params.tokens, tokens);
}

std::int32_t User::totalMatches() const {
  // A list with fewer than two entries counts as no matches, which makes isFirstMatch() true.
  return params.stats.size() < 2 ? 0 : saturatedSum(params.stats[0], params.stats[1]);
}

void User::count(std::size_t result) {
  std::vector<std::int32_t>& stats = params.stats.edit();
  // Guarantees that index 0 for wins and 1 for losses exists.
  if (stats.size() < 2) stats.resize(2);
  stats[result] = saturatedSum(stats[result], 1);
}

Text User::toString() const {
  if (!*SERIALIZE_USER_FIELDS) return QDRJSON::instanceToString("User", {{"id", id}});
  return QDRJSON::instanceToString(
      "User",
      {{"params", params}, {"isBot", isBot}, {"isUnknownUserTemplate", isUnknownUserTemplate}});
}

}  // namespace bg
