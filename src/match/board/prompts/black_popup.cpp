#include "match/board/prompts/black_popup.h"

#include "app/services/factory.h"

namespace bg {

BlackPopup::BlackPopup(const Text& txt) : Popup(assets()->newBlackPopup()) {
  ui.text("txt", txt);
}

}  // namespace bg
