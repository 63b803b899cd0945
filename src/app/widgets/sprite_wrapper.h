#pragma once

#include "runtime/display/container.h"

#include <cstddef>

namespace bg {

/// Gives a piece of art behaviour: it takes the place of the art in its parent, and holds it. The
/// base of all widgets. Art without a parent leaves the place to the caller.
class SpriteWrapper : public Container {
 public:
  explicit SpriteWrapper(const Ref<DisplayObject>& asset);

  const Ref<DisplayObject>& wrapped() const { return wrapped_; }
  /// Gives the art its place back, and leaves the display.
  void unwrap();

 protected:
  void created() override;

 private:
  Ref<DisplayObject> wrapped_;
  Weak<Container> home_;  // of the art, until this one has moved in
  std::size_t index_ = 0;
};

}  // namespace bg
