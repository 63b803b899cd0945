#pragma once

#include "app/widgets/controls.h"

namespace bg {

class LobbyView;
class PopupManager;

/// The bonuses of a lobby screen: runs the mega bonus, and shows the daily bonus on OPEN_SLOT.
///
///     ui.own(make<LobbyBonuses>(view_));
class LobbyBonuses final : public Object, public IDisposable {
 public:
  explicit LobbyBonuses(const Ref<LobbyView>& view);
  ~LobbyBonuses() override;
  void dispose() override;

 private:
  void openSlot();

  const Ref<PopupManager> popups_;
  Controls ui;
};

}  // namespace bg
