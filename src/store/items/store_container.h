#pragma once

#include "runtime/display/container.h"

#include <cstdint>

namespace bg {

/// Holds the items store on the current screen, and slides it in and out at the lower edge.
/// Requests that arrive during a slide are dropped.
class StoreContainer final : public Container {
 public:
  /// The app's single holder, which the first call creates together with the store.
  static Ref<StoreContainer> INSTANCE();

  StoreContainer();

  /// Moves the store to a screen's layer, where it stays open or closed. `yPos` is the y of its
  /// lower edge while it is open.
  void setLayer(const Ref<Container>& layer, double yPos);

  void open();
  /// Opens it on the tab of a category.
  void openOn(const Text& category);
  void close();
  /// Closes it, also while it slides in.
  void fold();
  void toggle() { isOpened_ ? close() : open(); }
  /// Whether it is open or opening.
  bool isOpened() const { return isOpened_; }
  /// Whether the player can have seen where the last press went. The store slides in under a finger
  /// that may still be tapping on the screen.
  bool isSeen() const;

 private:
  double closedY() const;
  void slide();
  void endSlide();

  double yPos_ = 0;
  bool isOpened_ = false;
  bool isTweening_ = false;
  std::int64_t openedAt_ = 0;
};

}  // namespace bg
