/*
 * Checks how loosely typed JSON becomes typed values and records. The FIELDS lists tie each sample
 * struct to its keys; fromJson then converts field by field and makes do with what it finds, while
 * readWhole refuses data that lacks a key. Purse nests the other two records, so a single parse
 * covers lists, enumerations, a custom update and a renamed key.
 */
#include "framework/records/from_json.h"

#include "runtime/data/enumeration.h"
#include "runtime/formats/json.h"
#include "tests/support/world_test.h"

#include <cmath>

namespace bg {
namespace {

ENUMERATION(Metal, Brass, Iron)

struct Coin {
  Text name;
  Metal metal;
  double weight = 0;
};
FIELDS(Coin, name, metal, weight)

/// Takes only what is there.
struct Owner {
  std::int32_t id = 7;
  void update(const Value& json) {
    if (!json["id"].isNull()) id = fromJson<std::int32_t>(json["id"]);
  }
};
FIELDS(Owner, id)

struct Purse {
  List<Coin> coins;
  Owner owner;
  Value lining;
  bool isOpen = false;
  List<Value> notes;
};
FIELDS(Purse, coins, owner, lining, isOpen, notes)
JSON_KEYS(Purse, {"isOpen", "state.open"})

class FromJson : public WorldTest {};

TEST_F(FromJson, ConvertsValuesLeniently) {
  // Fractions are cut towards zero, so "-7.9" gives -7, and large numbers wrap at 32 bits:
  // 4294967297 is 2^32 + 1 and gives 1.
  const std::pair<const char*, std::int32_t> ints[] = {
      {"7", 7}, {"\"-7.9\"", -7}, {"4294967297", 1}, {"true", 1}, {"\"x\"", 0}, {"null", 0}};
  for (const auto& [json, number] : ints) {
    EXPECT_EQ(fromJson<std::int32_t>(parseJson(json)), number) << json;
  }
  // A text counts as true unless it is empty, whatever it says, so even "false" is true.
  const std::pair<const char*, bool> flags[] = {
      {"\"false\"", true}, {"\"\"", false}, {"0", false}, {"{}", true}, {"null", false}};
  for (const auto& [json, flag] : flags) {
    EXPECT_EQ(fromJson<bool>(parseJson(json)), flag) << json;
  }
  EXPECT_EQ(fromJson<Text>(5), "5");
  EXPECT_TRUE(fromJson<Text>(nullptr).isNull());
}

TEST_F(FromJson, FillsRecords) {
  const auto purse = fromJson<Purse>(parseJson(R"({
    "coins": [{"name": "penny", "metal": "Brass", "weight": "3.5"}, {"metal": "Gold"}],
    "owner": {}, "lining": [1], "state": {"open": 1}, "isOpen": false})"));
  EXPECT_EQ(Value(purse.coins[0]), Value(Coin{"penny", Metal::Brass, 3.5}));
  EXPECT_TRUE(purse.coins[1].metal.isNull());
  // A missing number becomes NaN instead of keeping the member's default of 0. The owner below
  // keeps its 7 because its own update skips an absent id.
  EXPECT_TRUE(std::isnan(purse.coins[1].weight));
  EXPECT_EQ(purse.owner.id, 7);
  EXPECT_EQ(purse.lining[0], Value(1));
  // The value is read from state.open, so the 1 there counts and the plain isOpen of false is
  // ignored.
  EXPECT_TRUE(purse.isOpen);
  EXPECT_TRUE(purse.notes.empty());
  EXPECT_TRUE(fromJson<Purse>("no object").coins.empty());
}

TEST_F(FromJson, RefusesAnObjectThatMustBeWhole) {
  Coin coin;
  // The null name passes because its key is present; the call below fails because weight has no
  // key at all.
  readWhole(coin, Dict{{"name", nullptr}, {"metal", "Iron"}, {"weight", 2}});
  EXPECT_EQ(coin.weight, 2);
  try {
    readWhole(coin, Dict{{"name", "x"}, {"metal", "Iron"}});
    FAIL();
  } catch (const Error& error) {
    EXPECT_EQ(error.message(), "Coin data has no weight");
  }
}

}  // namespace
}  // namespace bg
