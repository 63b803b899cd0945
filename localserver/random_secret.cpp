/*
 * Draws 16 bytes from libsodium's random generator and returns them as hexadecimal text.
 */
#include "localserver/random_secret.h"

#include "runtime/core/error.h"

#include <sodium.h>

#include <array>

namespace bg::local {

Text randomSecret() {
  if (sodium_init() < 0) throw Error("There is no source of random numbers");
  std::array<unsigned char, 16> bytes{};
  // Two digits for each byte and the terminating zero: 2 * 16 + 1 = 33.
  std::array<char, 33> digits{};
  randombytes_buf(bytes.data(), bytes.size());
  return sodium_bin2hex(digits.data(), digits.size(), bytes.data(), bytes.size());
}

}  // namespace bg::local
