/*
 * Checks that parsing and writing JSON are each other's inverse for valid text, and that broken,
 * oversized, too deep or unwritable input ends in an Error.
 */
#include "runtime/formats/json.h"

#include <gmock/gmock.h>

namespace bg {
namespace {

TEST(Json, ComesBackAsItWas) {
  for (const char* text : {
           R"({"b":[1,-0.5,1e+21,0.1,true,false,null],"a":{},"é\n\"\\":"🎲/"})",
           "[[],\"\"]",
           "5e-324",
           "12345678901234567000",
           "0.30000000000000004",
       }) {
    EXPECT_EQ(jsonText(parseJson(text)), text);
  }
  // JSON has neither NaN nor a negative zero, so these two do not come back as they were.
  EXPECT_EQ(jsonText(List<Value>{NAN, -0.0}), "[null,0]");
}

TEST(Json, ReplacesHalfCharacters) {
  EXPECT_EQ(parseJson(R"("\ud83c\udfb2 \\ud83c")"), "🎲 \\ud83c");
  // Halves that lack their partner, and a byte that is not UTF-8, each become one U+FFFD.
  EXPECT_EQ(parseJson("[\"cut \\uD83C\",\"\\udfb2\\ud83c!\",\"\xff\"]"),
            Value(List<Value>{"cut \uFFFD", "\uFFFD\uFFFD!", "\uFFFD"}));
}

TEST(Json, NamesThePlaceAndTheCauseOfAnError) {
  // 200 levels are allowed: the 201st bracket fails, while the substring used below, with 200
  // pairs, passes.
  const std::string deep = std::string(201, '[') + std::string(201, ']');
  struct Case {
    std::string text;
    const char* error;
  };
  for (const auto& [text, error] : {
           Case{"{\"a\":1,\n\"b\":x}", "Broken JSON in line 2, column 5: syntax error"},
           Case{"", "Broken JSON in line 1, column 1: incomplete JSON"},
           Case{"[1] 2", "Broken JSON in line 1, column 5: "},
           Case{deep, "Broken JSON in line 1, column 201: "},
       }) {
    try {
      parseJson(text);
      ADD_FAILURE() << text;
    } catch (const Error& caught) {
      EXPECT_THAT(caught.message(), testing::StartsWith(error));
    }
  }
  EXPECT_THROW(parseJson("[1, 2]", {.size = 5}), Error);
  // The list counts as a value too, so "[1, 2]" has three.
  EXPECT_THROW(parseJson("[1, 2]", {.count = 2}), Error);
  EXPECT_NO_THROW(parseJson("[1, 2]", {.count = 3}));
  EXPECT_NO_THROW(parseJson(deep.substr(1, 400)));

  Dict endless = Dict::make();
  endless.set("self", endless);
  EXPECT_THROW(jsonText(endless), Error);
  endless.remove("self");
  EXPECT_THROW(jsonText(Date{0}), Error);
}

}  // namespace
}  // namespace bg
