#pragma once

#include "runtime/core/per_world.h"
#include "runtime/data/value.h"

#include <string_view>

namespace bg {

/// An object with a text form of its own, asked for each time it is printed: what was logged once
/// shows in every dump as it is by then.
class Printable {
 public:
  virtual ~Printable() = default;
  virtual Text toString() const = 0;
};

/// The text form of values: a relaxed JSON with sorted keys, in which a record bears its class
/// name.
///
///     { $Stake$ "stakeElements":[{ $StakeElementData$ "description":"" , "id":"7"}]}
class QDRJSON final {
 public:
  struct Settings {
    bool isDoingTesting = false;  ///< an error in a toString() is passed on, not written
    bool KEEP_NEWLINES = true;    ///< in texts; else they are escaped
    bool KEEP_TABS = true;
  };
  static inline const PerWorld<Settings> settings{};

  static Text stringify(const Value& value);
  /// The same for logs and the messages of errors: secrets in records print as ***.
  static Text logText(const Value& value);
  /// How a class prints itself under its name with chosen fields.
  static Text instanceToString(std::string_view className, const Dict& values);
  static List<Text> getSortedKeys(const Dict& object);

  /// Reads the text form and plain JSON, with comments, single quotes and bare words. A class name
  /// comes back under the key "__CLASS_NAME__".
  static Value parse(std::string_view text);
  /// What may nest deeper in data from outside is refused; what prints deeper is cut.
  static constexpr int MAX_DEPTH = 200;
};

}  // namespace bg
