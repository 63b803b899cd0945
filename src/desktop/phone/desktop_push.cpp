/*
 * Turns the driver's push orders into the extension's events. A token passes on as plain text, a
 * notification is parsed as JSON first, and an unknown kind throws without dispatching.
 */
#include "desktop/phone/desktop_push.h"

#include "desktop/phone/delivery_command.h"
#include "runtime/formats/json.h"

namespace bg {

DesktopPush::DesktopPush() {
  addDeliveryCommand("push", {this, &DesktopPush::deliver});
}

void DesktopPush::deliver(const Text& kind, const Text& content) {
  if (kind == "token") return dispatch(ExtensionEvent(TOKEN_GRANTED, content));
  if (kind == "notification") return dispatch(ExtensionEvent(PUSH_RECEIVED, parseJson(content)));
  if (kind != "refuse") throw Error("push can be token, notification or refuse");
  dispatch(ExtensionEvent(PERMISSION_REFUSED, Dict{{"message", "Not allowed"}, {"code", 1}}));
}

}  // namespace bg
