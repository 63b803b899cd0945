// The items store: the catalogue, each player's items, and their purchase and use.

#include "app/edition/globals.h"
#include "localserver/api/api.h"
#include "localserver/api/features/features.h"
#include "localserver/items/inventory.h"

namespace bg::local {

namespace {

// The reference is to the catalogue's own entry. An unknown id fails the demand, so callers need
// no check for null.
const CatalogueItem& itemOf(const Call& call) {
  const CatalogueItem* item = findItem(call.get<std::int32_t>("itemId"));
  demand(item != nullptr, "The item is in the catalogue");
  return *item;
}

Value getVirtualItems(const Call& call) {
  // An item may lack art or sound. Its address is then an empty text, where joining the parts
  // would name a file such as "/client/sounds/.mp3".
  const auto url = [&](const char* folder, const std::string& name, const char* ending) {
    return name.empty() ? Text("") : call.config.url(folder + name + ending);
  };
  auto items = List<Value>::make();
  for (const CatalogueItem& item : itemCatalogue()) {
    // An item with unlimited uses has nothing to use up, so bCanUse is false for it.
    items.add(Dict{{"id", item.id},
                   {"category", Text(std::string(item.category))},
                   {"name", item.name},
                   {"url", url("/client/items/", item.art, ".vxf")},
                   {"assetUrl", url("/client/items/animations/", item.art, ".vxf")},
                   {"sound", url("/client/sounds/", item.sound, ".mp3")},
                   {"bCanUse", item.usesPerPurchase != CatalogueItem::UNLIMITED},
                   {"is_mirrored", item.category == "Mascots"}});
  }
  return Dict{{"items", items}};
}

Value getItemsStore(const Call& call) {
  auto entries = List<Value>::make();
  for (const CatalogueItem& item : itemCatalogue()) {
    // Price and level are the same for everybody, but the uses left and the selection are read
    // from the caller's own inventory.
    const Inventory::Entry owned = Inventory(call.account).entryOf(item);
    entries.add(Dict{{"id", item.id},
                     {"minXpLevel", item.minXpLevel},
                     {"price", item.price},
                     {"currency", item.costsMoney ? "Dollars" : "Coins"},
                     {"usesPerPurchase", item.usesPerPurchase},
                     {"usesLeft", owned.usesLeft},
                     {"isInUse", owned.isInUse},
                     {"isInStore", true},
                     {"xp", item.xp}});
  }
  // The request's "rnd" is sent back unchanged as the hash.
  return Dict{{"data", entries}, {"hash", call.get<Text>("rnd")}};
}

/// Hands over the item and its XP.
void sell(const Account& account, const CatalogueItem& item) {
  const Inventory inventory(account);
  // Both checks come before the first change, so a declined sale adds neither uses nor XP. Payment
  // is the caller's matter.
  if (account.experience().level < item.minXpLevel) throw Declined("The item is still locked");
  // Only unlimited items are refused as owned already. One with counted uses can be bought again
  // while some are left.
  if (inventory.entryOf(item).usesLeft == CatalogueItem::UNLIMITED) {
    throw Declined("The item is owned already");
  }
  inventory.addUses(item, item.usesPerPurchase);
  account.addXp(item.xp);
  account.push("upd_xp");
}

Value purchaseItem(const Call& call) {
  const CatalogueItem& item = itemOf(call);
  // Keeps an item priced in money from being bought for the same number of coins. purchaseItemFb
  // has the opposite check.
  demand(!item.costsMoney, "The item is sold for coins");
  call.account.debit(static_cast<std::int32_t>(item.price), "item");
  sell(call.account, item);
  return nullptr;
}

/// The hosting page's purchase. No money changes hands.
Value purchaseItemFb(const Call& call) {
  const CatalogueItem& item = itemOf(call);
  demand(item.costsMoney, "The item is sold for money");
  sell(call.account, item);
  return nullptr;
}

Value selectUserItem(const Call& call) {
  const Inventory inventory(call.account);
  // The inventory's methods are called for their effect, and the conditional's result is dropped.
  call.get<bool>("selected") ? inventory.select(itemOf(call)) : inventory.deselect(itemOf(call));
  return nullptr;
}

/// Both players of a match report each use; only the owner's report counts.
Value useItem(const Call& call) {
  const CatalogueItem& item = itemOf(call);
  // The two ids are added as numbers, not joined as text: account 1001 and item 1 give "1002",
  // followed by the key. The check stands before the use is spent.
  call.checkSignature("hash", std::to_string(call.account.id() + item.id) + Globals->HASH_KEY);
  // The "userId" names the player whose item was used. The opponent's report passes the signature
  // check and then changes nothing, so one use is not counted twice.
  if (call.get<std::int32_t>("userId") == call.account.id()) Inventory(call.account).spendUse(item);
  return nullptr;
}

/// item?itemId=1 or item?itemId=1&uses=2&selected=true
void orderItem(const Call& call) {
  const CatalogueItem& item = itemOf(call);
  const Inventory inventory(call.account);
  // Without "uses" the order adds as many as a purchase would. Neither the price nor the level is
  // looked at, and no XP is given.
  inventory.addUses(item, call.get("uses", item.usesPerPurchase));
  // Selecting comes after adding, so that the player already has the item by then.
  if (call.get("selected", false)) inventory.select(item);
  call.account.push("upd_vi_store");
}

}  // namespace

void addItems(Api& api) {
  api.add("getVirtualItems", getVirtualItems);
  api.add("getItemsStore", getItemsStore);
  api.add("purchaseItem", purchaseItem);
  api.add("purchaseItemFb", purchaseItemFb);
  api.add("selectUserItem", selectUserItem, REPLY_NOT_READ);
  api.add("useItem", useItem, REPLY_NOT_READ);
  api.addOrder("item", orderItem);
}

}  // namespace bg::local
