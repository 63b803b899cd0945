/*
 * Parses XML with pugixml and exposes its nodes. Each XML object pairs a raw node pointer with a
 * shared hold on the document that owns the node, so a child stays valid after its parent object
 * is gone. The methods wrap that pointer in an xml_node again and read straight from the tree.
 */
#include "runtime/formats/xml.h"

#include <pugixml.hpp>

#include <iterator>
#include <sstream>

namespace bg {

namespace {

constexpr int MAX_DEPTH = 200;

struct TooDeep : pugi::xml_tree_walker {
  // Returning false stops the walk and makes traverse fail. The root has depth 0, so 200 levels
  // pass, with texts counted as well.
  bool for_each(pugi::xml_node&) override { return depth() < MAX_DEPTH; }
};

/// The namespace URI that an element or an ancestor binds to a prefix.
std::string addressOf(pugi::xml_node node, const std::string& prefix) {
  const std::string attribute = prefix.empty() ? "xmlns" : "xmlns:" + prefix;
  for (; node; node = node.parent()) {
    if (const auto found = node.attribute(attribute.c_str())) return found.value();
  }
  return {};
}

}  // namespace

Ref<XML> XML::parse(std::string_view text) {
  const auto document = std::make_shared<pugi::xml_document>();
  // Leaves line ends as they are, and keeps text of mere white space only where it is its parent's
  // sole child.
  constexpr unsigned FORM = (pugi::parse_default | pugi::parse_ws_pcdata_single) & ~pugi::parse_eol;
  if (!document->load_buffer(text.data(), text.size(), FORM, pugi::encoding_utf8)) return nullptr;
  TooDeep walker;
  const auto elements = document->children();
  // pugixml accepts several root elements in a row, which XML does not.
  const bool isOne = std::distance(elements.begin(), elements.end()) == 1;
  if (!isOne || !document->traverse(walker)) return nullptr;
  return make<XML>(document, document->document_element().internal_object());
}

Text XML::name() const {
  const pugi::xml_node node(node_);
  const std::string name = node.name();
  const std::size_t colon = name.find(':');
  const std::string prefix = colon == name.npos ? "" : name.substr(0, colon);
  const std::string address = addressOf(node, prefix);
  if (address.empty()) return name;
  // With p bound to "shop", p:item becomes "shop::item"; an unbound prefix stays in the name.
  return address + "::" + (colon == name.npos ? name : name.substr(colon + 1));
}

bool XML::isElement() const {
  return pugi::xml_node(node_).type() == pugi::node_element;
}

Text XML::simpleContent() const {
  const pugi::xml_node node(node_);
  if (!isElement()) return node.value();
  for (const pugi::xml_node child : node.children()) {
    // One child element is enough to give the whole markup, the element's own tags included.
    if (child.type() == pugi::node_element) return markup();
  }
  return node.text().get();
}

Text XML::markup() const {
  std::ostringstream text;
  pugi::xml_node(node_).print(text, "", pugi::format_raw);
  return text.str();
}

std::vector<Ref<XML>> XML::children() const {
  std::vector<Ref<XML>> children;
  for (const pugi::xml_node child : pugi::xml_node(node_).children()) {
    children.push_back(make<XML>(document_, child.internal_object()));
  }
  return children;
}

}  // namespace bg
