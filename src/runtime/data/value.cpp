/*
 * Builds, indexes and compares dynamically typed values. The constructors turn a null handle into
 * the null kind, so a stored list, dictionary or record is never null, and indexing and comparison
 * can use it without a check. Equality recurses through the contents of lists, dictionaries and
 * records by way of the operator for Value.
 */
#include "runtime/data/value.h"

#include "runtime/data/enumeration.h"
#include "runtime/data/record.h"

namespace bg {

namespace {

// Failed lookups return a reference to this, so it has to outlive them; a chain such as
// value["a"]["b"] then simply stays null.
const Value NO_VALUE;

template <class T>
Value::Data orNull(T held) {
  if (held.isNull()) return {};
  return held;
}

bool sameRecord(const Record& one, const Record& other) {
  // Beyond saving work, this makes a record equal to itself even when a field holds NaN.
  if (one.data() == other.data()) return true;
  // Comparing addresses is enough, since recordType keeps one static description per class.
  if (&one.type() != &other.type()) return false;
  for (const Field& field : one.type().fields()) {
    if (!(field.get(one.data()) == field.get(other.data()))) return false;
  }
  return true;
}

bool sameDict(const Dict& one, const Dict& other) {
  if (one.size() != other.size()) return false;
  for (const auto& [key, value] : one) {
    // With equal sizes and unique keys, checking one direction is enough. The has() call tells a
    // missing key from a null value: {a: null} differs from {b: null}.
    if (!other.has(key) || !(value == other[key])) return false;
  }
  return true;
}

const char* nameOf(Value::Kind kind) {
  // The order must match Value::Kind, which in turn must match the alternatives of Value::Data,
  // because kind() is a cast of the variant's index.
  constexpr const char* NAMES[] = {"null", "bool",   "number",  "text",        "date",     "bytes",
                                   "list", "object", "message", "enumeration", "reference"};
  return NAMES[static_cast<std::size_t>(kind)];
}

}  // namespace

Value::Value(Text text) : data_(orNull(std::move(text))) {}
Value::Value(Bytes bytes) : data_(orNull(std::move(bytes))) {}
Value::Value(List<Value> list) : data_(orNull(std::move(list))) {}
Value::Value(Dict dict) : data_(orNull(std::move(dict))) {}
Value::Value(Record record) : data_(orNull(std::move(record))) {}
Value::Value(EnumMember member) : data_(orNull(member)) {}
Value::Value(Ref<Object> object) {
  if (object) data_ = std::move(object);
}

bool Value::isInteger() const noexcept {
  const double* number = std::get_if<double>(&data_);
  return number != nullptr && bg::isInteger(*number);
}

const Value& Value::operator[](std::string_view key) const {
  const Dict* dict = std::get_if<Dict>(&data_);
  return dict == nullptr ? NO_VALUE : (*dict)[key];
}

const Value& Value::operator[](int index) const {
  const auto* list = std::get_if<List<Value>>(&data_);
  const auto place = static_cast<std::size_t>(index);
  // The sign is tested as well because place is meaningful only for an index of 0 or more.
  return list == nullptr || index < 0 || place >= list->size() ? NO_VALUE : (*list)[place];
}

bool operator==(const Value& one, const Value& other) {
  if (one.kind() != other.kind()) return false;
  switch (one.kind()) {
    case Value::Kind::Buffer:
      return std::get<Bytes>(one.data_).items() == std::get<Bytes>(other.data_).items();
    case Value::Kind::List: {
      const auto& items = std::get<List<Value>>(one.data_);
      const auto& others = std::get<List<Value>>(other.data_);
      return items.same(others) || items.items() == others.items();
    }
    case Value::Kind::Dict:
      return sameDict(std::get<Dict>(one.data_), std::get<Dict>(other.data_));
    case Value::Kind::Record:
      return sameRecord(std::get<Record>(one.data_), std::get<Record>(other.data_));
    // Two nulls are equal here, while NaN differs from itself, as in any comparison of doubles.
    default:
      return one.data_ == other.data_;
  }
}

void detail::wrongKind(const Value& value, const char* wanted) {
  throw Error(std::string("Expected ") + wanted + ", got " + nameOf(value.kind()));
}

const RecordType& Record::type() const {
  if (isNull()) throw Error("Null record");
  return *type_;
}

std::string_view EnumMember::name() const {
  // A set type is taken to come with an ordinal inside its names, as EnumType::find produces.
  if (isNull()) throw Error("Null enumeration member");
  return type->names[static_cast<std::size_t>(ordinal)];
}

}  // namespace bg
