#pragma once

#include "runtime/core/text.h"
#include "runtime/data/list.h"

#include <cstddef>

namespace bg {

/// An in-memory cache of downloaded files, keyed by address.
class Cache final {
 public:
  /// Once more bytes than this were written the cache is emptied, including the last file.
  static constexpr std::size_t MAX_SIZE = 20'000'000;

  static void write(const Text& key, const Bytes& bytes);
  /// Null when the file is not cached.
  static Bytes read(const Text& key);
  static bool has(const Text& key);
  /// The bytes written so far; overwritten files count twice.
  static std::size_t getSize();
};

}  // namespace bg
