#pragma once

#include "app/widgets/button.h"
#include "runtime/tween/frame_clock.h"

namespace bg {

/// The buttons on the board, all hidden at first: Roll, Double, Undo, and on phones Done with its
/// countdown.
class BoardButtons final : public Container {
 public:
  static constexpr double CHANGE_TURN_TIME = 3;  ///< the countdown, in seconds

  BoardButtons();

  const Ref<Button> rollBtn;
  const Ref<Button> doubleBtn;
  const Ref<Button> undoBtn;
  const Ref<Button> doneBtn;  ///< null except on phones

  /// Keeps Double below the cube.
  void placeDouble(bool isCubeMine);
  /// Undo moves aside while Done shows. Has no effect except on phones.
  void showDone(bool shown);
  /// The countdown stands still while a finger rests on Undo.
  void startCountdown(const Callback<>& onEnd);
  void stopCountdown();
  void hideAll();
  void dispose();

 private:
  Ref<Button> addButton(const Ref<Clip>& art, const Text& id, const Text& label);
  void runCountdown();
  void holdCountdown();
  void letCountdownGoOn();

  Ref<DisplayObject> grayState_;  // covers Done more and more as the countdown runs
  Pending countdown_;
  Callback<> onCountdownEnd_;
  bool isCountdownHeld_ = false;
};

}  // namespace bg
