/*
 * Plays the messenger's side of the sign-in. Opening an address deactivates the game and schedules
 * answer, which follows the behaviour the driver has set. Cancel merely activates the game again;
 * the other outcomes also send it an OPEN_URL event with an auth-result link, whose token comes
 * from the local server when the behaviour is accept.
 */
#include "desktop/phone/desktop_messenger.h"

#include "app/edition/app_settings.h"
#include "framework/records/from_json.h"
#include "messenger/device_id.h"
#include "runtime/device/device.h"
#include "runtime/driver/driver.h"
#include "runtime/network/http.h"
#include "runtime/network/url.h"
#include "runtime/tween/delayed_call.h"
#include "runtime/world/world.h"

#include <algorithm>

namespace bg {

namespace {

constexpr std::string_view BEHAVIOURS[] = {"accept", "refuse", "cancel", "null-token",
                                           "not-installed"};
constexpr std::string_view ACCOUNT = "account ";

/// The query of a sign-in address, which on Android ends with the intent.
Dict requestIn(const Text& address) {
  const std::size_t start = address.find('?') + 1;
  return parseForm(address.substr(start, address.find('#') - start));
}

void returnToGame(const Text& appId, const Text& result) {
  Device& device = World::current().device();
  // The game is active again before its listeners get the link.
  device.activate();
  device.dispatch(InvokeEvent(InvokeEvent::OPEN_URL, {"mv" + appId + "://auth-result?" + result}));
}

void returnToken(const Text& appId, const Text& token) {
  returnToGame(appId, "authorized,token=" + token + ",scope=7");
}

}  // namespace

DesktopMessenger::DesktopMessenger() {
  Driver::current().add("messenger", [this](const Driver::Command& command) {
    order(command.words);
    return true;
  });
}

void DesktopMessenger::order(const Text& words) {
  // The prefix includes its space, so "account two" sets the account to "two".
  if (words.starts_with(ACCOUNT)) {
    account_ = words.substr(ACCOUNT.size());
  } else if (std::ranges::count(BEHAVIOURS, std::string_view(words)) > 0) {
    behaviour_ = words;
  } else {
    throw Error("The messenger cannot " + words);
  }
}

bool DesktopMessenger::canOpen(const Text& address) {
  return behaviour_ != "not-installed" && address.starts_with("mirvo://");
}

void DesktopMessenger::open(const Text& address) {
  World::current().device().deactivate();
  // The address is parsed now, but the behaviour is read when answer runs.
  callLater(0, {this, [this, request = requestIn(address)] { answer(request); }});
}

void DesktopMessenger::answer(const Dict& request) {
  const auto appId = fromJson<Text>(request["app-id"]);
  if (behaviour_ == "cancel") return World::current().device().activate();
  if (behaviour_ == "refuse") return returnToGame(appId, "denied");
  if (behaviour_ == "null-token") return returnToken(appId, "(null)");

  // The account follows the device id after a slash, so each account name is another user of this
  // device. With no account set, the text ends in the slash.
  const Dict fields{{"app_id", appId}, {"user", DeviceId::get() + "/" + account_}};
  const auto authorized = [appId](const HttpAnswer& reply) {
    const bool isGranted = reply.failure.isNull() && reply.status == 200;
    // A failed request or a status other than 200 still comes back as authorized, with the word
    // null for its token. A granted token is encoded so that its characters cannot break up the
    // link.
    returnToken(appId, isGranted ? encodeUrlPart(reply.text()) : "null");
  };
  const Text url = AppSettings->MIRVO_URL + "/authorize";
  HttpRequest{.url = url, .body = HttpBody::json(fields), .timeout = 10'000}.send(
      {this, authorized});
}

}  // namespace bg
