#pragma once

#include "runtime/display/clip.h"
#include "runtime/display/drawing.h"
#include "runtime/display/picture.h"
#include "runtime/display/text/text_field.h"

#include <cstdint>
#include <string_view>
#include <vector>

namespace bg {

class Stage;

/// What every screen does with texts and art.
namespace StaticGUI {

// Numbers.

/// 1234567.5 is 1,234,567.5
Text commaNum(double num);
/// 7 is 07, 12 is 12
Text zeroNum(double num);
/// Cuts what is behind so many digits: with 2, 2.999 is 2.99 and 4 is 4.
Text formatDecimalNumber(double num, std::int32_t fractionDigits);

// Text fields.

/// Makes a text smaller, one point at a time, until it fits into its field. For each point the
/// field moves down, to keep the letters on their line; too many lines stay around their middle.
void fitTextSize(const Ref<TextField>& field, double minSize = 8, double downPerPoint = 1);
/// Cuts a text from its end until it fits.
void setText(const Ref<TextField>& field, const Text& str);
/// The whole text looks like this, also what had a format of its own.
void setTextFormat(const Ref<TextField>& txt, const TextFormat& params);
/// The game's own font stands in where this one lacks a character of the text.
void tryEmbedFont(const Ref<TextField>& txt, const Text& font);

// The display tree.

/// Whether it had a parent that it could leave; null has none.
bool safeRemoveChild(const Ref<DisplayObject>& child);
void removeChildren(const Ref<Container>& d);

/// A child by name; null when there is none, or it is something else.
inline Ref<Container> getSprite(const Ref<Container>& d, std::string_view name) {
  return d->child<Container>(name);
}
inline Ref<Clip> getReelclip(const Ref<Container>& d, std::string_view name) {
  return d->child<Clip>(name);
}
inline Ref<TextField> getTextField(const Ref<Container>& d, std::string_view name) {
  return d->child<TextField>(name);
}

inline void moveToTop(const Ref<DisplayObject>& child) {
  child->toTop();
}
inline void moveToBack(const Ref<DisplayObject>& child) {
  child->toBottom();
}
inline void setScale(const Ref<DisplayObject>& d, double value) {
  d->setScale(value);
}
/// Where it is told to, its place grows with it.
void setScaleWithPos(const Ref<DisplayObject>& d, double value, bool posX, bool posY);
/// Brings back what stands out of the stage. The margin is kept on the side where it did.
void moveToScreen(const Ref<DisplayObject>& d, const Ref<Stage>& stage, double marginX = 0,
                  double marginY = 0);

/// From where a row or a column is laid out.
enum class From {
  LEFT,    ///< the first one a space behind the limit
  RIGHT,   ///< the last one ends at the limit
  TOP,     ///< like LEFT, downwards
  BOTTOM,  ///< the first one ends at the limit, the others stand above it
  CENTER,  ///< the row has its middle at the limit
};
struct Row {
  double space = 0;
  From direction = From::LEFT;
};
void align(const std::vector<Ref<DisplayObject>>& ar, double limit, const Row& options = {});

/// Nothing needs to be done: pictures are smooth unless they are told otherwise.
inline void setBitmapsSmoothing(const Ref<Container>&) {}

/// The frame that a clip has to show after some milliseconds: one for each 30, up to the last.
std::int32_t getCurAnimFrame(const Ref<Clip>& asset, std::int64_t newTime, std::int64_t oldTime);

// Drawing.

/// In place of all that was drawn there.
void drawRect(const Ref<Drawing>& graphics, const Rect& rect, std::uint32_t color,
              double alpha = 1);
/// The middle of a box of that width is at 0.
void drawPolygon(const Ref<Drawing>& graphics, std::vector<Point> points, double width,
                 std::uint32_t color);
/// A spotlight: darkness with a round hole.
Ref<Bitmap> createCircleMaskLayer(double w, double h, Point centre, double radius);
/// Cuts a hole of any shape. The rest of its box becomes dark again.
void createTriangleMaskLayer(const Ref<Bitmap>& res, const std::vector<Point>& points,
                             const Rect& box);
/// A plain one, for developers.
Ref<Container> createTestButton(const Text& label, double w = 100, double h = 40,
                                std::uint32_t textColor = 0xFFFFFF,
                                std::uint32_t fillColor = 0xFF0000);

}  // namespace StaticGUI

}  // namespace bg
