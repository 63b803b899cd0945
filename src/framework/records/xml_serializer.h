#pragma once

#include "runtime/data/value.h"
#include "runtime/formats/xml.h"

#include <string_view>

namespace bg {

/// Trees of values as XML: <arr>, <num>5</num>, <obj>, or an element named after a record's class.
class XMLSerializer final {
 public:
  static Text toString(const Value& value);
  static Ref<XML> toXML(const Value& value);
  /// The tree that an element encodes; `SerializableClass::deserialize` turns it into records.
  static Value xml2Object(const Ref<XML>& xml);

  static Text escapeXML(const Text& text);
  /// Whether the name is reserved, so that no record may use it.
  static bool isReserved(std::string_view name);
};

namespace RT3_vs_RT2 {

/// Parses the root element; throws when the text is not well-formed.
Ref<XML> xml_create(const Text& text);
inline Text xml_getName(const Ref<XML>& xml) {
  return xml->name();
}
inline Text xml_getSimpleContent(const Ref<XML>& xml) {
  return xml->simpleContent();
}
inline List<Ref<XML>> xml_getChildren(const Ref<XML>& xml) {
  return List<Ref<XML>>(xml->children());
}

}  // namespace RT3_vs_RT2

}  // namespace bg
