/*
 * Converts text to capitals with GLib, which needs valid UTF-8 and returns a buffer to be freed.
 */
#include "runtime/upper_case.h"

#include <glib.h>

#include <memory>

namespace bg {

Text upperCase(std::string_view text) {
  const Text valid = validText(text);
  const std::unique_ptr<char, decltype(&g_free)> capitals(
      g_utf8_strup(valid.data(), static_cast<gssize>(valid.size())), g_free);
  return capitals.get();
}

}  // namespace bg
