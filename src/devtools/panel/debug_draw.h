#pragma once

#include "runtime/display/container.h"
#include "runtime/display/pointer_event.h"

namespace bg {

/// Touch debugging: outlines the pressed object, and marks the press in blue and the release in
/// red. There is at most one.
class DebugDraw final : public Object {
 public:
  static void activate(const Ref<Container>& stage);
  static void deactivate();

  explicit DebugDraw(const Ref<Container>& stage);

 private:
  void pressed(const PointerEvent& event);
  void released(const PointerEvent& event);
  void mark(Point onStage, std::uint32_t colour);

  const Weak<Container> stage_;
  const Ref<Container> canvas_ = make<Container>();
};

}  // namespace bg
