/*
 * Runs JavaScript-style patterns on PCRE2. The constructor compiles the pattern into a Code, which
 * copies of the RegExp share read-only. To replace, it walks the text from match to match, copies
 * what lies between and lets fillIn expand the replacement. Matches are views into the searched
 * text, so positions come from pointer differences. Malformed UTF-8 or a search over its step
 * limit ends in an Error.
 */
#include "runtime/formats/reg_exp.h"

#include "runtime/core/error.h"

// Has to precede the include: it maps PCRE2's generic names to the 8-bit library.
#define PCRE2_CODE_UNIT_WIDTH 8
#include <pcre2.h>

#include <cctype>
#include <string>
#include <vector>

namespace bg {

namespace {

/// The step limit of one search: some hundredths of a second.
constexpr std::uint32_t MATCH_LIMIT = 1000000;

// These settle differences from Perl: an empty class matches nothing, a back reference to an unset
// group matches the empty string, and $ does not match before a final line break.
constexpr std::uint32_t AS_IN_JAVASCRIPT = PCRE2_UTF | PCRE2_ALT_BSUX | PCRE2_ALLOW_EMPTY_CLASS |
                                           PCRE2_MATCH_UNSET_BACKREF | PCRE2_DOLLAR_ENDONLY;

Error errorOf(const char* what, int code) {
  PCRE2_UCHAR why[200];
  pcre2_get_error_message(code, why, sizeof why);
  return Error(std::string(what) + reinterpret_cast<const char*>(why));
}

std::uint32_t optionsOf(std::string_view flags) {
  std::uint32_t options = AS_IN_JAVASCRIPT;
  for (const char flag : flags) {
    switch (flag) {
      case 'g':
        // Not an option of PCRE2; replace does the repeating.
        break;
      case 'i':
        options |= PCRE2_CASELESS;
        break;
      case 'm':
        options |= PCRE2_MULTILINE;
        break;
      case 's':
        options |= PCRE2_DOTALL;
        break;
      default:
        throw Error("Illegal flags of a pattern: " + std::string(flags));
    }
  }
  return options;
}

/// The match, then its groups.
using Groups = std::vector<std::string_view>;

/// The group number, of one or two digits, at the start of a reference; 0 when there is none.
std::size_t groupAt(std::string_view reference, const Groups& groups, std::size_t& length) {
  std::size_t group = 0;
  std::size_t number = 0;
  for (std::size_t i = 0; i < 2 && i < reference.size(); ++i) {
    if (std::isdigit(static_cast<unsigned char>(reference[i])) == 0) break;
    number = number * 10 + static_cast<std::size_t>(reference[i] - '0');
    // Keeps the longest number that names a group. With one group, $12 is group 1 and a literal 2;
    // with twelve, it is group 12. $01 is group 1, as the zero alone is passed over.
    if (number == 0 || number >= groups.size()) continue;
    group = number;
    length = i + 1;
  }
  return group;
}

/// The replacement with its references filled in.
void fillIn(std::string& out, std::string_view replacement, std::string_view text,
            const Groups& groups) {
  const char* const end = groups[0].data() + groups[0].size();
  const auto before = static_cast<std::size_t>(groups[0].data() - text.data());
  while (true) {
    const std::size_t dollar = replacement.find('$');
    out += replacement.substr(0, dollar);
    if (dollar == std::string_view::npos) return;
    replacement.remove_prefix(dollar + 1);
    std::size_t length = 1;
    const char mark = replacement.empty() ? '\0' : replacement.front();
    if (mark == '$') {
      out += '$';
    } else if (mark == '&') {
      out += groups[0];
    } else if (mark == '`') {
      out += text.substr(0, before);
    } else if (mark == '\'') {
      out.append(end, text.data() + text.size());
    } else if (const std::size_t group = groupAt(replacement, groups, length)) {
      out += groups[group];
    } else {
      out += '$';
      continue;
    }
    replacement.remove_prefix(length);
  }
}

// Steps over the continuation bytes of UTF-8, so that the next search starts on a character. From
// the end of the text it gives size + 1, which ends the loop in replace.
std::size_t nextCharacter(std::string_view text, std::size_t place) {
  do ++place;
  while (place < text.size() && (text[place] & 0xC0) == 0x80);
  return place;
}

}  // namespace

struct RegExp::Code {
  ~Code() {
    pcre2_match_context_free(limits);
    pcre2_code_free(pattern);
  }

  /// Empty when there is no match at or after the offset.
  Groups match(std::string_view text, std::size_t start) const {
    const std::unique_ptr<pcre2_match_data, decltype(&pcre2_match_data_free)> found(
        pcre2_match_data_create_from_pattern(pattern, nullptr), &pcre2_match_data_free);
    // PCRE2 checks the whole text at offset 0 and skips that later, so a start above 0 needs an
    // earlier search of the same text from 0 and has to lie on a character boundary.
    const int count = pcre2_match(pattern, reinterpret_cast<PCRE2_SPTR>(text.data()), text.size(),
                                  start, start == 0 ? 0 : PCRE2_NO_UTF_CHECK, found.get(), limits);
    if (count == PCRE2_ERROR_NOMATCH) return {};
    if (count < 0) throw errorOf("A pattern failed: ", count);
    // One entry for the match and one per group of the pattern; groups that took no part stay
    // empty views.
    Groups groups(pcre2_get_ovector_count(found.get()));
    const PCRE2_SIZE* bounds = pcre2_get_ovector_pointer(found.get());
    for (std::size_t i = 0; i < groups.size(); ++i, bounds += 2) {
      if (bounds[0] != PCRE2_UNSET) groups[i] = text.substr(bounds[0], bounds[1] - bounds[0]);
    }
    return groups;
  }

  pcre2_code* pattern = nullptr;
  pcre2_match_context* limits = nullptr;
};

RegExp::RegExp(std::string_view pattern, std::string_view flags)
    : isGlobal_(flags.find('g') != std::string_view::npos) {
  const auto code = std::make_shared<Code>();
  int error = 0;
  PCRE2_SIZE place = 0;
  code->pattern = pcre2_compile(reinterpret_cast<PCRE2_SPTR>(pattern.data()), pattern.size(),
                                optionsOf(flags), &error, &place, nullptr);
  if (code->pattern == nullptr) throw errorOf("Illegal pattern: ", error);
  code->limits = pcre2_match_context_create(nullptr);
  pcre2_set_match_limit(code->limits, MATCH_LIMIT);
  code_ = code;
}

Text RegExp::replace(std::string_view text, std::string_view replacement) const {
  std::string out;
  std::size_t copied = 0;
  std::size_t start = 0;
  // Includes the end, where an empty match is still possible.
  while (start <= text.size()) {
    const Groups groups = code_->match(text, start);
    if (groups.empty()) break;
    const auto from = static_cast<std::size_t>(groups[0].data() - text.data());
    out += text.substr(copied, from - copied);
    fillIn(out, replacement, text, groups);
    copied = from + groups[0].size();
    if (!isGlobal_) break;
    // An empty match would be found again at the same place. Replacing x* by - in "ab" searches
    // from 0, 1 and 2 and gives "-a-b-".
    start = groups[0].empty() ? nextCharacter(text, copied) : copied;
  }
  return out += text.substr(copied);
}

}  // namespace bg
