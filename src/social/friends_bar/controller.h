#pragma once

#include "app/widgets/controls.h"
#include "app/widgets/h_scroller.h"
#include "social/friends_bar/lb_user.h"

#include <vector>

namespace bg::FriendsBar {

/// The strip of the friends bar: the cards in ascending order, and two buttons.
class Controller final : public Container, public IDisposable {
 public:
  static constexpr std::size_t MIN_CARDS = 10;

  Controller();

  /// Shows the users, filled up with blank cards.
  void init(std::vector<LbUser> users);
  // These have no effect unless the own user is in the strip.
  void updateLevel(std::int32_t level) { updateMe(&LbUser::level, level); }
  void updateTokens(std::int32_t coins) { updateMe(&LbUser::tokens, coins); }
  void centerMe();

  void dispose() override { ui.dispose(); }

 private:
  /// -1 when the own user is not in the strip.
  std::ptrdiff_t indexOfMe() const;
  void updateMe(std::int32_t LbUser::*field, std::int32_t value);
  void rebuild();
  void loadAvatarsInView();
  void sendGifts();

  Controls ui;
  Ref<HScroller> scroller_;
  std::vector<LbUser> users_;
};

}  // namespace bg::FriendsBar
