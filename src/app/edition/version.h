#pragma once

#include "runtime/core/text.h"
#include "runtime/data/list.h"

#include <string_view>

namespace bg {

/// Compares versions such as 1.84.11. A part that is missing or no number counts as 0.
class Version final {
 public:
  /// 1 when the first is newer, -1 when it is older, else 0.
  static int compare(std::string_view first, std::string_view second);
  /// Oldest first.
  static void sort(List<Text> versions);
};

}  // namespace bg
