#pragma once

#include "runtime/data/record.h"

#include <cstdint>

namespace bg {

/// What a tap on a banner does.
namespace MobileCarouselType {
inline constexpr const char* BOARD = "board";  ///< id: a location
inline constexpr const char* STORE = "store";
inline constexpr const char* PURCHASE_OFFER = "purchaseoffer";  ///< id: a store product
inline constexpr const char* MINIGAME = "minigame";             ///< id: hol, blackjack or slots
inline constexpr const char* ADS = "ads";
}  // namespace MobileCarouselType

/// One banner of the configuration.
struct MobileCarouselData {
  Text type;
  Text id;
  Text url;
};
FIELDS(MobileCarouselData, type, id, url)

/// The configuration's "banners".
struct BannersConfig {
  List<MobileCarouselData> frames;
  std::int32_t rotation = 0;  ///< seconds per banner; no automatic rotation unless above 0
};
FIELDS(BannersConfig, frames, rotation)

}  // namespace bg
