/*
 * Turns the driver's attribution orders into the extension's events. Data passes its content on as
 * unparsed text, fail carries none, and another kind throws without dispatching.
 */
#include "desktop/phone/desktop_attribution.h"

#include "desktop/phone/delivery_command.h"

namespace bg {

DesktopAttribution::DesktopAttribution() {
  addDeliveryCommand("attribution", {this, &DesktopAttribution::deliver});
}

void DesktopAttribution::deliver(const Text& kind, const Text& content) {
  if (kind == "data") return dispatch(ExtensionEvent(CONVERSION_LOADED, content));
  if (kind != "fail") throw Error("attribution can be data or fail");
  dispatch(ExtensionEvent(CONVERSION_FAILED));
}

}  // namespace bg
