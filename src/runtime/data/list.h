#pragma once

#include "runtime/core/error.h"

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <initializer_list>
#include <memory>
#include <utility>
#include <vector>

namespace bg {

/// A nullable, shared list: copies refer to the same elements. `List<int> list;` is null,
/// `List<int>::make()` is empty. A frozen list is read-only.
template <class T>
class List {
 public:
  using value_type = T;

  List() noexcept = default;
  List(std::nullptr_t) noexcept {}
  List(std::initializer_list<T> items) : body_(std::make_shared<Body>(Body{items})) {}
  explicit List(std::vector<T> items) : body_(std::make_shared<Body>(Body{std::move(items)})) {}
  static List make() { return List(std::vector<T>()); }

  bool isNull() const noexcept { return body_ == nullptr; }
  explicit operator bool() const noexcept { return body_ != nullptr; }
  /// Identity, not equality of the elements.
  bool same(const List& other) const noexcept { return body_ == other.body_; }

  std::size_t size() const { return items().size(); }
  bool empty() const { return items().empty(); }
  const T& operator[](std::size_t index) const {
    if (index >= size()) throw Error("No element " + std::to_string(index) + " in a list");
    return items()[index];
  }
  const T& first() const { return (*this)[0]; }
  const T& last() const { return (*this)[size() - 1]; }
  auto begin() const { return items().begin(); }
  auto end() const { return items().end(); }
  const std::vector<T>& items() const {
    if (body_ == nullptr) throw Error("Null list");
    return body_->items;
  }

  /// The first position of an equal element, or -1.
  template <class Wanted>
  std::ptrdiff_t indexOf(const Wanted& wanted) const {
    const auto found = std::find(begin(), end(), wanted);
    return found == end() ? -1 : found - begin();
  }
  template <class Wanted>
  bool contains(const Wanted& wanted) const {
    return indexOf(wanted) >= 0;
  }

  /// The underlying vector, for modification.
  std::vector<T>& edit() {
    if (body_ == nullptr) throw Error("Null list");
    if (body_->frozen) throw Error("A list that is read-only was changed");
    return body_->items;
  }
  void add(T item) { edit().push_back(std::move(item)); }
  /// Removes the first equal element; false when there is none.
  template <class Wanted>
  bool remove(const Wanted& wanted) {
    const std::ptrdiff_t index = indexOf(wanted);
    if (index >= 0) edit().erase(edit().begin() + index);
    return index >= 0;
  }

  /// A new list with the same elements.
  List copy() const { return isNull() ? List() : List(items()); }
  bool frozen() const { return body_ != nullptr && body_->frozen; }
  List& freeze() {
    if (body_ != nullptr) body_->frozen = true;
    return *this;
  }

 private:
  struct Body {
    std::vector<T> items;
    bool frozen = false;
  };
  std::shared_ptr<Body> body_;
};

using Bytes = List<std::uint8_t>;

}  // namespace bg
