#pragma once

#include "protocol/game_api.h"
#include "protocol/notifications.h"
#include "protocol/old_board.h"
#include "protocol/requests.h"
#include "protocol/session.h"

#include <cstdint>
#include <span>
#include <string_view>

namespace bg {

/// All messages that client and server can exchange, by id.
class Catalogue {
 public:
  /// The catalogue's version, sent in the handshake.
  static constexpr std::int32_t COMPILATION_NUMBER = 56;

  /// The class of an id; throws "Illegal id=" for an unknown one.
  static const RecordType& type(std::int32_t id);
  /// The name of an id, also of one without a class; the same Error for an unknown id.
  static std::string_view func_id2name(std::int32_t id);
  /// All classes, in the order of the catalogue.
  static std::span<const RecordType* const> all();
  /// Registers all wire types for deserialisation, including enumerations and stakes.
  static void registerAll();
};

/// The name of a message's handler: "do_open", "gotStateChanged".
Text handlerName(const RecordType& type);

/// The enumeration member of that name: null for a null name, an Error for an unknown one.
template <class Enumeration>
Enumeration getFromName(const Text& name) {
  const Enumeration member = Enumeration::byName(name);
  if (name.isNull() || !member.isNull()) return member;
  throw Error(std::string(Enumeration::enumType().name) + ".getFromName: " + name);
}

/// Whether a channel forwards the message to the server.
bool isRequest(const RecordType& type);

}  // namespace bg
