#pragma once

#include "runtime/display/text/text_field.h"

#include <pugixml.hpp>

#include <optional>
#include <string>

namespace bg {

/// A text field as an SVG file has it.
class SvgText {
 public:
  explicit SvgText(pugi::xml_node text);

  Ref<TextField> create() const;
  /// Where the upper left corner of a new field stands in the text's group.
  Point corner() const;

  /// What another frame may change about a field: all but the letters' size and shape.
  void colour(TextField& field) const;
  const std::string& colours() const { return colours_; }

 private:
  Text text_;
  Point anchor_;
  TextFormat format_;
  std::optional<TextField::Outline> outline_;
  std::optional<TextField::Shadow> shadow_;
  std::string colours_;  // as they are written
  double width_ = 0;
  double height_ = 0;
  double lowerLines_ = 0;  // how far the last line stands below the first
  bool wraps_ = false;
};

}  // namespace bg
