/*
 * Takes URLs and form fields apart and puts them together, and shortens URLs for the log.
 * Splitting works on views of the text: takeUntil() cuts a piece off the front, and forFields()
 * repeats that for each field. Escapes are decoded after the split, so an escaped "&" or "=" stays
 * part of its field.
 */
#include "runtime/network/url.h"

#include "runtime/data/letter_case.h"
#include "runtime/data/number.h"
#include "runtime/data/value.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <optional>

namespace bg {

namespace {

bool isPlain(char letter) {
  // The cast is needed because isalnum() is undefined for negative characters. Other than letters
  // and digits, the marks listed here stay as they are.
  return std::isalnum(static_cast<unsigned char>(letter)) != 0 ||
         std::string_view("-_.!~*'()").find(letter) != std::string_view::npos;
}

/// Percent-encodes all characters but the allowed ones.
template <class MayStay>
Text encode(std::string_view text, const MayStay& mayStay) {
  std::string encoded;
  for (const char letter : text) {
    if (mayStay(letter)) {
      encoded += letter;
      continue;
    }
    const auto byte = static_cast<unsigned char>(letter);
    // The upper and lower four bits give a digit each: "/" is 0x2F and becomes "%2F".
    encoded += {'%', "0123456789ABCDEF"[byte >> 4], "0123456789ABCDEF"[byte & 15]};
  }
  return encoded;
}

std::optional<unsigned> hexDigit(char letter) {
  // The sixteen digits appear twice, in either case, so the position modulo 16 is the value: "A"
  // is found at 26, which gives 10.
  const std::size_t digit = std::string_view("0123456789abcdef0123456789ABCDEF").find(letter);
  if (digit == std::string_view::npos) return std::nullopt;
  return static_cast<unsigned>(digit % 16);
}

std::int32_t usualPort(std::string_view scheme) {
  if (scheme == "http" || scheme == "ws") return 80;
  return scheme == "https" || scheme == "wss" ? 443 : 0;
}

/// Removes and returns the text up to a delimiter, or all of it.
std::string_view takeUntil(std::string_view& text, char mark) {
  const std::string_view taken = text.substr(0, text.find(mark));
  // Drops the delimiter as well. "a=b" leaves "b"; without a delimiter all is taken, and min()
  // keeps the removal within the text.
  text.remove_prefix(std::min(text.size(), taken.size() + 1));
  return taken;
}

template <class Each>
void forFields(std::string_view text, const Each& each) {
  while (!text.empty()) {
    const std::string_view field = takeUntil(text, '&');
    // Empty fields are skipped, so "a=1&&b=2" has two.
    if (!field.empty()) each(field);
  }
}

Text fieldText(const Value& value) {
  switch (value.kind()) {
    case Value::Kind::Null:
      return "null";
    case Value::Kind::Flag:
      return value.as<bool>() ? "true" : "false";
    case Value::Kind::Number:
      return numberText(value.as<double>());
    default:
      return value.as<Text>();
  }
}

std::string withoutUser(std::string_view url) {
  const std::size_t scheme = url.find("://");
  if (scheme == url.npos) return std::string(url);
  // Looks no further than the first slash after the host, so an "@" in the path is not taken for
  // the end of a user name.
  const std::size_t user = url.substr(0, url.find('/', scheme + 3)).rfind('@');
  if (user == url.npos) return std::string(url);
  return std::string(url.substr(0, scheme + 3)).append(url.substr(user + 1));
}

bool isSecret(std::string_view name) {
  static constexpr std::array<std::string_view, 8> words = {"token", "secret", "pass",    "key",
                                                            "sig",   "auth",   "session", "ticket"};
  const std::string small = lowerCase(name);
  // A part of the name is enough: "access_token" matches, but so does "monkey", through "key".
  return std::any_of(words.begin(), words.end(),
                     [&](auto word) { return small.find(word) != std::string::npos; });
}

}  // namespace

Url splitUrl(std::string_view url) {
  const std::size_t colon = url.find("://");
  // Failure is reported as an empty Url, here and below.
  if (colon == std::string_view::npos || colon == 0) return {};
  Url parts;
  parts.scheme = lowerCase(url.substr(0, colon));
  url = url.substr(colon + 3);
  url = url.substr(0, url.find('#'));

  const std::size_t end = std::min(url.find_first_of("/?"), url.size());
  std::string_view host = url.substr(0, end);
  std::string_view rest = url.substr(end);
  // Without an "@", rfind() gives npos, and adding 1 wraps to 0, which keeps the whole host.
  host = host.substr(host.rfind('@') + 1);
  // An IPv6 address has colons of its own, so the port is sought after its bracket. In
  // "[::1]:8080" the bracket is at 4 and the mark at 5, which gives port 8080 and host "::1".
  const std::size_t bracket = host.starts_with('[') ? host.find(']') : 0;
  if (bracket == std::string_view::npos) return {};
  const std::size_t mark = host.find(':', bracket);
  parts.port = usualPort(parts.scheme);
  // A colon with nothing after it leaves the usual port.
  if (mark != std::string_view::npos && mark + 1 < host.size()) {
    const auto port = parseNumber(host.substr(mark + 1));
    if (!port || *port < 1 || *port > 65535 || !isInteger(*port)) return {};
    parts.port = wrapToInt(*port);
  }
  host = host.substr(0, mark);
  parts.host = bracket > 0 ? host.substr(1, bracket - 1) : host;

  const std::string_view path = takeUntil(rest, '?');
  parts.path = path.empty() ? "/" : path;
  parts.query = rest;
  return parts;
}

Text encodeUrlPart(std::string_view text) {
  return encode(text, isPlain);
}

Text decodeUrlPart(std::string_view text) {
  std::string decoded;
  for (std::size_t at = 0; at < text.size(); ++at) {
    // An escape needs two more characters; a "%" without two hex digits is copied as it stands.
    const bool isEscape = text[at] == '%' && at + 2 < text.size();
    const auto high = isEscape ? hexDigit(text[at + 1]) : std::nullopt;
    const auto low = isEscape ? hexDigit(text[at + 2]) : std::nullopt;
    if (!high || !low) {
      decoded += text[at];
      continue;
    }
    // "%2F" gives 2 << 4 | 15, which is 47, a slash.
    decoded += static_cast<char>(*high << 4 | *low);
    at += 2;
  }
  return validText(decoded);
}

Text formText(const Dict& fields) {
  std::string text;
  if (fields.isNull()) return text;
  for (const auto& [name, value] : fields) {
    if (!text.empty()) text += '&';
    text += encodeUrlPart(name) + "=" + encodeUrlPart(fieldText(value));
  }
  return text;
}

Dict parseForm(std::string_view text) {
  Dict fields = Dict::make();
  bool isForm = true;
  forFields(text, [&](std::string_view field) {
    std::string spaced(field);
    // Done before the decoding, so that an escaped plus survives: "a%2Bb+c" becomes "a+b c".
    std::replace(spaced.begin(), spaced.end(), '+', ' ');
    std::string_view value = spaced;
    isForm = isForm && value.find('=') != std::string_view::npos;
    const std::string_view name = takeUntil(value, '=');
    fields.set(decodeUrlPart(name), decodeUrlPart(value));
  });
  // One field without "=" turns the whole text down, while an empty text gives an empty Dict.
  return isForm ? fields : nullptr;
}

Text validUrl(std::string_view url) {
  // "%" may stay, so existing escapes are not encoded twice: "a b%20c" becomes "a%20b%20c".
  return encode(url, [](char letter) {
    return letter > ' ' && letter <= '~' &&
           std::string_view("\"<>\\^`{|}").find(letter) == std::string_view::npos;
  });
}

Text withQuery(std::string_view url, const Dict& fields) {
  const Text query = formText(fields);
  // Null or empty fields leave the URL without a dangling "?".
  if (query.empty()) return url;
  const char* joint = url.find('?') == std::string_view::npos ? "?" : "&";
  return std::string(url) + joint + query;
}

Text urlForLog(std::string_view url) {
  std::string text = withoutUser(takeUntil(url, '?'));
  char joint = '?';
  forFields(url, [&](std::string_view field) {
    const std::string_view fieldName = field.substr(0, field.find('='));
    // Gives "?" for the first field and "&" from then on.
    text += std::exchange(joint, '&');
    text += isSecret(fieldName) ? std::string(fieldName) + "=***" : std::string(field);
  });
  return text;
}

}  // namespace bg
