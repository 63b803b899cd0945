#pragma once

#include "app/services/i_assets.h"
#include "app/widgets/scroller.h"
#include "social/lists/list_row.h"

#include <vector>

namespace bg {

/// A scrolling list of rows of equal height. Only rows that come into view get their art and load
/// their pictures, so a list of a thousand friends opens as fast as a list of ten.
class RowList final : public Object, public IDisposable {
 public:
  using Rows = std::vector<Ref<ListRow>>;
  using RowArt = Ref<Clip> (IAssets::*)();

  RowList(const Ref<Container>& area, RowArt rowArt, const Scroller::Options& options = {});

  /// Replaces all rows and scrolls to the top.
  void setRows(Rows rows);
  void scrollTo(double y);
  /// The distance from the top of one row to the top of the next.
  double rowPitch() const { return rowBox_.height + space_; }

  /// Called with the tapped row, or with null for a tap beside the rows; not after a drag.
  Callback<const Ref<ListRow>&> onTap;

  void dispose() override;

 private:
  void showRowsInView();
  void tapped(const Event& event);

  const RowArt rowArt_;
  const Rect rowBox_;
  const double space_;
  const Ref<Scroller> scroller_;
  Rows rows_;
  std::size_t firstInView_ = 0;
  std::size_t endInView_ = 0;
  Controls ui;
};

}  // namespace bg
