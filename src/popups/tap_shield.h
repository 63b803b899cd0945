#pragma once

#include "runtime/display/container.h"
#include "runtime/world/timer.h"

namespace bg {

class Popup;

/// Keeps taps from the screen for half a second after a popup has closed by itself, since a player
/// who was about to tap in the popup would hit what lies beneath. The next popup ends it at once,
/// unless that one still loads its art.
class TapShield final : public Container {
 public:
  static constexpr double MILLISECONDS = 500;
  static TapShield& current();
  TapShield();

  void popupOpened(const Ref<Popup>& popup) { newest_ = popup; }
  void popupShows() { detach(); }
  /// Call this only for a popup that covered the whole screen while its art was visible. It has no
  /// effect when the player has closed the popup, or when another one has opened since and still
  /// shows.
  void popupClosed(const Ref<Popup>& popup);
  /// Call this for anything else that closes by itself where a player may be tapping.
  void cover();

 private:
  void end();

  const Ref<Timer> time_ = make<Timer>(MILLISECONDS, 1);
  Weak<Popup> newest_;
};

}  // namespace bg
