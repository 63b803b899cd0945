#pragma once

#include "runtime/core/per_world.h"
#include "runtime/data/value.h"

#include <cstdint>
#include <functional>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace bg {

/// The settings that the server gives the client, the translations of the framework's own texts,
/// and what is told of each user. They last until the app ends.
///
///     if (T::custom("chat_is_blocked", false).as<bool>()) ...
class T final {
 public:
  /// The setting under the key; the default when it is missing. Throws when the two are of
  /// different kinds.
  static Value custom(std::string_view key, const Value& defaultValue = {});
  /// The settings themselves: what is written into them holds from now on.
  static Dict getCustom();

  static Text i18n(const Text& text);
  /// Fills the translation in: $name$ becomes the value under "name".
  static Text i18nReplace(const Text& text, const Dict& replacement);

  /// Adds translations and settings to those that are there.
  static void initI18n(const Dict& dictionary, const Dict& custom);

  using UsersInfo = std::unordered_map<std::int32_t, Dict>;
  static void updateUser(std::int32_t userId, const Dict& userObject);
  static Value getUserValue(std::int32_t userId, std::string_view key,
                            const Value& defaultValue = {});
  static UsersInfo& getUsersInfo();

  struct Settings {
    std::function<Text(const Text&)> POST_PROCESS;  ///< every translated text goes through it
    bool isLeftToRight = true;
  };
  static inline const PerWorld<Settings> settings{};

  /// An object of this class puts a text together, piece by piece in the direction of reading.
  void add(const Text& piece);
  Text join() const { return text_; }

 private:
  std::string text_;
};

}  // namespace bg
