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

/// Helpers for texts and art that all screens use.
namespace StaticGUI {

// Numbers.

/// 1234567.5 gives "1,234,567.5".
Text commaNum(double num);
/// 7 gives "07", 12 gives "12".
Text zeroNum(double num);
/// Truncates to that many decimals: with 2, 2.999 gives "2.99" and 4 gives "4".
Text formatDecimalNumber(double num, std::int32_t fractionDigits);

// Text fields.

/// Shrinks a text, one point at a time, until it fits its field without breaking a word. The field
/// moves down with each point to keep the baseline; wrapped lines stay centred.
void fitTextSize(const Ref<TextField>& field, double minSize = 8, double downPerPoint = 1);
/// Fits the label of a button: down to 13 points, or to 10 to keep a word whole. In art that is
/// drawn enlarged, these are the sizes that show.
void fitLabel(const Ref<TextField>& field);
/// Cuts a text from its end until it fits.
void setText(const Ref<TextField>& field, const Text& str);
/// Applies a format to the whole text, overriding the formats of ranges.
void setTextFormat(const Ref<TextField>& txt, const TextFormat& params);
/// Falls back on the game's font if this one lacks a character of the text.
void tryEmbedFont(const Ref<TextField>& txt, const Text& font);

// The display tree.

/// Removes a child from its parent; false for null or when it has none.
bool safeRemoveChild(const Ref<DisplayObject>& child);
void removeChildren(const Ref<Container>& d);

/// A child by name; null when it is missing or of another class.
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
/// Sets the scale, and optionally scales the position too.
void setScaleWithPos(const Ref<DisplayObject>& d, double value, bool posX, bool posY);
/// Moves an object back inside the stage, with a margin on the side where it stuck out.
void moveToScreen(const Ref<DisplayObject>& d, const Ref<Stage>& stage, double marginX = 0,
                  double marginY = 0);

/// The side from which a row or a column is laid out.
enum class From {
  LEFT,    ///< the first item starts one space after the limit
  RIGHT,   ///< the last item ends at the limit
  TOP,     ///< like LEFT, downwards
  BOTTOM,  ///< the first item ends at the limit, the others stack above it
  CENTER,  ///< the row is centred on the limit
};
struct Row {
  double space = 0;
  From direction = From::LEFT;
};
void align(const std::vector<Ref<DisplayObject>>& ar, double limit, const Row& options = {});

/// Does nothing: pictures are smoothed by default.
inline void setBitmapsSmoothing(const Ref<Container>&) {}

/// The frame that a clip should show by now: one per 30 ms, up to its last.
std::int32_t getCurAnimFrame(const Ref<Clip>& asset, std::int64_t newTime, std::int64_t oldTime);

// Drawing.

/// Replaces what was drawn before.
void drawRect(const Ref<Drawing>& graphics, const Rect& rect, std::uint32_t color,
              double alpha = 1);
/// Centred horizontally in a box of that width.
void drawPolygon(const Ref<Drawing>& graphics, std::vector<Point> points, double width,
                 std::uint32_t color);
/// A spotlight: darkness with a round hole.
Ref<Bitmap> createCircleMaskLayer(double w, double h, Point centre, double radius);
/// Cuts a hole of any shape. The rest of its box becomes dark again.
void createTriangleMaskLayer(const Ref<Bitmap>& res, const std::vector<Point>& points,
                             const Rect& box);
/// A plain button for developer tools.
Ref<Container> createTestButton(const Text& label, double w = 100, double h = 40,
                                std::uint32_t textColor = 0xFFFFFF,
                                std::uint32_t fillColor = 0xFF0000);

}  // namespace StaticGUI

}  // namespace bg
