#pragma once

#include "match/doubling/double_controller.h"
#include "runtime/core/text.h"

namespace bg {

class BGGame;
class Button;
class DoublePrompt;
class EntryEvent;

/// The doubling half of the match controller, which owns it: offers, their answers, and the hint
/// that suggests one.
class Doubling final : public Object {
 public:
  explicit Doubling(BGGame& game);
  ~Doubling() override;

  void matchStarted();

  // The player offers.
  void onBoardOffer(const DoubleEvent& event);
  void onDeveloperOffer();

  // Entries that the referee has admitted.
  void gotOffer(const EntryEvent& entry);
  void gotAcceptance(const EntryEvent& entry);
  void gotRejection();

  // The answers of the player, or of the bot.
  void sendAcceptDouble(const Text& type, std::int32_t value);
  void sendRejectDouble();

  /// The value of the last offer; 1 before the first.
  std::int32_t doubleCube() const { return doubleCube_; }
  /// Null unless the player is being asked.
  Ref<Button> acceptButton() const;

  /// Called at the start of each turn.
  void tryToShowDoublePrompt();
  /// Drops the hint for the rest of the match, if it is showing.
  void closeHint();
  void dropHint();

 private:
  void offerDouble(std::int32_t value);
  void askPlayer();
  void warnPlayer();

  BGGame& game_;
  Inject<DoubleController> controller_;
  Ref<DoublePrompt> hint_;  // null when it is off or used up
  std::int32_t doubleCube_ = 1;
};

}  // namespace bg
