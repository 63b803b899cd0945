#pragma once

#include "app/helpers/time_measure.h"
#include "app/i_disposable.h"
#include "framework/texts.h"
#include "runtime/core/event.h"
#include "runtime/data/list.h"
#include "runtime/data/value.h"

#include <algorithm>
#include <cstdint>
#include <span>
#include <string_view>

namespace bg {

/// General helpers.
namespace Utils {

// Addresses.

Text addQueryParam(const Text& url, std::string_view key, const Value& value);
Text addQueryParams(const Text& url, const Dict& params);
/// Switches an address to https or http; any other text is returned unchanged.
Text convertURL(const Text& url, bool isSSL);

// Random values.

using StaticFunctions::random;
/// With at most that many decimals.
double randomDecimal(std::int32_t fromInclusive, std::int32_t toExclusive,
                     std::int32_t numberOfFigures);
/// Consists of letters and digits.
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

/// A threshold and its label.
struct Bucket {
  double value = 0;
  const char* label = "";
};
/// The last bucket whose threshold the value reaches, else the first. Thresholds must ascend.
Bucket getCloserValueAndLabel(double value, std::span<const Bucket> buckets);
double getCloserValue(double value, std::span<const double> thresholds);
/// `max` wins if it is below `min`.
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
/// Returns the text unchanged: text fields lay out right-to-left text by themselves.
inline Text fixRTLString(const Text& str) {
  return str;
}
/// Whether the text has Hebrew or Arabic letters; whether it has Arabic ones.
bool hasRTLFonts(std::string_view str);
bool hasArabicFonts(std::string_view str);
/// The text up to the first space at which a name can be cut. "Abd" of "Abd Alrahman" would alone
/// call the player a slave.
Text firstName(std::string_view name);

// Objects.

/// Whether the value is null or empty.
bool isEmptyOrNull(const Value& obj);
/// A deep copy through JSON.
Value cloneObject(const Value& object);
/// The named fields of a record.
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

// For debugging.

/// Prints at the end of its scope how long that took.
class ScopeTimer final {
 public:
  explicit ScopeTimer(std::string_view name) : name_(name) { started_.setTime(); }
  ~ScopeTimer();

 private:
  std::string_view name_;
  TimeMeasure started_;
};
/// Prints how long the call takes, and returns its result.
template <class Function, class... Args>
auto measure(std::string_view name, const Function& f, const Args&... args) {
  const ScopeTimer timer(name);
  return f(args...);
}
/// Prints a line for each entry: key=value
void printDictionary(const Dict& d);

}  // namespace Utils

}  // namespace bg
