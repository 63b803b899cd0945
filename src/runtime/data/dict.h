#pragma once

#include "runtime/core/text.h"

#include <cstddef>
#include <initializer_list>
#include <memory>
#include <string_view>
#include <utility>

namespace bg {

class Value;

/// A nullable, shared map from text keys to values, in insertion order.
class Dict {
 public:
  using Entry = std::pair<Text, Value>;

  Dict() noexcept = default;
  Dict(std::nullptr_t) noexcept {}
  Dict(std::initializer_list<Entry> entries);
  static Dict make();

  bool isNull() const noexcept { return body_ == nullptr; }
  explicit operator bool() const noexcept { return body_ != nullptr; }
  bool same(const Dict& other) const noexcept { return body_ == other.body_; }

  std::size_t size() const;
  bool empty() const { return size() == 0; }
  bool has(std::string_view key) const;
  /// The value under the key; null when there is none.
  const Value& operator[](std::string_view key) const;
  const Value& operator[](const char* key) const { return (*this)[std::string_view(key)]; }
  const Entry* begin() const;
  const Entry* end() const;

  /// An existing key keeps its position.
  void set(std::string_view key, Value value);
  bool remove(std::string_view key);
  Dict copy() const;

 private:
  struct Body;
  Body& body() const;
  std::shared_ptr<Body> body_;
};

}  // namespace bg
