/*
 * Changes letter case through GLib, by Unicode rules for upper case and byte by byte for lower
 * case.
 */
#include "runtime/data/letter_case.h"

#include <glib.h>

#include <algorithm>
#include <memory>

namespace bg {

Text upperCase(std::string_view text) {
  const Text valid = validText(text);
  // The capitals can outgrow the input, as ß gives SS, so GLib allocates them and g_free releases
  // them.
  const std::unique_ptr<char, decltype(&g_free)> capitals(
      g_utf8_strup(valid.data(), static_cast<gssize>(valid.size())), g_free);
  return capitals.get();
}

Text lowerCase(std::string_view name) {
  Text small = name;
  std::transform(small.begin(), small.end(), small.begin(), g_ascii_tolower);
  return small;
}

}  // namespace bg
