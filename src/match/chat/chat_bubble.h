#pragma once

#include "app/i_disposable.h"
#include "app/widgets/controls.h"

namespace bg {

/// The speech bubble that shows a player's last line for a few seconds. Its point 0,0 is the tip of
/// its tail, which points up; the bubble extends to the right.
class ChatBubble final : public Container, public IDisposable {
 public:
  ChatBubble();

  /// Mirrors the bubble, so that it extends to the left.
  void flip();
  void show(const Text& chatLine);
  void dispose() override;

 private:
  Controls ui;
  double fontSize_;
};

}  // namespace bg
