#pragma once

#include "runtime/display/container.h"

#include <cstdint>
#include <vector>

namespace bg {

class TextField;

/// Helpers for display objects.
namespace Utils {

void setPosition(const Ref<DisplayObject>& d, double x, double y);
/// Converts a point from one object's space to another's.
Point localToLocal(const DisplayObject& from, const DisplayObject& to, Point origin = {});
/// Lines from the centre to and along an arc, in degrees.
void drawPie(Drawing& graphics, Point centre, double radius, double startAngle, double arcAngle,
             std::int32_t steps);

/// All objects of a class in a display tree, without descending into a match.
template <class Wanted>
std::vector<Ref<Wanted>> findDisplayObjects(const Ref<DisplayObject>& d) {
  if (d.template is<Wanted>()) return {d.template as<Wanted>()};
  std::vector<Ref<Wanted>> found;
  const Ref<Container> container = d.as<Container>();
  if (!container) return found;
  for (const Ref<DisplayObject>& child : container->children()) {
    const auto below = findDisplayObjects<Wanted>(child);
    found.insert(found.end(), below.begin(), below.end());
  }
  return found;
}
/// The first such object, or null.
template <class Wanted>
Ref<Wanted> findDisplayObject(const Ref<DisplayObject>& d) {
  const auto found = findDisplayObjects<Wanted>(d);
  return found.empty() ? nullptr : found.front();
}

/// Does nothing: text fields lay out right-to-left text by themselves.
inline void fixRTLTextField(const Ref<TextField>&) {}

// For debugging.

void printParentsPositions(const Ref<DisplayObject>& d);
void showTfBorders(const Ref<DisplayObject>& d);

}  // namespace Utils

}  // namespace bg
