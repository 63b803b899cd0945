#pragma once

#include "runtime/bytes.h"
#include "runtime/display/geometry.h"

#include <pugixml.hpp>

#include <string>
#include <string_view>
#include <unordered_map>

namespace bg {

/// An SVG file as far as art may use it. Only elements and attributes that the format knows are
/// left, styles as attributes, and drawing them takes a bounded time: all of it can be given to the
/// library that draws.
class SvgFile {
 public:
  /// An Error says what is broken, not allowed, or beyond the limits of art/README.md. It does not
  /// name the file.
  explicit SvgFile(const Bytes& file);

  pugi::xml_node root() const { return svg_.document_element(); }
  /// The element that `#name` or `url(#name)` refers to; none for anything else.
  pugi::xml_node find(std::string_view reference) const;
  /// A box around all that a drawing made of its elements can cover.
  Rect reachOf(pugi::xml_node drawing) const;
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
