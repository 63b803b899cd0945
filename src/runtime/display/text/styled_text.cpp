/*
 * Strips markup from a text and records the byte ranges that it made bold or linked. One pass
 * consumes the input from the front: a complete tag opens or closes a range at the present length
 * of the output, and all else is decoded and appended to it. Ranges therefore count bytes of the
 * resulting text: "a<b>b</b>" gives "ab" with bold from 1 to 2.
 */
#include "runtime/display/text/styled_text.h"

#include <algorithm>
#include <array>
#include <optional>
#include <string_view>

namespace bg {

namespace {

constexpr std::array<std::pair<std::string_view, std::string_view>, 6> entities{{
    {"&amp;", "&"},
    {"&lt;", "<"},
    {"&gt;", ">"},
    {"&quot;", "\""},
    {"&apos;", "'"},
    {"&nbsp;", "\u00A0"},
}};

/// Removes and returns the next character, with entities decoded.
std::string_view take(std::string_view& rest) {
  // An ampersand that starts none of these entities is kept as a plain character.
  for (const auto& [entity, meaning] : entities) {
    if (!rest.starts_with(entity)) continue;
    rest.remove_prefix(entity.size());
    return meaning;
  }
  // This takes one byte; the others of a UTF-8 character follow in later calls, so it arrives
  // whole.
  const std::string_view character = rest.substr(0, 1);
  rest.remove_prefix(1);
  return character;
}

Text linkIn(std::string_view mark) {
  const std::size_t start = mark.find("href=");
  // Behind "href=" there must be a quote and at least one more character.
  if (start == std::string_view::npos || start + 6 >= mark.size()) return nullptr;
  const char quote = mark[start + 5];
  mark.remove_prefix(start + 6);
  // Without a closing quote, the address is the rest of the tag.
  std::string_view address = mark.substr(0, mark.find(quote));
  constexpr std::string_view event = "event:";
  if (address.starts_with(event)) address.remove_prefix(event.size());
  return address;
}

}  // namespace

StyledText StyledText::read(const Text& marked) {
  StyledText styled;
  std::optional<Range> bold;
  std::optional<Link> link;
  const auto endBold = [&] {
    if (bold) styled.bold.push_back({bold->from, styled.text.size()});
    bold.reset();
  };
  const auto endLink = [&] {
    if (link) styled.links.push_back({link->from, styled.text.size(), link->name});
    link.reset();
  };
  for (std::string_view rest = marked; !rest.empty();) {
    // A "<" that no ">" follows is ordinary text.
    const std::size_t end = rest.front() == '<' ? rest.find('>') : std::string_view::npos;
    if (end == std::string_view::npos) {
      styled.text += take(rest);
      continue;
    }
    const std::string_view mark = rest.substr(1, end - 1);
    rest.remove_prefix(end + 1);
    // The search starts at 1 to keep the slash of "/b", while "br/" still gives "br".
    const std::string_view name = mark.substr(0, mark.find_first_of(" /", 1));
    if (name == "br") styled.text += '\n';
    if (name == "b" && !bold) bold = {styled.text.size()};
    if (name == "/b") endBold();
    // A new link ends one that is still open, so links never overlap.
    if (name == "a" || name == "/a") endLink();
    if (name == "a") link = {styled.text.size(), 0, linkIn(mark)};
  }
  // Tags left open reach to the end of the text.
  endBold();
  endLink();
  return styled;
}

}  // namespace bg
