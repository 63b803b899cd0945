/*
 * Tracks which users are in a channel and through which of their connections, and decides when the
 * screens hear of them. A user enters the list with the first connection; cameOnline and
 * becameKnown may then come in either order, and whichever completes the pair announces the user
 * through passUser. When the last online connection ends, disconnected announces the removal.
 */
#include "room/channel/channel_users.h"

#include "framework/errors/assertions.h"

#include <algorithm>

namespace bg {

using StaticFunctions::assert_;

namespace {

bool contains(const std::vector<std::int32_t>& ids, std::int32_t id) {
  return std::find(ids.begin(), ids.end(), id) != ids.end();
}

}  // namespace

Text ChannelUser::toString() const {
  return QDRJSON::instanceToString("RoomChannelUser",
                                   {{"user", user},
                                    {"didAddedToGraphics", didAddedToGraphics},
                                    {"didGetUserData", didGetUserData},
                                    {"online_channel_ids", List<std::int32_t>(online_channel_ids)},
                                    {"all_channel_ids", List<std::int32_t>(all_channel_ids)}});
}

List<std::int32_t> ChannelUsers::getIds() const {
  List<std::int32_t> ids = List<std::int32_t>::make();
  for (const auto& user : users_) ids.add(user->id);
  return ids;
}

Ref<ChannelUser> ChannelUsers::getUser(std::int32_t userId) const {
  const auto user = General::equality_find(users_, userId);
  assert_(user != nullptr, "getUser did not find user with user_id=", userId);
  return user;
}

void ChannelUsers::connected(std::int32_t userId, std::int32_t channelId) {
  // A second client of the same user adds a connection to the existing entry.
  if (!contains(userId)) users_.add(make<ChannelUser>(userId));
  std::vector<std::int32_t>& connections = getUser(userId)->all_channel_ids;
  assert_(!bg::contains(connections, channelId),
          "got_user_connected called twice for same channel_id!", userId, channelId);
  connections.push_back(channelId);
}

void ChannelUsers::cameOnline(std::int32_t userId, std::int32_t channelId) {
  const auto user = getUser(userId);
  assert_(!bg::contains(user->online_channel_ids, channelId),
          "got_stored_channel_data was called twice!", userId, channelId);
  user->online_channel_ids.push_back(channelId);
  // A further connection coming online announces the same user again, then as UPDATED.
  if (user->didGetUserData) passUser(user, true);
}

void ChannelUsers::becameKnown(std::int32_t userId) {
  const auto user = General::equality_find(users_, userId);
  // User data may arrive for someone who is not in this channel, so a missing user is no error
  // here.
  if (!user) return;
  user->didGetUserData = true;
  if (!user->online_channel_ids.empty()) passUser(user, true);
}

void ChannelUsers::disconnected(std::int32_t userId, std::int32_t channelId) {
  const auto user = getUser(userId);
  assert_(std::erase(user->all_channel_ids, channelId) > 0, "got_user_disconnected", userId,
          channelId);
  const bool wasOnline = std::erase(user->online_channel_ids, channelId) > 0;
  // The list forgets the user before the removal is announced; the local reference keeps the
  // object alive until then.
  if (user->all_channel_ids.empty()) users_.remove(user);
  // Users who were never online or known were never announced, so their leaving stays silent.
  if (wasOnline && user->online_channel_ids.empty() && user->didGetUserData) passUser(user, false);
}

void ChannelUsers::passUser(const Ref<ChannelUser>& user, bool isOnline) {
  // Stores the new flag and yields the old one, which tells ADDED from UPDATED. After a removal
  // the flag is false, so coming online again gives ADDED.
  const bool wasAdded = std::exchange(user->didAddedToGraphics, isOnline);
  assert_(wasAdded || isOnline, "user.didAddedToGraphics", user);
  const EnumChangeType type = !isOnline  ? EnumChangeType::REMOVED
                              : wasAdded ? EnumChangeType::UPDATED
                                         : EnumChangeType::ADDED;
  announce_({user->user, type});
}

}  // namespace bg
