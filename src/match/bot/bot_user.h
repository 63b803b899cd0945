#pragma once

#include "config/user.h"
#include "runtime/core/event.h"

namespace bg {

class BGLoaderEvent;

/// Asks the game server for a bot, and presents the answer as an ordinary user.
///
///     BotUser->tryGetOpponent({.force = true, .onComplete = {this, &PlayBoard::playBot}});
class BotUserSource final : public Object {
 public:
  struct Request {
    bool force = false;  ///< the server may not refuse because a person is available
    Callback<Ref<User>> onComplete;
    Callback<> onFail;
    Text matchingType;  ///< see MatchingType
  };

  /// Replaces a request that is still waiting. A bot that comes becomes the match's opponent.
  void tryGetOpponent(const Request& request);

  Ref<User> user;              ///< the last bot
  Text matchingType = "";      ///< its kind; see MatchingType
  bool isAppOutdated = false;  ///< the hosting page tells the player

 private:
  void onGotOpponent(const BGLoaderEvent& event);

  Request request_;
};
inline const PerWorld<BotUserSource> BotUser;

}  // namespace bg
