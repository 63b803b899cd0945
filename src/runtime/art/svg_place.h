#pragma once

#include "runtime/display/geometry.h"

#include <pugixml.hpp>

#include <string_view>
#include <vector>

namespace bg {

/// The ancestor groups of a piece of a drawing, as far as they affect its display object.
class SvgPlace {
 public:
  /// The place inside a group that is only a layer of the same object.
  SvgPlace inLayer(pugi::xml_node layer) const;
  /// The place inside a group that is an object of its own. The object takes the transform and
  /// opacity; inherited colours still apply.
  SvgPlace inObject(pugi::xml_node group) const;

  /// The combined transform of the layers.
  const Matrix& matrix() const { return matrix_; }
  double alpha() const { return alpha_; }

  struct Group {
    pugi::xml_node node;
    bool moves = true;  ///< whether its `transform` applies
    bool cuts = true;   ///< whether its `clip-path` applies

    /// Whether an attribute is inherited by the group's content.
    bool passesOn(std::string_view attribute) const;
  };
  /// The groups that affect the drawing, outermost first.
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
  bool moves = true;  ///< false when the display object carries its transform
};

}  // namespace bg
