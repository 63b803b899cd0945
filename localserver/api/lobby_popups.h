#pragma once

#include <string_view>

namespace bg::local {

class Account;
class Api;

/// What the lobby shows of its own accord to a player for whom nothing was ordered.
enum class Greeting {
  Usual,  ///< the welcome bonus and tips; later two popups at most
  None,   ///< for tests, which order what they look at
};

/// Registers the order "popups", and switches the lobby's popups on and off in each player's
/// configuration.
void addLobbyPopups(Api& api, Greeting greeting);

/// Whether a popup is switched on for the player. docs/local_server.md lists the names.
bool showsPopup(const Account& account, std::string_view name);
/// Whether the popup was ordered by name, and so shows even where it is not due.
bool isPopupOrdered(const Account& account, std::string_view name);

}  // namespace bg::local
