#pragma once

#include <cstdint>
#include <span>
#include <string_view>

namespace bg::local {

/// A virtual item as the store offers it.
struct CatalogueItem {
  static constexpr std::int32_t UNLIMITED = -1;

  std::int32_t id;
  std::string_view category;  ///< "Dice", "Blessings", "Gifts", "Cups" or "Mascots"
  const char* name;
  const char*
      art;  ///< its picture is art/items/ART.vxf, its animation art/items/animations/ART.vxf
  std::int32_t minXpLevel;
  double price;
  std::int32_t usesPerPurchase;
  std::int32_t xp;  ///< for buying it
  const char* sound = "";
  bool costsMoney = false;  ///< the price is in dollars, not in coins
};

/// All items, in the store's order.
std::span<const CatalogueItem> itemCatalogue();
/// Null when there is none.
const CatalogueItem* findItem(std::int32_t id);

/// The id of the item that offers give as a bonus.
inline constexpr std::int32_t LUCKY_DICE = 1;

}  // namespace bg::local
