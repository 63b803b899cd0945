/*
 * Sends logins and a few other requests to the game server and turns the answers into loader
 * events. Every login goes through sendLogin(), which adds the device's fields, and ends in
 * gotLogin(), which stores the guid and raises the success or failure event. The counter logins_
 * links the two steps: a newer login makes answers to older ones void.
 */
#include "messenger/mobile_service.h"

#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "config/static_config.h"
#include "framework/logs/logger.h"
#include "framework/records/from_json.h"
#include "messenger/device_id.h"

namespace bg {

namespace {

const PerWorld<Logger> mobileServiceLog{"MobileService", 100};

}  // namespace

Ref<MobileService> MobileService::getInstance() {
  static const PerWorld<MobileService> service;
  return &*service;
}

void MobileService::login(const Text& accessToken) {
  sendLogin({{"method", "fbLogin"}, {"accessToken", accessToken}}, BGLoaderEvent::SERVICE_LOGIN);
}

void MobileService::loginAsGuest() {
  sendLogin({{"method", "mobileLogin"}}, BGLoaderEvent::GUEST_LOGIN);
}

void MobileService::loadLeaderboard(const Promise::Answer& callback) {
  // Only a guest gets the list built here; other players take the inherited way.
  if (!Globals->isGuest) return WebService::loadLeaderboard(callback);
  const Ref<User> me = StaticConfig->my_user;
  const Dict row{{"user_id", me->id},        {"fb_user_id", "0"},
                 {"name", me->name()},       {"tokens", me->tokensInLeague()},
                 {"app_installed", false},   {"level", me->xp_level()},
                 {"avatar", me->avatarUrl()}};
  raise(BGLoaderEvent::LEADERBOARD_LOADED, Dict{{"users", List<Value>{row}}});
}

void MobileService::setPwToken(const Text& pushWooshToken) {
  callService(
      {{"method", "setPwToken"}, {"pushToken", pushWooshToken}, {"deviceId", DeviceId::get()}},
      {.waitsForGuid = true});
}

void MobileService::reportPurchase(const Dict& purchase) {
  // The request gets its own copy, so fields added to it do not show up in the caller's purchase.
  callService(purchase.copy(),
              {BGLoaderEvent::PURCHASE_COMPLETE, BGLoaderEvent::PURCHASE_ITEM_FAIL});
}

void MobileService::sendLogin(Dict body, const char* successEvent) {
  // Drops the guid: a late answer to a timed-out login may have set another account's.
  Globals->resetApp();
  const Dict device{{"version", Environment::getVersion()},
                    {"device", Environment::getDeviceName()},
                    {"platform", Environment::getDevicePlatform()},
                    {"deviceId", DeviceId::get()},
                    {"time", time()},
                    {"device_name", Environment::device()},
                    {"os_version", Environment::os()}};
  // These values replace fields of the same name that the caller put into the body.
  for (const auto& [key, value] : device) body.set(key, value);
  // The number is taken when the login is sent. If login 1 times out and login 2 follows, logins_
  // is 2, so a late answer to login 1 is ignored.
  const auto answered = [this, successEvent, login = ++logins_](const Value& reply) {
    if (login == logins_) gotLogin(reply, successEvent);
  };
  send(body, Arrival::Late, {this, answered}, {this, [answered] { answered({}); }});
}

/// A failure without a reply may pass, so its event has no data.
void MobileService::gotLogin(const Value& reply, const char* successEvent) {
  // The user id alone decides success; a refusal from the server is passed on with its reply.
  if (reply["user_id"].isNull()) {
    mobileServiceLog->warn("the login failed");
    return raise(BGLoaderEvent::SERVICE_LOGIN_FAILED, reply);
  }
  // The guid is stored before the event is raised, so that listeners can already send requests
  // with it.
  if (!reply["guid"].isNull()) Globals->setGuid(fromJson<Text>(reply["guid"]));
  raise(successEvent, reply);
}

Ref<MirvoService> MirvoService::getInstance() {
  static const PerWorld<MirvoService> service;
  return &*service;
}

void MirvoService::login(const Text& accessToken) {
  sendLogin({{"method", "mvLogin"}, {"token", accessToken}}, BGLoaderEvent::SERVICE_LOGIN);
}

}  // namespace bg
