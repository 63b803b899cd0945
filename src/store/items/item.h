#pragma once

#include "runtime/core/object.h"
#include "runtime/data/value.h"

#include <cstdint>
#include <string_view>
#include <vector>

namespace bg {

namespace ItemCategory {
inline constexpr const char* DICE = "Dice";
inline constexpr const char* MASCOTS = "Mascots";      ///< figures beside the board; not on phones
inline constexpr const char* BLESSINGS = "Blessings";  ///< played once before a roll
inline constexpr const char* GIFTS = "Gifts";          ///< sent to the opponent
inline constexpr const char* CUPS = "Cups";
}  // namespace ItemCategory

namespace ItemCurrency {
inline constexpr const char* DOLLARS = "Dollars";  ///< paid through the hosting page
inline constexpr const char* COINS = "Coins";
}  // namespace ItemCurrency

/// A virtual item: its entry in the catalogue, joined with the player's own entry. Each catalogue
/// load creates new records, so keep an item's id to find its current state.
class Item final : public Object {
 public:
  using Items = std::vector<Ref<Item>>;
  static constexpr std::int32_t NONE = -1;       ///< the id of no item
  static constexpr std::int32_t UNLIMITED = -1;  ///< as a number of uses

  // The catalogue.
  static void setAllItems(const Value& itemsObj);
  static Items getAllItems(std::string_view category);
  /// Null when there is none.
  static Ref<Item> getItemFromAll(std::int32_t itemId);

  // The player's list, which holds catalogue records. In the mobile edition it lacks the items that
  // cost money.
  /// Skips entries that the catalogue lacks.
  static void setCurItems(const Value& itemsObj);
  static Items getCurItems(std::string_view category);
  static Items getItemsInStore(std::string_view category);
  /// Null when there is none.
  static Ref<Item> getItem(std::int32_t itemId);
  static Ref<Item> getSelectedItem(std::string_view category);
  static void deselectItems(std::string_view category);

  /// Reads an entry of the catalogue.
  explicit Item(const Value& obj);
  /// Takes the player's entry; null changes nothing.
  void setCurItem(const Value& obj);

  bool isOwned() const { return usesLeft > 0 || usesLeft == UNLIMITED; }
  bool isLocked() const;
  bool isForSale() const { return !isOwned() && !isLocked(); }
  bool showInStore() const { return isOwned() || isInStore; }
  /// Whether it stays in use for whole matches, as dice, cups and mascots do. Blessings and gifts
  /// are played once for each use.
  bool lastsForMatch() const;
  Text priceWithComma() const;
  /// Spends one use. After the last one the store deselects the item.
  void useItem();
  void fillUses() { usesLeft = usesPerPurchase; }

  // From the catalogue.
  std::int32_t id = 0;
  Text category;
  Text name;
  Text url;       ///< of the picture in the store
  Text assetUrl;  ///< of the animation in a match
  Text soundURL;  ///< empty for none
  bool botCanUse = false;
  bool isMirrored = false;  ///< the opponent's mascot is drawn mirrored
  /// The places of the own and of the opponent's mascot on the board; 0 for the default.
  std::int32_t usualCoordX = 0;
  std::int32_t usualCoordY = 0;
  std::int32_t mirroredCoordX = 0;
  std::int32_t mirroredCoordY = 0;

  // From the player's list.
  std::int32_t minXpLevel = 0;
  double price = 0;
  Text currency = "";
  std::int32_t usesPerPurchase = 0;
  std::int32_t usesLeft = 0;
  bool selected = false;
  bool isInStore = false;
  std::int32_t xp = 0;  ///< for buying it
};

}  // namespace bg
