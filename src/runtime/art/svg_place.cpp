/*
 * Tracks what a piece of a drawing inherits from the groups around it. Going into a layer or an
 * object yields a new SvgPlace, and enter appends groups from the outside in, the order in which
 * they are nested again for drawing.
 */
#include "runtime/art/svg_place.h"

#include "runtime/art/svg_file.h"
#include "runtime/art/svg_numbers.h"

#include <algorithm>

namespace bg {

SvgPlace SvgPlace::inLayer(pugi::xml_node layer) const {
  SvgPlace place = *this;
  place.enter({layer});
  // The layer's own transform applies first, then that of its surroundings.
  place.matrix_ = matrix_ * readTransform(layer.attribute("transform").value());
  // Nested opacities multiply: 0.5 within 0.5 gives 0.25.
  place.alpha_ *= numberOf(layer, "opacity", 1);
  return place;
}

// Matrix and opacity start afresh; the outer groups hand down paint, but neither transform nor
// clip path.
SvgPlace SvgPlace::inObject(pugi::xml_node group) const {
  SvgPlace place;
  for (const Group& around : groups_) place.enter({around.node, false, false});
  place.enter({group, false, true});
  return place;
}

void SvgPlace::enter(const Group& group) {
  const auto attributes = group.node.attributes();
  const auto passesOn = [&group](pugi::xml_attribute each) { return group.passesOn(each.name()); };
  // A group with nothing to pass on is left out.
  if (std::any_of(attributes.begin(), attributes.end(), passesOn)) groups_.push_back(group);
}

bool SvgPlace::Group::passesOn(std::string_view attribute) const {
  if (attribute == "transform") return moves;
  if (attribute == "clip-path") return cuts;
  return attribute.starts_with("fill") || attribute.starts_with("stroke") ||
         attribute == "clip-rule" || attribute == "paint-order" || attribute == "shape-rendering";
}

}  // namespace bg
