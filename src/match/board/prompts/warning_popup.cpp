/*
 * Asks the player to confirm losing the game and passes each answer to the callback that was given
 * for it at construction, deciding nothing itself about what follows from either one.
 */
#include "match/board/prompts/warning_popup.h"

#include "app/helpers/i18n.h"
#include "app/services/factory.h"

namespace bg {

WarningPopup::WarningPopup(Callback<> onAccept, Callback<> onCancel)
    : Popup(assets()->newWarningPopup()),
      onAccept_(std::move(onAccept)),
      onCancel_(std::move(onCancel)) {}

void WarningPopup::init() {
  ui.text("txt", I18n::getVar("Are you sure?\nYou will lose the game"));
  ui.button("accept_btn", "warningPopup.acceptBtn", I18n::getVar("Yes (lose)"),
            {this, [this] { onAccept_(); }});
  ui.button("cancel_btn", "warningPopup.cancelBtn", I18n::getVar("No"),
            {this, [this] { onCancel_(); }});
}

}  // namespace bg
