#pragma once

#include "runtime/core/text.h"

#include <cstddef>
#include <vector>

namespace bg {

/// A text without its marks, and what they said.
struct StyledText {
  struct Link {
    std::size_t from = 0;
    std::size_t to = 0;
    Text name;  ///< what stands behind "event:"; null when it leads nowhere
  };
  struct Range {
    std::size_t from = 0;
    std::size_t to = 0;
  };

  Text text = "";
  std::vector<Range> bold;
  std::vector<Link> links;

  /// Reads `<b>`, `<br>` and `<a href="event:name">`; other marks are left out.
  static StyledText read(const Text& marked);
};

}  // namespace bg
