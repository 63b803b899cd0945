#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>

namespace bg {

/// What our code throws. Nobody catches it on the way unless the behaviour asks for it: it ends the
/// callback that the loop is serving and reaches the world's error hook.
class Error : public std::runtime_error {
 public:
  explicit Error(const std::string& message, std::int32_t id = 0)
      : std::runtime_error(message), id_(id) {}

  /// The kind of error, as it stands in reports.
  virtual const char* kind() const { return "Error"; }
  std::string message() const { return what(); }
  std::int32_t id() const { return id_; }

 private:
  std::int32_t id_;
};

}  // namespace bg
