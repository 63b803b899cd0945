#pragma once

#include "app/i_disposable.h"
#include "app/widgets/controls.h"

namespace bg {

class Scroller;

/// The chat's history, which its show button opens and closes. Raises ChatClickEvent::CLICK at each
/// tap on that button.
class ChatOutput final : public EventDispatcher, public IDisposable {
 public:
  explicit ChatOutput(const Ref<Container>& asset);

  /// Appends a line, also while the history is closed. The last 200 or so are kept.
  void out(const Text& userName, const Text& chatLine);
  bool isOpened() const { return isOpened_; }
  void dispose() override { ui.dispose(); }

 private:
  void toggle();

  Controls ui;
  Ref<Scroller> scroller_;
  double lineWidth_ = 0;
  bool isOpened_ = false;
};

}  // namespace bg
