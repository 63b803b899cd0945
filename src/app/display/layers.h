#pragma once

#include "runtime/display/container.h"

#include <string_view>

namespace bg {

/// The layers of the display port, from bottom to top.
namespace Layers {

inline constexpr const char* STATES = "states";
inline constexpr const char* MESSAGES = "messages";
inline constexpr const char* PURCHASE = "purchase";
inline constexpr const char* NOTIFICATIONS = "notifications";
inline constexpr const char* MODAL = "modal";
inline constexpr const char* OOPS = "oops";
inline constexpr const char* TEST = "test";
inline constexpr const char* CONSOLE = "console";

/// Puts the display port with these layers on the stage.
void create();
Ref<Container> get(std::string_view name);

}  // namespace Layers

}  // namespace bg
