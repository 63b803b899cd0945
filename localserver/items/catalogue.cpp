/*
 * Holds the store's whole stock as one compile-time table and gives read access to it. The table
 * is constant and has static storage, so the span and the pointers handed out stay valid for the
 * whole run and callers need not copy items. An inventory saves only item ids, so an id that
 * players may already own has to keep its meaning.
 */
#include "localserver/items/catalogue.h"

#include <algorithm>

namespace bg::local {

namespace {

constexpr std::int32_t UNLIMITED = CatalogueItem::UNLIMITED;
// Names the last field where a row sets it. The fields are filled by position, so such a row must
// also give a sound first.
constexpr bool IN_DOLLARS = true;

// id, category, name, art, level, price, uses, XP, sound
constexpr CatalogueItem ITEMS[] = {
    {1, "Dice", "Lucky Dice", "lucky_dice", 1, 500, 5, 10},
    {2, "Dice", "Emerald", "emerald_dice", 1, 800, 10, 15},
    {3, "Dice", "Sapphire", "sapphire_dice", 1, 1200, 15, 20},
    {4, "Dice", "Candy", "candy_dice", 2, 2000, 25, 30},
    {5, "Dice", "Onyx", "onyx_dice", 3, 7500, UNLIMITED, 60},
    {6, "Dice", "Amethyst", "amethyst_dice", 5, 12000, UNLIMITED, 90},
    {7, "Dice", "Lightning", "lightning_dice", 8, 25000, UNLIMITED, 150},
    {8, "Dice", "Diamond", "diamond_dice", 1, 4.99, UNLIMITED, 200, "", IN_DOLLARS},

    {11, "Blessings", "Clover", "clover", 1, 150, 5, 5, "coin_magic_06"},
    {12, "Blessings", "Horseshoe", "horseshoe", 1, 250, 5, 5, "coin_silver_in_hands_06"},
    {13, "Blessings", "Lucky Eye", "lucky_eye", 2, 600, 10, 10, "coin_magic_06"},
    {14, "Blessings", "Wishing Star", "wishing_star", 4, 1500, 20, 20, "success_playful_13"},

    {21, "Gifts", "Coffee", "coffee", 1, 100, 3, 5, "bg_invite_bonus_cue"},
    {22, "Gifts", "Rose", "rose", 1, 200, 3, 5, "bg_invite_bonus_cue"},
    {23, "Gifts", "Pizza", "pizza", 1, 300, 3, 5, "bg_invite_bonus_cue"},
    {24, "Gifts", "Cake", "cake", 3, 750, 5, 10, "bg_invite_bonus_cue"},

    {31, "Cups", "Leather Cup", "leather_cup", 1, 600, 10, 10},
    {32, "Cups", "Jade Cup", "jade_cup", 2, 1800, 25, 25},
    {33, "Cups", "Royal Cup", "royal_cup", 6, 15000, UNLIMITED, 100},

    {41, "Mascots", "Lucky Cat", "lucky_cat", 1, 1000, 10, 20, "success_playful_13"},
    {42, "Mascots", "Wise Owl", "owl", 2, 2500, 25, 35, "success_playful_13"},
    {43, "Mascots", "Frog Prince", "frog", 5, 18000, UNLIMITED, 120, "success_playful_13"},
};

}  // namespace

std::span<const CatalogueItem> itemCatalogue() {
  return ITEMS;
}

// Searches by id, since the ids leave gaps between categories (8 is followed by 11) and can't
// serve as indexes.
const CatalogueItem* findItem(std::int32_t id) {
  const auto found = std::ranges::find(ITEMS, id, &CatalogueItem::id);
  return found == std::end(ITEMS) ? nullptr : found;
}

}  // namespace bg::local
