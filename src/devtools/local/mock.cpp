/*
 * Builds fixed game data by parsing a JSON literal at each call, so a caller's changes do not
 * reach the next one. The fixtures fit together and should be changed together: player 101 is Maya
 * in the opponent and both leaderboards, and the spin result refers to a prize of the slot.
 */
#include "devtools/local/mock.h"

#include "runtime/formats/json.h"

namespace bg {

Value Mock::getVirtualItems() {
  // Only the dice carry bCanUse, so these items also show what a reader does when the field is
  // absent.
  return parseJson(R"({"items": [
    {"id": 1, "category": "Dice", "name": "Lucky Dice", "url": "", "assetUrl": "", "bCanUse": true},
    {"id": 11, "category": "Blessings", "name": "Clover", "url": "", "assetUrl": ""},
    {"id": 21, "category": "Gifts", "name": "Coffee", "url": "", "assetUrl": ""},
    {"id": 41, "category": "Mascots", "name": "Lucky Cat", "url": "", "assetUrl": ""}]})");
}

Value Mock::getStoreConfig() {
  return parseJson(R"({"autoOpen": false, "autoOpenCategory": "Blessings"})");
}

Value Mock::getSpecialSale() {
  // The sale has 4600 - 1000 = 3600 left. Both times are fixed, so the difference is the same at
  // each call.
  return parseJson(R"({"result": true, "id": "ss_package7", "serverTime": 1000, "expiresOn": 4600,
    "title": "Special Deal", "btnTitle": "Buy now", "expiresTitle": "Ends in", "background": ""})");
}

Value Mock::getOpponent() {
  // The tokens are a text of parts between colons here, while the friends' leaderboard gives the
  // same 8000 as a number.
  return parseJson(R"({"user_id": 101, "matching": "GoodDay", "params": {
    "name": "Maya", "is_male": false, "avatar_url": "", "tokens": "1:8000:", "game_rating": 1500,
    "playingSince": "May 2015", "stats": "12,9", "xp_level": 4}})");
}

Value Mock::getMiniGameConfig() {
  return parseJson(R"({"show": true, "popup": 7, "spins": 0, "publishWinInRow": 5,
    "minBetAbs": 10, "minBetPerc": 1, "maxBetPerc": 20, "defaultBetPerc": 2, "stepPerc": 100,
    "winPrizes": [{"Dices": 7, "Lower": 100, "Higher": 100}]})");
}

Value Mock::getMiniGameResult() {
  return parseJson(R"({"result": "Win", "currentBet": 200, "dices": [6, 4]})");
}

Value Mock::getSlotPrizes() {
  // The root is a list, not an object as in the other fixtures. The item prize has an amount of 0.
  return parseJson(R"([
    {"id": 1, "type": "coins", "name": "100 coins", "amount": 100, "image": ""},
    {"id": 2, "type": "coins", "name": "500 coins", "amount": 500, "image": ""},
    {"id": 3, "type": "item", "name": "Lucky Dice", "amount": 0, "image": ""}])");
}

Value Mock::getSpinResult() {
  // prizeId 2 is the id of the 500 coins in getSlotPrizes, so it must stay among those ids.
  return parseJson(R"({"prizeId": 2, "totalFriends": 0, "totalBonus": 550, "daysInRow": 1})");
}

Value Mock::getFriendsLeaderboard() {
  // Omar is a friend without the app: his user_id is 0 and his level -1, and only fb_user_id tells
  // him apart.
  return parseJson(R"({"users": [
    {"user_id": 101, "fb_user_id": "101", "name": "Maya", "tokens": 8000, "level": 4,
     "app_installed": true, "avatar": ""},
    {"user_id": 0, "fb_user_id": "102", "name": "Omar", "tokens": 0, "level": -1,
     "app_installed": false, "avatar": ""}]})");
}

Value Mock::getTopLeaderboard() {
  // The prize covers places 1 to 1, so Maya has one and Lena, in second place, has none. The
  // positions are listed in falling order of value.
  return parseJson(R"({"bestValue": 50000, "expiration": 2000000000,
    "prizes": [{"from": 1, "to": 1, "item_id": 1}],
    "positions": [{"position": 1, "userId": 101, "name": "Maya", "value": 9400, "avatar": ""},
                  {"position": 2, "userId": 103, "name": "Lena", "value": 6100, "avatar": ""}]})");
}

Value Mock::getLeaderboardUserInfo() {
  return parseJson(R"({"bankroll": 8000, "level": 4})");
}

Value Mock::getOfferProviderParams() {
  // The params are one text of name:value pairs parted by commas, not a nested object.
  return parseJson(R"({"appid": "local", "params": "currency:coins,placement:lobby"})");
}

}  // namespace bg
