#pragma once

#include "runtime/display/text/text_field.h"

#include <pugixml.hpp>

#include <optional>
#include <string>

namespace bg {

/// A text field as an SVG file defines it.
class SvgText {
 public:
  explicit SvgText(pugi::xml_node text);

  Ref<TextField> create() const;
  /// The upper left corner of a new field, in the text's group.
  Point corner() const;

  /// Applies what may differ between frames: everything but font and size.
  void colour(TextField& field) const;
  const std::string& colours() const { return colours_; }

 private:
  Text text_;
  Point anchor_;
  TextFormat format_;
  std::optional<TextField::Outline> outline_;
  std::optional<TextField::Shadow> shadow_;
  std::string colours_;  // as written in the file
  double width_ = 0;
  double height_ = 0;
  double lowerLines_ = 0;  // the distance from the first line to the last
  bool wraps_ = false;
};

}  // namespace bg
