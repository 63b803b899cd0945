#pragma once

#include <cstdint>

namespace bg {

/// Which HTTP statuses count as success.
namespace HttpStatus {

constexpr bool isSuccess(std::int32_t status) {
  return (status >= 200 && status <= 210) || status == 301 || status == 302 || status == 304;
}
constexpr bool isFail(std::int32_t status) {
  return !isSuccess(status);
}

}  // namespace HttpStatus

}  // namespace bg
