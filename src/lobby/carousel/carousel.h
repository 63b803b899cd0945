#pragma once

#include "app/i_disposable.h"
#include "app/widgets/controls.h"
#include "lobby/carousel/carousel_element.h"

#include <cstdint>
#include <vector>

namespace bg {

/// A horizontal strip of equally wide elements that rests on element boundaries. In the mobile
/// edition the player drags it; in the web edition only `moveLeft` and `moveRight` move it.
class Carousel final : public Container, public IDisposable {
 public:
  /// The carousel must be on the stage.
  void init(std::int32_t elementWidth);
  /// The surface that takes drags begins at the stage's left edge and the carousel's top.
  void setDragLayerSize(double width, double height);

  void addElement(const Ref<CarouselElement>& element);
  /// The other elements keep their positions.
  void removeElement(const Ref<CarouselElement>& element);
  std::int32_t totalElements() const { return static_cast<std::int32_t>(elements_.size()); }

  /// The x at which the strip rests, or towards which it is moving.
  std::int32_t offset() const { return offset_; }
  /// The range of the offset; the strip jumps into it.
  void setLimits(std::int32_t min, std::int32_t max);
  /// Jumps to an offset, within the limits.
  void moveTo(std::int32_t offset);
  /// What to give to `moveTo` when the limits have changed, so that the same elements show: the
  /// offset asked for last, also beyond the limits. A strip that was moved to its end stays there.
  std::int32_t place() const { return place_; }
  /// Glides by one element. Moving left brings elements further right into view.
  void moveLeft() { step(-elementWidth_); }
  void moveRight() { step(elementWidth_); }
  bool canMoveLeft() const { return offset_ - elementWidth_ >= minLimit_; }
  bool canMoveRight() const { return offset_ + elementWidth_ <= maxLimit_; }

  /// The elements are disposed by their owner.
  void dispose() override;

 private:
  std::int32_t clamped(std::int32_t offset) const;
  void playerMovedTo(std::int32_t offset);
  void step(std::int32_t distance);
  void glide(double seconds);

  void pressed(const PointerEvent& event);
  void moved();
  void released(const PointerEvent& event);
  void dropPressedElement();
  void stopDragging();

  const Ref<Container> dragLayer_ = make<Container>();
  const Ref<Container> strip_ = make<Container>();
  std::vector<Ref<CarouselElement>> elements_;
  std::int32_t elementWidth_ = 1;
  std::int32_t offset_ = 0;
  std::int32_t place_ = 0;
  std::int32_t minLimit_ = 0;
  std::int32_t maxLimit_ = 0;

  bool isDragging_ = false;
  Ref<CarouselElement> pressedElement_;  // null once the gesture can no longer be a tap
  Controls ui;
};

}  // namespace bg
