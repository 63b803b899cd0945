#pragma once

#include "app/widgets/controls.h"

namespace bg {

/// A row of a RowList. It has no art until it first comes into view.
class ListRow : public Container {
 public:
  /// Null until the row has been in view.
  const Ref<Container>& asset() const { return ui.art(); }

  void setAsset(const Ref<Container>& art) {
    ui.setArt(art);
    add(art);
    init();
  }

 protected:
  /// Wires the art through `ui`. Called once, when the row comes into view.
  virtual void init() = 0;
  /// Makes the background, the art's first child, transparent in the first row and every second
  /// row after it.
  void stripe(std::size_t position) const { asset()->at(0)->setAlpha(position % 2 == 0 ? 0 : 1); }

  Controls ui;
};

}  // namespace bg
