#pragma once

#include "app/i_disposable.h"
#include "app/widgets/controls.h"
#include "config/locations/level.h"

namespace bg {

/// The panel on a locked location's icon. It names the XP level that opens the location, and in the
/// web edition offers to buy it.
class UnlockPopup final : public SpriteWrapper, public IDisposable {
 public:
  UnlockPopup(const Ref<Container>& asset, const Ref<Level>& level);
  void dispose() override { ui.dispose(); }

 private:
  void buy(Event& click);

  const Ref<Level> level_;
  Controls ui;
};

}  // namespace bg
