#pragma once

#include "lobby/features/lobby_feature.h"

namespace bg {

/// What the lobby asks of the tournaments.
class LobbyTournaments : public LobbyFeature<LobbyTournaments> {
 public:
  virtual bool isTournamentsEnabled() { return false; }
};

}  // namespace bg
