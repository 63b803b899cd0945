#pragma once

#include "app/widgets/controls.h"
#include "social/friends_bar/lb_user.h"

namespace bg::FriendsBar {

/// A card of the friends bar.
class Card : public SpriteWrapper, public IDisposable {
 public:
  enum class Kind {
    TOP,          ///< a player among the best three
    NORMAL,       ///< any other player
    INVITE,       ///< a friend without the game
    FAKE_INVITE,  ///< a blank filler
  };
  static Ref<Card> create(const LbUser& user, Kind kind);

  /// Loads the user's picture at the first call.
  void loadAvatar();
  void dispose() override { ui.dispose(); }

 protected:
  Card(LbUser itsUser, const Ref<Container>& art);

  const LbUser user;
  Controls ui;

 private:
  const Ref<Avatar> avatar_;
  bool isAvatarLoaded_ = false;
};

}  // namespace bg::FriendsBar
