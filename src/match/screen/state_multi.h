#pragma once

#include "match/screen/state_game.h"

namespace bg {

/// The game screen against a person.
class StateMulti final : public StateGame {
 public:
  Text getName() const override { return Screens::MULTI; }
  bool isMulti() const override { return true; }

 protected:
  Logger& getLogger() const override;
  void sendStartOffer() override;
  void matchStarted() override;
};

}  // namespace bg
