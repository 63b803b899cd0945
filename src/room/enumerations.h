#pragma once

#include "runtime/data/enumeration.h"

namespace bg {

/// What happened to a table or to a user.
ENUMERATION(EnumChangeType, ADDED, REMOVED, UPDATED)

/// The connection state of a channel.
ENUMERATION(EnumConnection, NOT_CONNECTED, CONNECTING, CONNECTED, DISCONNECTING)

/// The action that a table offers the player, or the reason why it offers no seat.
ENUMERATION(EnumTableAction, ACCEPT, REJECT, STAND, SIT, SIT_NOT_ENOUGH_TOKENS, SIT_TOO_INVOLVED,
            SIT_WAS_REJECTED, ALREADY_SAT_BEFORE, VIEW, START)

/// What the last user of an agreement did.
ENUMERATION(EnumAgreementAction, connected, disconnected, agreed, rejected, changed)

/// How a match was started.
ENUMERATION(EnumGameStartScenario, FromTable, AutoMatch, SentInvitation)

class EnumVexelType : public Enumeration<EnumVexelType> {
 public:
  MEMBERS(EnumVexelType, room, game)

  /// An Error when there is no such member.
  static EnumVexelType fromString(const Text& name) {
    const EnumVexelType type = byName(name);
    if (type.isNull()) throw Error("Illegal vexel_type=" + name);
    return type;
  }
};

}  // namespace bg
