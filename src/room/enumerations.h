#pragma once

#include "runtime/data/enumeration.h"

namespace bg {

/// What happened to a table or to a user.
ENUMERATION(EnumChangeType, ADDED, REMOVED, UPDATED)

/// How far a channel is open.
ENUMERATION(EnumConnection, NOT_CONNECTED, CONNECTING, CONNECTED, DISCONNECTING)

/// What a table offers the player, or why it offers no seat.
ENUMERATION(EnumTableAction, ACCEPT, REJECT, STAND, SIT, SIT_NOT_ENOUGH_TOKENS, SIT_TOO_INVOLVED,
            SIT_WAS_REJECTED, ALREADY_SAT_BEFORE, VIEW, START)

/// What the last user of an agreement did.
ENUMERATION(EnumAgreementAction, connected, disconnected, agreed, rejected, changed)

/// How a match came about.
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
