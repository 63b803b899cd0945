#pragma once

#include "runtime/core/per_world.h"
#include "runtime/data/value.h"

#include <string_view>

namespace bg {

/// An object with its own text form, evaluated at each printing: once logged, it shows its current
/// state in every dump.
class Printable {
 public:
  virtual ~Printable() = default;
  virtual Text toString() const = 0;
};

/// The text form of values: a relaxed JSON with sorted keys, in which a record carries its class
/// name.
///
///     { $Stake$ "stakeElements":[{ $StakeElementData$ "description":"" , "id":"7"}]}
class QDRJSON final {
 public:
  struct Settings {
    bool isDoingTesting = false;  ///< rethrow errors of toString() instead of printing them
    bool KEEP_NEWLINES = true;    ///< false: newlines in texts are escaped
    bool KEEP_TABS = true;
  };
  static inline const PerWorld<Settings> settings{};

  static Text stringify(const Value& value);
  /// The same for logs and error messages: secrets in records print as ***.
  static Text logText(const Value& value);
  /// Whether that hides what stands under the key.
  static bool isSecret(std::string_view key);
  /// Prints an object as its class name with the chosen fields.
  static Text instanceToString(std::string_view className, const Dict& values);
  static List<Text> getSortedKeys(const Dict& object);

  /// Reads the text form and plain JSON, with comments, single quotes and bare words. A class name
  /// comes back under the key "__CLASS_NAME__".
  static Value parse(std::string_view text);
  /// Deeper input is refused; deeper output is truncated.
  static constexpr int MAX_DEPTH = 200;
};

}  // namespace bg
