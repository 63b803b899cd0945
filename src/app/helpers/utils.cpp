/*
 * Collects small helpers for URLs, random values, thresholds, names, copies and debug output. Most
 * are independent of each other and keep no state; the random ones draw on the current world.
 * Records are read through the field list of their type, so members can be looked up by name.
 */
#include "app/helpers/utils.h"

#include "framework/errors/assertions.h"
#include "framework/logs/logger.h"
#include "framework/records/qdrjson.h"
#include "framework/records/serializable_class.h"
#include "runtime/data/record.h"
#include "runtime/formats/json.h"
#include "runtime/formats/reg_exp.h"
#include "runtime/network/url.h"
#include "runtime/world/world.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace bg {

namespace {

constexpr std::string_view ALPHABET =
    "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789";

// Compares UTF-16 units, not bytes, so the limits can be written as characters.
bool hasUnitsBetween(std::string_view text, char16_t first, char16_t last) {
  const std::u16string units = toUnits(text);
  return std::any_of(units.begin(), units.end(),
                     [=](char16_t unit) { return unit >= first && unit <= last; });
}

}  // namespace

Text Utils::addQueryParam(const Text& url, std::string_view key, const Value& value) {
  return withQuery(url, {{key, value}});
}

Text Utils::addQueryParams(const Text& url, const Dict& params) {
  return withQuery(url, params);
}

Text Utils::convertURL(const Text& url, bool isSSL) {
  for (const std::string_view scheme : {"http://", "https://"}) {
    if (url.starts_with(scheme))
      return (isSSL ? "https://" : "http://") + url.substr(scheme.size());
  }
  return url;
}

double Utils::randomDecimal(std::int32_t fromInclusive, std::int32_t toExclusive,
                            std::int32_t numberOfFigures) {
  // Subtracting as doubles keeps a wide range from overflowing 32 bits.
  const double range = static_cast<double>(toExclusive) - fromInclusive;
  const double cut = std::pow(10, numberOfFigures);
  // Figures are cut, not rounded: from 1 to 3 with 2 figures, a draw of 0.456 gives 1.912 and then
  // 1.91.
  return std::trunc((fromInclusive + range * World::current().random().next()) * cut) / cut;
}

Text Utils::generateRandomString(std::int32_t strlen) {
  std::string text;
  for (std::int32_t i = 0; i < strlen; ++i) {
    text += ALPHABET[static_cast<std::size_t>(random(0, ALPHABET.size()))];
  }
  return text;
}

// Picks the last bucket that is not above the value, even if the next one is nearer. Buckets of
// 10, 20 and 30 give 20 for 29, 30 for 99, and the first, 10, for 5. They must be in ascending
// order, with at least one present.
Utils::Bucket Utils::getCloserValueAndLabel(double value, std::span<const Bucket> buckets) {
  const auto above = std::find_if(buckets.begin(), buckets.end(),
                                  [&](const Bucket& bucket) { return bucket.value > value; });
  return above == buckets.begin() ? *above : *(above - 1);
}

double Utils::getCloserValue(double value, std::span<const double> thresholds) {
  // The same rule as for buckets, found by binary search, which relies on ascending order.
  const auto above = std::upper_bound(thresholds.begin(), thresholds.end(), value);
  return above == thresholds.begin() ? *above : *(above - 1);
}

std::int32_t Utils::sumIntArray(const List<std::int32_t>& ar) {
  return std::accumulate(ar.begin(), ar.end(), 0);
}

bool Utils::hasRTLFonts(std::string_view str) {
  // The first range holds the Hebrew letters.
  return hasUnitsBetween(str, u'\u05D0', u'\u05EA') || hasArabicFonts(str);
}

bool Utils::hasArabicFonts(std::string_view str) {
  return hasUnitsBetween(str, u'\u0600', u'\u06FF');
}

Text Utils::firstName(std::string_view name) {
  // "Abd" means "slave of". The article that may follow has many spellings: al, el, ul, ar, ash.
  const RegExp pattern("^((?:(?:عبد|أمة|abd(?:[ -]?o?[aeu][dlnrstz]h?)?)[. ]+)?[^ ]*).*", "is");
  // The pattern matches the whole name and keeps its first group: "Anna Maria" gives "Anna", while
  // "Abdul Karim Noor" gives "Abdul Karim". The prefix needs a space or a dot after it, so
  // "Abdulla Noor" gives "Abdulla".
  return pattern.replace(name, "$1");
}

bool Utils::isEmptyOrNull(const Value& obj) {
  // An empty string or a 0 does not count as empty here.
  return obj.isNull() || (obj.isDict() && obj.as<Dict>().empty()) ||
         (obj.isList() && obj.as<List<Value>>().empty());
}

Value Utils::cloneObject(const Value& object) {
  // The trip through text makes a copy that shares nothing with the original, but it keeps just
  // what JSON can express.
  return parseJson(jsonText(object));
}

Dict Utils::instanceToObject(const Record& instance, const List<Text>& fields) {
  return StaticFunctions::instance2Object(instance, fields);
}

Text Utils::getClassShortName(const Value& value) {
  return RT3_vs_RT2::getClassName(value);
}

Text Utils::stringify(const Record& o, const List<Text>& members) {
  if (o.isNull()) return "null";
  std::string text = "{$" + std::string(o.type().name) + "$ ";
  for (const Text& member : members) {
    const Field* field = o.type().find(member);
    // One unknown member discards the whole text, including the members already added.
    if (field == nullptr) return "null";
    text += ", " + member + ":" + StaticFunctions::textOf(field->get(o.data()));
  }
  return text + "}";
}

// Prints when the scope ends, also on an early return.
Utils::ScopeTimer::~ScopeTimer() {
  StaticFunctions::debugPrint(std::string(name_) + " took " +
                              std::to_string(started_.milliPassed()) + "ms");
}

void Utils::printDictionary(const Dict& d) {
  for (const auto& [key, value] : d) {
    // The key decides whether a value is masked, and a masked value is not even converted to text.
    const Text shown = QDRJSON::isSecret(key) ? "***" : StaticFunctions::textOf(value);
    StaticFunctions::debugPrint(key + "=" + shown);
  }
}

}  // namespace bg
