/*
 * Follows the network state and keeps one connection popup in step with it. Device events lead to
 * check(), which compares connected_ with isTelling_ and calls lost() or isBack() only when the
 * two disagree. The timer started by lost() sets isLong_, which decides whether the app is reset
 * on return or retry.
 */
#include "messenger/mobile_network_controller.h"

#include "app/services/anes_enum.h"
#include "app/shell.h"
#include "popups/app_popups.h"
#include "runtime/device/device.h"
#include "runtime/network/network.h"
#include "runtime/world/world.h"

namespace bg {

MobileNetworkController::MobileNetworkController() {
  connected_ = World::current().network().online();
  Device& device = World::current().device();
  device.listen(DeviceEvent::ACTIVATE, {this, &MobileNetworkController::check});
  device.listen(DeviceEvent::NETWORK_CHANGE, {this, &MobileNetworkController::networkChanged});
  outage_->listen(Timer::COMPLETE, {this, [this] { isLong_ = true; }});
}

void MobileNetworkController::networkChanged() {
  connected_ = World::current().network().online();
  check();
}

void MobileNetworkController::check() {
  extensionUsed(ANEsEnum::NETWORK_INFO, "isConnected");
  if (connected_ && isTelling_) return isBack();
  if (!connected_ && !isTelling_) lost();
}

void MobileNetworkController::lost() {
  Shell::instance()->showConnectionPopup({this, &MobileNetworkController::retry});
  isTelling_ = true;
  isLong_ = false;
  // The timer runs once per start, so it is rewound to measure this outage from zero.
  outage_->reset();
  outage_->start();
}

void MobileNetworkController::isBack() {
  if (isLong_) Shell::instance()->resetApp();  // first, or the next popup would open for a moment
  AppPopups::instance()->msm()->clear();
  isTelling_ = isLong_ = false;
  outage_->stop();
}

/// After a long outage, the new session itself waits for the network and tells the player.
void MobileNetworkController::retry() {
  if (isLong_) return Shell::instance()->resetApp();
  // With the flag cleared, check() shows the popup again if the network is still down, and does
  // nothing if it is up.
  isTelling_ = false;
  check();
}

}  // namespace bg
