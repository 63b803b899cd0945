/*
 * Builds an entry of the friends bar from JSON and recognises the own user by the configured id.
 */
#include "social/friends_bar/lb_user.h"

#include "app/edition/environment.h"
#include "app/helpers/utils.h"
#include "config/static_config.h"
#include "framework/records/from_json.h"

namespace bg {

LbUser LbUser::create(const Value& json) {
  auto user = fromJson<LbUser>(json);
  user.avatar = Utils::convertURL(user.avatar, Environment::isSSL());
  // `isEmpty` is not among the FIELDS, so its default would leave the entry blank.
  user.isEmpty = false;
  return user;
}

bool LbUser::isMe() const {
  return userId == StaticConfig->my_user_id;
}

}  // namespace bg
