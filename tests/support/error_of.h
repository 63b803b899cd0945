#pragma once

#include "runtime/core/error.h"

#include <string>

namespace bg {

/// The message of the Error that the function throws, or "no error".
template <class Function>
std::string errorOf(const Function& function) {
  try {
    function();
  } catch (const Error& error) {
    return error.message();
  }
  return "no error";
}

}  // namespace bg
