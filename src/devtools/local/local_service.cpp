/*
 * Logs the local edition in and loads its configuration, either from a file on a host or by the
 * web service's own way, and raises the results as loader events. The counter logins_ links the
 * login and file callbacks to the login they belong to: each keeps the number it was made with,
 * and does nothing once a newer login has raised it.
 */
#include "devtools/local/local_service.h"

#include "app/edition/app_settings.h"
#include "app/edition/globals.h"
#include "app/loaders/my_url_loader.h"
#include "framework/errors/my_error_handler.h"
#include "framework/records/from_json.h"
#include "runtime/formats/json.h"
#include "runtime/world/world.h"

namespace bg {

namespace {

struct LocalSettings {
  LocalSettings();
  Text LOCAL_CONFIG_HOST;
};
FIELDS(LocalSettings, LOCAL_CONFIG_HOST)

LocalSettings::LocalSettings() {
  readSettings(recordType<LocalSettings>(), this);
}

void failConfig(const Text& reason) {
  MyErrorHandler::throwError("Failed to load config e=" + reason);
}

}  // namespace

Ref<LocalService> LocalService::getInstance() {
  static const PerWorld<LocalService> service;
  return &*service;
}

void LocalService::login(const Text& accessToken) {
  // The counter goes up here, before failed copies it below, so both callbacks hold the same
  // number. If it was 1, both hold 2, and a late answer that holds 1 is dropped.
  const auto answered = [this, login = ++logins_](const Value& reply) {
    if (login == logins_) gotLogin(reply);
  };
  const auto failed = [this, login = logins_](const Text& reason) {
    if (login == logins_) MyErrorHandler::throwError("Failed to log in e=" + reason);
  };
  const Dict body{{"method", "fbLogin"}, {"accessToken", accessToken}, {"device", "Web"},
                  {"deviceId", "1"},     {"platform", "Web"},          {"time", time()}};
  send(body, Arrival::Late, {this, answered}, {this, failed});
}

void LocalService::gotLogin(const Value& reply) {
  // A reply without a user id counts as a refusal: the guid stays as it was and no login event is
  // raised.
  if (reply["user_id"].isNull()) return MyErrorHandler::throwError("Failed to log in e=refused");
  // The guid is set before the event, so its listeners can already use it.
  Globals->setGuid(fromJson<Text>(reply["guid"]));
  raise(BGLoaderEvent::SERVICE_LOGIN, reply);
}

void LocalService::loadConfig(std::int32_t userId) {
  if (!Globals->useLocalConfig) return WebService::loadConfig(userId);
  // User 42 gets "/BGContainer/Config/json_config_42.txt" on the configured host, which is read
  // from the settings at each load.
  const Text url = LocalSettings().LOCAL_CONFIG_HOST + "/BGContainer/Config/json_config_" +
                   std::to_string(userId) + ".txt";
  const auto loaded = [this, login = logins_](const HttpAnswer& answer) {
    if (login == logins_) gotConfigFile(answer);
  };
  const auto failed = [this, login = logins_] {
    if (login == logins_) failConfig("the file cannot be loaded");
  };
  // The random nocache value makes each address differ, so that a cached copy of the file is not
  // used.
  MyURLLoader::load({{"nocache", World::current().random().next()}}, "GET", url, {this, loaded},
                    {this, failed});
}

void LocalService::gotConfigFile(const HttpAnswer& answer) {
  Value document;
  try {
    document = parseJson(answer.text());
  } catch (const Error& error) {
    // Text that is not JSON ends the load here, without CONFIG_LOADED.
    return failConfig(error.message());
  }
  // Events that came with the file are handled before the listeners of CONFIG_LOADED hear of it.
  handleEvents(document);
  raise(BGLoaderEvent::CONFIG_LOADED, document);
}

void LocalService::registerEvents() {
  WebService::registerEvents();
  // Polling begins after the base class has registered the events.
  startPolling();
}

void LocalService::sendInvite(const Text& socialId, const Text& matchString) {
  callService({{"method", "sendInvite"}, {"fbUserId", socialId}, {"matchString", matchString}},
              {BGLoaderEvent::INVITATION_SENT, BGLoaderEvent::INVITATION_FAILED});
}

}  // namespace bg
