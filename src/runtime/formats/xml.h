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

/// A node of a read XML text: an element, or a text that stands in one. Document types and entities
/// of their own have no effect.
class XML : public Object {
 public:
  XML(std::shared_ptr<const pugi::xml_document> document, pugi::xml_node_struct* node)
      : document_(std::move(document)), node_(node) {}

  /// The element that the text holds; null when it is not well-formed or nests deeper than 200.
  static Ref<XML> parse(std::string_view text);

  /// The element's name; one in a namespace as its address, "::" and the local name.
  Text name() const;
  bool isElement() const;
  /// What an element holds, when that is text alone; else its markup.
  Text simpleContent() const;
  Text markup() const;
  std::vector<Ref<XML>> children() const;

 private:
  std::shared_ptr<const pugi::xml_document> document_;
  pugi::xml_node_struct* node_;
};

}  // namespace bg
