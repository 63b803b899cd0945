#pragma once

#include "runtime/core/object.h"
#include "runtime/data/bytes.h"

#include <pugixml.hpp>

#include <string>
#include <string_view>
#include <unordered_map>

namespace bg {

/// An SVG file as far as art may use it: only elements and attributes that the format knows are
/// left, styles as attributes.
class SvgFile final : public Object {
 public:
  static constexpr int MAX_ELEMENTS = 20'000;  ///< counted with all that a `use` repeats
  static constexpr int MAX_DEPTH = 32;

  /// An Error says what is broken, not allowed, or beyond the limits of art/README.md. It does not
  /// name the file.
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

/// A number of an element; something else when it has no such attribute.
double numberOf(pugi::xml_node element, const char* name, double otherwise = 0);

}  // namespace bg
