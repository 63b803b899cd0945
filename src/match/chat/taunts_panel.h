#pragma once

#include "app/i_disposable.h"
#include "app/widgets/controls.h"

namespace bg {

class Chat;
class Scroller;

/// The list of the configuration's taunts. A tap on one sends it and closes the panel.
class TauntsPanel final : public Object, public IDisposable {
 public:
  TauntsPanel(const Ref<Container>& asset, const Ref<Chat>& chat);
  void dispose() override { ui.dispose(); }

 private:
  void itemClicked(const Event& click);

  Controls ui;
  const Weak<Chat> chat_;
  Ref<Scroller> scroller_;
};

}  // namespace bg
