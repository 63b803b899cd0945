#pragma once

#include "app/i_disposable.h"
#include "app/widgets/controls.h"

namespace bg {

class Chat;

/// The ten emoticons. A tap on one writes its code into the chat's input line.
class EmoticonsPanel final : public Object, public IDisposable {
 public:
  EmoticonsPanel(const Ref<Container>& asset, const Ref<Chat>& chat);
  void dispose() override { ui.dispose(); }

 private:
  Controls ui;
};

}  // namespace bg
