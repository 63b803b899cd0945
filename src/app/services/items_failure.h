#pragma once

/// The BGLoaderEvent of a failed item list. It has no data.
namespace bg::ItemsFailure {

inline constexpr const char* LOAD = "ItemsLoadFailed";

}  // namespace bg::ItemsFailure
