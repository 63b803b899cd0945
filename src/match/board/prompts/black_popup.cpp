#include "match/board/prompts/black_popup.h"

#include "app/edition/environment.h"
#include "app/services/factory.h"

namespace bg {

BlackPopup::BlackPopup(const Text& txt) : Popup(assets()->newBlackPopup()) {
  ui.text("txt", txt);
  // It stands above the dice. Except on phones it is scaled with the board, which its art, shared
  // with notices of the game screen, does not allow for.
  const bool isPhone = Environment::isPhone();
  asset()->setScale(isPhone ? 0.85 : 0.5);
  asset()->setY(isPhone ? -140 : -90);
}

}  // namespace bg
