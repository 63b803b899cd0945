#include "config/document/xml_room.h"

#include "app/edition/globals.h"
#include "framework/records/from_json.h"

namespace bg {

namespace {

/// The last polling server, or all servers when none supports polling.
Text pollingServer(const Text& servers) {
  const std::size_t mark = servers.rfind(":polling");
  if (mark == servers.npos) return servers;
  const std::size_t start = servers.rfind(',', mark) + 1;
  return servers.substr(start, servers.find(',', mark) - start);
}

}  // namespace

void XML_room::update(const Value& json) {
  if (json.isNull()) return;
  readFields(*this, json);
  if (Globals->useLongPolling) all_java_ips = pollingServer(all_java_ips);
}

}  // namespace bg
