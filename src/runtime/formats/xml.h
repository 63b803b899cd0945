#pragma once

#include "runtime/core/object.h"
#include "runtime/core/text.h"

#include <memory>
#include <string_view>
#include <vector>

namespace pugi {
class xml_document;
struct xml_node_struct;
}  // namespace pugi

namespace bg {

/// A node of a parsed XML document: an element or a text. Document types and custom entities are
/// ignored.
class XML : public Object {
 public:
  XML(std::shared_ptr<const pugi::xml_document> document, pugi::xml_node_struct* node)
      : document_(std::move(document)), node_(node) {}

  /// Parses the root element; null when the text is not well-formed or nests deeper than 200.
  static Ref<XML> parse(std::string_view text);

  /// The element's name; in a namespace, its URI, "::" and the local name.
  Text name() const;
  bool isElement() const;
  /// An element's content if that is only text; else its markup.
  Text simpleContent() const;
  Text markup() const;
  std::vector<Ref<XML>> children() const;

 private:
  std::shared_ptr<const pugi::xml_document> document_;
  pugi::xml_node_struct* node_;
};

}  // namespace bg
