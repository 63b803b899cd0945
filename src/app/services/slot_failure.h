#pragma once

/// The BGLoaderEvents of the daily bonus's failed requests. They have no data.
namespace bg::SlotFailure {

inline constexpr const char* LOAD = "SlotLoadFailed";  ///< the configuration or the spin count
inline constexpr const char* SPIN = "SpinFailed";

}  // namespace bg::SlotFailure
