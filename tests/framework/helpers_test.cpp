/*
 * Pins down the edge cases of small helpers for counters, texts and lists. The counter and text
 * tests run without a world, while number parsing and list arithmetic use the world fixture and
 * also check which input ends in an Error.
 */
#include "framework/collections/lists.h"
#include "framework/collections/small_dictionary.h"
#include "framework/texts.h"
#include "tests/support/world_test.h"

namespace bg {
namespace {

TEST(SmallDictionary, DropsACounterThatReachesZero) {
  SmallDictionary counts;
  EXPECT_EQ(counts.change(5, 1), 1);
  EXPECT_EQ(counts.change(5, 1), 2);
  // The new count of -1 is returned but not stored, because a plain counter drops a key that falls
  // to zero or below.
  EXPECT_EQ(counts.change(6, -1), -1);
  EXPECT_FALSE(counts.contains(6));
  EXPECT_EQ(counts.change(5, -3), -1);
  EXPECT_EQ(counts.size(), 0);

  // With true, negative counts are stored as well, and the key goes once its count is exactly
  // zero.
  SmallDictionary balances(true);
  EXPECT_EQ(balances.change(6, -1), -1);
  EXPECT_EQ(balances.getInt(6), -1);
  EXPECT_EQ(balances.change(6, 1), 0);
  EXPECT_FALSE(balances.contains(6));
}

TEST(Texts, AreTrimmedReplacedAndSplit) {
  EXPECT_EQ(StaticFunctions::trim(" \t a b\r\n"), "a b");
  EXPECT_EQ(StaticFunctions::trim(" "), "");
  EXPECT_EQ(StaticFunctions::trim(nullptr), nullptr);
  // Matches are taken from the left, and inserted text is not searched again, so replacing "a" by
  // "aa" comes to an end.
  EXPECT_EQ(StaticFunctions::replaceAll("aaa", "aa", "b"), "ba");
  EXPECT_EQ(StaticFunctions::replaceAll("a.a", "a", "aa"), "aa.aa");
  EXPECT_EQ(StaticFunctions::splitInTwo("a=b=c", "="), (std::pair<Text, Text>("a", "b=c")));
  EXPECT_EQ(StaticFunctions::splitInTwo("a=b=c", "=", true), (std::pair<Text, Text>("a=b", "c")));
  // The 2 is how many zeros are added, not the width of the result.
  EXPECT_EQ(StaticFunctions::prefixZeros("7", 2), "007");
  EXPECT_EQ(General::escapeHTML("<a & b>\n"), "&lt;a &amp; b&gt;<br/>");
}

class Helpers : public WorldTest {};

TEST_F(Helpers, ReadOnlyPlainIntegers) {
  EXPECT_EQ(General::string2Int("-2147483648"), INT32_MIN);
  for (const char* text : {"", "07", "+7", " 7", "7.0", "2147483648", "x"}) {
    EXPECT_THROW(General::string2Int(text), Error) << text;
  }
}

TEST_F(Helpers, SubtractAndCount) {
  // Each subtracted item removes one equal item, so one of the two 2s stays. An item without a
  // partner is an error, as below.
  EXPECT_EQ(Value(StaticFunctions::subtractArray<int>({1, 2, 2, 3}, {2, 3})),
            Value(List<int>{1, 2}));
  EXPECT_THROW(StaticFunctions::subtractArray<int>({1}, {1, 1}), Error);
  EXPECT_EQ(Value(StaticFunctions::sortAndCountOccurrences({"b", "a", "b"})),
            Value(List<Text>{"2 occurrences of: b", "1 occurrences of: a"}));
  // Repeats matter: both lists hold 1 and 2, but in different numbers.
  EXPECT_FALSE(General::arraySetsEqual<int>({1, 1, 2}, {1, 2, 2}));
}

}  // namespace
}  // namespace bg
