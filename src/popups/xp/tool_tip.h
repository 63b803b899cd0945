#pragma once

#include "app/i_disposable.h"
#include "app/widgets/controls.h"

namespace bg {

/// A small panel that shows while the pointer is over another object.
class ToolTip final : public SpriteWrapper, public IDisposable {
 public:
  ToolTip(const Ref<Container>& asset, const Ref<DisplayObject>& hit, const Text& titleStr = "",
          const Text& bodyStr = "");

  // No effect when the art has no such field.
  void setTitle(const Text& title);
  void setBody(const Text& body);

  void dispose() override { ui.dispose(); }

 private:
  Controls ui;
};

}  // namespace bg
