#pragma once

#include <cstddef>
#include <functional>
#include <string>
#include <string_view>

namespace bg {

/// A nullable UTF-8 std::string. A null text is empty, but not equal to "".
class Text : public std::string {
 public:
  Text() noexcept : absent_(true) {}
  Text(std::nullptr_t) noexcept : absent_(true) {}
  Text(const char* text) : std::string(text == nullptr ? "" : text), absent_(text == nullptr) {}
  Text(std::string text) noexcept : std::string(std::move(text)) {}
  Text(std::string_view text) : std::string(text) {}
  Text(const char* text, std::size_t size) : std::string(text, size) {}

  bool isNull() const noexcept { return absent_ && empty(); }

  friend bool operator==(const Text& one, const Text& other) noexcept {
    return one.isNull() == other.isNull() && std::string_view(one) == std::string_view(other);
  }
  friend bool operator==(const Text& one, const char* other) noexcept {
    return !one.isNull() && std::string_view(one) == other;
  }
  friend bool operator==(const Text& one, const std::string& other) noexcept {
    return !one.isNull() && std::string_view(one) == other;
  }
  friend bool operator==(const Text& one, std::string_view other) noexcept {
    return !one.isNull() && std::string_view(one) == other;
  }
  friend bool operator==(const Text& one, std::nullptr_t) noexcept { return one.isNull(); }

 private:
  bool absent_ = false;
};

/// The text with every broken sequence replaced by U+FFFD.
Text validText(std::string_view bytes);

/// Conversions for the rules that count, cut, compare or hash UTF-16 units.
std::u16string toUnits(std::string_view text);
Text fromUnits(std::u16string_view units);
std::size_t unitCount(std::string_view text);
/// Orders by 16-bit units, as keys are sorted in the text form of values.
bool lessByUnits(std::string_view one, std::string_view other);

}  // namespace bg

template <>
struct std::hash<bg::Text> : std::hash<std::string_view> {};
