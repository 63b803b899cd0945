#pragma once

#include "app/i_disposable.h"
#include "app/widgets/controls.h"

namespace bg {

/// What a tip says, and on which art.
struct Tip {
  Text category;
  Text name;
  Ref<Container> art;  ///< drawn around the point that the tip is about
  Text title;
  Text body;  ///< null: the art's own text stays
};

/// The speech bubble of a tip. Only its close button takes the pointer. While a popup lies over
/// that button, the bubble is not drawn.
class TutorialBubble final : public Container, public IDisposable {
 public:
  explicit TutorialBubble(const Tip& tip);
  void dispose() override;

  const Text category;
  const Text t_name;

 private:
  void close();
  void hideWhileCovered();

  Controls ui;
};

}  // namespace bg
