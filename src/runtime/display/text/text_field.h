#pragma once

#include "runtime/display/display_object.h"
#include "runtime/display/text/text_format.h"

#include <cstddef>
#include <cstdint>
#include <memory>
#include <optional>

namespace bg {

class KeyEvent;
class PointerEvent;
class TextLayout;

/// A text in a box, whose upper left corner is the field's 0,0. Width and height are the box's:
/// setting them does not scale. Positions in the text are byte offsets into text().
class TextField : public DisplayObject {
 public:
  enum class AutoSize { None, Left, Center, Right };
  struct Outline {
    double width = 0;
    std::uint32_t colour = 0;
  };
  struct Shadow {
    Point shift;
    std::uint32_t colour = 0;
    double alpha = 1;
  };

  explicit TextField(const Text& text = "", const TextFormat& format = {});
  ~TextField() override;

  /// Setting a text drops the formats of ranges.
  const Text& text() const;
  void setText(const Text& text);
  void append(const Text& text);
  /// Sets a text with `<b>`, `<br>` and `<a href="event:name">`; text() returns it without markup.
  void setStyledText(const Text& marked);
  /// The format of links; by default that of the text.
  void setLinkFormat(const TextFormat& format);

  /// The default format, which also applies to later texts. Formats of ranges and links override
  /// it.
  const TextFormat& format() const;
  void setFormat(const TextFormat& format);
  void setFormat(const TextFormat& format, std::size_t from, std::size_t to);
  void setOutline(const std::optional<Outline>& outline);
  void setShadow(const std::optional<Shadow>& shadow);
  void setBackground(std::optional<std::uint32_t> colour);
  void setBorder(std::optional<std::uint32_t> colour);

  /// The box follows the text until a width or height is set.
  void setWidth(double width) override;
  void setHeight(double height) override;
  /// Makes the box follow the text again, anchored at this edge or the middle. A wrapping field
  /// keeps its width. None keeps the current size.
  void setAutoSize(AutoSize autoSize);
  void setWordWrap(bool wrap);
  /// Whether line breaks in the text start new lines (the default).
  void setMultiline(bool multiline);
  /// Centres the lines vertically in the box.
  void setMiddle(bool middle);

  double textWidth() const;
  double textHeight() const;
  std::size_t lineCount() const;
  /// The distance from the top of the box to the first baseline.
  double baseline() const;
  /// Whether the text is wider than the box; never for one that wraps.
  bool overflows() const;
  /// Whether a line ends within a word, because the word is wider than the box.
  bool breaksWord() const;
  /// The box of the character at that offset.
  Rect characterBounds(std::size_t place) const;
  /// The offset of the character under a point, if any.
  std::optional<std::size_t> characterAt(Point local) const;

  /// An editable field takes the focus when tapped, and then receives typed text. It can also be
  /// tapped a little above and below its box, since its frame is drawn around that.
  bool editable() const { return editable_; }
  void setEditable(bool editable);
  /// In characters; 0 for any length.
  void setMaxLength(std::size_t characters) { maxLength_ = characters; }
  /// Inserts at the caret, as typing does.
  void type(const Text& typed);
  std::size_t caret() const;
  void setCaret(std::size_t place) { mark(place, place); }

  /// Lets the player select text. In a read-only field the selection is copied at once, since a
  /// phone has no copy key.
  bool selectable() const { return editable_ || selectable_; }
  void setSelectable(bool selectable);
  void mark(std::size_t from, std::size_t to);
  Text marked() const;

  const PictureSource* source() const override;

 protected:
  bool covers(Point point) const override;

 private:
  void refit();
  void followPlayer();
  void markWord(std::size_t place);
  void write(const Text& typed);
  void erase(std::size_t place);
  void pressed(const PointerEvent& event);
  void dragged(const PointerEvent& event);
  void released();
  void clicked(const PointerEvent& event);
  void keyPressed(const KeyEvent& event);
  void shortcut(std::int32_t letter);
  void focusGained();
  void focusLost();

  Ref<TextLayout> layout_;
  AutoSize autoSize_ = AutoSize::Left;
  bool ownWidth_ = false;
  bool ownHeight_ = false;
  bool editable_ = false;
  bool selectable_ = false;
  std::size_t maxLength_ = 0;
};

}  // namespace bg
