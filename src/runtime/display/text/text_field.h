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

/// A text in a box, whose upper left corner is the field's point 0,0. Width and height are those of
/// the box: setting them scales nothing. Places in the text are byte offsets into text().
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
  /// Sets a text with `<b>`, `<br>` and `<a href="event:name">`; text() has it without the marks.
  void setStyledText(const Text& marked);
  /// How links look; unless told otherwise, like the rest.
  void setLinkFormat(const TextFormat& format);

  /// What the whole text looks like, now and after it is set anew. What a range or the links were
  /// given stays.
  const TextFormat& format() const;
  void setFormat(const TextFormat& format);
  void setFormat(const TextFormat& format, std::size_t from, std::size_t to);
  void setOutline(const std::optional<Outline>& outline);
  void setShadow(const std::optional<Shadow>& shadow);
  void setBackground(std::optional<std::uint32_t> colour);
  void setBorder(std::optional<std::uint32_t> colour);

  /// Until it is given a width or a height, the box follows the text.
  void setWidth(double width) override;
  void setHeight(double height) override;
  /// Lets the box follow the text again: this edge, or the middle, stays where it is. A field that
  /// wraps keeps its width. With None it keeps the size that it has now.
  void setAutoSize(AutoSize autoSize);
  void setWordWrap(bool wrap);
  /// Whether a line break in the text begins a new line, which it does unless told otherwise.
  void setMultiline(bool multiline);
  /// Lets the lines stand in the middle of the box's height.
  void setMiddle(bool middle);

  double textWidth() const;
  double textHeight() const;
  std::size_t lineCount() const;
  /// From the top of the box to the line that the first letters stand on.
  double baseline() const;
  /// Whether the text is wider than the box; never for one that wraps.
  bool overflows() const;
  /// The box of the character at that place.
  Rect characterBounds(std::size_t place) const;
  /// The place of the character under a point; nothing beside the text.
  std::optional<std::size_t> characterAt(Point local) const;

  /// An input field: it takes the focus when it is tapped, and what the keyboard then writes.
  bool editable() const { return editable_; }
  void setEditable(bool editable);
  /// In characters; 0 for any length.
  void setMaxLength(std::size_t characters) { maxLength_ = characters; }
  /// Writes at the caret, as the player does.
  void type(const Text& typed);
  std::size_t caret() const;
  void setCaret(std::size_t place) { mark(place, place); }

  /// Lets the player mark a part of the text. What is marked in a field that is no input field is
  /// copied at once, since a phone has no keys to do it.
  bool selectable() const { return editable_ || selectable_; }
  void setSelectable(bool selectable);
  void mark(std::size_t from, std::size_t to);
  Text marked() const;

  const PictureSource* source() const override;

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
