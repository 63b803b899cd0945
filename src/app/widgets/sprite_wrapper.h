#pragma once

#include "runtime/display/container.h"

#include <cstddef>

namespace bg {

/// The base of all widgets: it takes the place of a piece of art in its parent, and holds the art
/// as its child. If the art has no parent, the caller adds the widget.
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
  Weak<Container> home_;  // the art's former parent, until created() has run
  std::size_t index_ = 0;
};

}  // namespace bg
