#pragma once

#include "connection/server_connection.h"
#include "messenger/web_network_controller.h"
#include "runtime/world/timer.h"

namespace bg {

/// Shows a message while the network is lost. After a long outage the game server has dropped the
/// session, so a new one is started.
class MobileNetworkController final : public WebNetworkController {
 public:
  static constexpr double LONGEST_OUTAGE = ServerConnection::VEXEL_SEND_ALIVE_EVERY_MILLI - 1000;

  MobileNetworkController();

 private:
  void networkChanged();
  void check();
  void lost();
  void isBack();
  void retry();

  const Ref<Timer> outage_ = make<Timer>(LONGEST_OUTAGE, 1);
  bool isTelling_ = false;  // the message is showing
  bool isLong_ = false;     // the outage has exceeded the limit
};

}  // namespace bg
