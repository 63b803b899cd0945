#pragma once

#include "runtime/core/text.h"

#include <cstddef>
#include <vector>

namespace bg {

/// A text without its markup, and the ranges that the markup defined.
struct StyledText {
  struct Link {
    std::size_t from = 0;
    std::size_t to = 0;
    Text name;  ///< the part after "event:"; null for a link without a target
  };
  struct Range {
    std::size_t from = 0;
    std::size_t to = 0;
  };

  Text text = "";
  std::vector<Range> bold;
  std::vector<Link> links;

  /// Parses `<b>`, `<br>` and `<a href="event:name">`; other tags are dropped.
  static StyledText read(const Text& marked);
};

}  // namespace bg
