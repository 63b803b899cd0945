/*
 * Shows a general popup whose lone Ok button has no callback, so that pressing it only closes the
 * notice.
 */
#include "popups/notices/failure_notice.h"

#include "app/helpers/i18n.h"
#include "popups/popup_manager.h"
#include "runtime/network/network.h"
#include "runtime/world/world.h"

namespace bg {

void showFailureNotice(const Ref<PopupManager>& manager) {
  if (!World::current().network().online()) return;
  manager->showGeneralPopup(
      {.texts = {{"txt", I18n::getVar("Oops an error occured. Please try on later")}},
       .withAccept = true,
       .acceptLabel = I18n::getVar("Ok")},
      {.background = true});
}

}  // namespace bg
