/*
 * Writes a value as indented XML text and reads an XML element back into a tree of plain values.
 * For writing, SerializableClass first flattens records into objects that carry their class name,
 * and a recursive writer then puts the tree out tag by tag. Reading goes by the element's name: a
 * name that is not built in is taken for a record's class. Records are not rebuilt here, so the
 * tree from xml2Object still has to go through SerializableClass::deserialize.
 */
#include "framework/records/xml_serializer.h"

#include "framework/errors/assertions.h"
#include "framework/records/qdrjson.h"
#include "framework/records/serializable_class.h"
#include "framework/texts.h"

#include <algorithm>
#include <array>
#include <limits>

namespace bg {

namespace {

// These are the element names that xml2Object tests for, so a record class with one of them would
// be read back as a plain value.
constexpr std::array<std::string_view, 6> RESERVED_NAMES{"null", "num", "bool",
                                                         "str",  "arr", "obj"};

class XmlWriter {
 public:
  void write(const Value& value, std::size_t depth) {
    switch (value.kind()) {
      case Value::Kind::Null:
        return line(depth, "<null/>");
      case Value::Kind::Flag:
        return simple(depth, "bool", value.as<bool>() ? "true" : "false");
      case Value::Kind::Number:
        return simple(depth, "num", numberText(value.as<double>()));
      case Value::Kind::Text:
        return simple(depth, "str", value.as<Text>());
      case Value::Kind::List:
        line(depth, "<arr>");
        for (const Value& item : value.as<List<Value>>()) write(item, depth + 1);
        return line(depth, "</arr>");
      // A value of a remaining kind that is not a dict is written as an object without fields.
      default:
        return object(value.isDict() ? value.as<Dict>() : Dict::make(), depth);
    }
  }

  Text take() { return std::move(text_); }

 private:
  // Each field is an element named after its key, wrapped around one value element. At depth 0,
  // the field tags are therefore indented by one tab and the values by two.
  void object(const Dict& fields, std::size_t depth) {
    const Value& className = fields[SerializableClass::CLASS_NAME_FIELD];
    const Text name = className.isNull() ? "obj" : XMLSerializer::escapeXML(className.as<Text>());
    line(depth, "<" + name + ">");
    for (const Text& key : QDRJSON::getSortedKeys(fields)) {
      // The class name is already the tag of the whole object, and xml2Object restores the field
      // from there.
      if (key == SerializableClass::CLASS_NAME_FIELD) continue;
      const Text field = XMLSerializer::escapeXML(key);
      line(depth + 1, "<" + field + ">");
      write(fields[key], depth + 2);
      line(depth + 1, "</" + field + ">");
    }
    line(depth, "</" + name + ">");
  }

  void simple(std::size_t depth, const std::string& name, const Text& content) {
    if (content.empty()) return line(depth, "<" + name + "/>");
    line(depth, "<" + name + ">" + XMLSerializer::escapeXML(content) + "</" + name + ">");
  }

  void line(std::size_t depth, const std::string& content) {
    text_.append(depth, '\t').append(content).append("\n");
  }

  std::string text_;
};

std::vector<Ref<XML>> elementsOf(const Ref<XML>& xml) {
  std::vector<Ref<XML>> elements = xml->children();
  // Text between the tags, such as the writer's own line breaks and tabs, must not count as a
  // value of a list or field.
  std::erase_if(elements, [](const Ref<XML>& child) { return !child->isElement(); });
  return elements;
}

}  // namespace

Text XMLSerializer::toString(const Value& value) {
  XmlWriter writer;
  writer.write(SerializableClass::serializable2Object(value), 0);
  return writer.take();
}

Ref<XML> XMLSerializer::toXML(const Value& value) {
  return RT3_vs_RT2::xml_create(toString(value));
}

Value XMLSerializer::xml2Object(const Ref<XML>& xml) {
  const Text name = xml->name();
  if (name == "null") return {};
  if (name == "num") {
    // Content that does not parse gives NaN instead of an error.
    return parseNumber(xml->simpleContent()).value_or(std::numeric_limits<double>::quiet_NaN());
  }
  if (name == "bool") return xml->simpleContent() == "true";
  if (name == "str") return xml->simpleContent();
  if (name == "arr") {
    std::vector<Value> values;
    for (const Ref<XML>& item : elementsOf(xml)) values.push_back(xml2Object(item));
    return List<Value>(std::move(values));
  }
  Dict object = Dict::make();
  if (name != "obj") object.set(SerializableClass::CLASS_NAME_FIELD, name);
  for (const Ref<XML>& field : elementsOf(xml)) {
    const std::vector<Ref<XML>> values = elementsOf(field);
    // The check has to precede front(), which needs a non-empty vector.
    General::assert_(values.size() == 1,
                     "A field should have a single value! Illegal child=", field);
    object.set(field->name(), xml2Object(values.front()));
  }
  return object;
}

Text XMLSerializer::escapeXML(const Text& text) {
  using StaticFunctions::replaceAll;
  // The ampersand goes first; otherwise the one in a fresh &lt; would itself be escaped, giving
  // &amp;lt;.
  return replaceAll(replaceAll(replaceAll(text, "&", "&amp;"), "<", "&lt;"), ">", "&gt;");
}

bool XMLSerializer::isReserved(std::string_view name) {
  return std::find(RESERVED_NAMES.begin(), RESERVED_NAMES.end(), name) != RESERVED_NAMES.end();
}

Ref<XML> RT3_vs_RT2::xml_create(const Text& text) {
  const Ref<XML> xml = XML::parse(text);
  if (!xml) throw Error("Error in createXML in str=" + StaticFunctions::cutString(text, 200));
  return xml;
}

}  // namespace bg
