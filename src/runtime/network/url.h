#pragma once

#include "runtime/core/text.h"
#include "runtime/data/dict.h"

#include <cstdint>
#include <string_view>

namespace bg {

/// The parts of an address: scheme://host:port/path?query.
struct Url {
  Text scheme;  ///< in small letters; null when the text is no address
  Text host;    ///< without the brackets of an IPv6 address
  std::int32_t port = 0;
  Text path;   ///< begins with "/"; still encoded
  Text query;  ///< without its "?"; still encoded
};
Url splitUrl(std::string_view url);

/// Encodes all but letters, digits and - _ . ! ~ * ' ( ), as the part of an address.
Text encodeUrlPart(std::string_view text);
/// Decodes percent escapes; one that is broken stays as it is.
Text decodeUrlPart(std::string_view text);

/// name=value&name=value, as forms and queries have it; the values are texts, numbers or flags.
Text formText(const Dict& fields);
/// The fields of such a text; null when a part of it has no "=".
Dict parseForm(std::string_view text);

/// The address with all encoded that none may hold, such as spaces. What is encoded stays as it is.
Text validUrl(std::string_view url);
/// The address with these fields joined to its query.
Text withQuery(std::string_view url, const Dict& fields);

/// The address as logs may have it: without the values of tokens, keys, signatures and passwords.
Text urlForLog(std::string_view url);

}  // namespace bg
