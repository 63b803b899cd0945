/*
 * Tests a relaxed JSON dialect in both directions. The writer turns any tested value into text,
 * including typed objects marked with their class name between dollar signs, and has a variant for
 * logs that masks secrets. The reader accepts the writer's output plus comments, unquoted words
 * and single quotes, and explains failures with a position. Both sides share a nesting limit of
 * 200 levels, so whatever the reader accepts at that depth can be written again.
 */
#include "framework/records/qdrjson.h"

#include "runtime/data/enumeration.h"
#include "runtime/data/record.h"
#include "tests/support/error_of.h"
#include "tests/support/world_test.h"

#include <gmock/gmock.h>

namespace bg {
namespace {

using ::testing::HasSubstr;
using ::testing::Not;

ENUMERATION(EnumSide, Left, Right)

struct Seat {
  std::int32_t id = 0;
  Text play_password;
  EnumSide side;
  Value more;
  Text __hidden;
};
FIELDS(Seat, id, play_password, side, more, __hidden)

class TextForm : public WorldTest {};

// Supplies its own text, or throws while it has none, to test both outcomes of printing an object.
class Standing : public Object, public Printable {
 public:
  Text toString() const override {
    if (text.isNull()) throw Error("gone", 7);
    return text;
  }
  Text text;
};

std::string parseError(const std::string& text) {
  return errorOf([&] { QDRJSON::parse(text); });
}

TEST_F(TextForm, PrintsEveryKindOfValue) {
  const auto standing = make<Standing>();
  standing->text = "Lobby(3)";
  // Keys come out in character order, not in order of insertion or by number: "B" precedes "a",
  // and "10" precedes "9". An object's own text is printed without quotes, and the __hidden field
  // is left out.
  const std::pair<Value, const char*> cases[] = {
      {nullptr, "null"},
      {List<Value>{1, "a", true, nullptr, -2.5}, R"([1,"a",true,null,-2.5])"},
      {Dict{{"b", 2}, {"a", "x"}, {"B", Dict::make()}}, R"({"B":{} , "a":"x" , "b":2})"},
      {Dict{{"9", 1}, {"10", List<Value>::make()}}, R"({"10":[] , "9":1})"},
      {"He said \"hi\" \\", R"("He said \"hi\" \\")"},
      {"\x01\x1b\b\f / \u05D0\n\t", "\"\\u0001\\u001b\\b\\f / \u05D0\n\t\""},
      {Date{1000}, R"({ $Date$ "millis":1000})"},
      {Bytes{1, 255}, R"({ $ByteArray$ "arr":[1,255]})"},
      {EnumSide(EnumSide::Right), R"({ $EnumSide$ "name":"Right"})"},
      {Seat{.id = 3, .play_password = "pw", .more = Date{0}},
       R"({ $Seat$ "id":3 , "more":{ $Date$ "millis":0} , "play_password":"pw" , "side":null})"},
      {standing, "Lobby(3)"},
  };
  for (const auto& [value, text] : cases) EXPECT_EQ(QDRJSON::stringify(value), text);
  // By default line breaks and tabs stay as they are, which the case with \x01 above relies on;
  // with both settings off they are written as escapes.
  QDRJSON::settings->KEEP_NEWLINES = QDRJSON::settings->KEEP_TABS = false;
  EXPECT_EQ(QDRJSON::stringify("\n\r\t"), R"("\n\r\t")");
}

TEST_F(TextForm, AlwaysProducesAText) {
  // The object has no text yet, so its toString() throws. The error becomes part of the output, so
  // printing a broken object does not fail the caller.
  const Value failing = make<Standing>();
  EXPECT_EQ(QDRJSON::stringify(List<Value>{failing}),
            "[ERROR in toString() method of Standing err=Error message=gone errorID=7 "
            "stacktraces=null]");
  List<Value> endless = List<Value>::make();
  // The list now contains itself, and only the depth limit ends the printing.
  endless.add(endless);
  EXPECT_EQ(QDRJSON::stringify(endless), std::string(200, '[') + "..." + std::string(200, ']'));
  // Undoes the cycle, so that the list no longer holds itself.
  endless.edit().clear();
}

TEST_F(TextForm, HidesSecretsFromLogsAlone) {
  const Seat seat{.play_password = "pw", .more = Dict{{"token", "abc"}, {"tokens", 5}}};
  const std::string shown = QDRJSON::logText(seat);
  // Secrets are found by the whole key at any tested depth: token is masked inside more, but
  // tokens is not.
  EXPECT_THAT(shown, HasSubstr(R"("more":{"token":*** , "tokens":5} , "play_password":***)"));
  EXPECT_THAT(QDRJSON::stringify(seat), HasSubstr(R"("play_password":"pw")"));
}

TEST_F(TextForm, ReadsItsOwnTextsAndRelaxedJson) {
  // Words that merely resemble something else stay texts, such as "nul", "+5" and ".5", whereas
  // "-.5" and "007" are read as numbers. An unreadable escape does not fail the parse: the one
  // ending in é takes that whole character with it and leaves "x". Two surrogate escapes join into
  // one character.
  const std::pair<const char*, Value> cases[] = {
      {"// note\n[1, 'two', three]", List<Value>{1, "two", "three"}},
      {"{a:1, 'b c':true /* x */ }", Dict{{"a", 1}, {"b c", true}}},
      {"{ $Stake$ stakeElements:[] }",
       Dict{{"__CLASS_NAME__", "Stake"}, {"stakeElements", List<Value>::make()}}},
      {"tomato", "tomato"},
      {"nul", "nul"},
      {"+5", "+5"},
      {".5", ".5"},
      {"1.", 1},
      {"-.5", -0.5},
      {"1.e5", 100000},
      {"007", 7},
      {"1.5E+3", 1500},
      {R"("\u05D0\z\u00zz\n")", "\u05D0zz\n"},
      {R"("\ud83d\ude00!")", "\U0001F600!"},
      {R"("\u00éx")", "x"},
      {" null ", nullptr},
      {"[]", List<Value>::make()},
      {"{}", Dict::make()},
  };
  for (const auto& [text, value] : cases) EXPECT_EQ(QDRJSON::parse(text), value) << text;

  const Value tree = Dict{{"a\"\n\\", List<Value>{1e300, -0.1, "\x7f\u2028", false, Dict::make()}}};
  // The round trip covers quotes, backslashes and line breaks in a key, and numbers that need
  // their full precision.
  EXPECT_EQ(QDRJSON::parse(QDRJSON::stringify(tree)), tree);
}

TEST_F(TextForm, SaysWhereATextBreaks) {
  const std::string bare = "Bad string: a string without \"...\" must be only alpha-numeric";
  // Positions count characters, not bytes: the unclosed text with the Hebrew letter ends at 4,
  // though that letter takes two bytes in UTF-8. "1e400" is well formed but too large for a
  // double. In "[1,]" the comma demands a value, so the complaint is about a bare string at the
  // bracket.
  const std::tuple<std::string, std::string, int> cases[] = {
      {"trueish",
       "Could not parse the entire string, string length=7 and the parsing reached position=4", 4},
      {"-", "Bad number", 1},
      {"1e", "Bad number", 2},
      {"-e5", "Bad number", 3},
      {"1e400", "Bad number", 5},
      {"[1,]", bare, 3},
      {"[1 2]", "Bad array", 3},
      {"{a 1}", "Bad object", 3},
      {"{ $Stake", "Bad object", 8},
      {"'\u05D0bc", "Bad string", 4},
      {"/* x", "Unterminated comment", 4},
      {"/x", "Syntax error", 1},
      {"", bare, 1},
  };
  for (const auto& [text, detail, position] : cases) {
    EXPECT_THAT(parseError(text), HasSubstr("vexel object: " + detail + "\nError in position=" +
                                            std::to_string(position) + " containing"))
        << text;
  }
  EXPECT_THAT(parseError("[1;"), HasSubstr("character=' ; '\nThe entire string:\n'[1;'\n"));
}

TEST_F(TextForm, RefusesDeepTextsAndQuotesLittleOfLongOnes) {
  const std::string fits = std::string(200, '[') + std::string(200, ']');
  EXPECT_EQ(QDRJSON::stringify(QDRJSON::parse(fits)), fits);
  // One more pair of brackets makes 201 levels, the first depth that is refused.
  EXPECT_THAT(parseError("[" + fits + "]"), HasSubstr("Nested too deeply"));
  std::string objects;
  // Without the limit, 100000 open objects would need as many nested levels before the missing end
  // was noticed.
  for (int i = 0; i < 100000; ++i) objects += "{'a':";
  EXPECT_THAT(parseError(objects), HasSubstr("Nested too deeply"));
  // The closing brace is missing, so parsing fails right behind the secret; the message still must
  // not quote it.
  const std::string error = parseError("{'filler':'" + std::string(200, 'x') + "', 'key':'s3cret'");
  EXPECT_THAT(error, HasSubstr("Bad object"));
  EXPECT_THAT(error, Not(HasSubstr("s3cret")));
}

}  // namespace
}  // namespace bg
