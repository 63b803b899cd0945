#pragma once

#include "app/widgets/controls.h"
#include "social/invitations/invitation.h"

namespace bg {

class AppEvent;
class BGLoaderEvent;
class StateLobby;

/// The lobby's side of playing with a friend: its button, sending an invitation, and the banner of
/// an incoming one.
class LobbyInvitations final : public Object, public IDisposable {
 public:
  explicit LobbyInvitations(const Ref<StateLobby>& lobby);
  void dispose() override;

 private:
  void buttonTapped();
  void sent(const AppEvent& event);

  void received(const BGLoaderEvent& result);
  void placeBanner();
  void meet();
  void accept();
  void decline();
  void playPopups();
  void answered(const BGLoaderEvent& result);
  void stopWaiting();
  void updated(const BGLoaderEvent& update);
  void closeBanner();

  /// When the coins do not suffice, it tells the player.
  bool canPlayWithFriend();

  const Weak<StateLobby> lobby_;
  const Ref<Container> layer_;
  ReceivedInvitation invitation_;  ///< the latest that the banner has shown
  Pending meeting_;
  Controls ui;
};

}  // namespace bg
