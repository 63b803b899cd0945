/*
 * Checks replacement against the rules of JavaScript, and that bad patterns, unknown flags and
 * endless searches end in an Error.
 */
#include "runtime/formats/reg_exp.h"

#include "runtime/core/error.h"

#include <gtest/gtest.h>

namespace bg {
namespace {

TEST(RegExp, ReplacesAsJavaScriptDoes) {
  const struct {
    const char* pattern;
    const char* flags;
    const char* text;
    const char* replacement;
    const char* result;
  } cases[] = {
      {"bad", "gi", "Bad luck, BAD dice", "***", "*** luck, *** dice"},
      {"bad", "", "a bad bad day", "good", "a good bad day"},
      {"(b)(a)d", "g", "bad!", "[$2$1$&$$$3$1x$`|$']", "[abbad$$3bx|!]!"},
      {"x*", "g", "äbx", "-", "-ä-b--"},
      {"\\u00e4[^]", "g", "ä\nb", "", "b"},
      {"(a)|b", "g", "ab", "<$1>", "<a><>"},
  };
  for (const auto& each : cases) {
    EXPECT_EQ(RegExp(each.pattern, each.flags).replace(each.text, each.replacement), each.result)
        << each.pattern;
  }
}

TEST(RegExp, RefusesWhatIsWrongAndWhatTakesTooLong) {
  EXPECT_THROW(RegExp("(bad", "g"), Error);
  EXPECT_THROW(RegExp("bad", "q"), Error);
  // Backtracking could split the 50 letters in about 2^50 ways before giving up, so the search has
  // to stop itself.
  EXPECT_THROW(RegExp("(a+)+$", "").replace(std::string(50, 'a') + "b", ""), Error);
}

}  // namespace
}  // namespace bg
