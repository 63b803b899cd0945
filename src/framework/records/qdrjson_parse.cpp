/*
 * Reads the relaxed JSON of QDRJSON by recursive descent, with one character of lookahead. value()
 * skips blanks and comments, then chooses a reader by the current character; lists and objects
 * call value() again for their content. Each reader starts with its first character current and
 * leaves the character after its last one current, and the callers rely on that. Errors go through
 * fail(), which throws with the position, so no partial result is returned.
 */
#include "framework/errors/assertions.h"
#include "framework/records/qdrjson.h"

#include <algorithm>
#include <cmath>
#include <string>
#include <utility>
#include <vector>

namespace bg {

namespace {

constexpr std::string_view HELP =
    "The string should be in a format that is a legal Ketrish3 literal (including Boolean, String, "
    "Array, int, or Object). For example, the following are legal strings:\n"
    R"('I\'m a legal, string!\n')"
    "\n"
    R"(['an','array',42, null, true, false, -42, 'unicode=\u05D0'])"
    "\n"
    "{ an : 'object field', 'foo bar' : 'other field' }\n";

// Holds the state of one parse. After the first next(), ch_ is the character at at_ - 1, or END
// past the last one.
class Parser {
 public:
  explicit Parser(std::string_view text) : text_(text) {}

  Value parse() {
    Value result = value();
    white();
    // Reading END moves at_ one past the length, so a fully read "42" leaves at_ at 3. A smaller
    // value means that text is left over.
    if (at_ != text_.size() + 1) {
      fail("Could not parse the entire string, string length=" + std::to_string(unitCount(text_)) +
           " and the parsing reached position=" + std::to_string(position()));
    }
    return result;
  }

 private:
  static constexpr int END = -1;

  int next() {
    ch_ = at_ < text_.size() ? static_cast<unsigned char>(text_[at_]) : END;
    ++at_;
    return ch_;
  }
  void moveTo(std::size_t place) {
    at_ = place;
    next();
  }
  /// The current position in UTF-16 units; it may lie beyond the end.
  std::size_t position() const {
    const std::size_t place = at_ - 1;
    const std::size_t inside = std::min(place, text_.size());
    return unitCount(text_.substr(0, inside)) + place - inside;
  }

  void white() {
    // END is -1 and would pass the blank test below, so it must be excluded here or the loop would
    // not stop.
    while (ch_ != END) {
      if (ch_ <= ' ') {
        next();
      } else if (ch_ == '/') {
        comment();
      } else {
        return;
      }
    }
  }

  void comment() {
    next();
    if (ch_ == '/') {
      while (ch_ != '\n' && ch_ != '\r' && ch_ != END) next();
    } else if (ch_ == '*') {
      moveTo(find("*/", "Unterminated comment") + 2);
    } else {
      fail("Syntax error");
    }
  }

  /// The position of the next required delimiter.
  std::size_t find(std::string_view mark, const char* failure) {
    const std::size_t place = text_.find(mark, at_);
    if (place != text_.npos) return place;
    // Moves to the end first, so that the error reports the end of the text as its position.
    moveTo(text_.size());
    fail(failure);
  }

  Value value() {
    white();
    // Every value counts as a level, scalars too: a number inside 199 lists is accepted, inside
    // 200 it is refused. The limit bounds the recursion.
    if (depth_ == QDRJSON::MAX_DEPTH) fail("Nested too deeply");
    ++depth_;
    Value result = valueHere();
    --depth_;
    return result;
  }

  Value valueHere() {
    if (ch_ == '{') return object();
    if (ch_ == '[') return list();
    if (ch_ == '"' || ch_ == '\'') return quoted();
    if (ch_ == '-' || isDigit()) return number();
    return word();
  }

  bool isDigit() const { return ch_ >= '0' && ch_ <= '9'; }

  Value word() {
    const std::size_t start = at_ - 1;
    const auto begins = [&](std::string_view word) {
      // The start may lie at or past the end of the text, where substr() could throw, so that is
      // tested first.
      if (start >= text_.size() || !text_.substr(start).starts_with(word)) return false;
      moveTo(start + word.size());
      return true;
    };
    if (begins("true")) return true;
    if (begins("false")) return false;
    if (begins("null")) return {};
    return bare();
  }

  // Reads a key. It bypasses word() and number(), so an unquoted true or 42 used as a key stays a
  // text.
  Text text() { return ch_ == '"' || ch_ == '\'' ? quoted() : bare(); }

  Text quoted() {
    const int quote = ch_;
    std::string result;
    std::u16string units;  // escapes that may form a surrogate pair
    while (next() != END) {
      const bool escapes = ch_ == '\\';
      // next() consumes the character after the backslash, so an escaped quote does not end the
      // string. unicode() leaves its last character current, and the loop then moves on.
      if (escapes && next() == 'u') {
        unicode(units);
        continue;
      }
      if (!units.empty()) result += fromUnits(std::exchange(units, {}));
      if (!escapes && ch_ == quote) {
        next();
        return result;
      }
      result += escapes ? unescaped() : static_cast<char>(ch_);
    }
    fail("Bad string");
  }

  void unicode(std::u16string& units) {
    // Built digit by digit: 05D0 goes through 0, 5, 93 and 1488. A character that is no hex digit
    // ends the escape without adding a unit.
    unsigned unit = 0;
    for (int i = 0; i < 4; ++i) {
      const int digit = next();
      // Setting this bit turns an ASCII capital into its small letter, so A to F and a to f share
      // one branch.
      const int lower = digit | 0x20;
      if (isDigit()) {
        unit = unit * 16 + static_cast<unsigned>(digit - '0');
      } else if (lower >= 'a' && lower <= 'f') {
        unit = unit * 16 + static_cast<unsigned>(lower - 'a' + 10);
      } else {
        while (at_ < text_.size() && (text_[at_] & 0xC0) == 0x80) next();  // its further bytes
        return;
      }
    }
    units.push_back(static_cast<char16_t>(unit));
  }

  char unescaped() const {
    constexpr std::string_view MARKS = "bfnrt";
    const std::size_t place = ch_ == END ? MARKS.npos : MARKS.find(static_cast<char>(ch_));
    // Characters without a special meaning stand for themselves, such as an escaped quote or
    // slash.
    return place == MARKS.npos ? static_cast<char>(ch_) : "\b\f\n\r\t"[place];
  }

  Text bare() {
    constexpr std::string_view DELIMITERS = ",\"'[]{}: \b\f\n\r\t";
    const std::size_t start = std::min(at_ - 1, text_.size());
    if (ch_ == END) next();
    while (ch_ != END && DELIMITERS.find(static_cast<char>(ch_)) == DELIMITERS.npos) next();
    const std::size_t end = std::min(at_ - 1, text_.size());
    // Also reached for empty input and for a trailing comma: in [1,] the value after the comma
    // starts at the bracket, a delimiter, so the word is empty.
    if (end == start) fail("Bad string: a string without \"...\" must be only alpha-numeric");
    return text_.substr(start, end - start);
  }

  Value number() {
    const std::size_t start = at_ - 1;
    const auto digits = [this] {
      while (isDigit()) next();
    };
    if (ch_ == '-') next();
    digits();
    if (ch_ == '.') {
      next();
      digits();
    }
    if (ch_ == 'e' || ch_ == 'E') {
      next();
      if (ch_ == '+' || ch_ == '-') next();
      digits();
    }
    // The scan only finds where the number ends; parseNumber() judges it. In "-4.5e3," the comma
    // is current with at_ at 7, so six characters are taken.
    const auto number = parseNumber(text_.substr(start, at_ - 1 - start));
    if (!number || !std::isfinite(*number)) fail("Bad number");
    return *number;
  }

  Value list() {
    std::vector<Value> values;
    next();
    white();
    bool more = ch_ != ']';
    while (more) {
      values.push_back(value());
      // endsWith() has consumed a comma when it returns false, so another value must follow.
      more = !endsWith(']', "Bad array");
    }
    next();
    return List<Value>(std::move(values));
  }

  Value object() {
    Dict values = Dict::make();
    next();
    white();
    if (ch_ == '$') {
      // at_ is already past the opening dollar sign, so the name starts there and runs up to the
      // next one.
      const std::size_t start = at_;
      const std::size_t end = find("$", "Bad object");
      values.set("__CLASS_NAME__", text_.substr(start, end - start));
      moveTo(end + 1);
      white();
    }
    bool more = ch_ != '}';
    while (more) {
      // Needed because text() does not skip blanks itself, unlike value().
      white();
      const Text key = text();
      white();
      if (ch_ != ':') fail("Bad object");
      next();
      values.set(key, value());
      more = !endsWith('}', "Bad object");
    }
    next();
    return values;
  }

  /// Whether a list or object ends here; otherwise consumes the comma.
  bool endsWith(char end, const char* failure) {
    white();
    if (ch_ == end) return true;
    if (ch_ != ',') fail(failure);
    next();
    return false;
  }

  [[noreturn]] void fail(const std::string& detail) const {
    // Replies may hold secrets, so an error quotes only their beginning.
    constexpr std::size_t QUOTED = 200;
    // Converted to UTF-16 because position() counts in those units; byte offsets would pick the
    // wrong character after non-ASCII text. At the end of the text no character is shown.
    const std::u16string all = toUnits(text_);
    const std::size_t place = position();
    const auto quote = [&](std::size_t size) {
      return "'" + fromUnits(all.substr(0, std::min(size, QUOTED))) + "'\n";
    };
    StaticFunctions::throwError(
        "Error converting a string to a vexel object: " + detail +
        "\nError in position=" + std::to_string(place) + " containing character=' " +
        fromUnits(place < all.size() ? all.substr(place, 1) : std::u16string()) +
        " '\nThe entire string:\n" + quote(all.size()) + "The successfully parsed string:\n" +
        quote(place) + std::string(HELP));
  }

  std::string_view text_;
  std::size_t at_ = 0;
  // Starts as a blank so that the first white() loads the first real character.
  int ch_ = ' ';
  int depth_ = 0;
};

}  // namespace

Value QDRJSON::parse(std::string_view text) {
  return Parser(text).parse();
}

}  // namespace bg
