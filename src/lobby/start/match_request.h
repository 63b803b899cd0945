#pragma once

#include "config/document/xml_room.h"

namespace bg {

/// Whom the player wants to play. The default is any opponent.
struct MatchRequest {
  Text matchString;    ///< of a friend match or a tournament match; null for any opponent
  bool isBot = false;  ///< with a match string: the opponent is a bot
  bool isTournament = false;
  Ref<XML_room> room;  ///< the tournament's
};

}  // namespace bg
