#pragma once

#include "runtime/display/render/picture_source.h"
#include "runtime/display/text/styled_text.h"
#include "runtime/display/text/text_field.h"

#include <algorithm>
#include <memory>
#include <optional>
#include <vector>

struct _PangoContext;
struct _PangoLayout;

namespace bg {

/// Everything that determines a text field's appearance.
struct TextLook {
  struct Range {
    std::size_t from = 0;
    std::size_t to = 0;
    TextFormat format;
  };

  Text text = "";
  TextFormat format;
  std::vector<Range> ranges;
  std::vector<StyledText::Link> links;
  TextFormat linkFormat;
  std::optional<TextField::Outline> outline;
  std::optional<TextField::Shadow> shadow;
  std::optional<std::uint32_t> background;
  std::optional<std::uint32_t> border;
  double width = 0;
  double height = 0;
  bool wrap = false;
  bool multiline = true;
  bool middle = false;
  std::optional<std::size_t> caret;  ///< while the field has the focus
  std::size_t anchor = 0;            ///< the selection runs from here to the caret
  bool caretShows = false;

  /// The selection; without the focus, the end of the text.
  StyledText::Range marked() const {
    const std::size_t end = caret.value_or(text.size());
    const std::size_t begin = caret ? anchor : end;
    return {std::min(begin, end), std::max(begin, end)};
  }
};

/// Lays a text field's text out, measures and draws it.
class TextLayout final : public PictureSource {
 public:
  const TextLook& look() const { return look_; }
  /// For changes that need a new layout, which is made lazily.
  TextLook& edit();
  /// For changes that do not move the letters.
  TextLook& decorate();
  void setBox(Point size);

  Point textSize() const;
  std::size_t lineCount() const;
  double baseline() const;
  bool overflows() const;
  bool breaksWord() const;
  Rect characterBounds(std::size_t place) const;
  std::optional<std::size_t> characterAt(Point point) const;
  /// The caret offset nearest to a point, and the next one to the right or left.
  std::size_t caretAt(Point point) const;
  std::size_t beside(std::size_t caret, bool right) const;

  Rect bounds() const override;
  Rect reach() const override;
  void draw(Canvas& canvas) const override;
  bool hits(Point point) const override { return bounds().contains(point); }

 private:
  struct Unref {
    void operator()(_PangoLayout* layout) const;
  };

  _PangoLayout* layout() const;
  _PangoLayout* newLayout(_PangoContext* fonts) const;
  /// The width between the margins.
  double room() const;
  /// The position of the layout's upper left corner in the box.
  Point origin() const;
  Rect caretBox() const;
  std::size_t behind(int index, int characters) const;
  void drawBehind(Canvas& canvas, Point place) const;

  TextLook look_;
  mutable std::unique_ptr<_PangoLayout, Unref> layout_;
};

}  // namespace bg
