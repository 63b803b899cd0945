/*
 * Builds an identifier by replacing each x of a template with a random hex digit.
 */
#include "app/helpers/guid.h"

#include <random>

namespace bg {

Text newGuid() {
  std::random_device entropy;
  std::string id = "xxxxxxxx-xxxx-xxxx-xxxx-xxxxxxxxxxxx";
  for (char& digit : id) {
    if (digit == 'x') digit = "0123456789abcdef"[entropy() % 16];
  }
  return id;
}

}  // namespace bg
