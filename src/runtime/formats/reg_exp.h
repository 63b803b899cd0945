#pragma once

#include "runtime/core/text.h"

#include <memory>
#include <string_view>

namespace bg {

/// A JavaScript-style regular expression. Pattern and text may be untrusted: a search that takes
/// too long throws an Error.
class RegExp final {
 public:
  /// The flags: "g" for every match, "i" for any case, "m" and "s". An Error when the pattern is
  /// invalid.
  RegExp(std::string_view pattern, std::string_view flags);

  /// In the replacement, $& is the match, $1 its first group and $$ a dollar.
  Text replace(std::string_view text, std::string_view replacement) const;

 private:
  struct Code;
  std::shared_ptr<const Code> code_;
  bool isGlobal_;
};

}  // namespace bg
