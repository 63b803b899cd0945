/*
 * Sends a driver's order to the local server and keeps the command waiting for the reply. Frame 0
 * starts the call, later frames only look at it, and a failure or a status other than 200 throws.
 */
#include "desktop/server_command.h"

#include "app/edition/app_settings.h"
#include "app/edition/globals.h"
#include "runtime/driver/driver.h"
#include "runtime/network/http.h"
#include "runtime/network/url.h"

namespace bg {

namespace {

/// Before the sign-in there is no player to name; the server then waits for the next one.
HttpRequest requestFor(const Text& order) {
  const Text& service = AppSettings->SERVICE_URL;
  // The order replaces what follows the last slash of the service address: a path of /game/api
  // with "account?level=5" becomes /game/account?level=5.
  const Text url = validUrl(service.substr(0, service.rfind('/') + 1) + order);
  // An order that already has user= keeps its own player, and one for faults names none.
  const bool namesPlayer = Globals->userId != 0 && !order.starts_with("faults") &&
                           order.find("user=") == std::string::npos;
  return {.url = namesPlayer ? withQuery(url, {{"user", Globals->userId}}) : url};
}

}  // namespace

void addServerCommand() {
  Driver::current().add("server", [call = Ref<HttpCall>()](const Driver::Command& command) mutable {
    if (command.frame == 0) call = requestFor(command.words).send();
    if (call->running()) return false;
    const HttpAnswer& answer = call->answer();
    if (!answer.failure.isNull()) throw Error(answer.failure);
    if (answer.status != 200) throw Error("The server refused the order: " + answer.text());
    return true;
  });
}

}  // namespace bg
