#pragma once

#include "runtime/core/object.h"
#include "runtime/core/text.h"

#include <cstdint>

namespace bg {

/// The app's memory figures as texts such as "4 MB 786 KB".
class MemoryWrapper final : public Object {
 public:
  static constexpr std::int64_t KB = 1024;
  static constexpr std::int64_t MB = KB * KB;
  static Text format(std::int64_t bytes);

  /// What the heap holds but does not use.
  Text freeMemoryString() const;
  /// The private memory of the process.
  Text appMemoryString() const;
  /// The whole heap.
  Text vexelPlayerMemoryString() const;
};

}  // namespace bg
