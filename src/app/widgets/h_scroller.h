#pragma once

#include "app/i_disposable.h"
#include "app/widgets/scroll_bar.h"
#include "app/widgets/scroller_event.h"
#include "app/widgets/sprite_wrapper.h"

#include <vector>

namespace bg {

/// A row of elements, of which a window shows a part. A bar moves it, in every edition.
class HScroller final : public SpriteWrapper, public IDisposable {
 public:
  explicit HScroller(const Ref<Container>& asset);

  void addElement(const Ref<DisplayObject>& element);
  /// To be called when an element has changed its size, or is hidden or shown.
  void orderElements();
  /// The row stays where it is.
  void clear();
  const std::vector<Ref<DisplayObject>>& getElements() const { return elements_; }
  /// Those in the window.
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
