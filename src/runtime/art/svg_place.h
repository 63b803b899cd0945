#pragma once

#include "runtime/display/geometry.h"

#include <pugixml.hpp>

#include <string_view>
#include <vector>

namespace bg {

/// The groups around a piece of a drawing, as far as they matter to the display object that it
/// becomes, or is a part of.
class SvgPlace {
 public:
  /// Within a group that is only a layer of the same object.
  SvgPlace inLayer(pugi::xml_node layer) const;
  /// Within a group that is an object of its own. That has its place and opacity; the colours that
  /// the groups around it give still hold.
  SvgPlace inObject(pugi::xml_node group) const;

  /// Where the layers put what is in them.
  const Matrix& matrix() const { return matrix_; }
  double alpha() const { return alpha_; }

  struct Group {
    pugi::xml_node node;
    bool moves = true;  ///< whether its `transform` holds
    bool cuts = true;   ///< whether its `clip-path` does

    /// Whether an attribute holds for what is in the group as well.
    bool passesOn(std::string_view attribute) const;
  };
  /// Those that change how it is drawn, the outermost first.
  const std::vector<Group>& groups() const { return groups_; }

 private:
  void enter(const Group& group);

  std::vector<Group> groups_;
  Matrix matrix_;
  double alpha_ = 1;
};

/// An element that a picture shows.
struct SvgPiece {
  pugi::xml_node element;
  SvgPlace place;
  bool moves = true;  ///< false when the object that shows it stands in its place
};

}  // namespace bg
