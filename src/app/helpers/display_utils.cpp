/*
 * Places objects, converts points between their spaces and draws pie slices, with two aids for
 * inspecting a display tree.
 */
#include "app/helpers/display_utils.h"

#include "framework/logs/logger.h"
#include "runtime/data/number.h"
#include "runtime/display/drawing.h"
#include "runtime/display/text/text_field.h"

#include <cmath>
#include <numbers>

namespace bg {

void Utils::setPosition(const Ref<DisplayObject>& d, double x, double y) {
  if (d) d->moveTo(x, y);
}

Point Utils::localToLocal(const DisplayObject& from, const DisplayObject& to, Point origin) {
  return to.globalToLocal(from.localToGlobal(origin));
}

// A pie of n steps needs n + 1 points on its arc, so the loop includes the last: an arc of 90 from
// 0 in 3 steps has points at 0, 30, 60 and 90.
void Utils::drawPie(Drawing& graphics, Point centre, double radius, double startAngle,
                    double arcAngle, std::int32_t steps) {
  graphics.moveTo(centre);
  for (std::int32_t i = 0; i <= steps; ++i) {
    const double angle = (startAngle + arcAngle * i / steps) * std::numbers::pi / 180;
    graphics.lineTo(centre + Point{radius * std::cos(angle), radius * std::sin(angle)});
  }
}

// Starts at the object itself and climbs to its root; null prints nothing.
void Utils::printParentsPositions(const Ref<DisplayObject>& d) {
  for (Ref<DisplayObject> each = d; each; each = each->parent()) {
    StaticFunctions::debugPrint(each->name() + " x=" + numberText(each->x()) +
                                " y=" + numberText(each->y()));
  }
}

void Utils::showTfBorders(const Ref<DisplayObject>& d) {
  for (const Ref<TextField>& field : findDisplayObjects<TextField>(d)) field->setBorder(0);
}

}  // namespace bg
