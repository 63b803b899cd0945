/*
 * Keeps a scroller of equally high rows and builds art only for those in view. setRows() hands
 * over rows that have a size but no art; scrolling and each frame then run showRowsInView(), which
 * compares the visible range with the previous one and updates the rows only if it differs. Rows
 * from firstInView_ up to, but not including, endInView_ have art.
 */
#include "social/lists/row_list.h"

#include "app/services/factory.h"
#include "runtime/display/display_event.h"

#include <algorithm>

namespace bg {

// One piece of art is created just to measure the row; it is not kept.
RowList::RowList(const Ref<Container>& area, RowArt rowArt, const Scroller::Options& options)
    : rowArt_(rowArt),
      rowBox_((*assets().*rowArt)()->contentBounds()),
      space_(options.space),
      scroller_(make<Scroller>(area, options)) {
  ui.own(scroller_);
  ui.on(scroller_, PointerEvent::CLICK, {this, &RowList::tapped});
  ui.on(scroller_, ScrollerEvent::SCROLL_BAR, {this, &RowList::showRowsInView});
  // The scroller raises no event while a finger drags it.
  ui.on(scroller_, DisplayEvent::FRAME, {this, &RowList::showRowsInView});
}

void RowList::setRows(Rows rows) {
  rows_ = std::move(rows);
  // The old range would point into the new rows, which may be fewer and have no art yet.
  firstInView_ = endInView_ = 0;
  for (const Ref<ListRow>& row : rows_) row->setArea(rowBox_);
  scroller_->clear();
  scroller_->addItems({rows_.begin(), rows_.end()});
  showRowsInView();
}

void RowList::scrollTo(double y) {
  scroller_->scrollTo(y);
  showRowsInView();
}

/// Rows that have left the view are hidden, which spares the renderer their children.
void RowList::showRowsInView() {
  // Above the top y is negative and must not be converted to an unsigned index.
  const auto rowAt = [this](double y) {
    return static_cast<std::size_t>(std::max(y, 0.0) / rowPitch());
  };
  const double top = -scroller_->posY();
  const std::size_t first = rowAt(top);
  // With a pitch of 50, a mask of 200 and the top at 120, first is 2 and end is 7, so rows 2 to 6
  // show, the outer two in part.
  const std::size_t end = std::min(rowAt(top + scroller_->maskHeight()) + 1, rows_.size());
  if (first == firstInView_ && end == endInView_) return;

  for (std::size_t i = firstInView_; i < endInView_; ++i) rows_[i]->asset()->setVisible(false);
  for (std::size_t i = first; i < end; ++i) {
    if (!rows_[i]->asset()) rows_[i]->setAsset((*assets().*rowArt_)());
    rows_[i]->asset()->setVisible(true);
  }
  firstInView_ = first;
  endInView_ = end;
}

void RowList::tapped(const Event& event) {
  const Ref<DisplayObject> target = event.target().as<DisplayObject>();
  const bool isOnBar = target->parent() == scroller_->wrapped();
  if (!isOnBar) onTap(target.as<ListRow>());
}

void RowList::dispose() {
  ui.dispose();
  rows_.clear();
  firstInView_ = endInView_ = 0;
}

}  // namespace bg
