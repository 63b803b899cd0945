#pragma once

#include "app/i_disposable.h"
#include "app/widgets/scroll_bar.h"
#include "app/widgets/scroller_event.h"
#include "app/widgets/sprite_wrapper.h"

#include <vector>

namespace bg {

/// A horizontally scrolling row of elements, moved by a bar in every edition.
class HScroller final : public SpriteWrapper, public IDisposable {
 public:
  explicit HScroller(const Ref<Container>& asset);

  void addElement(const Ref<DisplayObject>& element);
  /// Call this after an element was resized, hidden or shown.
  void orderElements();
  /// Keeps the scroll position.
  void clear();
  const std::vector<Ref<DisplayObject>>& getElements() const { return elements_; }
  /// The elements inside the viewport.
  std::vector<Ref<DisplayObject>> getSeenElements() const;

  void scrollTo(double posX);
  /// In the mobile edition the bar becomes a strip of gold.
  void setBar();

  void dispose() override;

 private:
  void scroll();
  void barPressed(Event& event) { event.stop(); }
  void barHeld();

  Ref<DisplayObject> mask_;
  Ref<Container> barArt_;
  Ref<ScrollBar> bar_;
  Ref<Container> row_;
  std::vector<Ref<DisplayObject>> elements_;
  double totalWidth_ = 0;
};

}  // namespace bg
