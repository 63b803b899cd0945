// The coins store and the special sales.

#include "localserver/accounts/last_device.h"
#include "localserver/api/api.h"
#include "localserver/api/features/features.h"
#include "localserver/items/inventory.h"
#include "runtime/world/world.h"

#include <cmath>

namespace bg::local {

namespace {

struct Package {
  std::int32_t id;
  std::int32_t amount;
  std::int32_t bonusPercent;  ///< on top of the amount
  double price;
  bool withLuckyDice = false;
};
// The amounts must differ, also after doubling for the sale, because the product ids are made from
// them. They are also multiples of 100, which the bonus calculation in addCoinPackages relies on.
constexpr Package PACKAGES[] = {{1, 500'000, 50, 49.99, /*withLuckyDice=*/true},
                                {2, 180'000, 30, 19.99},
                                {3, 80'000, 20, 9.99},
                                {4, 35'000, 10, 4.99},
                                {5, 12'000, 0, 1.99},
                                {6, 5'000, 0, 0.99}};
constexpr std::int32_t DEFAULT_PACKAGE = 4;

/// A store on sale has its own packages, since a receipt names nothing but its product.
struct Shelf {
  std::int32_t id;
  // Added to a package's own id to keep the two stores apart: package 4 is item 4 without a sale
  // and item 104 on sale.
  std::int32_t firstPackageId;
  // Multiplies the coins and leaves the price as it is.
  std::int32_t factor;
  const char* showcase;
};
constexpr Shelf WITHOUT_SALE{1, 0, 1, "showcase"};
constexpr Shelf ON_SALE{2, 100, 2, "showcase_sale"};

constexpr std::int32_t SPECIAL_SALE_ID = 21;
// This amount and the price below are also written out in the title and button texts of
// tryGetSpecialSale, so they have to change together.
constexpr std::int32_t SPECIAL_SALE_COINS = 60'000;
constexpr double SPECIAL_SALE_PRICE = 2.99;
constexpr double SPECIAL_SALE_SECONDS = 15 * 60;

struct Sales {
  bool isStoreOnSale = false;
  // The sale runs while this lies in the future; the initial 0 therefore means none.
  double specialSaleEnd = 0;  ///< in seconds since 1970
};
FIELDS(Sales, isStoreOnSale, specialSaleEnd)

double wholeSecondsNow() {
  return std::floor(dateNow() / 1000);
}

Text picture(const Call& call, const std::string& name) {
  return call.config.url("/client/store/coins/" + name + ".vxf");
}

Text backgroundForDevice(const Call& call, const std::string& name) {
  return picture(call, name + (call.account.load<LastDevice>().isPhone() ? "_phone" : "_tablet"));
}

// The amount counts without the bonus: package 4 is "coins_35000" without a sale and "coins_70000"
// on sale. The store's items and the registered products both take their id from here, so that a
// purchase finds its product.
Text productId(const Shelf& shelf, const Package& package) {
  return "coins_" + std::to_string(package.amount * shelf.factor);
}

Dict describePackage(const Call& call, const Shelf& shelf, const Package& package) {
  // The package's own id is used, not the shifted one, so both stores share the same chip
  // pictures.
  const Text chip = picture(call, "chip_" + std::to_string(package.id));
  Dict item{{"id", shelf.firstPackageId + package.id},
            {"name", "Coins"},
            {"category", "coins"},
            {"url", chip},
            {"chip", chip},
            {"price", package.price},
            {"amount", package.amount * shelf.factor},
            {"mobile_store_id", productId(shelf, package)}};
  auto icons = List<Value>::make();
  if (package.bonusPercent > 0) {
    icons.add(picture(call, "bonus_" + std::to_string(package.bonusPercent)));
  }
  if (package.withLuckyDice) icons.add(call.config.url("/client/store/lucky_dice.png"));
  // Packages with neither bonus nor dice, such as 5 and 6, get no "icons" key at all.
  if (!icons.empty()) item.set("icons", icons);
  return item;
}

Value tryGetStore(const Call& call) {
  const bool isSale = call.account.load<Sales>().isStoreOnSale;
  const Shelf& shelf = isSale ? ON_SALE : WITHOUT_SALE;
  auto items = List<Value>::make();
  for (const Package& package : PACKAGES) items.add(describePackage(call, shelf, package));
  // The preselected ids need the same shift as the items: on sale they are 104 and 101. The
  // discount of 50 percent follows from the factor 2 of ON_SALE, since twice the coins at the same
  // price halve the price of a coin; another factor needs another number here.
  const Dict store{{"id", shelf.id},
                   {"background_dynamic", backgroundForDevice(call, shelf.showcase)},
                   {"tabTitle", "Coins"},
                   {"btnTitle", "Buy now"},
                   {"isSale", isSale},
                   {"hzDiscountInPercent", isSale ? 50 : 0},
                   {"hzRequestId", 0},
                   {"defaultItemId", shelf.firstPackageId + DEFAULT_PACKAGE},
                   {"topDefaultItemId", shelf.firstPackageId + PACKAGES[0].id},
                   {"coinsAmountColor", 0x5a2c04},
                   {"priceColor", 0x1f6a14},
                   {"items", items}};
  return Dict{{"result", true}, {"data", store}};
}

void startSpecialSale(const Account& account, double seconds) {
  auto sales = account.load<Sales>();
  // Replaces the end of a running sale. Zero or negative seconds end it at once, because an end
  // equal to the present second already counts as past.
  sales.specialSaleEnd = wholeSecondsNow() + seconds;
  account.save(sales);
}

/// A player who has just lost nearly all coins gets a sale.
Value tryGetSpecialSale(const Call& call) {
  // Loads the sales anew on each call, so that the checks after startSpecialSale see the end it
  // has just saved.
  const auto end = [&] { return call.account.load<Sales>().specialSaleEnd; };
  // A further drop during a running sale does not prolong it; one after its end starts a new sale.
  if (call.get<Text>("type") == "CoinsDropped" && end() <= wholeSecondsNow()) {
    startSpecialSale(call.account, SPECIAL_SALE_SECONDS);
  }
  if (end() <= wholeSecondsNow()) return Dict{{"result", false}};
  return Dict{{"result", true},
              {"id", SPECIAL_SALE_ID},
              {"expiresOn", end()},
              {"serverTime", wholeSecondsNow()},
              {"title", "Special sale!\n60,000 coins"},
              {"expiresTitle", "Offer ends in"},
              {"btnTitle", "Buy for $2.99"},
              {"background", backgroundForDevice(call, "special_sale")},
              {"items", List<Value>{Dict{{"amount", SPECIAL_SALE_COINS}, {"title", "Coins"}}}}};
}

/// sale?seconds=600 starts a special sale; sale?store=1 or 0 begins or ends the store's sale.
void orderSale(const Call& call) {
  // One order may carry both fields. The store's flag is loaded after this step, so saving it
  // keeps the new end of the special sale.
  if (call.has("seconds")) startSpecialSale(call.account, call.get<double>("seconds"));
  if (!call.has("store")) return;
  auto sales = call.account.load<Sales>();
  sales.isStoreOnSale = call.get<std::int32_t>("store") != 0;
  call.account.save(sales);
  call.account.push("upd_store");
}

void giveLuckyDice(const Account& buyer) {
  Inventory(buyer).give(*findItem(LUCKY_DICE));
}

/// Each is sold under two ids: the billing service's and the page's.
void addCoinPackages(Api& api) {
  Products& products = api.products();
  for (const Shelf& shelf : {WITHOUT_SALE, ON_SALE}) {
    for (const Package& package : PACKAGES) {
      // The bonus comes on top of the multiplied amount: package 2 on sale gives 360,000 / 100 *
      // 130 = 468,000 coins. Dividing first loses nothing, as the amounts are multiples of 100.
      Product product{package.price,
                      package.amount * shelf.factor / 100 * (100 + package.bonusPercent)};
      if (package.withLuckyDice) product.grant = giveLuckyDice;
      products.add(productId(shelf, package), product);
      // Here the shifted id is needed: a plain package id would let the sale's products clash with
      // those of the ordinary store.
      products.add("item_" + std::to_string(shelf.firstPackageId + package.id), product);
    }
  }
  for (const char* prefix : {"", "ss_package"}) {
    products.add(prefix + std::to_string(SPECIAL_SALE_ID),
                 {SPECIAL_SALE_PRICE, SPECIAL_SALE_COINS});
  }
  // This product is taken from the configuration when the store is set up. Its coins are those of
  // the first item alone, and it brings the lucky dice too.
  const Value afk = api.accounts().config().document()["config"]["popups"]["afk"];
  products.add(
      "ss_package" + fromJson<Text>(afk["id"]),
      {afk["price"].as<double>(), afk["items"][0]["amount"].as<std::int32_t>(), giveLuckyDice});
}

}  // namespace

void addCoinsStore(Api& api) {
  addCoinPackages(api);
  api.add("tryGetStore", tryGetStore);
  api.add("tryGetSpecialSale", tryGetSpecialSale);
  api.addOrder("sale", orderSale);
}

}  // namespace bg::local
