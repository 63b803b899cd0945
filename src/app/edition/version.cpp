/*
 * Compares versions number by number from the left, until two parts differ or both texts are used
 * up. So 1.9 is older than 1.84, and 1.84 equals 1.84.0.
 */
#include "app/edition/version.h"

#include "runtime/data/number.h"

#include <algorithm>

namespace bg {

namespace {

/// Removes and returns the next part of a version.
double nextPart(std::string_view& rest) {
  const std::string_view part = rest.substr(0, rest.find('.'));
  // Drops the dot too; min() covers the last part, which has none.
  rest.remove_prefix(std::min(rest.size(), part.size() + 1));
  return parseNumber(part).value_or(0);
}

}  // namespace

int Version::compare(std::string_view first, std::string_view second) {
  while (!first.empty() || !second.empty()) {
    const double one = nextPart(first);
    const double other = nextPart(second);
    if (one != other) return one > other ? 1 : -1;
  }
  return 0;
}

void Version::sort(List<Text> versions) {
  std::stable_sort(versions.edit().begin(), versions.edit().end(),
                   [](const Text& one, const Text& other) { return compare(one, other) < 0; });
}

}  // namespace bg
