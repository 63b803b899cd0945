#pragma once

#include "app/widgets/controls.h"
#include "social/shares/share.h"

namespace bg {

/// One row of the share popup. It posts its story at most once.
class ShareComponent final : public Container, public IDisposable {
 public:
  explicit ShareComponent(const Ref<Share>& share);
  void dispose() override { ui.dispose(); }

 private:
  void addIcon();
  void post();

  const Ref<Share> share_;
  Controls ui;
};

}  // namespace bg
