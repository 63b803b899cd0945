#pragma once

/// Where a purchase was offered, for the "id" of its store data. The coins store and a special sale
/// pass their own ids.
namespace bg::StoreIDsEnum {

inline constexpr const char* AFTER_CRASH = "afterCrash";  ///< paid in an earlier run
inline constexpr const char* SLOT_MACHINE = "extraspin";
inline constexpr const char* CAROUSEL_PANEL = "carousel";
inline constexpr const char* MISSING_COINS = "missing coins";

}  // namespace bg::StoreIDsEnum
