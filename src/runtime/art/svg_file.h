#pragma once

#include "runtime/core/object.h"
#include "runtime/data/bytes.h"

#include <pugixml.hpp>

#include <string>
#include <string_view>
#include <unordered_map>

namespace bg {

/// A sanitised SVG file: only allowed elements and attributes are left, with styles converted to
/// attributes.
class SvgFile final : public Object {
 public:
  static constexpr int MAX_ELEMENTS = 20'000;  ///< each `use` counted in full
  static constexpr int MAX_DEPTH = 32;

  /// Throws an Error, without the file's name, for what is broken, forbidden or beyond the limits
  /// of art/README.md.
  explicit SvgFile(const Bytes& file);

  pugi::xml_node root() const { return svg_.document_element(); }
  /// The element that `#name` or `url(#name)` refers to; none for anything else.
  pugi::xml_node find(std::string_view reference) const;
  pugi::xml_node usedBy(pugi::xml_node use) const {
    return find(use.attribute("xlink:href").value());
  }

 private:
  void clean(pugi::xml_node element, int depth);

  pugi::xml_document svg_;
  std::unordered_map<std::string_view, pugi::xml_node> named_;
  int elements_ = 0;
};

/// A numeric attribute, or the default when it is missing.
double numberOf(pugi::xml_node element, const char* name, double otherwise = 0);

}  // namespace bg
