#pragma once

#include "runtime/display/clip.h"

namespace bg {

/// Marks a place in a layout and never shows.
class BoxPlaceholder final : public Clip {
 public:
  BoxPlaceholder() { setVisible(false); }
};

}  // namespace bg
