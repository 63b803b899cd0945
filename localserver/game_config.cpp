/*
 * Loads the game's configuration with the local server's actual ports written into its addresses,
 * and finds locations in it by id. The locations are parsed out of the document, so the document
 * must be initialized before them.
 */
#include "localserver/game_config.h"

#include "framework/records/from_json.h"
#include "runtime/data/bytes.h"
#include "runtime/formats/json.h"
#include "runtime/storage/beside_program.h"
#include "runtime/storage/folder.h"

#include <algorithm>

namespace bg::local {

namespace {

constexpr std::string_view HOST = "127.0.0.1:";

/// The file names the default ports.
std::string withPorts(std::string text, const GameConfig::Ports& ports) {
  constexpr GameConfig::Ports DEFAULTS;
  for (std::size_t at = text.find(HOST); at != std::string::npos; at = text.find(HOST, at)) {
    at += HOST.size();
    std::size_t digits = 0;
    // A port has at most five digits, and stoi tells how many it read: for "80/x" it is 2, and
    // just these are replaced. Any port but the default TCP one becomes the HTTP port.
    const bool isTcp = std::stoi(text.substr(at, 5), &digits) == DEFAULTS.tcp;
    text.replace(at, digits, std::to_string(isTcp ? ports.tcp : ports.http));
  }
  return text;
}

Value readDocument(const GameConfig::Ports& ports) {
  const Bytes file = DiskFolder(besideProgram("localserver/data")).read("config.json");
  return parseJson(withPorts(std::string(charsOf(file)), ports));
}

}  // namespace

GameConfig::GameConfig(const Ports& ports)
    : origin_("http://" + std::string(HOST) + std::to_string(ports.http)),
      document_(readDocument(ports)),
      locations_(fromJson<List<Location>>((*this)["levels"])) {}

// The pointer leads into this object's own list; an unknown id gives null.
const Location* GameConfig::findLocation(std::int32_t id) const {
  const auto found = std::ranges::find(locations_.items(), id, &Location::level_id);
  return found == locations_.end() ? nullptr : &*found;
}

}  // namespace bg::local
