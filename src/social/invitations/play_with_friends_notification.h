#pragma once

#include "app/widgets/controls.h"

namespace bg {

/// The banner of an incoming invitation. It only reports the player's choice, as
/// CLOSE_NOTIFICATION on itself or AppEvent::INVITATION_ACCEPTED; the lobby adds and removes it.
class PlayWithFriendsNotification final : public Container {
 public:
  static constexpr const char* CLOSE_NOTIFICATION = "CloseNotification";

  /// The app's single banner, created at its first use.
  static Ref<PlayWithFriendsNotification> getInstance();
  PlayWithFriendsNotification();

  void configurate(std::int32_t userId, const Text& fbId, const Text& fbPic,
                   const Text& matchString);
  const Text& matchString() const { return matchString_; }
  /// Stretches the bar along the screen's upper edge, in art that has one. On a narrow page its
  /// empty left end lies outside, so that the close button does not.
  void setBarWidth(double width);

 private:
  void accept();

  Controls ui;
  Ref<Avatar> avatar_;
  std::int32_t userId_ = 0;
  Text fbId_;
  Text matchString_;
};

}  // namespace bg
