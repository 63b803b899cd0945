/*
 * Converts a user profile between its fields and the text form that the game server stores. Both
 * directions walk the record's field list and choose a conversion by the field's type, so a new
 * field of a known type needs no code here. Pairs from the server are first gathered into a
 * dictionary and then take the same path as configuration JSON. Names are shortened on the way in,
 * after decoding.
 */
#include "config/document/xml_params.h"

#include "framework/logs/logger.h"
#include "framework/records/from_json.h"
#include "framework/records/qdrjson.h"
#include "framework/records/serializable_class.h"
#include "framework/texts.h"
#include "runtime/network/url.h"

namespace bg {

namespace {

/// In UTF-16 units. A peer can claim a name that would take seconds to lay out.
constexpr std::size_t LONGEST_NAME = 100;

const PerWorld<Logger> profileLog{"Profile", 10};

Text decoded(const Value& stored) {
  // Pluses must become spaces before decoding; afterwards, a real plus that was sent as %2B would
  // be lost too.
  return decodeUrlPart(StaticFunctions::replaceAll(fromJson<Text>(stored), "+", " "));
}

/// This client stores its coins as text; others may send them as a stake.
Stake toStake(const Value& stored) {
  if (stored.kind() == Value::Kind::Record) return stored.as<Stake>();
  return stored.isNull() ? Stake::empty() : Stake::convertStringToStake(fromJson<Text>(stored));
}

List<std::int32_t> toNumbers(const Text& text) {
  auto numbers = List<std::int32_t>::make();
  for (const Text& number : StaticFunctions::split(text, ',')) {
    numbers.add(fromJson<std::int32_t>(number));
  }
  return numbers;
}

/// Empty when a peer stored something else.
List<Value> toPrizes(const Value& stored) {
  // Only text needs decoding and parsing; a value that is already structured is converted
  // directly.
  if (!stored.isText()) return fromJson<List<Value>>(stored);
  try {
    return fromJson<List<Value>>(QDRJSON::parse(decoded(stored)));
  } catch (const Error&) {
    return List<Value>::make();
  }
}

// Converts a field from the game server's form, and back.

Value unpacked(const FieldKind& kind, const Value& stored) {
  // Kinds are told apart by address, as `fieldKind` is one object per type.
  if (&kind == &fieldKind<Text>) return decoded(stored);
  if (&kind == &fieldKind<Stake>) return toStake(stored);
  // Accepts both forms of the match counts: the text "3,5" is split into 3 and 5, while a real
  // list falls through to the general conversion.
  if (&kind == &fieldKind<List<std::int32_t>> && !stored.isList()) {
    return toNumbers(decoded(stored));
  }
  if (&kind == &fieldKind<List<Value>>) return toPrizes(stored);
  return fromJson(kind, stored);
}

// The counterpart of unpacked(): whatever is encoded here must be decoded there, so change the two
// together.
Value packed(const FieldKind& kind, const Value& value) {
  if (&kind == &fieldKind<Text>) return encodeUrlPart(value.as<Text>());
  if (&kind == &fieldKind<Stake>) return value.as<Stake>().encode();
  if (&kind == &fieldKind<List<std::int32_t>>) {
    std::vector<Text> numbers;
    for (const Value& number : value.as<List<Value>>()) numbers.push_back(fromJson<Text>(number));
    return encodeUrlPart(StaticFunctions::join(numbers, ","));
  }
  if (&kind == &fieldKind<List<Value>>) return encodeUrlPart(QDRJSON::stringify(value));
  return value;
}

}  // namespace

void XML_params::update(const Value& json) {
  if (!json.isDict()) return;
  const auto stored = json.as<Dict>();
  for (const Field& field : recordType<XML_params>().fields()) {
    if (stored.has(field.name)) field.set(this, unpacked(*field.kind, stored[field.name]));
  }
  // Cutting after decoding makes the limit count the characters shown, not their longer escaped
  // form.
  name = StaticFunctions::firstUnits(name, LONGEST_NAME);
}

void XML_params::updateFromPairs(const List<StringEntry>& pairs) {
  Dict stored = Dict::make();
  for (const StringEntry& pair : pairs) {
    try {
      // Coins are converted here, inside the try, so that a bad stake costs only its own pair and
      // the rest of the profile still loads. In update() the finished stake then passes through
      // toStake() unchanged.
      stored.set(pair.key, pair.key == "tokens" ? Value(toStake(pair.value)) : pair.value);
    } catch (const Error& error) {
      profileLog->warn("Ignored the coins of a profile: ", error.message());
    }
  }
  update(stored);
}

List<StringEntry> XML_params::asPairs() const {
  auto pairs = List<StringEntry>::make();
  for (const Field& field : recordType<XML_params>().fields()) {
    // These two flags stay out of what is stored for the room.
    if (field.name == "is_new" || field.name == "is_suspected") continue;
    pairs.add({field.name, packed(*field.kind, field.get(this))});
  }
  return pairs;
}

XML_params XML_params::copy() const {
  XML_params copied = *this;
  // The lists are duplicated one by one because assigning the struct alone could leave both
  // profiles sharing them.
  copied.stats = stats.copy();
  copied.ld_prizes = SerializableClass::serializable2Object(ld_prizes).as<List<Value>>();
  return copied;
}

}  // namespace bg
