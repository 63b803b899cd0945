#pragma once

#include "localserver/accounts/account.h"

#include <functional>
#include <map>
#include <string>

namespace bg::local {

/// Something that is sold for money.
struct Product {
  double price = 0;  ///< in US dollars
  std::int32_t coins = 0;
  /// Gives what the buyer gets beside the coins, in the purchase's transaction.
  std::function<void(const Account& buyer)> grant;
};

/// The products by their ids: the billing service's product ids, and the page's "item_id"s.
///
///     api.products().add("coins_5000", {.price = 0.99, .coins = 5000});
class Products final {
 public:
  void add(const Text& id, Product product) { products_[id] = std::move(product); }
  /// Null when there is none.
  const Product* find(const Text& id) const {
    const auto found = products_.find(id);
    return found == products_.end() ? nullptr : &found->second;
  }

 private:
  std::map<std::string, Product> products_;
};

}  // namespace bg::local
