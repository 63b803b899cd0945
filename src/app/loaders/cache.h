#pragma once

#include "runtime/core/text.h"
#include "runtime/data/list.h"

#include <cstddef>

namespace bg {

/// The files that this run has downloaded, in memory, each under its address.
class Cache final {
 public:
  /// More than so many bytes written, and all is forgotten, the last ones included.
  static constexpr std::size_t MAX_SIZE = 20'000'000;

  static void write(const Text& key, const Bytes& bytes);
  /// Null when it is not there.
  static Bytes read(const Text& key);
  static bool has(const Text& key);
  /// How much was written, with what was written twice.
  static std::size_t getSize();
};

}  // namespace bg
