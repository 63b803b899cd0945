#pragma once

#include "runtime/core/per_world.h"
#include "runtime/data/value.h"

#include <cstdint>
#include <functional>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace bg {

/// The server's settings for the client, the translations of the framework's texts, and per-user
/// information. They last until the app ends.
///
///     if (T::custom("chat_is_blocked", false).as<bool>()) ...
class T final {
 public:
  /// The setting under the key; the default when it is missing. Throws when the two are of
  /// different kinds.
  static Value custom(std::string_view key, const Value& defaultValue = {});
  /// The underlying settings object; changes to it take effect.
  static Dict getCustom();

  static Text i18n(const Text& text);
  /// Fills the translation in: $name$ becomes the value under "name".
  static Text i18nReplace(const Text& text, const Dict& replacement);

  /// Merges translations and settings into the existing ones.
  static void initI18n(const Dict& dictionary, const Dict& custom);

  using UsersInfo = std::unordered_map<std::int32_t, Dict>;
  static void updateUser(std::int32_t userId, const Dict& userObject);
  static Value getUserValue(std::int32_t userId, std::string_view key,
                            const Value& defaultValue = {});
  static UsersInfo& getUsersInfo();

  struct Settings {
    std::function<Text(const Text&)> POST_PROCESS;  ///< applied to every translated text
    bool isLeftToRight = true;
  };
  static inline const PerWorld<Settings> settings{};

  /// An instance builds a text piece by piece, in reading direction.
  void add(const Text& piece);
  Text join() const { return text_; }

 private:
  std::string text_;
};

}  // namespace bg
