/*
 * Keeps a player's items as one saved list in the account. Each change reads the item's entry as a
 * copy, alters it and hands it to store, which loads the list afresh and writes it back whole; a
 * changed copy that isn't stored is lost.
 */
#include "localserver/items/inventory.h"

namespace bg::local {

using InventoryEntry = Inventory::Entry;
FIELDS(InventoryEntry, itemId, usesLeft, isInUse)

namespace {

struct OwnedItems {
  List<InventoryEntry> entries;
};
FIELDS(OwnedItems, entries)

}  // namespace

Inventory::Entry Inventory::entryOf(const CatalogueItem& item) const {
  const auto owned = account_.load<OwnedItems>();
  for (const Entry& entry : owned.entries) {
    if (entry.itemId == item.id) return entry;
  }
  return {.itemId = item.id};
}

void Inventory::give(const CatalogueItem& item) const {
  addUses(item, item.usesPerPurchase);
  account_.push("upd_vi_store");
}

void Inventory::addUses(const CatalogueItem& item, std::int32_t uses) const {
  constexpr std::int32_t UNLIMITED = CatalogueItem::UNLIMITED;
  Entry entry = entryOf(item);
  // UNLIMITED is -1, so it can't be added as a number: 5 uses would become 4. Once unlimited, an
  // item stays so.
  const bool isUnlimited = uses == UNLIMITED || entry.usesLeft == UNLIMITED;
  entry.usesLeft = isUnlimited ? UNLIMITED : entry.usesLeft + uses;
  store(entry);
}

void Inventory::select(const CatalogueItem& item) const {
  Entry entry = entryOf(item);
  if (entry.usesLeft == 0) throw Declined("The item is not owned");
  // This also clears the item itself, but only in the saved list; the copy read earlier then
  // replaces that entry with the mark set.
  for (const CatalogueItem& other : itemCatalogue()) {
    if (other.category == item.category) deselect(other);
  }
  entry.isInUse = true;
  store(entry);
}

void Inventory::deselect(const CatalogueItem& item) const {
  Entry entry = entryOf(item);
  if (std::exchange(entry.isInUse, false)) store(entry);
}

void Inventory::spendUse(const CatalogueItem& item) const {
  Entry entry = entryOf(item);
  // Covers both 0, not owned, and -1, unlimited, which must not be counted down.
  if (entry.usesLeft <= 0) return;
  --entry.usesLeft;
  store(entry);
}

/// An item without uses has no entry.
void Inventory::store(const Entry& entry) const {
  auto owned = account_.load<OwnedItems>();
  std::erase_if(owned.entries.edit(), [&](const Entry& old) { return old.itemId == entry.itemId; });
  if (entry.usesLeft != 0) owned.entries.add(entry);
  account_.save(owned);
}

}  // namespace bg::local
