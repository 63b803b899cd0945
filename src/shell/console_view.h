#pragma once

#include "app/debug/bg_console.h"
#include "runtime/display/text/text_field.h"

#include <deque>

namespace bg {

/// Shows the newest lines of the debug console over the game, without blocking taps.
class ConsoleView final : public BgConsole::View {
 public:
  /// Hidden until it is shown.
  ConsoleView();

  void print(const Text& text, const Text& type, const Text& tag) override;
  void show() override;
  void hide() override { field_->detach(); }
  void clear() override;

 private:
  void write();

  std::deque<Text> lines_;
  const Ref<TextField> field_ = make<TextField>();
};

}  // namespace bg
