#pragma once

#include "runtime/display/clip.h"

namespace bg {

/// Darkens the whole port and keeps all taps away while something takes its time.
class Modal final : public Container {
 public:
  /// Makes the one shade, which shows on that layer.
  static void create(const Ref<Container>& layer, const Ref<Clip>& loadingIcon);
  /// A loading icon stays until the shade is hidden.
  static void show(bool withLoader);
  static void hide();

  Modal(const Ref<Container>& layer, Ref<Clip> loadingIcon)
      : layer_(layer), loadingIcon_(std::move(loadingIcon)) {}

 private:
  void cover();

  Weak<Container> layer_;  // which holds this one
  Ref<Clip> loadingIcon_;
};

}  // namespace bg
