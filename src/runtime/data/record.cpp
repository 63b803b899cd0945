/*
 * Finds a field's description by exact name; the result points into the table behind the span, not
 * to a copy.
 */
#include "runtime/data/record.h"

#include <algorithm>

namespace bg {

const Field* RecordType::find(std::string_view field) const {
  const auto all = fields();
  const auto found =
      std::find_if(all.begin(), all.end(), [&](const Field& each) { return each.name == field; });
  return found == all.end() ? nullptr : &*found;
}

}  // namespace bg
