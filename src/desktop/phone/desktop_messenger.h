#pragma once

#include "messenger/extensions/extensions.h"

namespace bg {

/// Stands in for the messenger app: takes the sign-in address, gets a token from the local server,
/// and returns to the game with the answer link. The driver's `messenger` command sets what it does
/// from then on: `accept`, `refuse`, `cancel`, `null-token`, `not-installed`, or `account NAME` for
/// another of this device's accounts.
class DesktopMessenger final : public AppSwitch {
 public:
  DesktopMessenger();

  bool canOpen(const Text& address) override;
  void open(const Text& address) override;

 private:
  void order(const Text& words);
  void answer(const Dict& request);

  Text behaviour_ = "accept";
  Text account_ = "";
};

}  // namespace bg
