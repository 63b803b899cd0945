/*
 * Adds two path beginnings to the server. The rest of a requested path is read as a number, which
 * is written into a vector drawing, and the drawing goes out as a PNG.
 */
#include "localserver/content/share_icons.h"

#include "framework/texts.h"
#include "localserver/content/pictures.h"
#include "localserver/local_server.h"
#include "runtime/data/bytes.h"

#include <charconv>

namespace bg::local {

namespace {

/// The drawing's text "1" stands for the number.
void addIcons(LocalServer& http, const std::string& pathStart, const char* drawingPath) {
  const auto serve = [&http, pathStart, drawingPath](const Ref<HttpExchange>& exchange) {
    const std::string name = exchange->path().substr(pathStart.size());
    unsigned number = 0;
    // Reading stops at the first character that is no digit, so "12.jpg" gives 12. A name without
    // leading digits, or with a number too large, leaves the 0 that is answered with 404.
    std::from_chars(name.data(), name.data() + name.size(), number);
    const Bytes drawing = http.files().find(drawingPath);
    if (!drawing || number == 0) return exchange->answer(HttpBody::text("No such file"), 404);
    // The closing tag in the pattern leaves a 1 in a coordinate or a size alone.
    const Text numbered = StaticFunctions::replaceAll(Text(charsOf(drawing)), "1</text>",
                                                      std::to_string(number) + "</text>");
    exchange->answer({drawPng(bytesOf(numbered)), "image/png"});
  };
  http.add(pathStart, {&http, serve});
}

}  // namespace

void addShareIcons(LocalServer& http) {
  addIcons(http, "/client/icons/Share/Won_x", "/icons/Share/won.vxf");
  addIcons(http, "/client/icons/Share/Level_", "/icons/Share/level.vxf");
}

}  // namespace bg::local
