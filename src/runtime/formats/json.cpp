/*
 * Reads JSON into Value trees and writes them back. For reading, a Boost.JSON push parser calls a
 * Builder, which gathers pieces of text, keeps the open lists and dicts on a stack and puts each
 * finished value into the innermost one; the outermost value becomes the result. Broken surrogate
 * escapes are mended before the parser sees them. Writing is a recursion over the value's kind.
 */
#include "runtime/formats/json.h"

#include <boost/json/basic_parser_impl.hpp>
#include <boost/json/serialize.hpp>
#include <boost/system/error_code.hpp>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <vector>

namespace bg {

namespace {

using boost::system::error_code;
using Chars = boost::json::string_view;

/// Builds the value while the parser reads.
class Builder {
 public:
  // Boost's parser requires these four of its handler; they are wide open because the text's size
  // and the count of values set the bounds.
  static constexpr std::size_t max_object_size = SIZE_MAX;
  static constexpr std::size_t max_array_size = SIZE_MAX;
  static constexpr std::size_t max_key_size = SIZE_MAX;
  static constexpr std::size_t max_string_size = SIZE_MAX;

  explicit Builder(std::size_t most) : left_(most) {}

  Value result;

  bool on_document_begin(error_code&) { return true; }
  bool on_document_end(error_code&) { return true; }
  bool on_object_begin(error_code&) { return open({.dict = Dict::make()}); }
  bool on_object_end(std::size_t, error_code&) { return close(levels_.back().dict); }
  bool on_array_begin(error_code&) { return open({.list = List<Value>::make()}); }
  bool on_array_end(std::size_t, error_code&) { return close(levels_.back().list); }
  bool on_key_part(Chars part, std::size_t, error_code&) { return gather(part); }
  bool on_key(Chars last, std::size_t, error_code&) {
    gather(last);
    // Waits here until the key's value is complete; a nested container gets a level of its own and
    // leaves this key alone.
    levels_.back().key = takeText();
    return true;
  }
  bool on_string_part(Chars part, std::size_t, error_code&) { return gather(part); }
  bool on_string(Chars last, std::size_t, error_code&) {
    gather(last);
    return put(takeText());
  }
  bool on_number_part(Chars part, error_code&) { return gather(part); }
  bool on_int64(std::int64_t, Chars last, error_code&) { return putNumber(last); }
  bool on_uint64(std::uint64_t, Chars last, error_code&) { return putNumber(last); }
  bool on_double(double, Chars last, error_code&) { return putNumber(last); }
  bool on_bool(bool flag, error_code&) { return put(flag); }
  bool on_null(error_code&) { return put(nullptr); }
  bool on_comment_part(Chars, error_code&) { return true; }
  bool on_comment(Chars, error_code&) { return true; }

 private:
  // An open container: either the list or the dict is set, and put tells by the list which it is.
  // The key serves dicts only.
  struct Level {
    List<Value> list;
    Dict dict;
    Text key;
  };

  bool open(Level level) {
    levels_.push_back(std::move(level));
    return true;
  }
  // Takes the container by value, so that it outlives the level that pop_back destroys.
  bool close(Value whole) {
    levels_.pop_back();
    return put(std::move(whole));
  }
  bool put(Value value) {
    // A container counts when it closes, after its items: [1,2] uses up three, so with a count of
    // 2 the list itself throws.
    if (left_-- == 0) throw Error("JSON with so many values is too large");
    if (levels_.empty()) {
      result = std::move(value);
    } else if (Level& level = levels_.back(); level.list) {
      level.list.add(std::move(value));
    } else {
      level.dict.set(level.key, std::move(value));
    }
    return true;
  }
  /// The parser's own conversion can be off in the last digit.
  bool putNumber(Chars last) {
    gather(last);
    return put(parseNumber(std::exchange(gathered_, {})).value_or(0));
  }
  bool gather(Chars part) {
    gathered_.append(part.data(), part.size());
    return true;
  }
  Text takeText() { return validText(std::exchange(gathered_, {})); }

  std::size_t left_;
  std::vector<Level> levels_;
  std::string gathered_;
};

/// A name truncated to UTF-16 units can end in a lone surrogate, for which the parser would reject
/// the whole text.
std::string withoutHalfCharacters(std::string_view text) {
  std::string mended(text);
  const auto unitAt = [&](std::size_t at) -> unsigned {
    unsigned unit = 0;
    if (at + 6 > mended.size() || mended[at] != '\\' || mended[at + 1] != 'u') return 0;
    std::from_chars(&mended[at + 2], &mended[at + 6], unit, 16);
    return unit;
  };
  for (std::size_t at = 0; (at = mended.find('\\', at)) != std::string::npos;) {
    const unsigned half = unitAt(at) & 0xFC00;
    if (half == 0xD800 && (unitAt(at + 6) & 0xFC00) == 0xDC00) {
      at += 12;
    } else {
      // The substitute is as long as the escape, so error positions still fit the caller's text.
      if (half == 0xD800 || half == 0xDC00) mended.replace(at, 6, "\\uFFFD");
      // Passes the escaped character too, so that the second backslash of an escaped backslash
      // does not start an escape.
      at += 2;
    }
  }
  return mended;
}

[[noreturn]] void broken(std::string_view text, std::size_t place, const std::string& why) {
  const std::string_view before = text.substr(0, place);
  const auto line = 1 + std::count(before.begin(), before.end(), '\n');
  // Counted in bytes from 1. For place 4 in a text with a line break at index 1, this is 4 - 2 + 1
  // = 3; with no break before the place, npos + 1 wraps to 0.
  const std::size_t column = place - (before.rfind('\n') + 1) + 1;
  throw Error("Broken JSON in line " + std::to_string(line) + ", column " + std::to_string(column) +
              ": " + why);
}

void print(const Value& value, std::size_t depth, std::string& text) {
  // The root is at depth 0, so a value at depth 200 still prints. The check also stops a list that
  // contains itself.
  if (depth > JsonLimits().depth) throw Error("A value is nested too deeply for JSON");
  const auto printText = [&](const Text& words) {
    text += boost::json::serialize(Chars(words.data(), words.size()));
  };
  const char* joint = "";
  switch (value.kind()) {
    case Value::Kind::Null:
      text += "null";
      break;
    case Value::Kind::Flag:
      text += value.as<bool>() ? "true" : "false";
      break;
    case Value::Kind::Number: {
      const auto number = value.as<double>();
      // JSON has no NaN or infinity.
      text += std::isfinite(number) ? numberText(number) : "null";
      break;
    }
    case Value::Kind::Text:
      printText(value.as<Text>());
      break;
    case Value::Kind::List:
      text += '[';
      for (const Value& item : value.as<List<Value>>()) {
        text += std::exchange(joint, ",");
        print(item, depth + 1, text);
      }
      text += ']';
      break;
    case Value::Kind::Dict:
      text += '{';
      for (const auto& [key, item] : value.as<Dict>()) {
        text += std::exchange(joint, ",");
        printText(key);
        text += ':';
        print(item, depth + 1, text);
      }
      text += '}';
      break;
    default:
      throw Error("JSON has no form for a date, bytes, a message or another object");
  }
}

}  // namespace

Value parseJson(std::string_view text, const JsonLimits& limits) {
  if (text.size() > limits.size) {
    throw Error("JSON of " + std::to_string(text.size()) + " bytes is too large");
  }
  // An escape can only be a surrogate if its digits begin with a d; without such an escape, the
  // text is parsed in place. Otherwise it becomes a view of the mended copy, which has to outlive
  // the parse.
  const bool hasHalves = text.find("\\ud") != text.npos || text.find("\\uD") != text.npos;
  const std::string mended = hasHalves ? withoutHalfCharacters(text) : std::string();
  if (hasHalves) text = mended;

  boost::json::parse_options options;
  options.max_depth = limits.depth;
  options.allow_invalid_utf8 = true;
  boost::json::basic_parser<Builder> parser(options, limits.count);
  error_code failure;
  // The false says that no more text follows, so a value cut short is a failure. After a complete
  // value the parser stops without one, hence the check for a rest.
  const std::size_t read = parser.write_some(false, text.data(), text.size(), failure);
  if (failure) broken(text, read, failure.message());
  if (read < text.size()) broken(text, read, "text after its end");
  return parser.handler().result;
}

Text jsonText(const Value& value) {
  std::string text;
  print(value, 0, text);
  return text;
}

}  // namespace bg
