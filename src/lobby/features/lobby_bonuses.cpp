/*
 * Starts the mega bonus with the lobby view's layer, token field and panel, and opens the daily
 * slot popup on an app event. Disposing ends both the event handling and the mega bonus.
 */
#include "lobby/features/lobby_bonuses.h"

#include "app/app_event.h"
#include "bonuses/daily/slot_popup.h"
#include "bonuses/mega/mega_bonus.h"
#include "lobby/view/lobby_view.h"

namespace bg {

LobbyBonuses::LobbyBonuses(const Ref<LobbyView>& view) : popups_(view->msm()) {
  ui.onApp(AppEvent::OPEN_SLOT, {this, &LobbyBonuses::openSlot});
  MegaBonus::getInstance()->init(view->layers().megaBonus, view->topBar()->tokensTF(),
                                 view->megaBonusPanel());
}

LobbyBonuses::~LobbyBonuses() = default;

void LobbyBonuses::openSlot() {
  // A repeated event does not stack a second slot popup on the current one.
  if (popups_->getCurrentPopup().is<SlotPopup>()) return;
  popups_->showPopup(make<SlotPopup>(), {.background = true});
}

void LobbyBonuses::dispose() {
  ui.dispose();
  MegaBonus::getInstance()->dispose();
}

}  // namespace bg
