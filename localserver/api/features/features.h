/*
 * Declares the registration functions of the features and lists them in one table, so that setting
 * up the API is a walk over the table with one call for each row. The functions take the Api by
 * reference, so its forward declaration is enough here. A new feature needs both a declaration and
 * a row: with the declaration alone it compiles, but the walk passes it by.
 */
#pragma once

namespace bg::local {

class Api;

// Each function is a file of this folder, and registers the operations, orders and configuration of
// one feature. `Backend` calls them all.
void addLogins(Api& api);
void addConfiguration(Api& api);
void addPlayer(Api& api);
void addUserMessages(Api& api);
void addLocations(Api& api);
void addPromotions(Api& api);
void addCoupons(Api& api);
void addTutorials(Api& api);
void addMiniGames(Api& api);
void addBlackjack(Api& api);
void addPurchases(Api& api);
void addCoinsStore(Api& api);
void addDailyBonus(Api& api);
void addMegaBonus(Api& api);
void addSideBets(Api& api);
void addMatches(Api& api);
void addBots(Api& api);
void addItems(Api& api);
void addTournaments(Api& api);
void addGraph(Api& api);
void addInvitations(Api& api);
void addGifts(Api& api);
void addLeaderboards(Api& api);

// The rows stand in the order of the declarations above, and a loop over them registers in that
// order.
inline constexpr void (*FEATURES[])(Api&) = {
    addLogins,         //
    addConfiguration,  //
    addPlayer,         //
    addUserMessages,   //
    addLocations,      //
    addPromotions,     //
    addCoupons,        //
    addTutorials,      //
    addMiniGames,      //
    addBlackjack,      //
    addPurchases,      //
    addCoinsStore,     //
    addDailyBonus,     //
    addMegaBonus,      //
    addSideBets,       //
    addMatches,        //
    addBots,           //
    addItems,          //
    addTournaments,    //
    addGraph,          //
    addInvitations,    //
    addGifts,          //
    addLeaderboards,   //
};

}  // namespace bg::local
