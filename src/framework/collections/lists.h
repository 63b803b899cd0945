/*
 * Offers helpers for lists, dictionaries and look-ups by id, many of them thin layers over the
 * list's own methods and the standard algorithms. A List is a handle to shared elements: functions
 * that take one by value and edit it change the caller's list too. Those that build a result, such
 * as subtractArray(), work on a new list and leave their arguments alone. The look-ups by id all
 * rest on equality_findIndex().
 */
#pragma once

#include "framework/collections/id_equality.h"
#include "framework/errors/assertions.h"
#include "framework/texts.h"
#include "runtime/data/list.h"

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <type_traits>
#include <utility>
#include <vector>

namespace bg {

namespace StaticFunctions {

template <class Item>
void pushAll(List<Item> to, const List<Item>& from) {
  // The elements are copied first because both handles may refer to the same list, and inserting
  // would then invalidate the iterators being read. Appending [1, 2] to itself gives [1, 2, 1, 2].
  const std::vector<Item> items = from.items();
  to.edit().insert(to.end(), items.begin(), items.end());
}

/// Removes the first equal element; false when there is none.
template <class Item>
bool removeElement(List<Item> list, const std::type_identity_t<Item>& element) {
  return list.remove(element);
}

/// A copy without one occurrence of each element of `minus`, all of which must be present.
template <class Item>
List<Item> subtractArray(const List<Item>& list, const List<Item>& minus) {
  List<Item> left = list.copy();
  for (const Item& element : minus) {
    // The removal is itself the asserted condition, so assert_ must evaluate it in every build.
    // Each round takes out one occurrence: [1, 1, 2] minus [1] leaves [1, 2], and minus [1, 1, 1]
    // fails at the third 1.
    assert_(left.remove(element), "When subtracting minus=",
            valuesOf(minus, " from array=", list, " we did not find element ", element));
  }
  return left;
}

}  // namespace StaticFunctions

namespace Enum {

template <class Member>
List<Text> enumArray2StringArray(const List<Member>& members) {
  List<Text> names = List<Text>::make();
  for (const Member& member : members) names.add(member.name());
  return names;
}

}  // namespace Enum

namespace General {

// type_identity_t keeps the element out of type deduction, so Item comes from the list alone and
// the argument is converted to it.
template <class Item>
bool contains(const List<Item>& list, const std::type_identity_t<Item>& element) {
  return list.contains(element);
}
template <class Item>
bool remove(List<Item> list, const std::type_identity_t<Item>& element) {
  return list.remove(element);
}
/// Appends the element unless it is present.
template <class Item>
void add(List<Item> list, const std::type_identity_t<Item>& element) {
  if (!list.contains(element)) list.add(element);
}
// On a list without duplicates, repeating a call with the same arguments changes nothing more.
template <class Item>
void addOrRemove(List<Item> list, const std::type_identity_t<Item>& element, bool isAdd) {
  if (isAdd) {
    add(list, element);
  } else {
    list.remove(element);
  }
}

// The count must not be negative, as the cast would turn it into a huge size. With a Ref as the
// value, all places refer to the same object.
template <class Item>
List<Item> arrayDuplicateValue(const Item& value, std::int32_t count) {
  return List<Item>(std::vector<Item>(static_cast<std::size_t>(count), value));
}
inline void arrayIntSortAscending(List<std::int32_t> list) {
  std::sort(list.edit().begin(), list.edit().end());
}
template <class Item>
List<Item> arrayCopy(const List<Item>& list) {
  return list.copy();
}
/// Whether both are equal as multisets.
template <class Item>
bool arraySetsEqual(const List<Item>& one, const List<Item>& other) {
  // The order is ignored but the number of occurrences counts: [1, 2, 2] matches [2, 1, 2] but not
  // [1, 1, 2].
  return std::is_permutation(one.begin(), one.end(), other.begin(), other.end());
}
// Compares place by place, so both lists must already be sorted the same way; [1, 2] and [2, 1]
// count as different.
template <class Item>
bool sortedarraySetsEqual(const List<Item>& one, const List<Item>& other) {
  return one.items() == other.items();
}
// Compares neighbours only, so equal elements must be adjacent: [1, 1, 2] gives true, but the
// unsorted [1, 2, 1] gives false.
template <class Item>
bool sortedarrayHasDuplicates(const List<Item>& list) {
  return std::adjacent_find(list.begin(), list.end()) != list.end();
}
// Looks at the first `length` places only. The loop stops at the first null, so reaching `length`
// means there was none, and a length of 0 gives false.
inline bool arrayHasNull(const List<Value>& list, std::int32_t length) {
  const Value items = list;
  std::int32_t place = 0;
  while (place < length && !items[place].isNull()) ++place;
  return place < length;
}

/// Copies every entry; a null source has none.
inline void copyToObject(const Dict& source, Dict target) {
  if (source.isNull()) return;
  for (const auto& [key, value] : source) target.set(key, value);
}
inline Dict copy_object(const Dict& object) {
  return object.copy();
}
/// The keys, and their values as texts.
inline std::pair<List<Text>, List<Text>> object2KeyAndDataArrays(const Dict& object) {
  // The two lists run in step: the text at index i belongs to the key at index i.
  std::pair<List<Text>, List<Text>> arrays{List<Text>::make(), List<Text>::make()};
  for (const auto& [key, value] : object) {
    arrays.first.add(key);
    arrays.second.add(StaticFunctions::textOf(value));
  }
  return arrays;
}
/// A new object for each element, built from it.
template <class Class>
List<Ref<Class>> parseJSONArray(const List<Value>& items) {
  List<Ref<Class>> objects = List<Ref<Class>>::make();
  for (const Value& item : items) objects.add(make<Class>(item));
  return objects;
}

// Look-ups by id, for users and tables. Null elements are skipped.

template <class Item>
std::ptrdiff_t equality_findIndex(const List<Ref<Item>>& list, std::int32_t id) {
  // The cast requires Item to derive from IdEqualityI. If an id occurs twice, the first element
  // wins.
  const auto found = std::find_if(list.begin(), list.end(), [&](const Ref<Item>& element) {
    return element && static_cast<const IdEqualityI&>(*element).getId() == id;
  });
  return found == list.end() ? -1 : found - list.begin();
}
template <class Item>
Ref<Item> equality_find(const List<Ref<Item>>& list, std::int32_t id) {
  const std::ptrdiff_t index = equality_findIndex(list, id);
  // The index is tested while it is still signed, because -1 cast to std::size_t would be a huge
  // index.
  return index < 0 ? nullptr : list[static_cast<std::size_t>(index)];
}
template <class Item>
bool equality_contains(const List<Ref<Item>>& list, std::int32_t id) {
  return equality_findIndex(list, id) >= 0;
}
// Returns the removed element, or null when the id is not in the list. A second element with the
// same id stays.
template <class Item>
Ref<Item> equality_remove(List<Ref<Item>> list, std::int32_t id) {
  const Ref<Item> found = equality_find(list, id);
  if (found) list.remove(found);
  return found;
}

}  // namespace General

}  // namespace bg
