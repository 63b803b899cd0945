#pragma once

#include "runtime/enumeration.h"

namespace bg {

/// What happened to a table or to a user.
ENUMERATION(EnumChangeType, ADDED, REMOVED, UPDATED)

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
