/*
 * Shows the player's new place and passes a click anywhere on the notice to the callback.
 */
#include "social/leaderboard/leaderboard_move_up_notification.h"

#include "app/helpers/i18n.h"
#include "app/widgets/controls.h"
#include "runtime/art/art.h"

namespace bg {

// The flag reads the member, since the parameter has been moved from by then; onClick_ must stay
// declared before isClickable_.
LeaderboardMoveUpNotification::LeaderboardMoveUpNotification(std::int32_t position,
                                                             Callback<> onClick)
    : onClick_(std::move(onClick)), isClickable_(static_cast<bool>(onClick_)) {
  const Controls ui(Art::create("moved_up_notice"));
  ui.text("movedUpField", I18n::getVar("MOVED UP"));
  ui.text("positionField", "#" + std::to_string(position));
  add(ui.art());
  setHandCursor(true);
  setChildrenEnabled(false);
  listen(PointerEvent::CLICK, {this, [this] { onClick_(); }});
}

// The click listener stays, so the callback's owner has to check isClickable().
void LeaderboardMoveUpNotification::disableClickable() {
  isClickable_ = false;
  setHandCursor(false);
}

}  // namespace bg
