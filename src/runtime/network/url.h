#pragma once

#include "runtime/core/text.h"
#include "runtime/data/dict.h"

#include <cstdint>
#include <string_view>

namespace bg {

/// The parts of an address: scheme://host:port/path?query.
struct Url {
  Text scheme;  ///< in lower case; null when the text is no address
  Text host;    ///< without the brackets of an IPv6 address
  std::int32_t port = 0;
  Text path;   ///< begins with "/"; still encoded
  Text query;  ///< without its "?"; still encoded
};
Url splitUrl(std::string_view url);

/// Percent-encodes all but letters, digits and - _ . ! ~ * ' ( ).
Text encodeUrlPart(std::string_view text);
/// Decodes percent escapes; one that is broken stays as it is.
Text decodeUrlPart(std::string_view text);

/// Encodes name=value&name=value; the values are texts, numbers or flags.
Text formText(const Dict& fields);
/// The fields of such a text; null when a part of it has no "=".
Dict parseForm(std::string_view text);

/// Encodes characters that are invalid in an address, such as spaces; existing escapes stay.
Text validUrl(std::string_view url);
/// Appends fields to the query.
Text withQuery(std::string_view url, const Dict& fields);

/// The address with the values of tokens, keys, signatures and passwords masked.
Text urlForLog(std::string_view url);

}  // namespace bg
