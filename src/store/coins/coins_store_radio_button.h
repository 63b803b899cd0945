#pragma once

#include "app/widgets/controls.h"
#include "store/coins/coins_store_data.h"
#include "store/coins/radio_button.h"

#include <optional>

namespace bg {

/// One package in the coins store: its amount, price, chip picture and up to two bonus icons.
class CoinsStoreRadioButton final : public RadioButton {
 public:
  static constexpr const char* AMOUNT_NAME = "txt_amount";
  static constexpr const char* COMPLEX_PRICE_NAME = "complex_price";
  static constexpr const char* PRICE_WHOLE_NAME = "txt_whole";
  static constexpr const char* PRICE_FRACTION_NAME = "txt_fraction";
  static constexpr const char* PRICE_CURRENCY_NAME = "txt_currency";
  static constexpr const char* PLACE_HOLDER_NAME = "place_holder";
  static constexpr const char* PLACEHOLDER_PREFIX = "place_holder_";
  static constexpr const char* PLUS_PREFIX = "plus_";

  CoinsStoreRadioButton(const Ref<Clip>& asset, const Text& group, const Value& value,
                        const CoinsStoreItemVO& item, const CoinsStoreData& store);

  void setPlusVisibility(std::size_t index, bool visible, std::uint32_t colour);
  void dispose() override;

 private:
  void showPrice(double price, std::uint32_t colour);
  /// Centres the picture on the holder; without a size it keeps its own.
  void loadPicture(const Text& holder, const Text& url, std::optional<double> size = {});

  Controls ui;
};

}  // namespace bg
