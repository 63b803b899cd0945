#include "runtime/art/svg_sheet.h"

#include "runtime/art/svg_numbers.h"
#include "runtime/art/svg_picture.h"

#include <sstream>

namespace bg {

SvgPlace SvgPlace::inLayer(pugi::xml_node layer) const {
  SvgPlace place = *this;
  place.groups_.push_back({layer, true, true});
  place.matrix_ = matrix_ * readTransform(layer.attribute("transform").value());
  place.alpha_ *= numberOf(layer, "opacity", 1);
  return place;
}

SvgPlace SvgPlace::inObject(pugi::xml_node group) const {
  SvgPlace place;
  for (const Group& around : groups_) place.groups_.push_back({around.node, false, false});
  place.groups_.push_back({group, false, true});
  return place;
}

bool SvgPlace::plain() const {
  for (const Group& group : groups_) {
    for (const pugi::xml_attribute attribute : group.node.attributes()) {
      if (passesOn(group, attribute.name())) return false;
    }
  }
  return true;
}

bool SvgPlace::passesOn(const Group& group, std::string_view attribute) {
  if (attribute == "transform") return group.moves;
  if (attribute == "clip-path") return group.cuts;
  return attribute.starts_with("fill") || attribute.starts_with("stroke") ||
         attribute == "clip-rule" || attribute == "paint-order" || attribute == "shape-rendering";
}

void SvgSheet::add(pugi::xml_node piece, const SvgPlace& place) {
  if (empty()) {
    pugi::xml_node root = svg_.append_child("svg");
    root.append_attribute("xmlns").set_value("http://www.w3.org/2000/svg");
    root.append_attribute("xmlns:xlink").set_value("http://www.w3.org/1999/xlink");
    root.append_child("defs");
  }
  pugi::xml_node parent = svg_.first_child();
  for (const SvgPlace::Group& group : place.groups_) {
    pugi::xml_node copy;
    for (const pugi::xml_attribute attribute : group.node.attributes()) {
      if (!SvgPlace::passesOn(group, attribute.name())) continue;
      if (!copy) copy = parent.append_child("g");
      copy.append_copy(attribute);
    }
    if (!copy) continue;
    addDefinitions(copy);
    parent = copy;
  }
  // Its opacity is that of the object that it becomes.
  parent.append_copy(piece).remove_attribute("opacity");
  addDefinitions(piece);
}

void SvgSheet::addUnmoved(pugi::xml_node piece, const SvgPlace& place) {
  pugi::xml_document copy;
  pugi::xml_node unmoved = copy.append_copy(piece);
  unmoved.remove_attribute("transform");
  if (unmoved.name() == std::string_view("use")) {
    unmoved.remove_attribute("x");
    unmoved.remove_attribute("y");
  }
  add(unmoved, place);
}

void SvgSheet::addDefinitions(pugi::xml_node user) {
  for (const pugi::xml_attribute attribute : user.attributes()) {
    const pugi::xml_node used = file_.find(attribute.value());
    pugi::xml_node definitions = svg_.first_child().child("defs");
    if (!used || definitions.find_child_by_attribute("id", used.attribute("id").value())) continue;
    definitions.append_copy(used);
    addDefinitions(used);
  }
  for (const pugi::xml_node child : user.children()) addDefinitions(child);
}

Ref<PictureSource> SvgSheet::take(const Rect& view) {
  std::ostringstream text;
  svg_.save(text, "", pugi::format_raw | pugi::format_no_declaration);
  const Rect reach = file_.reachOf(svg_.first_child()).common(view);
  svg_.reset();
  return make<SvgPicture>(text.str(), reach);
}

}  // namespace bg
