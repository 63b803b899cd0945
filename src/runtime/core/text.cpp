/*
 * Converts between UTF-8 and UTF-16 and measures or orders UTF-8 text as if it were UTF-16.
 * Decoding goes through one strict reader that takes a character at a time and turns each bad byte
 * into U+FFFD, so cleaning, converting and counting agree on broken input. Encoding likewise goes
 * through one writer. The ordering alone works on raw bytes, without decoding.
 */
#include "runtime/core/text.h"

#include <algorithm>
#include <cstdint>

namespace bg {

namespace {

constexpr char32_t REPLACEMENT = 0xFFFD;

/// Decodes one character and advances; an invalid sequence gives U+FFFD and consumes one byte.
char32_t read(std::string_view text, std::size_t& at) {
  // Past the end this gives 0, which is no continuation byte, so a sequence cut off by the end of
  // the text fails as invalid.
  const auto byte = [&](std::size_t index) {
    return index < text.size() ? static_cast<unsigned char>(text[index]) : 0u;
  };
  const unsigned first = byte(at);
  if (first < 0x80) {
    ++at;
    return first;
  }
  const std::size_t length = first >= 0xF0 && first < 0xF5 ? 4 : first >= 0xE0 ? 3 : 2;
  // Keeps the payload bits of the lead byte: five for length 2, four for length 3, three for
  // length 4.
  char32_t code = first & (0xFFu >> (length + 1));
  // Rules out stray continuation bytes, C0 and C1, which could only start overlong forms, and
  // leads from F5 up, which would exceed U+10FFFF.
  bool whole = first >= 0xC2 && first < 0xF5;
  for (std::size_t i = 1; whole && i < length; ++i) {
    whole = (byte(at + i) & 0xC0u) == 0x80;
    code = code << 6 | (byte(at + i) & 0x3Fu);
  }
  // Rejects overlong forms: E0 80 80 would decode to 0, which needs just one byte.
  const bool tooShort = (length == 3 && code < 0x800) || (length == 4 && code < 0x10000);
  if (!whole || tooShort || code > 0x10FFFF || (code >= 0xD800 && code < 0xE000)) {
    ++at;
    return REPLACEMENT;
  }
  at += length;
  return code;
}

void append(std::string& text, char32_t code) {
  const auto put = [&](char32_t byte) { text.push_back(static_cast<char>(byte)); };
  const auto tail = [&](int shift) { put(0x80 | (code >> shift & 0x3F)); };
  if (code < 0x80) return put(code);
  if (code < 0x800) {
    put(0xC0 | code >> 6);
  } else if (code < 0x10000) {
    put(0xE0 | code >> 12);
    tail(6);
  } else {
    put(0xF0 | code >> 18);
    tail(12);
    tail(6);
  }
  tail(0);
}

}  // namespace

Text validText(std::string_view bytes) {
  const auto isPlain = [](char byte) { return static_cast<unsigned char>(byte) < 0x80; };
  if (std::all_of(bytes.begin(), bytes.end(), isPlain)) return bytes;
  std::string text;
  text.reserve(bytes.size());
  for (std::size_t at = 0; at < bytes.size();) {
    const std::size_t from = at;
    const char32_t code = read(bytes, at);
    // A genuine U+FFFD in the input also lands here and is written back as the same three bytes.
    if (code == REPLACEMENT) {
      append(text, code);
    } else {
      text.append(bytes, from, at - from);
    }
  }
  return text;
}

std::u16string toUnits(std::string_view text) {
  std::u16string units;
  units.reserve(text.size());
  for (std::size_t at = 0; at < text.size();) {
    const char32_t code = read(text, at);
    if (code < 0x10000) {
      units.push_back(static_cast<char16_t>(code));
    } else {
      // D7C0 is D800 less the 0x40 that 0x10000 contributes after the shift. U+1F600 gives D7C0 +
      // 7D = D83D, then DC00 | 200 = DE00.
      units.push_back(static_cast<char16_t>(0xD7C0 + (code >> 10)));
      units.push_back(static_cast<char16_t>(0xDC00 | (code & 0x3FF)));
    }
  }
  return units;
}

Text fromUnits(std::u16string_view units) {
  std::string text;
  text.reserve(units.size());
  for (std::size_t i = 0; i < units.size(); ++i) {
    const char32_t unit = units[i];
    const bool high = unit >= 0xD800 && unit < 0xDC00;
    if (high && i + 1 < units.size() && (units[i + 1] & 0xFC00) == 0xDC00) {
      // The increment consumes the low half, so the loop does not see it again as a lone
      // surrogate.
      append(text, 0x10000 + ((unit & 0x3FF) << 10 | (units[++i] & 0x3FFu)));
    } else {
      append(text, (unit & 0xF800) == 0xD800 ? REPLACEMENT : unit);
    }
  }
  return text;
}

std::size_t unitCount(std::string_view text) {
  std::size_t count = 0;
  for (std::size_t at = 0; at < text.size();) count += read(text, at) < 0x10000 ? 1 : 2;
  return count;
}

bool lessByUnits(std::string_view one, std::string_view other) {
  std::size_t at = 0;
  while (at < one.size() && at < other.size() && one[at] == other[at]) ++at;
  // One text is a prefix of the other, or they are equal; the shorter sorts first.
  if (at == one.size() || at == other.size()) return one.size() < other.size();
  // UTF-8 bytes sort like UTF-16 units, except that surrogate pairs sort below U+E000 to U+FFFF.
  const auto a = static_cast<unsigned char>(one[at]);
  const auto b = static_cast<unsigned char>(other[at]);
  // U+1F600 starts with F0 and U+FF01 with EF, yet the unit D83D is below FF01, so the byte order
  // is reversed here.
  if (a >= 0xF0 && (b == 0xEE || b == 0xEF)) return true;
  if (b >= 0xF0 && (a == 0xEE || a == 0xEF)) return false;
  return a < b;
}

}  // namespace bg
