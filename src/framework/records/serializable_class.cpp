/*
 * Converts records and enum members to plain dicts that carry a class name, and back. Classes must
 * be registered under their short names before their data is read. deserialize() rebuilds a tree
 * from the leaves up, so when shallowDeserialize() looks up a class and fills its record, the
 * field values are already final. The registry is kept per world and starts with the native types,
 * whose postDeserialize() methods build the runtime value from the transmitted fields.
 */
#include "framework/records/serializable_class.h"

#include "framework/collections/object_dictionary.h"
#include "framework/errors/assertions.h"
#include "framework/records/qdrjson.h"
#include "framework/records/xml_serializer.h"
#include "runtime/formats/xml.h"

#include <map>

namespace bg {

/// The text form of values that are not records, under the names that peers expect.
namespace native {

struct Date {
  double millis = 0;
  Value postDeserialize() const { return bg::Date{millis}; }
};
FIELDS(Date, millis)

struct ByteArray {
  List<std::int32_t> arr;
  Value postDeserialize() const {
    std::vector<std::uint8_t> bytes;
    // The cast keeps the low eight bits, so a byte sent as -1 becomes 255.
    for (const std::int32_t value : arr) bytes.push_back(static_cast<std::uint8_t>(value));
    return Bytes(std::move(bytes));
  }
};
FIELDS(ByteArray, arr)

struct XML {
  Text xmlStr;
  Value postDeserialize() const { return RT3_vs_RT2::xml_create(xmlStr); }
};
FIELDS(XML, xmlStr)

struct Dictionary {
  List<Value> keyValArr;
  Value postDeserialize() const {
    const auto map = make<ObjectDictionary>();
    // Each entry is a list of two items, the key and then the value.
    for (const Value& pair : keyValArr) map->put(pair[0], pair[1]);
    return map;
  }
};
FIELDS(Dictionary, keyValArr)

struct Error {
  Text stackTraces;
  Text message;
  std::int32_t errorId = 0;
};
FIELDS(Error, stackTraces, message, errorId)

}  // namespace native

namespace {

// What a short name stands for: exactly one of the two pointers is set in each registered entry.
// Equality tells a repeated registration from a clash.
struct Known {
  const RecordType* record = nullptr;
  const EnumType* enumeration = nullptr;
  friend bool operator==(const Known&, const Known&) = default;
};

struct ClassRegistry {
  // The native types go in directly, without the checks and the log line of addClass(). A later
  // class of the same name then fails there.
  ClassRegistry() {
    for (const RecordType* type :
         {&recordType<native::Error>(), &recordType<native::XML>(),
          &recordType<native::ByteArray>(), &recordType<native::Dictionary>(),
          &recordType<native::Date>()}) {
      classes[type->name] = {type, nullptr};
    }
  }
  // The keys are views of the names held by the types, so those names must outlive the registry.
  std::map<std::string_view, Known> classes;
  Logger log{"SerializableClass", 10};
};
const PerWorld<ClassRegistry> classRegistry{};

void addClass(std::string_view name, const Known& known) {
  General::assert_(!XMLSerializer::isReserved(name), "The shortName=", name,
                   " is a reserved word, please use another shortName.");
  // emplace() keeps an existing entry. Registering the same type twice is therefore harmless and
  // logs once, while another type under that name fails the assertion below.
  const auto [place, isNew] = classRegistry->classes.emplace(name, known);
  General::assert_(place->second == known, "Previously added shortName=", name,
                   " belongs to another class");
  if (isNew) classRegistry->log.info("register: Registered class with shortName=", name);
}

[[noreturn]] void missing(std::string_view field, const Dict& object) {
  // Uses logText() so that values under secret keys are masked in the error message.
  throw Error("When deserializing, we didn't find fieldName=" + std::string(field) +
              " in object=" + QDRJSON::logText(object));
}

// Expects the dict form that serializable2Object() gives an enum member: the class name and
// "name".
Value readMember(const EnumType& type, const Dict& object) {
  if (!object.has("name")) missing("name", object);
  const EnumMember member = type.find(object["name"].as<Text>());
  General::assert_(!member.isNull(), "Did not find enum name=", object["name"],
                   " for xlass=", type.name);
  return member;
}

// Strict in both directions: a key without a field and a field without a key are both errors. Only
// fields starting with "__" may be absent, since toObject() leaves them out.
Value readObject(const RecordType& type, const Dict& object) {
  const Record record = type.make();
  for (const auto& [key, value] : object) {
    if (key == SerializableClass::CLASS_NAME_FIELD) continue;
    const Field* field = type.find(key);
    if (field == nullptr) {
      throw Error("There is no field " + key + " in class " + std::string(type.name));
    }
    field->set(record.data(), value);
  }
  for (const Field& field : type.fields()) {
    if (!field.name.starts_with("__") && !object.has(field.name)) missing(field.name, object);
  }
  // Runs last, when all fields are set; its result takes the place of the record, so the value
  // returned may be of another type.
  return type.finish == nullptr ? Value(record) : type.finish(record.data());
}

Value rebuild(const Value& tree, int depth) {
  if (!tree.isList() && !tree.isDict()) return tree;
  try {
    // Thrown inside the try, so it follows the same rule as other errors: with exceptions off, the
    // part that is too deep stays a plain tree.
    if (depth == QDRJSON::MAX_DEPTH) throw Error("Nested too deeply");
    if (tree.isList()) {
      std::vector<Value> values;
      for (const Value& value : tree.as<List<Value>>()) values.push_back(rebuild(value, depth + 1));
      return List<Value>(std::move(values));
    }
    Dict object = Dict::make();
    // Children come first, because shallowDeserialize() stores the values it is given without
    // looking inside them.
    for (const auto& [key, value] : tree.as<Dict>()) object.set(key, rebuild(value, depth + 1));
    return SerializableClass::shallowDeserialize(object);
  } catch (const Error& error) {
    classRegistry->log.error("Exception thrown in deserialize:", RT3_vs_RT2::error2String(error));
    // When throwing, each enclosing level catches and logs the error again. Otherwise only the
    // failing subtree stays unconverted, and its parent goes on with it.
    if (SerializableClass::settings->IS_THROWING_EXCEPTIONS) throw;
    return tree;
  }
}

}  // namespace

void SerializableClass::register_(const RecordType& type) {
  addClass(type.name, {&type, nullptr});
}

void SerializableClass::register_(const EnumType& type) {
  addClass(type.name, {nullptr, &type});
}

// Copies lists and dicts level by level and turns records and enum members into dicts with a class
// name. Other values, such as dates and buffers, are passed on as they are.
Value SerializableClass::serializable2Object(const Value& value) {
  switch (value.kind()) {
    case Value::Kind::List: {
      std::vector<Value> values;
      for (const Value& item : value.as<List<Value>>()) values.push_back(serializable2Object(item));
      return List<Value>(std::move(values));
    }
    case Value::Kind::Dict: {
      Dict object = Dict::make();
      for (const auto& [key, item] : value.as<Dict>()) object.set(key, serializable2Object(item));
      return object;
    }
    case Value::Kind::Record:
      return toObject(value.as<Record>());
    case Value::Kind::Enum: {
      const auto member = value.as<EnumMember>();
      return Dict{{CLASS_NAME_FIELD, member.type->name}, {"name", member.name()}};
    }
    default:
      return value;
  }
}

Dict SerializableClass::toObject(const Record& record) {
  Dict object{{CLASS_NAME_FIELD, record.type().name}};
  for (const Field& field : record.type().fields()) {
    // Fields starting with "__" are not sent, and readObject() does not ask for them.
    if (field.name.starts_with("__")) continue;
    object.set(field.name, serializable2Object(field.get(record.data())));
  }
  return object;
}

Value SerializableClass::deserialize(const Value& tree) {
  return rebuild(tree, 0);
}

Value SerializableClass::shallowDeserialize(const Dict& object) {
  // A dict without a class name is ordinary data and is returned as it is.
  if (object[CLASS_NAME_FIELD].isNull()) return object;
  const auto name = object[CLASS_NAME_FIELD].as<Text>();
  const auto found = classRegistry->classes.find(name);
  General::assert_(found != classRegistry->classes.end(),
                   "You forgot to call SerializableClass.register for shortName=", name);
  const Known& known = found->second;
  return known.record != nullptr ? readObject(*known.record, object)
                                 : readMember(*known.enumeration, object);
}

Value SerializableClass::deserializeString(std::string_view text) {
  // Parsing happens before rebuild() and its catch, so malformed text throws even when
  // IS_THROWING_EXCEPTIONS is off.
  return deserialize(QDRJSON::parse(text));
}

Dict StaticFunctions::instance2Object(const Record& record, const List<Text>& fields) {
  Dict object = Dict::make();
  for (const Text& name : fields) {
    const Field* field = record.type().find(name);
    // An unknown name gives null instead of an error, so the result has a key for every requested
    // name.
    object.set(name, field == nullptr ? Value() : field->get(record.data()));
  }
  return object;
}

Value RT3_vs_RT2::copyObjectUsingByteArray(const Value& value) {
  // Copies by way of the dict form, not through bytes. The classes of the records and enums inside
  // must be registered, and with exceptions off a failing part comes back as a plain dict.
  return SerializableClass::deserialize(SerializableClass::serializable2Object(value));
}

// Searches lists and dicts and throws at the first date, buffer or other object. Records are
// accepted without looking into their fields.
void RT3_vs_RT2::checkObjectIsSerializable(const Value& value) {
  switch (value.kind()) {
    case Value::Kind::List:
      for (const Value& item : value.as<List<Value>>()) checkObjectIsSerializable(item);
      return;
    case Value::Kind::Dict:
      for (const auto& [key, item] : value.as<Dict>()) checkObjectIsSerializable(item);
      return;
    case Value::Kind::Date:
    case Value::Kind::Buffer:
    case Value::Kind::Other:
      throw Error("className=" + getClassName(value) +
                  " should extend SerializableClass because it was sent over a LocalConnection");
    default:
      return;
  }
}

}  // namespace bg
