#pragma once

#include "localserver/accounts/account.h"
#include "localserver/items/catalogue.h"

#include <cstdint>

namespace bg::local {

/// The virtual items that one player owns. Like the account, it is only a handle.
///
///     Inventory(call.account).give(*findItem(1));
class Inventory final {
 public:
  explicit Inventory(const Account& account) : account_(account) {}

  struct Entry {
    std::int32_t itemId = 0;
    std::int32_t usesLeft = 0;  ///< 0: not owned; or CatalogueItem::UNLIMITED
    bool isInUse = false;
  };
  Entry entryOf(const CatalogueItem& item) const;

  /// Adds the uses of one purchase, free of charge, and pushes "upd_vi_store", which makes the
  /// client reload its items.
  void give(const CatalogueItem& item) const;
  /// The same for any number of uses, without the push.
  void addUses(const CatalogueItem& item, std::int32_t uses) const;
  /// Takes the item into use in place of any other of its category. Throws Declined unless it is
  /// owned.
  void select(const CatalogueItem& item) const;
  void deselect(const CatalogueItem& item) const;
  /// No effect without a use left. The last use also deselects the item.
  void spendUse(const CatalogueItem& item) const;

 private:
  void store(const Entry& entry) const;

  Account account_;
};

}  // namespace bg::local
