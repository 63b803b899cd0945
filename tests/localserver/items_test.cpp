/*
 * Checks the item store through server calls: what a purchase costs, which items are in use and
 * which reports of use count. Items are set up and looked up through short-lived Inventory objects
 * on ann's account, so both sides work on the same stored state.
 */
#include "app/edition/globals.h"
#include "localserver/items/inventory.h"
#include "runtime/formats/md5.h"
#include "tests/localserver/backend_test.h"

namespace bg::local {
namespace {

class ServerItems : public BackendTest {
 protected:
  Value buy(std::int32_t id) { return call(ann, "purchaseItem", {{"itemId", id}}); }
  // The id must belong to a known item, since the result of findItem() is dereferenced unchecked.
  Inventory::Entry entry(std::int32_t id) { return Inventory(ann.account).entryOf(*findItem(id)); }

  const Player ann = signIn("ann");
};

TEST_F(ServerItems, ChargesOnlyForWhatItHandsOver) {
  EXPECT_EQ(buy(4)["status"], "error");  // locked
  ann.account.setLevel(3);
  EXPECT_EQ(buy(5)["status"], "error");                              // too dear
  EXPECT_EQ(ask(ann, "purchaseItem", {{"itemId", 8}}).status, 400);  // costs money
  EXPECT_EQ(takeViolations().size(), 1u);
  // None of the three refusals may have cost anything.
  EXPECT_EQ(ann.account.coins().wallet, 5000);

  ann.account.credit(15000, "test");
  buy(5);
  EXPECT_EQ(buy(5)["status"], "error");  // unlimited already
  // 5000 + 15000 - 12500 leaves a price of 7500, charged once although the item was asked for
  // twice.
  EXPECT_EQ(ann.account.coins().wallet, 12500);
  EXPECT_EQ(entry(5).usesLeft, -1);
  EXPECT_EQ(ann.account.experience().xp, 60);
}

TEST_F(ServerItems, SelectsOneOwnedItemOfEachCategory) {
  for (const std::int32_t id : {1, 2, 31}) Inventory(ann.account).give(*findItem(id));
  // Item 2 takes the place of 1, while 31 stays in use beside it. Item 3 was never given, so
  // selecting it last must change nothing.
  for (const std::int32_t id : {31, 1, 2, 3}) {
    call(ann, "selectUserItem", {{"itemId", id}, {"selected", true}});
  }
  std::vector<Value> inUse;
  for (const Value& item : call(ann, "getItemsStore", {{"rnd", "x"}})["data"].as<List<Value>>()) {
    if (item["isInUse"].as<bool>()) inUse.push_back(item["id"]);
  }
  EXPECT_THAT(inUse, testing::ElementsAre(2, 31));
}

TEST_F(ServerItems, CountsOnlyTheOwnersSignedReports) {
  Inventory(ann.account).give(*findItem(1));
  const std::int32_t id = ann.account.id();
  const Text hash = md5(std::to_string(id + 1) + Globals->HASH_KEY);
  call(ann, "useItem", {{"userId", id}, {"itemId", 1}, {"hash", hash}});
  call(ann, "useItem", {{"userId", id + 1}, {"itemId", 1}, {"hash", hash}});
  EXPECT_EQ(ask(ann, "useItem", {{"userId", id}, {"itemId", 1}, {"hash", "0"}}).status, 400);
  EXPECT_EQ(takeViolations().size(), 1u);
  // Just the first of the three reports counts; with the second, 3 uses would be left.
  EXPECT_EQ(entry(1).usesLeft, 4);
}

}  // namespace
}  // namespace bg::local
