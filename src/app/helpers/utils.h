#pragma once

#include "app/i_disposable.h"
#include "framework/logs/profiler.h"
#include "framework/texts.h"
#include "runtime/core/event.h"
#include "runtime/data/list.h"
#include "runtime/data/value.h"

#include <algorithm>
#include <cstdint>
#include <span>
#include <string_view>

namespace bg {

/// Small things that many need.
namespace Utils {

// Addresses.

Text addQueryParam(const Text& url, std::string_view key, const Value& value);
Text addQueryParams(const Text& url, const Dict& params);
/// The same address over https or http, as told; what is no such address stays as it is.
Text convertURL(const Text& url, bool isSSL);

// Chance.

using StaticFunctions::random;
/// With at most so many digits behind the point.
double randomDecimal(std::int32_t fromInclusive, std::int32_t toExclusive,
                     std::int32_t numberOfFigures);
/// Of letters and digits.
Text generateRandomString(std::int32_t strlen);
template <class Item>
Item arrayPickRandomValue(const List<Item>& ar) {
  if (ar.isNull() || ar.empty()) return {};
  return ar[static_cast<std::size_t>(random(0, static_cast<std::int32_t>(ar.size())))];
}
template <class Item>
void shuffle(List<Item> array) {
  for (std::size_t i = array.size(); i-- > 1;) {
    const std::int32_t other = random(0, static_cast<std::int32_t>(i) + 1);
    std::swap(array.edit()[i], array.edit()[static_cast<std::size_t>(other)]);
  }
}

// Numbers and lists.

/// A limit that a value must reach, and what it is then called.
struct Bucket {
  double value = 0;
  const char* label = "";
};
/// The last limit that the value reaches, else the first. The limits rise.
Bucket getCloserValueAndLabel(double value, std::span<const Bucket> buckets);
double getCloserValue(double value, std::span<const double> thresholds);
/// The upper limit holds when the two contradict each other.
inline double clamp(double value, double min, double max) {
  return std::min(std::max(value, min), max);
}
std::int32_t sumIntArray(const List<std::int32_t>& ar);
template <class Item>
List<Item> arrayInsertAt(const List<Item>& arr, std::size_t index, const Item& element) {
  List<Item> result = arr.copy();
  if (result) result.edit().insert(result.begin() + static_cast<std::ptrdiff_t>(index), element);
  return result;
}

// Texts.

using StaticFunctions::replaceAll;
/// Text fields lay out what is read from right to left by themselves, so it stays as it is.
inline Text fixRTLString(const Text& str) {
  return str;
}
/// Whether there are Hebrew or Arabic letters, or Arabic ones.
bool hasRTLFonts(std::string_view str);
bool hasArabicFonts(std::string_view str);

// Objects.

/// Null, or nothing in it.
bool isEmptyOrNull(const Value& obj);
/// A copy by way of JSON.
Value cloneObject(const Value& object);
/// Some fields of a record.
Dict instanceToObject(const Record& instance, const List<Text>& fields);
Text getClassShortName(const Value& value);
/// {$Friend$ , id:7, name:Ann}; "null" when one of the fields is missing.
Text stringify(const Record& o, const List<Text>& members);
inline void removeEventListener(const Ref<EventDispatcher>& dispatcher, std::string_view type,
                                const EventDispatcher::Listener& listener) {
  if (dispatcher) dispatcher->unlisten(type, listener);
}
template <class... Objects>
void disposeAll(const Ref<Objects>&... objects) {
  const auto dispose = [](const Ref<IDisposable>& object) {
    if (object) object->dispose();
  };
  (dispose(objects.template as<IDisposable>()), ...);
}

// For the developer's eyes.

template <class Function, class... Args>
auto measure(std::string_view name, const Function& f, const Args&... args) {
  return Profiler::measure(name, [&] { return f(args...); });
}
void printDictionary(const Dict& d);

}  // namespace Utils

}  // namespace bg
