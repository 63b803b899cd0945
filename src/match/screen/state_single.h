#pragma once

#include "match/screen/state_game.h"

namespace bg {

/// The game screen against the bot.
class StateSingle final : public StateGame {
 public:
  Text getName() const override { return Screens::SINGLE; }
  bool isSingle() const override { return true; }

 protected:
  Logger& getLogger() const override;
  void sendStartOffer() override;
  void matchStarted() override;
};

}  // namespace bg
