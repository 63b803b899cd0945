/*
 * Builds one history row as a single text field with emoticon pictures laid over it. The name and
 * the line are first turned into plain text in which each code becomes a run of spaces around a
 * letter. Once the field has wrapped that text, the letter's place tells where to put the picture,
 * and the letter itself is made transparent. The background is drawn last, because its height
 * depends on the wrapped text and the pictures.
 */
#include "match/chat/chat_line_imp.h"

#include "match/chat/emoticons_map.h"
#include "runtime/display/drawing.h"
#include "runtime/display/text/text_field.h"

#include <algorithm>

namespace bg {

namespace {

/// Stands in the text for an emoticon, whose picture is centred on the letter.
constexpr std::string_view GAP = "    M    ";
constexpr double EMOTICON_LEADING = 15;
constexpr double LINE_PADDING = 3;

/// The text keeps its own direction beside a name of the other one.
Text isolated(const Text& text) {
  return "\u2068" + text + "\u2069";
}

/// A line's text with a gap for each emoticon.
struct GappedText {
  struct Emoticon {
    std::size_t place;  // of the gap's letter
    Text picture;
  };

  void append(std::string_view rest) {
    const EmoticonsMap::Map& pictures = EmoticonsMap::getMap();
    while (!rest.empty()) {
      // Near the end, `substr` gives fewer than three characters, which match no code. In "a:-)b"
      // the "a" is copied alone, then ":-)" matches and is skipped whole.
      const auto found = pictures.find(rest.substr(0, EmoticonsMap::CODE_LENGTH));
      if (found != pictures.end()) {
        // The letter is the fifth character of the gap: with 10 units of text before it, its place
        // is 14.
        emoticons.push_back({text.size() + GAP.find('M'), found->second});
        text += GAP;
        rest.remove_prefix(EmoticonsMap::CODE_LENGTH);
        continue;
      }
      // Line breaks are dropped, not replaced by a space, so a sender can't add rows.
      if (rest.front() != '\n' && rest.front() != '\r') text += rest.front();
      rest.remove_prefix(1);
    }
  }

  Text text = "";
  std::vector<Emoticon> emoticons;
};

}  // namespace

ChatLineImp::ChatLineImp(const Text& userName, const Text& chatLine, double w,
                         std::uint32_t backgroundColor) {
  GappedText line;
  // The name goes through the same replacement, so `nameEnd` is taken afterwards and counts any
  // gaps in it.
  line.append(validText(userName));
  const std::size_t nameEnd = line.text.size();
  line.append("   " + isolated(validText(chatLine)));

  const auto field = make<TextField>(
      line.text, TextFormat{.font = ChatList::FONT,
                            .size = ChatList::FONT_SIZE,
                            .colour = 0,
                            .leftMargin = LINE_PADDING,
                            .rightMargin = ChatList::TRACK_WIDTH,
                            .leading = line.emoticons.empty() ? 0 : EMOTICON_LEADING});
  field->setWordWrap(true);
  field->setWidth(w);
  field->setFormat({.bold = true}, 0, nameEnd);
  const auto content = make<Container>();
  content->add(field);

  std::vector<Point> centres;
  for (const auto& emoticon : line.emoticons) {
    const Rect letter = field->characterBounds(emoticon.place);
    centres.push_back({letter.x + letter.width / 2, letter.y + letter.height / 2});
  }
  for (std::size_t i = 0; i < centres.size(); ++i) {
    const Ref<DisplayObject> picture = EmoticonsMap::newPicture(line.emoticons[i].picture);
    const double radius = picture->width() / 2;
    // Keeps the whole picture between the left edge and the scroll track: with w = 200 and a
    // picture 24 wide, the centre stays within 12 and 178.
    picture->moveTo(std::max(radius, std::min(centres[i].x, w - ChatList::TRACK_WIDTH - radius)),
                    centres[i].y);
    content->add(picture);
    field->setFormat({.alpha = 0}, line.emoticons[i].place, line.emoticons[i].place + 1);
  }

  const Rect box = content->bounds();
  // A picture may rise above the text and make `box.y` negative. With -5, the content moves down
  // by 8 and its top lands at 3.
  content->setY(LINE_PADDING - box.y);
  add(content);
  drawing()->fill(backgroundColor).rect({0, 0, w, box.height + 2 * LINE_PADDING});
}

}  // namespace bg
