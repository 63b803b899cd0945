#pragma once

#include "runtime/inject/inject.h"

namespace bg {

class GameEvent;

/// Asks the game view for the match-timer tooltip, at an opponent's turn in a tournament.
class TournamentsTooltipController final : public Object, public Injected {
 public:
  void postConstruct() override;

 private:
  void turnBegan(const GameEvent& event);

  Inject<EventDispatcher> dispatcher_;
};

}  // namespace bg
