/*
 * Checks the dynamic values and the text and number helpers beneath them. The macros give plain
 * structs a table of fields, through which a Record can be read, written, compared and delivered
 * without knowing the struct. Lists are handles that copies share, while a record is copied when
 * it goes into a value. Numbers and texts are held to fixed rules for printing, reading, wrapping
 * and sorting, with the border cases listed in tables.
 */
#include "runtime/data/value.h"

#include "runtime/data/enumeration.h"
#include "runtime/data/handles.h"
#include "runtime/data/record.h"

#include <gtest/gtest.h>

#include <limits>

namespace bg {
namespace {

ENUMERATION(EnumMood, Calm, Angry)

struct Entry {
  Value key;
  std::int32_t count = 0;
  Text note;
  EnumMood mood;
  List<std::int32_t> users;
};
FIELDS(Entry, key, count, note, mood, users)

struct Batch {
  List<Entry> entries;
  Record first;
};
FIELDS(Batch, entries, first)

struct OwnEntry : Entry {};
// Uses the field table of Entry but remains a type of its own, so equal content does not make the
// two equal.
FIELDS_OF(OwnEntry, Entry)

struct Nothing {};
FIELDS(Nothing)

struct Receiver {
  void got_entry(const Entry& entry) { count += entry.count; }
  void got_nothing(const Nothing&) { ++count; }
  int count = 0;
};
HANDLES(Receiver, got_entry, got_nothing)

TEST(Value, EqualsByContent) {
  const Value one = Dict{{"a", 1}, {"b", List<Value>{1, "x", nullptr}}};
  // The order of keys, 1 against 1.0, and nullptr against an empty Value make no difference.
  const Value other = Dict{{"b", List<Value>{1.0, "x", Value()}}, {"a", 1.0}};
  EXPECT_EQ(one, other);
  EXPECT_NE(one, Value(Dict{{"a", 1}}));
  // An empty text is a value and differs from a null text.
  EXPECT_NE(Value(""), Value(Text()));
  EXPECT_NE(Value(1), Value("1"));
  EXPECT_NE(Value(std::numeric_limits<double>::quiet_NaN()),
            Value(std::numeric_limits<double>::quiet_NaN()));
  EXPECT_EQ(one["b"][1].as<Text>(), "x");
  // A list asked for a text key gives null, and null can be indexed further, so a long path needs
  // no checks in between.
  EXPECT_TRUE(one["b"]["c"][7].isNull());
  EXPECT_THROW(one["a"].as<Text>(), Error);
}

TEST(Dict, KeepsItsOrderWhenItGrowsAndShrinks) {
  Dict dict = Dict::make();
  for (int i = 0; i < 100; ++i) dict.set(std::to_string(i), i);
  for (int i = 0; i < 100; i += 2) EXPECT_TRUE(dict.remove(std::to_string(i)));
  // Writing to a present key keeps its place: of the odd keys that remain, "3" is the second,
  // after "1".
  dict.set("3", "three");
  ASSERT_EQ(dict.size(), 50u);
  EXPECT_EQ(dict.begin()[1].second, Value("three"));
  EXPECT_EQ(dict["99"], Value(99));
  EXPECT_FALSE(dict.has("98"));
}

TEST(Record, IsReadAndWrittenThroughItsTable) {
  Entry entry{.key = "k", .count = 3, .mood = EnumMood::Angry, .users = {1, 2}};
  const Record record = entry;
  const RecordType& type = record.type();
  EXPECT_EQ(type.name, "Entry");
  ASSERT_EQ(type.fields().size(), 5u);
  EXPECT_EQ(type.fields()[3].get(record.data()), Value(EnumMood(EnumMood::Angry)));
  // 4294967297 is 2^32 + 1, which wraps to 1 in the 32-bit field.
  type.find("count")->set(record.data(), 4294967297.0);
  EXPECT_EQ(record.as<Entry>().count, 1);
  EXPECT_EQ(entry.count, 3) << "a record is copied into the value";
  EXPECT_THROW(type.find("users")->set(record.data(), "no list"), Error);

  const Value batch = Batch{.entries = {entry}, .first = entry};
  EXPECT_EQ(batch, Value(Batch{.entries = {entry}, .first = entry}));
  // The batch holds copies of the entry, but their users are handles to this same list, so the
  // third user shows up there too.
  entry.users.add(3);
  EXPECT_EQ(batch.as<Batch>().entries[0].users.size(), 3u) << "lists are shared";
  EXPECT_NE(Value(OwnEntry{entry}), Value(entry));
  EXPECT_EQ(Record(OwnEntry{entry}).type().fields().size(), 5u);
}

TEST(Record, IsDeliveredToTheMemberThatTakesIt) {
  Receiver receiver;
  EXPECT_TRUE(deliver(receiver, Entry{.count = 5}));
  EXPECT_TRUE(deliver(receiver, Nothing{}));
  // Receiver has no member for a Batch, so nothing is called and the count stays at 5 + 1 = 6.
  EXPECT_FALSE(deliver(receiver, Batch{}));
  EXPECT_EQ(receiver.count, 6);
}

TEST(Enumeration, KnowsItsMembers) {
  EXPECT_EQ(EnumMood::byName("Angry"), EnumMood::Angry);
  EXPECT_EQ(EnumMood(EnumMood::Angry).name(), "Angry");
  EXPECT_TRUE(EnumMood::byName("Nope").isNull());
  // The two members are at 0 and 1; an index past them gives null instead of an error, as an
  // unknown name does.
  EXPECT_TRUE(EnumMood::at(2).isNull());
}

TEST(Number, PrintsItsShortestForm) {
  // The exponent form begins at 1e21, while 1e20 is still written out; among the small numbers
  // 0.000001 is plain and 1.5e-7 is not. Minus zero loses its sign, and 0.1 + 0.2 keeps the 17
  // digits needed to read back the same double.
  const std::pair<double, const char*> cases[] = {{5, "5"},
                                                  {-42, "-42"},
                                                  {0.5, "0.5"},
                                                  {0.1 + 0.2, "0.30000000000000004"},
                                                  {-0.0, "0"},
                                                  {1e21, "1e+21"},
                                                  {1e20, "100000000000000000000"},
                                                  {1.5e-7, "1.5e-7"},
                                                  {0.000001, "0.000001"},
                                                  {123456.789, "123456.789"},
                                                  {1.25e300, "1.25e+300"}};
  for (const auto& [number, text] : cases) EXPECT_EQ(numberText(number), text);
}

TEST(Number, ReadsDecimalsOnly) {
  const std::pair<const char*, double> cases[] = {
      {"0.3", 0.3},
      {"-.5", -0.5},
      {"+7.", 7},
      {"1.5E+3", 1500},
      {"12345678901234567890", 12345678901234567890.0},
      {"0.30000000000000004", 0.1 + 0.2},
      {"-1e999", -std::numeric_limits<double>::infinity()}};
  for (const auto& [text, number] : cases) EXPECT_EQ(parseNumber(text), number) << text;
  // The whole text must be a number: blanks around it, a bare sign or point and an exponent
  // without digits are refused. A number too large to hold is accepted and becomes infinite.
  for (const char* text :
       {"", "-", ".", "1e", "1e+", "1..2", "--1", " 1", "1 ", "0x1", "inf", "nan"}) {
    EXPECT_EQ(parseNumber(text), std::nullopt) << text;
  }
}

TEST(Number, WrapsInto32Bits) {
  // The fraction is cut off toward zero, then the rest is taken modulo 2^32 and read as signed, so
  // 2^31 becomes the lowest int. The double nearest to 1e300 is a multiple of 2^32, which leaves
  // 0.
  const std::pair<double, std::int32_t> cases[] = {{3.7, 3},
                                                   {-3.7, -3},
                                                   {4294967297.0, 1},
                                                   {2147483648.0, -2147483647 - 1},
                                                   {std::numeric_limits<double>::quiet_NaN(), 0},
                                                   {-1e300, 0}};
  for (const auto& [number, wrapped] : cases) EXPECT_EQ(wrapToInt(number), wrapped) << number;
}

TEST(Text, CountsAndSortsBy16BitUnits) {
  const std::string emoji = "\U0001F600";
  // One unit each for the two letters and a surrogate pair for the emoji make 4.
  EXPECT_EQ(unitCount("a\u05D0" + emoji), 4u);
  EXPECT_EQ(fromUnits(toUnits("x" + emoji)), "x" + emoji);
  // The emoji starts with the unit D83D, below FFFD. Comparing code points or UTF-8 bytes would
  // give the opposite order.
  EXPECT_TRUE(lessByUnits(emoji, "\uFFFD"));
  EXPECT_TRUE(lessByUnits("B", "a"));
  EXPECT_TRUE(lessByUnits("10", "9"));
  // Every broken byte gets its own replacement character. The literal is split because the b would
  // otherwise be read as one more hex digit of \x9F.
  EXPECT_EQ(validText("a\xF0\x9F"
                      "b\xC0\x80"),
            "a\uFFFD\uFFFDb\uFFFD\uFFFD");
}

}  // namespace
}  // namespace bg
