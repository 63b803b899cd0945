#pragma once

#include "model/abstract_model.h"
#include "store/coins/coins_store_item_vo.h"

namespace bg {

/// The offer that the server has chosen for this player's coins store.
class CoinsStoreData final : public AbstractModel {
 public:
  static constexpr const char* ID_FIELD = "id";
  static constexpr const char* BACKGROUND_FIELD = "background_dynamic";
  static constexpr const char* BACKGROUND_STATIC_FIELD = "background";
  static constexpr const char* TAB_TITLE_FIELD = "tabTitle";
  static constexpr const char* BUTTON_TITLE_FIELD = "btnTitle";
  static constexpr const char* IS_SALE_FIELD = "isSale";
  static constexpr const char* DISCOUNT_IN_PERCENT_FIELD = "hzDiscountInPercent";
  static constexpr const char* REQUEST_ID_FIELD = "hzRequestId";
  static constexpr const char* DEFAULT_ITEM_ID_FIELD = "defaultItemId";
  static constexpr const char* TOP_DEFAULT_ITEM_ID_FIELD = "topDefaultItemId";
  static constexpr const char* COINS_AMOUNT_COLOR_FIELD = "coinsAmountColor";
  static constexpr const char* PRICE_COLOR_FIELD = "priceColor";
  static constexpr const char* ITEMS_FIELD = "items";

  /// An Error names the key that the object lacks.
  explicit CoinsStoreData(const Value& data);

  /// The last package with that id; an Error when there is none.
  Ref<CoinsStoreItemVO> getItemByID(std::int32_t itemId) const;
  /// The first package with that id as decimal text; null when there is none.
  Ref<CoinsStoreItemVO> findItem(const Text& stringID) const;

  std::int32_t id = 0;
  Text background;        ///< the address of the showcase picture
  bool isLegacy = false;  ///< the picture itself shows the amounts and prices
  Text tabTitle;
  Text buttonTitle;
  bool isSale = false;
  double discountInPercent = 0;
  std::int32_t requestID = 0;
  std::int32_t defaultItemID = 0;
  std::int32_t topDefaultItemID = 0;
  std::uint32_t coinsAmountColor = 0;
  std::uint32_t priceColor = 0;
  List<Ref<CoinsStoreItemVO>> items = List<Ref<CoinsStoreItemVO>>::make();  ///< never empty
};

}  // namespace bg
