/*
 * Cuts names at character boundaries, so that a multi-byte letter is not split, and searches them.
 */
#include "social/lists/names.h"

#include "app/helpers/utils.h"
#include "runtime/data/letter_case.h"

namespace bg::Names {

namespace {

constexpr std::size_t STUB_LENGTH = 7;

/// The first `count` characters of a UTF-8 text.
std::string_view head(std::string_view text, std::size_t count) {
  for (std::size_t i = 0; i < text.size(); ++i) {
    // Bytes of the form 10xxxxxx continue a character. For "héllo" and a count of 2 the cut falls
    // at index 3, as é takes two bytes.
    const bool startsCharacter = (static_cast<unsigned char>(text[i]) & 0xC0) != 0x80;
    if (startsCharacter && count-- == 0) return text.substr(0, i);
  }
  return text;
}

}  // namespace

Text firstWord(std::string_view name, std::size_t limit) {
  const Text word = Utils::firstName(name);
  // Equality means that nothing was cut. With a limit of 10, "Maximiliano" becomes "Maximil..".
  if (head(word, limit) == word) return word;
  return std::string(head(word, STUB_LENGTH)) + "..";
}

Text shorten(std::string_view name, std::size_t limit) {
  return head(name, limit) == name ? Text(name) : firstWord(name, limit);
}

bool matches(std::string_view name, std::string_view search) {
  return upperCase(name).find(upperCase(search)) != Text::npos;
}

}  // namespace bg::Names
