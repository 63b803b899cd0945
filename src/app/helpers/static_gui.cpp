/*
 * Formats numbers, fits texts into their fields, arranges display objects and draws simple shapes
 * and mask layers. Text fitting works by trial: a size or a shorter text is set on the field,
 * which is then measured, so the last trial is what shows. Mask layers are opaque pixels whose
 * alpha is cut out by a shape, and the layer as a whole is dimmed.
 */
#include "app/helpers/static_gui.h"

#include "framework/texts.h"
#include "runtime/data/number.h"
#include "runtime/display/pixels.h"
#include "runtime/display/stage.h"
#include "runtime/display/text/fonts.h"

#include <algorithm>
#include <cmath>

namespace bg {

namespace {

constexpr std::int64_t FRAME_MILLI = 30;
constexpr std::size_t LONGEST_JOINED_UNITS = 32;

/// Whether the text is taller than the art allows.
bool isTooHigh(const TextField& field) {
  // One line is never too high, whatever its height. The extra 1 tolerates small differences in
  // measurement.
  return field.lineCount() > 1 && field.textHeight() * field.scaleY() > field.height() + 1;
}

/// Shrinks a text until no word is broken or cut off. It keeps its size if it is too long even so.
void keepWordsWhole(const Ref<TextField>& field, double minSize) {
  // A format without a size counts as 0 and is left alone.
  double size = field->format().size.value_or(0);
  const auto isWhole = [&] { return !field->overflows() && !field->breaksWord(); };
  if (size <= minSize || isWhole()) return;
  const auto isWholeAt = [&](double points) {
    field->setFormat({.size = points});
    return isWhole();
  };
  // Trying the minimum first shows whether shrinking can help at all, and guarantees that the
  // search below ends. It then goes down from the old size: 15.5 with a minimum of 13 tries 14.5,
  // 13.5 and 13.
  if (!isWholeAt(minSize)) return field->setFormat({.size = size});
  while (!isWholeAt(std::max(size - 1, minSize))) --size;
}

/// How much larger than written a text shows in its art. The containers of the game do not count:
/// popups, for example, grow while they open.
double enlargement(const TextField& field) {
  double scale = 1;
  for (Ref<Container> around = field.parent(); around; around = around->parent()) {
    if (around.as<Clip>()) scale *= around->scaleY();
  }
  // Art that is drawn reduced counts as 1, so it does not raise the minimum sizes that are divided
  // by this scale.
  return std::max(scale, 1.0);
}

/// The shift that moves a span back within the limits.
double shiftInto(double from, double to, double size, double margin) {
  if (from < 0) return margin - from;
  if (to > size) return size - to - margin;
  return 0;
}

/// Fills a box with darkness, except for the shape.
void cutOut(const Ref<Pixels>& darkness, const Ref<Drawing>& shape, const Rect& box) {
  const auto width = static_cast<std::int32_t>(std::ceil(box.width));
  const auto height = static_cast<std::int32_t>(std::ceil(box.height));
  const auto hole = make<Pixels>(width, height, 0xFFFF0000);
  hole->draw(*make<Picture>(shape));
  darkness->copyChannel(*hole, hole->bounds(), {box.x, box.y}, Pixels::Channel::Red,
                        Pixels::Channel::Alpha);
}

}  // namespace

// Commas go in from the right, so the positions still to be visited do not move: "1234567.5"
// becomes "1234,567.5" and then "1,234,567.5". The minus sign is not counted as a digit, so -123
// gets no comma.
Text StaticGUI::commaNum(double num) {
  Text text = numberText(num);
  const std::size_t first = text.front() == '-' ? 1 : 0;
  for (std::size_t end = std::min(text.find('.'), text.size()); end > first + 3; end -= 3) {
    text.insert(end - 3, ",");
  }
  return text;
}

Text StaticGUI::zeroNum(double num) {
  return num < 10 ? "0" + numberText(num) : numberText(num);
}

Text StaticGUI::formatDecimalNumber(double num, std::int32_t fractionDigits) {
  const Text text = numberText(num);
  const std::size_t point = text.find('.');
  if (point == text.npos) return text;
  // Missing decimals are not padded: with 2, 2.5 stays "2.5".
  return text.substr(0, point + 1 + static_cast<std::size_t>(fractionDigits));
}

void StaticGUI::fitTextSize(const Ref<TextField>& field, double minSize, double downPerPoint) {
  for (double size = field->format().size.value_or(0); size > minSize;) {
    const bool isTooWide = field->overflows();
    if (!isTooWide && !isTooHigh(*field)) break;
    const double smaller = std::max(size - 1, minSize);
    setTextFormat(field, {.size = smaller});
    // Text that is merely too high keeps its position. The last step can be less than a point, so
    // the real difference counts: from 8.4 to a minimum of 8, at 1 per point, the field moves by
    // 0.4.
    if (isTooWide) field->setY(field->y() + (size - smaller) * downPerPoint);
    size = smaller;
  }
  // The size may fit while a word is still broken across lines. This step changes the size but not
  // the position.
  keepWordsWhole(field, minSize);
}

void StaticGUI::fitLabel(const Ref<TextField>& field) {
  constexpr double MIN_SIZE = 13;
  constexpr double MIN_SIZE_OF_WORDS = 10;
  constexpr double DOWN_PER_POINT = 0.5;
  // Art drawn at twice its size halves the limits: 13 becomes 6.5 points, which shows as 13.
  const double scale = enlargement(*field);
  fitTextSize(field, MIN_SIZE / scale, DOWN_PER_POINT);
  // Both values must be read before the next call changes the size. The field moves only if the
  // text was still cut off, and not when the shrinking merely mends a broken word.
  const bool isCut = field->overflows();
  const double size = field->format().size.value_or(0);
  keepWordsWhole(field, MIN_SIZE_OF_WORDS / scale);
  if (isCut) field->setY(field->y() + (size - field->format().size.value_or(0)) * DOWN_PER_POINT);
}

void StaticGUI::setText(const Ref<TextField>& field, const Text& str) {
  // Each test writes the shortened text into the field, so the final test must be one that fits.
  const auto fits = [&](std::size_t units) {
    field->setText(StaticFunctions::firstUnits(str, units));
    return !field->overflows();
  };
  std::size_t longest = unitCount(str);
  if (fits(longest)) return;
  // Halves the gap between a length taken to fit and one that does not. Of 10 units with room for
  // 6, it tries 5, 7 and 6. The walk down afterwards starts up to 32 units higher and also puts
  // the fitting text back into the field.
  std::size_t fitting = 0;
  for (std::size_t tooLong = longest; tooLong - fitting > 1;) {
    const std::size_t middle = fitting + (tooLong - fitting) / 2;
    (fits(middle) ? fitting : tooLong) = middle;
  }
  // A longer start can be narrower again, since letters and emoji can join.
  longest = std::min(longest, fitting + LONGEST_JOINED_UNITS);
  while (!fits(longest) && longest > 0) --longest;
}

void StaticGUI::setTextFormat(const Ref<TextField>& txt, const TextFormat& params) {
  txt->setFormat(params);
  txt->setText(txt->text());
}

void StaticGUI::tryEmbedFont(const Ref<TextField>& txt, const Text& font) {
  // A null font also selects the default one.
  const bool covers = !font.isNull() && Fonts::covers(font, txt->text());
  setTextFormat(txt, {.font = covers ? font : Fonts::DEFAULT});
}

bool StaticGUI::safeRemoveChild(const Ref<DisplayObject>& child) {
  if (!child || !child->parent()) return false;
  child->detach();
  return true;
}

void StaticGUI::removeChildren(const Ref<Container>& d) {
  if (d) d->removeAll();
}

void StaticGUI::setScaleWithPos(const Ref<DisplayObject>& d, double value, bool posX, bool posY) {
  d->setScale(value);
  // The present position is multiplied, so repeated calls add up: with a value of 2, an x of 10
  // becomes 20, then 40.
  if (posX) d->setX(d->x() * value);
  if (posY) d->setY(d->y() * value);
}

void StaticGUI::moveToScreen(const Ref<DisplayObject>& d, const Ref<Stage>& stage, double marginX,
                             double marginY) {
  if (!stage || !d->parent()) return;
  const Rect box = d->boundsIn(*stage);
  const Point shift{shiftInto(box.x, box.right(), stage->stageWidth(), marginX),
                    shiftInto(box.y, box.bottom(), stage->stageHeight(), marginY)};
  // The shift is measured on the stage, while moveTo takes the parent's coordinates. The object's
  // origin is therefore shifted globally and converted back.
  d->moveTo(d->parent()->globalToLocal(d->localToGlobal({}) + shift));
}

void StaticGUI::align(const std::vector<Ref<DisplayObject>>& ar, double limit, const Row& options) {
  const bool column = options.direction == From::TOP || options.direction == From::BOTTOM;
  const auto size = [&](const auto& d) { return column ? d->height() : d->width(); };
  const auto put = [&](const auto& d, double place) { column ? d->setY(place) : d->setX(place); };
  // Places items from the limit towards smaller coordinates. With a limit of 100, a space of 10
  // and widths of 20 and 30, RIGHT puts the last item at 70 and the first at 40.
  const auto backwards = [&](auto first, auto last) {
    for (double end = limit; first != last; ++first) {
      put(*first, end - size(*first));
      end -= size(*first) + options.space;
    }
  };
  if (options.direction == From::RIGHT) return backwards(ar.rbegin(), ar.rend());
  if (options.direction == From::BOTTOM) return backwards(ar.begin(), ar.end());

  double place = limit + options.space;
  if (options.direction == From::CENTER) {
    // Starting at minus one space leaves a gap between items but none after the last. Widths of 20
    // and 30 with a space of 10 total 60, so around 100 the row runs from 70 to 130.
    double total = -options.space;
    for (const Ref<DisplayObject>& d : ar) total += size(d) + options.space;
    place = limit - std::max(total, 0.0) / 2;
  }
  for (const Ref<DisplayObject>& d : ar) {
    put(d, place);
    place += size(d) + options.space;
  }
}

std::int32_t StaticGUI::getCurAnimFrame(const Ref<Clip>& asset, std::int64_t newTime,
                                        std::int64_t oldTime) {
  // Whole frames count and the rest is dropped: 100 ms adds 3.
  const std::int64_t frame = asset->frame() + (newTime - oldTime) / FRAME_MILLI;
  // The limit is applied before narrowing, so a long wait cannot overflow the result.
  return static_cast<std::int32_t>(std::min<std::int64_t>(frame, asset->frameCount()));
}

void StaticGUI::drawRect(const Ref<Drawing>& graphics, const Rect& rect, std::uint32_t color,
                         double alpha) {
  graphics->clear().fill(color, alpha).rect(rect);
}

void StaticGUI::drawPolygon(const Ref<Drawing>& graphics, std::vector<Point> points, double width,
                            std::uint32_t color) {
  // The points are a copy, so the caller's list keeps its values. In a width of 100, an x of -10
  // becomes 40.
  for (Point& point : points) point.x += width / 2;
  graphics->fill(color).polygon(points);
}

Ref<Bitmap> StaticGUI::createCircleMaskLayer(double w, double h, Point centre, double radius) {
  constexpr double DARKNESS = 0.6;
  const auto darkness =
      make<Pixels>(static_cast<std::int32_t>(w), static_cast<std::int32_t>(h), 0xFF000000);
  const auto disc = make<Drawing>();
  // The disc is drawn in its box's own space, where the centre lies at (radius, radius).
  disc->fill(0).circle({radius, radius}, radius);
  cutOut(darkness, disc, {centre.x - radius, centre.y - radius, 2 * radius, 2 * radius});
  auto layer = make<Bitmap>(darkness);
  // Dimming the layer instead of its pixels lets later cuts write full alpha and still match the
  // surrounding darkness.
  layer->setAlpha(DARKNESS);
  return layer;
}

void StaticGUI::createTriangleMaskLayer(const Ref<Bitmap>& res, const std::vector<Point>& points,
                                        const Rect& box) {
  const auto shape = make<Drawing>();
  drawPolygon(shape, points, box.width, 0);
  cutOut(res->pixels(), shape, box);
}

Ref<Container> StaticGUI::createTestButton(const Text& label, double w, double h,
                                           std::uint32_t textColor, std::uint32_t fillColor) {
  auto button = make<Container>();
  button->setHandCursor(true);
  button->setChildrenEnabled(false);
  drawRect(button->drawing(), {0, 0, w, h}, fillColor);
  const auto text =
      make<TextField>(label, TextFormat{.size = 20, .bold = true, .colour = textColor});
  text->moveTo((w - text->width()) / 2, (h - text->height()) / 2);
  button->add(text);
  return button;
}

}  // namespace bg
