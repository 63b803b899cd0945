#pragma once

#include "bonuses/mega/mega_bonus_event.h"

namespace bg {

/// The view of the mega bonus, as its logic drives it. It raises the clicks of MegaBonusEvent, and
/// CoinsAnimationEvent.
class IMegaBonusGraphics : public Container, public IDisposable {
 public:
  /// Coins fly into `tokensTF`; the panel is the mobile footer's.
  virtual void init(const Ref<TextField>& tokensTF, const Ref<Container>& megaBonusPanel) = 0;
  /// Off hides everything, and makes `show` do nothing.
  virtual void enable(bool value) = 0;
  virtual void show(bool value) = 0;
  virtual void showTimer(bool value) = 0;
  virtual void showCollectButton(bool value) = 0;
  virtual void showMegaCollectButton(bool value) = 0;
  virtual void enableCollectButton(bool value) = 0;
  virtual void enableMegaCollectButton(bool value) = 0;
  virtual void showHint(bool value) = 0;
  virtual void updateTimer(const Text& timeStr) = 0;
  virtual void updateBar(std::int32_t stage) = 0;
  virtual void showButtonCoinsAnimation(const Ref<Button>& button) = 0;
  virtual void showFieldCoinsAnimation() = 0;
};

}  // namespace bg
