#pragma once

#include "runtime/display/clip.h"

namespace bg {

/// Dims the whole port and blocks all taps during a long operation.
class Modal final : public Container {
 public:
  /// Creates the single shade, which shows on `layer`.
  static void create(const Ref<Container>& layer, const Ref<Clip>& loadingIcon);
  /// A loading icon stays until the shade is hidden.
  static void show(bool withLoader);
  static void hide();

  Modal(const Ref<Container>& layer, Ref<Clip> loadingIcon)
      : layer_(layer), loadingIcon_(std::move(loadingIcon)) {}

 private:
  void cover();

  Weak<Container> layer_;  // the parent while it shows
  Ref<Clip> loadingIcon_;
};

}  // namespace bg
