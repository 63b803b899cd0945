#pragma once

#include "app/helpers/align.h"
#include "app/i_disposable.h"
#include "app/widgets/scroll_bar.h"
#include "app/widgets/scroller_event.h"
#include "app/widgets/sprite_wrapper.h"

#include <cstdint>
#include <vector>

namespace bg {

/// A list of items below each other, of which a window shows a part. In the mobile edition a finger
/// drags the list, in the others there is a bar.
class Scroller final : public SpriteWrapper, public IDisposable {
 public:
  struct Options {
    double space = 0;  ///< below each item
    Align align = Align::CENTER;
    // Of a bar for which the art has none. What is 0 stays as it is here.
    double barWidth = 0;  ///< 0: as wide as the track
    std::uint32_t barColor = 0x121212;
    double barAlpha = 1;
  };
  explicit Scroller(const Ref<Container>& asset) : Scroller(asset, Options()) {}
  Scroller(const Ref<Container>& asset, const Options& options);

  void addItem(const Ref<DisplayObject>& item);
  /// Lays the list out once for all of them.
  void addItems(const std::vector<Ref<DisplayObject>>& items);
  /// To be called when an item has changed its size, or is hidden or shown.
  void orderItems();
  void clear();
  const std::vector<Ref<DisplayObject>>& getItems() const { return items_; }
  /// Those in the window.
  std::vector<Ref<DisplayObject>> getSeenItems() const;

  void scrollTo(double posY);
  void scrollToMax();
  /// Whether the last press has dragged the list: then the click that follows is for no item.
  bool isDragged() const;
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
  double pressedY_ = 0;
  double releasedY_ = 0;
};

}  // namespace bg
