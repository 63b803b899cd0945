#pragma once

#include "runtime/data/record.h"

namespace bg {

/// An entry of the friends bar. The defaults are those of a blank one.
struct LbUser {
  std::int32_t userId = -1;  ///< 0 for a friend without the game
  Text fbUserId = "";
  Text name = "";
  Text avatar = "";
  std::int32_t tokens = 0;
  std::int32_t level = -1;
  bool isAppInstalled = false;
  bool isEmpty = true;

  /// Reads an element of the "users" of BGLoaderEvent::LEADERBOARD_LOADED.
  static LbUser create(const Value& json);
  bool isMe() const;
};
FIELDS(LbUser, userId, fbUserId, name, avatar, tokens, level, isAppInstalled)
JSON_KEYS(LbUser, {"userId", "user_id"}, {"fbUserId", "fb_user_id"},
          {"isAppInstalled", "app_installed"})

}  // namespace bg
