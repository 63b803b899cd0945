#pragma once

#include "framework/collections/lists.h"
#include "room/client/events.h"
#include "runtime/core/callback.h"

#include <vector>

namespace bg {

/// A user of a channel. Each client that the user runs is a separate connection.
class ChannelUser final : public IdEquality {
 public:
  explicit ChannelUser(std::int32_t userId) : IdEquality(userId), user(User::staticGet(userId)) {}
  Text toString() const override;

  const Ref<User> user;
  bool didAddedToGraphics = false;  ///< the user was announced to the screens
  bool didGetUserData = !user->isUnknownUserTemplate;
  std::vector<std::int32_t>
      online_channel_ids;  ///< those connections that have declared themselves online
  std::vector<std::int32_t> all_channel_ids;
};

/// The users of a channel. A user is announced to the screens once known and online.
class ChannelUsers final {
 public:
  using Announce = Callback<const GotUserChanged&>;
  explicit ChannelUsers(const Announce& announce) : announce_(announce) {}

  List<std::int32_t> getIds() const;
  std::int32_t size() const { return static_cast<std::int32_t>(users_.size()); }
  bool contains(std::int32_t userId) const { return General::equality_contains(users_, userId); }
  void clear() { users_ = List<Ref<ChannelUser>>::make(); }
  const List<Ref<ChannelUser>>& list() const { return users_; }

  void connected(std::int32_t userId, std::int32_t channelId);
  void cameOnline(std::int32_t userId, std::int32_t channelId);
  void becameKnown(std::int32_t userId);
  void disconnected(std::int32_t userId, std::int32_t channelId);

 private:
  Ref<ChannelUser> getUser(std::int32_t userId) const;
  void passUser(const Ref<ChannelUser>& user, bool isOnline);

  Announce announce_;
  List<Ref<ChannelUser>> users_ = List<Ref<ChannelUser>>::make();  ///< in order of arrival
};

}  // namespace bg
