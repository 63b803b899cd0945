/*
 * Keeps two lists of item records, the whole catalogue and the player's part of it, and answers
 * lookups by category or by id. The catalogue has to be set first: setCurItems finds each of the
 * player's entries in it by id and writes that entry into the catalogue's own record. Both lists
 * therefore point to the same objects, and a change made through one shows in the other. Lookups
 * by category return a new list, but the records in it are shared.
 */
#include "store/items/item.h"

#include "app/edition/environment.h"
#include "app/helpers/static_gui.h"
#include "framework/records/from_json.h"
#include "model/player/my_xp.h"
#include "store/items/store.h"

#include <algorithm>

namespace bg {

namespace {

const PerWorld<Item::Items> allItems{};
// After setAllItems this list still holds the records of the former catalogue, until setCurItems
// fills it again.
const PerWorld<Item::Items> curItems{};

/// The board's origin in the frame of the server's coordinates.
constexpr Point SERVER_ORIGIN{700, 525};

Text textOf(const Value& json) {
  return json.isNull() ? Text("") : fromJson<Text>(json);
}

// Shifts a server coordinate so that it counts from the board's origin: with an origin of 700, 760
// becomes 60. Null gives 0, which stands for the default place, and so does a coordinate exactly
// on the origin.
std::int32_t coordinateOf(const Value& json, double origin) {
  return json.isNull() ? 0 : wrapToInt(fromJson<std::int32_t>(json) - origin);
}

// The list comes in by value, so erasing from it leaves the stored list whole.
Item::Items inCategory(Item::Items items, std::string_view category) {
  std::erase_if(items, [&](const Ref<Item>& item) { return item->category != category; });
  return items;
}

Ref<Item> withId(const Item::Items& items, std::int32_t id) {
  const auto found = std::ranges::find_if(items, [&](const auto& item) { return item->id == id; });
  return found == items.end() ? nullptr : *found;
}

}  // namespace

void Item::setAllItems(const Value& itemsObj) {
  allItems->clear();
  for (const Value& entry : fromJson<List<Value>>(itemsObj)) allItems->push_back(make<Item>(entry));
}

Item::Items Item::getAllItems(std::string_view category) {
  return inCategory(*allItems, category);
}

Ref<Item> Item::getItemFromAll(std::int32_t itemId) {
  return withId(*allItems, itemId);
}

void Item::setCurItems(const Value& itemsObj) {
  curItems->clear();
  for (const Value& entry : fromJson<List<Value>>(itemsObj)) {
    if (entry.isNull()) continue;
    const Ref<Item> item = getItemFromAll(fromJson<std::int32_t>(entry["id"]));
    if (!item) continue;
    item->setCurItem(entry);
    // The record has taken the player's entry by now, so an item left out here still has its price
    // and uses when it is found through getItemFromAll.
    if (!Environment::isMobile() || item->currency == ItemCurrency::COINS)
      curItems->push_back(item);
  }
}

Item::Items Item::getCurItems(std::string_view category) {
  return inCategory(*curItems, category);
}

Item::Items Item::getItemsInStore(std::string_view category) {
  Items items = getCurItems(category);
  std::erase_if(items, [](const Ref<Item>& item) { return !item->showInStore(); });
  return items;
}

Ref<Item> Item::getItem(std::int32_t itemId) {
  return withId(*curItems, itemId);
}

Ref<Item> Item::getSelectedItem(std::string_view category) {
  for (const Ref<Item>& item : getCurItems(category)) {
    if (item->selected) return item;
  }
  return nullptr;
}

void Item::deselectItems(std::string_view category) {
  // The loop runs over a copied list, but the flags it clears are those of the shared records.
  for (const Ref<Item>& item : getCurItems(category)) item->selected = false;
}

Item::Item(const Value& obj)
    : id(fromJson<std::int32_t>(obj["id"])),
      category(textOf(obj["category"])),
      name(textOf(obj["name"])),
      url(textOf(obj["url"])),
      assetUrl(textOf(obj["assetUrl"])),
      soundURL(textOf(obj["sound"])),
      botCanUse(fromJson<bool>(obj["bCanUse"])),
      isMirrored(fromJson<bool>(obj["is_mirrored"])),
      usualCoordX(coordinateOf(obj["usual_coord_x"], SERVER_ORIGIN.x)),
      usualCoordY(coordinateOf(obj["usual_coord_y"], SERVER_ORIGIN.y)),
      mirroredCoordX(coordinateOf(obj["mirrored_coord_x"], SERVER_ORIGIN.x)),
      mirroredCoordY(coordinateOf(obj["mirrored_coord_y"], SERVER_ORIGIN.y)) {}

void Item::setCurItem(const Value& obj) {
  if (obj.isNull()) return;
  minXpLevel = fromJson<std::int32_t>(obj["minXpLevel"]);
  price = fromJson<double>(obj["price"]);
  currency = textOf(obj["currency"]);
  usesPerPurchase = fromJson<std::int32_t>(obj["usesPerPurchase"]);
  usesLeft = fromJson<std::int32_t>(obj["usesLeft"]);
  // An item without uses is not selected, whatever the server says. The test is against 0 because
  // UNLIMITED is -1 and has to pass.
  selected = fromJson<bool>(obj["isInUse"]) && usesLeft != 0;
  isInStore = fromJson<bool>(obj["isInStore"]);
  xp = fromJson<std::int32_t>(obj["xp"]);
}

bool Item::isLocked() const {
  // Reaching the level is enough: an item for level 5 is open at level 5. An owned item is not
  // locked at any level.
  return !isOwned() && minXpLevel > MyXp::instance()->level();
}

bool Item::lastsForMatch() const {
  using namespace ItemCategory;
  return category == DICE || category == CUPS || category == MASCOTS;
}

Text Item::priceWithComma() const {
  return StaticGUI::commaNum(price);
}

void Item::useItem() {
  // UNLIMITED is below 0 and is not counted down. The count reaches 0 before the store is called,
  // because deselectItem reads it to decide whether the match keeps the item.
  if (usesLeft > 0 && --usesLeft == 0) Store::INSTANCE()->deselectItem(this);
}

}  // namespace bg
