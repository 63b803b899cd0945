#pragma once

#include "runtime/core/text.h"
#include "runtime/data/list.h"

#include <string_view>

namespace bg {

/// A view of the bytes as characters, valid until they change; empty for null.
inline std::string_view charsOf(const Bytes& bytes) {
  if (bytes.isNull() || bytes.empty()) return {};
  return {reinterpret_cast<const char*>(bytes.items().data()), bytes.size()};
}

inline Bytes bytesOf(std::string_view chars) {
  return Bytes(std::vector<std::uint8_t>(chars.begin(), chars.end()));
}

}  // namespace bg
