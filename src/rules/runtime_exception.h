#pragma once

#include "runtime/core/error.h"

#include <cstdint>
#include <string>

namespace bg {

/// A violated rule of the engine: a choice that is not offered, or an illegal turn.
class RuntimeException : public Error {
 public:
  explicit RuntimeException(const std::string& message = "", std::int32_t id = 0)
      : Error(message, id) {}
  const char* kind() const override { return "RuntimeException"; }
};

}  // namespace bg
