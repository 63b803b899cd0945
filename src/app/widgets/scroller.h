#pragma once

#include "app/helpers/align.h"
#include "app/i_disposable.h"
#include "app/widgets/scroll_bar.h"
#include "app/widgets/scroller_event.h"
#include "app/widgets/sprite_wrapper.h"

#include <cstdint>
#include <vector>

namespace bg {

/// A vertically scrolling list. In the mobile edition it is dragged; the others have a scroll bar.
class Scroller final : public SpriteWrapper, public IDisposable {
 public:
  struct Options {
    double space = 0;  ///< below each item
    Align align = Align::CENTER;
    // The size of the bar, if the art has none. 0 keeps the default.
    double barWidth = 0;  ///< 0: as wide as the track
    std::uint32_t barColor = 0x121212;
    double barAlpha = 1;
  };
  explicit Scroller(const Ref<Container>& asset) : Scroller(asset, Options()) {}
  Scroller(const Ref<Container>& asset, const Options& options);

  void addItem(const Ref<DisplayObject>& item);
  /// Lays the list out once for all of them.
  void addItems(const std::vector<Ref<DisplayObject>>& items);
  /// Removes that many of the oldest items.
  void removeFirst(std::size_t count);
  /// Call this after an item was resized, hidden or shown.
  void orderItems();
  void clear();
  const std::vector<Ref<DisplayObject>>& getItems() const { return items_; }
  /// The items inside the viewport.
  std::vector<Ref<DisplayObject>> getSeenItems() const;

  void scrollTo(double posY);
  void scrollToMax();
  /// Whether the last press was a drag, also one that the list's end has stopped. No click follows.
  bool isDragged() const { return isDragged_; }
  double posY() const { return list_->y(); }
  double maskHeight() const { return mask_->height(); }

  void dispose() override;

 private:
  void drawBar(double height);
  void scroll();
  double largestOffset() const;

  void barHeld();
  void pressed();
  void released();
  void letGo();

  bool byFinger_;
  Options options_;
  Ref<DisplayObject> mask_;
  Ref<Container> list_;
  Ref<Container> drawnBar_;  // null when the art has one
  Ref<ScrollBar> bar_;
  std::vector<Ref<DisplayObject>> items_;
  double totalHeight_ = 0;
  bool isDragged_ = false;
};

}  // namespace bg
