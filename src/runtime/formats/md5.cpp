/*
 * Computes the digest with GLib, whose allocated string a unique_ptr hands to g_free on return.
 */
#include "runtime/formats/md5.h"

#include <glib.h>

#include <memory>

namespace bg {

Text md5(std::string_view text) {
  const std::unique_ptr<char, decltype(&g_free)> digest(
      g_compute_checksum_for_data(G_CHECKSUM_MD5, reinterpret_cast<const guchar*>(text.data()),
                                  text.size()),
      &g_free);
  return digest.get();
}

}  // namespace bg
