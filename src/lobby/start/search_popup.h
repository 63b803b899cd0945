#pragma once

#include "popups/popup.h"

namespace bg {

class AvatarsAnimation;
class User;

/// Shows while an opponent is being found: the own picture beside a spinning reel, with no way out.
/// The inviting player of a friend match sees the friend's picture instead, and a close button.
class SearchPopup final : public Popup {
 public:
  explicit SearchPopup(const Callback<>& onClose);
  ~SearchPopup() override;
  void init() override;

  /// Null has no effect.
  void setOpponent(const Ref<User>& opponent);
  /// Only the first time, and for ten seconds at most: who has sat down may not come to the game.
  void disableCloseButton();
  /// The friend has left again. This popup stays then, since new ones in quick succession could not
  /// be closed. False, and without effect, unless the player waits for a friend.
  bool waitAgain();
  void stopSounds(bool withoutFading = false);
  void dispose() override;

 private:
  void showFriend();
  void showSearch();
  void enableCloseButton();
  void close();

  const Callback<> onClose_;
  Ref<AvatarsAnimation> reel_;
  bool wasCloseDisabled_ = false;
};

}  // namespace bg
