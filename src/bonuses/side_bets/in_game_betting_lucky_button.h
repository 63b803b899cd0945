#pragma once

#include "app/widgets/controls.h"

namespace bg {

/// "Feeling Lucky?", on top of the Roll button. Each tap opens or closes the offer.
class InGameBettingLuckyButton final : public Container, public IDisposable {
 public:
  InGameBettingLuckyButton(const Ref<Button>& rollBtn, Callback<> onOpen, Callback<> onClose);

  /// Puts it beside the Roll button in its closed state, or takes it off the board.
  void show(bool visible);
  /// Opens a closed button or closes an open one, and calls back.
  void changeState();
  void dispose() override;

 private:
  void setOpen(bool isOpen);
  void clicked();

  const Ref<Button> rollBtn_;
  const Callback<> onOpen_;
  const Callback<> onClose_;
  Controls ui;
  bool isOpen_ = false;
};

}  // namespace bg
