#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>

namespace bg {

/// The exception of our code. It is caught only where the behaviour requires that; otherwise it
/// ends the loop's current callback and reaches the world's error hook.
class Error : public std::runtime_error {
 public:
  explicit Error(const std::string& message, std::int32_t id = 0)
      : std::runtime_error(message), id_(id) {}

  /// The kind of error, for reports.
  virtual const char* kind() const { return "Error"; }
  std::string message() const { return what(); }
  std::int32_t id() const { return id_; }

 private:
  std::int32_t id_;
};

}  // namespace bg
