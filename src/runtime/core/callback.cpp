/*
 * Reports a handler that was called with an argument of another class.
 */
#include "runtime/core/callback.h"

namespace bg::detail {

void wrongClass(const std::type_info& wanted, const std::type_info& given) {
  throw Error("A handler that takes " + classNameOf(wanted) + " got " + classNameOf(given));
}

}  // namespace bg::detail
