/*
 * Converts between bytes and Base64 text through GLib, whose allocated results g_free releases on
 * return.
 */
#include "runtime/formats/base64.h"

#include <glib.h>

#include <memory>

namespace bg {

Text base64Text(const Bytes& bytes) {
  const std::unique_ptr<gchar, decltype(&g_free)> text(
      g_base64_encode(bytes.items().data(), bytes.size()), &g_free);
  return text.get();
}

Bytes base64Bytes(std::string_view text) {
  gsize size = 0;
  // GLib reads up to a terminating NUL, which a string_view need not have.
  const std::unique_ptr<guchar, decltype(&g_free)> bytes(
      g_base64_decode(std::string(text).c_str(), &size), &g_free);
  return Bytes(std::vector<std::uint8_t>(bytes.get(), bytes.get() + size));
}

}  // namespace bg
